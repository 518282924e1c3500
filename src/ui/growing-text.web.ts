import type { TextStyle } from 'react-native';

type Growing = TextStyle & { fieldSizing: 'content' };

const growing: Growing = { fieldSizing: 'content' };

export const growingText: TextStyle = growing;
