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

/** In font sizes, rather too wide than too narrow; the letters of East Asia are square. */
function widthOf(letter: string): number {
  if (/[ ,.:'()fijlrtIíìị]/.test(letter)) return 0.36;
  if (/[mwMW%@…]/.test(letter)) return 0.97;
  return letter < '\u2e80' ? 0.62 : 1;
}

const lengthOf = (hint: string) => Array.from(hint).reduce((length, letter) => length + widthOf(letter), 0);

/** An input cuts off a hint that does not fit: its letters give way instead. */
export function useHintSize(hint: string, style: StyleProp<TextStyle>) {
  const [frame, setFrame] = useState<LayoutRectangle>();
  const scale = useFontScale(HINT_MAX_SCALE);
  // A sign, a button or a unit may stand beside the input.
  const { paddingLeft = spacing.md, paddingRight = spacing.md } = StyleSheet.flatten(style) ?? {};
  const sides = Number(paddingLeft) + Number(paddingRight) + 2;
  const fontSize = ((frame?.width ?? Infinity) - sides) / (lengthOf(hint) * scale);
  return {
    frame,
    measure: ({ nativeEvent }: LayoutChangeEvent) => setFrame(nativeEvent.layout),
    hintSize: fontSize > 0 && fontSize < font.body && hintStyle(fontSize),
  };
}
