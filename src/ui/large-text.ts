import { PixelRatio, useWindowDimensions } from 'react-native';

/** From this font scale on, half a phone's width is too little for a field or a figure with its label. */
const STACKED_FROM = 1.5;

/** Whether what stands side by side has to stand one below the other. */
export const useLargeText = () => useWindowDimensions().fontScale >= STACKED_FROM;

/** How many lines a name may take; in large text as many as it needs. */
export const useMostLines = (most: number) => (useLargeText() ? undefined : most);

/** For a word or two beside a figure: what is narrower tears them apart. */
export const roomForWords = () => 100 * PixelRatio.getFontScale();
