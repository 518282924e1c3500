import { useLayoutEffect, useRef } from 'react';
import type { TextInputInstance } from 'react-native';

const digitCount = (text: string) => text.replace(/\D/g, '').length;

function positionBefore(digits: number, text: string): number {
  let position = text.length;
  while (position > 0 && digitCount(text.slice(position)) < digits) position -= 1;
  return position;
}

function inputOf(element: unknown): HTMLInputElement | null {
  return element instanceof HTMLInputElement ? element : null;
}

/** A browser puts the caret at the end whenever the shown text is written anew; here it stays before the same digits. */
export function useCaret(shown: string) {
  const ref = useRef<TextInputInstance>(null);
  const digitsAfter = useRef<number | null>(null);

  useLayoutEffect(() => {
    const input = inputOf(ref.current);
    if (input && digitsAfter.current) {
      const position = positionBefore(digitsAfter.current, shown);
      input.setSelectionRange(position, position);
    }
    digitsAfter.current = null;
  });

  return {
    ref,
    edited(typed: string) {
      const caret = inputOf(ref.current)?.selectionStart ?? typed.length;
      digitsAfter.current = digitCount(typed.slice(caret));
    },
  };
}
