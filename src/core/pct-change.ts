/** From here on a percentage only says that there was next to nothing to compare with. */
const MOST_PCT = 1000;

/** The percentage, or null when it says nothing. */
export function tellingPct(pct: number): number | null {
  return Math.abs(pct) < MOST_PCT ? pct : null;
}

/**
 * Signed by the direction of the move, also from below 0; null when there is nothing, or next to nothing, to compare
 * with.
 */
export function pctChange(current: number, previous: number | null | undefined): number | null {
  return previous ? tellingPct(((current - previous) / Math.abs(previous)) * 100) : null;
}
