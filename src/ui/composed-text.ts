import type { RefObject } from 'react';
import type { TextInputInstance, TextInputProps } from 'react-native';

/** A phone's keyboards for numbers compose nothing. */
export function useComposedText(
  _input: RefObject<TextInputInstance | null>,
  { value }: TextInputProps,
  onChangeText: (text: string) => void,
) {
  return { value, onChangeText };
}
