import { addDays, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { wholeMonthsBetween } from '@/core/months';
import { roundUp } from '@/core/number-format';
import { sumOf } from '@/spending/money-sums';
import type { Fund, Txn } from '@/spending/records';

export type FundProgress = {
  /** Negative when the wallet is overdrawn. */
  saved: number;
  target: number;
  missing: number;
  /** What was paid from it for its day, once that has come. */
  spent: number;
  /** 0 to 1. */
  ratio: number;
  monthsLeft: number | null;
  /** What to put aside each month to be ready in time, to the last cent. */
  perMonth: number | null;
  /** Names the text that tells how the fund stands. */
  state: 'reached' | 'spent' | 'dueMissing' | 'missing' | 'perMonth';
};

/** A trip is booked some weeks ahead; what was paid earlier may have been for the year before. */
const PAID_AHEAD_DAYS = 90;

/** What a fund has paid for its day so far; 0 until that has come. */
export function spentFrom(
  txns: readonly Txn[],
  { wallet_id: wallet, due_on: due }: { wallet_id: string | null; due_on: string | null },
  today: string,
): number {
  if (!due || due > today) return 0;
  const time = { start: addDays(due, -PAID_AHEAD_DAYS), end: today };
  return sumOf(txns, (txn) =>
    txn.kind === 'expense' && txn.wallet_id === wallet && isWithin(time, txn.occurred_on) ? txn.amount : 0,
  );
}

const finite = (value: number) => (Number.isFinite(value) ? value : 0);

export function fundProgress(
  fund: Pick<Fund, 'target_amount' | 'due_on'>,
  balance: number,
  today: string,
  decimals: number,
  spent: number,
): FundProgress {
  const target = Math.max(0, finite(fund.target_amount));
  const saved = finite(balance);
  // A fund without a target is never short, even with its wallet overdrawn.
  const missing = target > 0 ? Math.max(0, exact(target - saved)) : 0;
  const ratio = target > 0 ? Math.min(1, Math.max(0, saved / target)) : 0;
  const sums = { saved, target, missing, spent, ratio };

  const { due_on: due } = fund;
  if (due === null)
    return { ...sums, monthsLeft: null, perMonth: null, state: missing === 0 ? 'reached' : 'missing' };
  const months = wholeMonthsBetween(today, due);
  const monthsLeft = Math.max(1, months);
  if (missing === 0) return { ...sums, monthsLeft, perMonth: null, state: 'reached' };
  if (spent > 0) return { ...sums, monthsLeft: 0, perMonth: null, state: 'spent' };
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
