/** The font size to ask for so that a text that may shrink, but fits, is drawn in this one. */
export const sizeToFit = (size: number, _enlargement: number): number => size;
