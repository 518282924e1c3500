import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** A phone's calculator is tapped. */
export function usePhysicalKeys(
  _onKey: (key: string) => void,
  _point: string,
  _onPaste: (text: string) => void,
) {
  return useRef<ViewInstance>(null);
}
