import type { ReactNode } from 'react';
import type { LayoutRectangle, StyleProp, TextInputProps, TextStyle } from 'react-native';

/** Only an iPhone needs a hint beside its input. */
export const useDrawnHint = (
  _input: TextInputProps,
  _frame: LayoutRectangle | undefined,
  _letters: StyleProp<TextStyle>,
): ReactNode => null;
