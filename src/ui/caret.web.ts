import { useLayoutEffect, useReducer, useRef } from 'react';
import type { TextInputInstance } from 'react-native';

const digitCount = (text: string) => text.replace(/\D/g, '').length;
const isDigit = (char: string | undefined) => char !== undefined && char >= '0' && char <= '9';

/** Where the caret of `typed` belongs once the text is shown as `shown`: before the same digits. */
export function caretIn(shown: string, typed: string, caret: number): number {
  const digitsAfter = digitCount(typed.slice(caret));
  let place = shown.length;
  while (place > 0 && digitCount(shown.slice(place)) < digitsAfter) place -= 1;
  // Behind a digit it stays behind it, so that the next deletion takes that digit and not a separator for ever.
  if (isDigit(typed[caret - 1])) while (place > 0 && !isDigit(shown[place - 1])) place -= 1;
  return place;
}

function inputOf(element: unknown): HTMLInputElement | null {
  return element instanceof HTMLInputElement ? element : null;
}

/** Whether the edit being handled puts in what was copied elsewhere. */
export function isPasting(): boolean {
  const { event } = window;
  return event instanceof InputEvent && /^insertFrom(Paste|Drop)/.test(event.inputType);
}

/** A browser puts the caret at the end whenever the shown text is written anew; this puts it back. */
export function useCaret(shown: string) {
  const ref = useRef<TextInputInstance>(null);
  const edit = useRef<{ typed: string; caret: number; forward: boolean } | null>(null);
  // An edit that leaves the value as it was is drawn too: the browser has moved the caret all the same.
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);

  useLayoutEffect(() => {
    const input = inputOf(ref.current);
    if (!input || !edit.current) return;
    const behind = caretIn(shown, edit.current.typed, edit.current.caret);
    // The Delete key steps over a separator, which comes back, to the digit that it takes next.
    const place = edit.current.forward && !isDigit(shown[behind]) ? behind + 1 : behind;
    input.setSelectionRange(place, place);
    edit.current = null;
  });

  return {
    ref,
    edited(typed: string) {
      const { event } = window;
      edit.current = {
        typed,
        caret: inputOf(ref.current)?.selectionStart ?? typed.length,
        forward: event instanceof InputEvent && event.inputType === 'deleteContentForward',
      };
      drawAgain();
    },
  };
}
