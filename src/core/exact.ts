/**
 * Amounts have at most two decimals. Their binary sums do not quite (0.1 + 0.2), so every sum and
 * difference that leaves a function goes through here.
 */
export function exact(sum: number): number {
  // Adding 0 turns a −0 into 0.
  return Math.round(sum * 100) / 100 + 0;
}

/** What the ledger takes at most. */
export const LARGEST_AMOUNT = 999_999_999_999_999;
