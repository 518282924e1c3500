import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** Phones find the next control by themselves. */
export function useKeptFocus(_page: string | undefined) {
  return useRef<ViewInstance>(null);
}
