import type { TextStyle } from 'react-native';

/** For an input of several lines: a browser's keeps its height unless it is told to grow with its text. */
export const growingText: TextStyle = {};
