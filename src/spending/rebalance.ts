import { exact } from '@/core/exact';

import type { CategoryKind } from './records';

export type RebalancePreview =
  | { mode: 'none'; diff: 0 }
  /** Without earlier entries only the balance that the wallet began with can be wrong. */
  | { mode: 'opening'; diff: number }
  | { mode: 'txn'; diff: number; kind: CategoryKind };

/** What the server will do to bring a wallet to its real balance. */
export function rebalancePreview(input: {
  balanceOnDay: number;
  actual: number;
  decimals: number;
  /** Whether the wallet has entries from before that day. */
  hasEarlier: boolean;
}): RebalancePreview {
  const scale = 10 ** Math.min(2, Math.max(0, input.decimals));
  const rounded = (amount: number) => exact(Math.round(exact(amount) * scale) / scale);
  const diff = rounded(rounded(input.actual) - input.balanceOnDay);
  if (diff === 0) return { mode: 'none', diff: 0 };
  if (!input.hasEarlier) return { mode: 'opening', diff };
  return { mode: 'txn', diff, kind: diff > 0 ? 'income' : 'expense' };
}

/**
 * Whether most of a gap is what the entries from before a wallet was made did to it: the balance that somebody gave it
 * contained them already.
 */
export function countedTwice(diff: number, older: number): boolean {
  return Math.abs(diff + older) < Math.abs(diff) / 2;
}
