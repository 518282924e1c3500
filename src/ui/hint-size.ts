import { useState } from 'react';
import { PixelRatio, type LayoutChangeEvent } from 'react-native';

import { font, spacing } from '@/ui/theme';

/** What an empty input says has one line only, so it grows less with the system's font size than what is typed. */
export const HINT_MAX_SCALE = 1.2;

/** In font sizes; the letters of East Asia are square. */
const lengthOf = (hint: string) =>
  Array.from(hint).reduce((length, letter) => length + (letter < '\u2e80' ? 0.56 : 1), 0);

/** An input cuts off a hint that does not fit: its letters give way instead. */
export function useHintSize(hint: string) {
  const [width, setWidth] = useState(Infinity);
  const scale = Math.min(PixelRatio.getFontScale(), HINT_MAX_SCALE);
  const fontSize = (width - 2 * (spacing.md + 1)) / (lengthOf(hint) * scale);
  return {
    measure: ({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width),
    hintSize: fontSize > 0 && fontSize < font.body && { fontSize },
  };
}
