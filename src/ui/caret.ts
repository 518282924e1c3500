import { useRef } from 'react';
import type { TextInputInstance } from 'react-native';

import type { MoneyEdit } from '@/core/money-edit';

/** An iPhone keeps the caret in place by itself when a typed text is written anew, and has no key that takes back. */
export function useCaret(_undo: () => void) {
  const ref = useRef<TextInputInstance>(null);
  const editOf = (typed: string): { edit: MoneyEdit; isComposing: boolean } => ({
    edit: { typed },
    isComposing: false,
  });
  return { ref, onChange: undefined, editOf, place(_caret: number) {} };
}
