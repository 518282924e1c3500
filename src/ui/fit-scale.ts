import { useFontScale } from '@/ui/large-text';

/** Room left when a text is scaled to its box, so that rounding never cuts its last character. */
const FIT_SLACK = 1.02;

/** The lowest scale where the caller names none. */
export const WEB_MIN_FONT_SCALE = 0.5;

/**
 * The least font scale of a text that may shrink to `min`. Letters that the system enlarges may shrink further: down to
 * the size that they would have had without it.
 */
export const leastScale = (min: number, enlargement: number) => min / Math.max(1, enlargement);

/** Of an amount's average character, in multiples of its font size. */
const CHARACTER_WIDTH = 0.57;

/** The font size that lets the longest of several figures fit its room: neighbours that shrink alone differ in size. */
export function useSizeOfAll(figures: readonly string[], room: number, largest: number) {
  const longest = Math.max(...figures.map(({ length }) => length));
  return Math.min(largest, room / (longest * CHARACTER_WIDTH * useFontScale()));
}

type Fit = { box: number; drawn: number; scale: number; min: number };

/** The next font scale for a text `drawn` wide at `scale` inside `box`, or null when it should stay. */
export function nextFitScale({ box, drawn, scale, min }: Fit): number | null {
  if (!(box > 0 && drawn > 0 && scale > 0)) return null;
  const fitting = box / ((drawn / scale) * FIT_SLACK);
  if (drawn - box > 0.02) {
    const next = Math.max(min, fitting);
    return Math.abs(next - scale) > 0.001 ? next : null;
  }
  const next = Math.min(1, fitting);
  return next - scale > 0.001 ? next : null;
}
