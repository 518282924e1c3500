import type { TextStyle } from 'react-native';

/** The style of an empty input whose hint has to be smaller. */
export const hintStyle = (fontSize: number): TextStyle => ({ fontSize });
