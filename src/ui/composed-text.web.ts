import { type RefObject, useEffect, useEffectEvent, useState } from 'react';
import type { TextInputInstance, TextInputProps } from 'react-native';

const NUMERIC = ['decimal-pad', 'number-pad', 'numbers-and-punctuation', 'numeric', 'decimal'];

/**
 * Fields for numbers write anew what is typed. While an input method still composes it, as East Asian keyboards do with
 * digits too, that would double or drop some: until it has ended, the text stands as it is typed, whatever the value.
 */
export function useComposedText(
  input: RefObject<TextInputInstance | null>,
  { value, inputMode, keyboardType = 'default' }: TextInputProps,
  onChangeText: (text: string) => void,
) {
  const [draft, setDraft] = useState<string | null>(null);
  const isNumeric = NUMERIC.includes(inputMode ?? keyboardType);

  const ended = useEffectEvent((text: string) => {
    setDraft(null);
    onChangeText(text);
  });
  useEffect(() => {
    const element: unknown = input.current;
    if (!isNumeric || !(element instanceof HTMLInputElement)) return;
    const listener = () => ended(element.value);
    element.addEventListener('compositionend', listener);
    return () => element.removeEventListener('compositionend', listener);
  }, [input, isNumeric]);

  return {
    value: draft ?? value,
    onChangeText(text: string) {
      const { event } = window;
      // Not every browser tells of the end of a text that is given up.
      setDraft(isNumeric && event instanceof InputEvent && event.isComposing ? text : null);
      onChangeText(text);
    },
  };
}
