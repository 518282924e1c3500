import { exact } from '@/core/exact';
import { monthsBetween } from '@/core/months';
import { sumOf } from '@/spending/money-sums';
import type { Fund } from '@/spending/records';

/** Whole months between two dates; a month counts once its day has been reached. */
export function monthsUntil(from: string, to: string): number {
  const reached = to.slice(8, 10) >= from.slice(8, 10);
  return Math.max(0, monthsBetween(from, to) - (reached ? 0 : 1));
}

export type FundProgress = {
  /** Negative when the wallet is overdrawn. */
  saved: number;
  target: number;
  missing: number;
  /** 0 to 1. */
  ratio: number;
  monthsLeft: number | null;
  /** What to put aside each month to be ready in time. */
  perMonth: number | null;
  state: 'reached' | 'noDate' | 'due' | 'onTrack';
};

const finite = (value: number) => (Number.isFinite(value) ? value : 0);

export function fundProgress(
  fund: Pick<Fund, 'target_amount' | 'due_on'>,
  balance: number,
  today: string,
): FundProgress {
  const target = Math.max(0, finite(fund.target_amount));
  const saved = finite(balance);
  // A fund without a target is never short, even with its wallet overdrawn.
  const missing = target > 0 ? Math.max(0, exact(target - saved)) : 0;
  const ratio = target > 0 ? Math.min(1, Math.max(0, saved / target)) : 0;
  const sums = { saved, target, missing, ratio };

  const { due_on: due } = fund;
  if (due === null)
    return { ...sums, monthsLeft: null, perMonth: null, state: missing === 0 ? 'reached' : 'noDate' };
  const monthsLeft = Math.max(1, monthsUntil(today, due));
  if (missing === 0) return { ...sums, monthsLeft, perMonth: null, state: 'reached' };
  if (due < today) return { ...sums, monthsLeft: 0, perMonth: null, state: 'due' };
  return { ...sums, monthsLeft, perMonth: missing / monthsLeft, state: 'onTrack' };
}

export type FundText = 'reached' | 'dueMissing' | 'missing' | 'perMonth';

/** Which text tells how a fund stands. In its last month there is no sum a month, and on its last day none is left. */
export function fundText({ state }: FundProgress, due: string | null, today: string): FundText {
  if (state === 'reached') return state;
  if (state === 'due' || due === today) return 'dueMissing';
  return due && monthsUntil(today, due) > 0 ? 'perMonth' : 'missing';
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
