import { type RefObject, useLayoutEffect } from 'react';
import type { TextInputInstance } from 'react-native';

/** A phone's browser opens its keyboard only within the tap that asked for it. */
export function useSentenceFocus(input: RefObject<TextInputInstance | null>) {
  useLayoutEffect(() => input.current?.focus(), [input]);
}
