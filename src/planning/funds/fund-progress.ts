import { addDays } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { wholeMonthsBetween } from '@/core/months';
import { roundUp } from '@/core/number-format';
import type { Fund, Txn } from '@/spending/records';

type Plan = Pick<Fund, 'target_amount' | 'due_on'>;

export type FundProgress = {
  /** Negative when the wallet is overdrawn. */
  saved: number;
  target: number;
  missing: number;
  /** What was taken from it for its purpose. */
  spent: number;
  /** 0 to 1. */
  ratio: number;
  monthsLeft: number | null;
  /** What to put aside each month to be ready in time, to the last cent. */
  perMonth: number | null;
  /** Names the text that tells how the fund stands. */
  state: 'reached' | 'spent' | 'dueMissing' | 'missing' | 'perMonth';
};

/** A trip is booked some weeks ahead; what was paid a quarter earlier was for the time before. */
const PAID_AHEAD_DAYS = 80;

/**
 * What was taken from a fund for its purpose, by entries that stand newest first. Before its day that is told only of a fund
 * that had been full, and until it is filled again: then it matters more what it still needs.
 */
export function spentFrom(
  txns: readonly Txn[],
  { wallet_id: wallet, due_on: due, target_amount: target }: Plan & { wallet_id: string | null },
  balance: number,
  today: string,
): number {
  const isOver = due !== null && due <= today;
  const since = due ? addDays(due, -PAID_AHEAD_DAYS) : '';
  let [spent, before, filled] = [0, balance, false];
  for (const { kind, amount, wallet_id: from, to_wallet_id: to, occurred_on: date } of txns) {
    // Whatever was bought early counts, too, once the day has come and nothing was put in for it since.
    if (before >= target || (date < since && (filled || !isOver))) break;
    if (from === wallet && kind !== 'income') {
      spent = exact(spent + amount);
      before = exact(before + amount);
    } else if (from === wallet || to === wallet) {
      if (spent === 0 && !isOver) return 0;
      before = exact(before - amount);
      filled = true;
    }
  }
  return isOver || before >= target ? spent : 0;
}

const finite = (value: number) => (Number.isFinite(value) ? value : 0);

export function fundProgress(
  fund: Plan,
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
  if (due === null) {
    const state = missing === 0 ? 'reached' : spent > 0 ? 'spent' : 'missing';
    return { ...sums, monthsLeft: null, perMonth: null, state };
  }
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
