import type { TextStyle } from 'react-native';

type Growing = TextStyle & { fieldSizing: 'content' };

const growing: Growing = { fieldSizing: 'content' };

/** A browser that does not know how, like that of older iPhones, shows two lines from the start. */
export const growingText: TextStyle = CSS.supports('field-sizing', 'content') ? growing : { minHeight: 70 };
