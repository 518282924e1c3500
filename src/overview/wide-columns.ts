export const WIDE_COL_GAP = 40;
/** Between the blocks of a column. */
export const WIDE_COL_STACK_GAP = 48;
const WIDE_LEFT_SHARE = 0.58;

/** The widths of the dashboard's two columns; null when there is room for one only. */
export function wideHomeColumns(width: number, twoCol: boolean): { left: number; right: number } | null {
  if (!twoCol) return null;
  const available = Math.max(0, width - WIDE_COL_GAP);
  const left = Math.floor(available * WIDE_LEFT_SHARE);
  return { left, right: available - left };
}
