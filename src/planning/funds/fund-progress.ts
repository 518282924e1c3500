import { exact } from '@/core/exact';
import { wholeMonthsBetween } from '@/core/months';
import { roundUp } from '@/core/number-format';
import { sumOf } from '@/spending/money-sums';
import type { Fund } from '@/spending/records';

export type FundProgress = {
  /** Negative when the wallet is overdrawn. */
  saved: number;
  target: number;
  missing: number;
  /** 0 to 1. */
  ratio: number;
  monthsLeft: number | null;
  /** What to put aside each month to be ready in time, to the last cent. */
  perMonth: number | null;
  /** Names the text that tells how the fund stands. */
  state: 'reached' | 'dueMissing' | 'missing' | 'perMonth';
};

const finite = (value: number) => (Number.isFinite(value) ? value : 0);

export function fundProgress(
  fund: Pick<Fund, 'target_amount' | 'due_on'>,
  balance: number,
  today: string,
  decimals: number,
): FundProgress {
  const target = Math.max(0, finite(fund.target_amount));
  const saved = finite(balance);
  // A fund without a target is never short, even with its wallet overdrawn.
  const missing = target > 0 ? Math.max(0, exact(target - saved)) : 0;
  const ratio = target > 0 ? Math.min(1, Math.max(0, saved / target)) : 0;
  const sums = { saved, target, missing, ratio };

  const { due_on: due } = fund;
  if (due === null)
    return { ...sums, monthsLeft: null, perMonth: null, state: missing === 0 ? 'reached' : 'missing' };
  const months = wholeMonthsBetween(today, due);
  const monthsLeft = Math.max(1, months);
  if (missing === 0) return { ...sums, monthsLeft, perMonth: null, state: 'reached' };
  if (due < today) return { ...sums, monthsLeft: 0, perMonth: null, state: 'dueMissing' };
  // In its last month no sum a month is told, and on its last day no time is left.
  const state = due === today ? 'dueMissing' : months > 0 ? 'perMonth' : 'missing';
  return { ...sums, monthsLeft, perMonth: roundUp(missing / monthsLeft, decimals), state };
}

export type FundTotals = { saved: number; target: number; perMonth: number };

/** No fund makes up for another: each counts up to its target, and an overdrawn wallet as empty. */
export function fundTotals(funds: readonly FundProgress[]): FundTotals {
  return {
    saved: sumOf(funds, ({ saved, target }) => Math.min(target, Math.max(0, saved))),
    target: sumOf(funds, ({ target }) => target),
    perMonth: sumOf(funds, ({ perMonth }) => perMonth ?? 0),
  };
}
