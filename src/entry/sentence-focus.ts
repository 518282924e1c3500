import { type RefObject, useEffect } from 'react';
import type { TextInputInstance } from 'react-native';

/** A phone opens its keyboard only once the sheet has come up. */
const SHEET_UP_MS = 350;

/** Gives the input the focus when it appears. */
export function useSentenceFocus(input: RefObject<TextInputInstance | null>) {
  useEffect(() => {
    const timer = setTimeout(() => input.current?.focus(), SHEET_UP_MS);
    return () => clearTimeout(timer);
  }, [input]);
}
