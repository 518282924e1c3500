import { useRef } from 'react';
import type { TextInputInstance } from 'react-native';

/** Phones do not tell; what was pasted is known there by its length. */
export const isPasting = () => false;

/** Phones keep the caret in place by themselves when a typed text is written anew. */
export function useCaret(_shown: string) {
  const ref = useRef<TextInputInstance>(null);
  return { ref, edited(_typed: string) {} };
}
