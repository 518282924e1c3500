import { useEffect, useEffectEvent, useLayoutEffect, useReducer, useRef } from 'react';
import type { TextInputInstance } from 'react-native';

import type { MoneyEdit } from '@/core/money-edit';

function inputOf(element: unknown): HTMLInputElement | null {
  return element instanceof HTMLInputElement ? element : null;
}

const isUndo = ({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent) =>
  key.toLowerCase() === 'z' && (ctrlKey || metaKey) && !shiftKey && !altKey;

/**
 * For an input that writes anew what is typed. A browser then puts the caret at the end and forgets how to take an edit
 * back: `place` puts it where it belongs, and `undo` is called in place of the browser's own.
 */
export function useCaret(undo: () => void) {
  const ref = useRef<TextInputInstance>(null);
  /** Where the edit under way began, what is pasted by it, and how much stands behind what is composed. */
  const begun = useRef<Pick<MoneyEdit, 'from' | 'pasted'> & { behind?: number }>({});
  const caret = useRef<number>(null);
  // An edit that leaves the value as it was is drawn too: the browser has moved the caret all the same.
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);

  const takeBack = useEffectEvent((event: Event) => {
    event.preventDefault();
    undo();
  });
  useEffect(() => {
    const input = inputOf(ref.current);
    if (!input) return;
    const stopping = new AbortController();
    const { signal } = stopping;
    const begin = (pasted?: string) => {
      begun.current = { from: input.selectionStart ?? undefined, pasted };
    };
    input.addEventListener(
      'compositionstart',
      () => {
        begin();
        begun.current.behind = input.value.length - (input.selectionEnd ?? 0);
      },
      { signal },
    );
    input.addEventListener('paste', (event) => begin(event.clipboardData?.getData('text')), { signal });
    input.addEventListener(
      'beforeinput',
      (event) => {
        if (event.inputType === 'historyUndo') takeBack(event);
        else if (event.inputType === 'insertFromDrop') begun.current = {};
        else if (!event.isComposing && event.inputType !== 'insertFromPaste') begin();
      },
      { signal },
    );
    input.addEventListener('keydown', (event) => isUndo(event) && takeBack(event), { signal });
    return () => stopping.abort();
  }, []);

  useLayoutEffect(() => {
    const input = inputOf(ref.current);
    // Some browsers would give it the focus again.
    if (caret.current !== null && input === document.activeElement)
      input?.setSelectionRange(caret.current, caret.current);
    caret.current = null;
  });

  return {
    ref,
    onChange: undefined,
    editOf(typed: string): { edit: MoneyEdit; isComposing: boolean } {
      const { from, pasted, behind } = begun.current;
      const { event } = window;
      const isComposing = event instanceof InputEvent && event.isComposing;
      if (!isComposing) begun.current = {};
      // While a text is composed, and when a press elsewhere ends that, the caret can be anywhere.
      const caret = behind === undefined ? inputOf(ref.current)?.selectionEnd : typed.length - behind;
      return { edit: { typed, from, pasted, caret: caret ?? undefined }, isComposing };
    },
    place(next: number) {
      caret.current = next;
      drawAgain();
    },
  };
}
