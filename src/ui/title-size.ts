/** The large title of a tab, and how small it may get before it ends in an ellipsis. */
const LARGEST = 32;
const SMALLEST = 10;

/** Widths in the display face at font size 1, rather too large than too small: an ellipsis takes away letters. */
const widthOf = (character: string) => {
  if (/[\u1100-\u11ff\u2e80-\uffef]/.test(character)) return 1;
  if (/[MWmw]/.test(character)) return 0.95;
  if (/\p{Lu}/u.test(character)) return 0.75;
  return /[ fijlrt]/.test(character) ? 0.4 : 0.58;
};

/**
 * The font size at which a title fits into its room, in letters that the system enlarges by `scale`; found without drawing
 * it, since it changes as the page scrolls.
 */
export function titleSizeFor(title: string, room: number, scale: number): number {
  const width = Array.from(title).reduce((sum, character) => sum + widthOf(character), 0);
  return Math.min(LARGEST * scale, Math.max(SMALLEST, Math.floor(room / width)));
}
