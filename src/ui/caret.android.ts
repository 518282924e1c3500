import { useLayoutEffect, useRef, useState } from 'react';
import type { TextInputChangeEvent, TextInputInstance } from 'react-native';

import type { MoneyEdit } from '@/core/money-edit';

/**
 * For an input that writes anew what is typed. Android then leaves the caret at its share of the text's length, and the next
 * digit would get before the last one: `place` puts it where it belongs.
 */
export function useCaret(_undo: () => void) {
  const ref = useRef<TextInputInstance>(null);
  const typedTo = useRef<number>(undefined);
  // An object, since an edit that is not taken leaves the caret to be put back to the same place.
  const [next, setNext] = useState<{ caret: number }>();
  useLayoutEffect(() => {
    if (next) ref.current?.setSelection(next.caret, next.caret);
  }, [next]);
  return {
    ref,
    onChange({ nativeEvent }: TextInputChangeEvent) {
      typedTo.current = nativeEvent.selection?.end;
    },
    editOf: (typed: string): { edit: MoneyEdit; isComposing: boolean } => ({
      edit: { typed, caret: typedTo.current },
      isComposing: false,
    }),
    place: (caret: number) => setNext({ caret }),
  };
}
