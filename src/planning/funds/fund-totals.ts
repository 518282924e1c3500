import { sumOf } from '@/spending/money-sums';

import type { FundProgress } from '../funds';

export type FundTotals = { saved: number; target: number; perMonth: number };

/** An overdrawn wallet takes nothing away from what the other funds hold. */
export function fundTotals(funds: readonly FundProgress[]): FundTotals {
  return {
    saved: sumOf(funds, ({ saved }) => Math.max(0, saved)),
    target: sumOf(funds, ({ target }) => target),
    perMonth: sumOf(funds, ({ perMonth }) => perMonth ?? 0),
  };
}
