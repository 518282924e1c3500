import { useState } from 'react';
import {
  StyleSheet,
  type LayoutChangeEvent,
  type LayoutRectangle,
  type StyleProp,
  type TextStyle,
} from 'react-native';

import { hintStyle } from '@/ui/hint-style';
import { useFontScale } from '@/ui/large-text';
import { font, spacing } from '@/ui/theme';

/** What an empty input says has one line only, so it grows less with the system's font size than what is typed. */
export const HINT_MAX_SCALE = 1.2;

/** In font sizes; the letters of East Asia are square. */
const lengthOf = (hint: string) =>
  Array.from(hint).reduce((length, letter) => length + (letter < '\u2e80' ? 0.57 : 1), 0);

/** An input cuts off a hint that does not fit: its letters give way instead. */
export function useHintSize(hint: string, style: StyleProp<TextStyle>) {
  const [frame, setFrame] = useState<LayoutRectangle>();
  const scale = useFontScale(HINT_MAX_SCALE);
  // A button or a unit may stand at the input's end.
  const end = Number(StyleSheet.flatten(style)?.paddingRight ?? spacing.md);
  const fontSize = ((frame?.width ?? Infinity) - spacing.md - end - 2) / (lengthOf(hint) * scale);
  return {
    frame,
    measure: ({ nativeEvent }: LayoutChangeEvent) => setFrame(nativeEvent.layout),
    hintSize: fontSize > 0 && fontSize < font.body && hintStyle(fontSize),
  };
}
