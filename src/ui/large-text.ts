import { createContext, useContext } from 'react';
import { useWindowDimensions } from 'react-native';

/** How much the system enlarges texts, which may change at any time. One watches for all: rows ask by the hundred. */
export const FontScaleContext = createContext(1);

/** Watched once for all as well: how wide the window is. */
export const WindowWidthContext = createContext(0);

/** The same, for a text that may grow no further than to `most`. */
export const useFontScale = (most = Infinity) => Math.min(useContext(FontScaleContext), most);

/** The window as its texts have it: where they are twice as large, there is room for half of them. */
export function useRoomForTexts() {
  const { width, height } = useWindowDimensions();
  const fontScale = useFontScale();
  return { width: width / fontScale, height: height / fontScale };
}

/** From this font scale on, half a phone's width is too little for a field or a figure with its label. */
const STACKED_FROM = 1.5;
/** Of the room for texts: in less, two do not fit on a small phone either. */
const LEAST_WIDTH = 260;

/** Whether what stands side by side has to stand one below the other. */
export function useLargeText() {
  const { width } = useRoomForTexts();
  return useFontScale() >= STACKED_FROM || width <= LEAST_WIDTH;
}

/** How many lines a name may take; in large text as many as it needs. */
export const useMostLines = (most: number) => (useLargeText() ? undefined : most);

/**
 * For a word or two in a wrapping row: where less than this is left beside a figure, which would tear them apart, the
 * figure goes below. Phones wrap no row whose only flexible child may shrink as well as grow.
 */
export const useRoomForWords = (points = 100) =>
  ({
    flexGrow: 1,
    flexShrink: 0,
    flexBasis: points * useFontScale(),
    maxWidth: '100%',
  }) as const;

export const longestWordIn = (words: string) => Math.max(...words.split(' ').map(({ length }) => length));

/** Of the average letter of a title, at the usual font size. */
const LETTER_WIDTH = 10.5;
const KATAKANA_WIDTH = 16;

/** The same for a name, of which one word may need more, as a long bank name or "クレジットカード" does. */
export function useRoomForName(name: string) {
  const katakana = longestWordIn(name.replaceAll(/[^\u30a0-\u30ff]/g, ' '));
  const word = Math.max(longestWordIn(name) * LETTER_WIDTH, katakana * KATAKANA_WIDTH);
  return useRoomForWords(Math.min(130, Math.max(100, word)));
}
