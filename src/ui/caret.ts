import { useRef } from 'react';
import type { TextInputInstance } from 'react-native';

/** Phones keep the caret in place by themselves when a typed text is written anew. */
export function useCaret(_shown: string) {
  const ref = useRef<TextInputInstance>(null);
  return { ref, edited(_typed: string) {} };
}
