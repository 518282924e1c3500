import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

import type { NumberLocale } from '@/core/language';

/** A phone's calculator is tapped. */
export function usePhysicalKeys(
  _onKey: (key: string) => void,
  _locale: NumberLocale,
  _onPaste: (text: string) => void,
) {
  return useRef<ViewInstance>(null);
}
