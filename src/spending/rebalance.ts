import { addDays } from '@/core/calendar';
import { calendarDayOf } from '@/core/dates';
import { exact } from '@/core/exact';

import type { CategoryKind, Txn, Wallet } from './records';
import { balanceAt, totalsFor } from './totals';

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
 * Whether most of a gap undoes what was recorded: entries from before a wallet was made, which the balance that somebody gave
 * it contained already, or an adjustment by mistake.
 */
function undoes(diff: number, recorded: number): boolean {
  return Math.abs(diff + recorded) < Math.abs(diff) / 2;
}

/**
 * Whether a gap most likely comes from the balance that a wallet was given: none, or one with a zero too many or too few. One
 * that was typed to reconcile it is wrong by little else, one that a file led to by more than was spent since.
 */
function isMistyped({ given, reconciled, spent = Infinity }: WalletStart, diff: number): boolean {
  if (Math.abs(diff) > spent) return true;
  if (given === 0) return diff > 0 && !reconciled;
  const zeros = Math.log10((given + diff) / given);
  return Math.round(zeros) !== 0 && Math.abs(zeros - Math.round(zeros)) < (reconciled ? 0.01 : 0.05);
}

export type Slip = { id: string; change: number; date: string };

/**
 * The last adjustment of a wallet when the next one takes it back: who mistyped a balance and reconciles again has neither
 * earned nor spent that money. `rows` are the wallet's latest, newest first; what others recorded there stays.
 */
function slipIn(
  rows: readonly Txn[],
  adjustments: ReadonlySet<string>,
  { diff, on, owner }: { diff: number; on: string; owner: string },
): Slip | null {
  const last = rows.find((row) => row.owner_id === owner && adjustments.has(row.category_id ?? ''));
  if (!last) return null;
  const change = last.kind === 'income' ? last.amount : -last.amount;
  const isBack = last.occurred_on === on ? change * diff < 0 : undoes(diff, change);
  return isBack ? { id: last.id, change, date: last.occurred_on } : null;
}

/** What a new wallet was given, and what entries up to its first day did to its balance, though that may have had them in it. */
export type WalletStart = {
  given: number;
  older: number;
  reconciled?: boolean;
  /** Of one that a file has filled and nobody has counted: what was spent since. A larger gap was in the file already. */
  spent?: number;
};

/** Null once an adjustment has made up for what was wrong at the start of a wallet. */
export function startOf(
  { id, balance, opening_balance }: Wallet,
  madeOn: string,
  known: {
    /** The last day of what somebody has said the wallet held, if anybody has. */
    said: string | undefined;
    /** The entries since it was made. */
    rows: readonly Txn[];
    /** The categories of adjustments. */
    adjustments: ReadonlySet<string>;
    today: string;
    /** Whether a file has filled it. */
    imported?: boolean;
  },
): WalletStart | null {
  const { said, rows, adjustments, today, imported } = known;
  const balanceOn = (day: string) => balanceAt(balance, rows, new Set([id]), day, today);
  if (said !== undefined && said >= madeOn) {
    const isAdjusted = rows.some((row) => row.wallet_id === id && adjustments.has(row.category_id ?? ''));
    return isAdjusted ? null : { given: balanceOn(said), older: 0, reconciled: true };
  }
  const given = said === undefined ? opening_balance : balanceOn(addDays(madeOn, -1));
  const older = exact(balanceOn(madeOn) - given);
  if (!imported || said !== undefined) return { given, older };
  const since = { start: addDays(madeOn, 1), end: today };
  return { given, older, spent: totalsFor(rows, new Set([id]), since).spent };
}

/** What was recorded since then may explain a gap. */
export const weekBefore = (on: string) => addDays(on, -7);
/** The first day of the month that was left out by whoever came back in the week before. */
export const awaySince = (on: string) => addDays(weekBefore(on), -31);

/**
 * Whether somebody has just come back to a wallet: the gap is then no forgotten purchase, but the life of a month or more.
 * `rows` are the wallet's own since `awaySince`; an adjustment among them has closed the gap.
 */
export function isBackTo(
  wallet: Pick<Wallet, 'created_at'>,
  on: string,
  rows: readonly Txn[],
  adjustments: ReadonlySet<string>,
): boolean {
  const madeOn = calendarDayOf(wallet.created_at) ?? on;
  const known = ({ occurred_on: date, category_id }: Txn) =>
    date < weekBefore(on) || adjustments.has(category_id ?? '');
  return madeOn < awaySince(on) && !rows.some(known);
}

export type Reconciliation = {
  /** What becomes of the gap, once the slip has gone. */
  preview: RebalancePreview;
  slip: Slip | null;
  /** Only the person knows whether the gap comes from what the wallet was given, or from a time without records. */
  asks: boolean;
  /** So they say, or else it most likely does. */
  byOpening: boolean;
};

/** What bringing a wallet to its real balance will do. */
export function reconciliation(
  { kind, owner_id: owner }: Pick<Wallet, 'kind' | 'owner_id'>,
  said: { actual: number; on: string; byOpening: boolean | null },
  known: {
    balanceOnDay: number;
    hasEarlier: boolean;
    decimals: number;
    /** The wallet's latest entries, newest first, and the categories of adjustments. */
    lately: readonly Txn[];
    adjustments: ReadonlySet<string>;
    /** Null when the wallet is not new, or that is not known. */
    start: WalletStart | null;
    isBack: boolean;
  },
): Reconciliation {
  const { actual, on } = said;
  const { balanceOnDay, hasEarlier, decimals, lately, adjustments, start, isBack } = known;
  const found = rebalancePreview({ balanceOnDay, actual, decimals, hasEarlier });
  const slip = found.mode === 'txn' ? slipIn(lately, adjustments, { diff: found.diff, on, owner }) : null;
  const withoutSlip = exact(balanceOnDay - (slip?.change ?? 0));
  const preview = rebalancePreview({ balanceOnDay: withoutSlip, actual, decimals, hasEarlier });
  const sign = kind === 'credit_card' ? -1 : 1;
  const mistyped = start !== null && isMistyped({ ...start, given: sign * start.given }, sign * preview.diff);
  const isNew = start !== null && (!start.reconciled || mistyped);
  if (preview.mode !== 'txn' || !(isNew || isBack)) return { preview, slip, asks: false, byOpening: false };
  // No wallet begins below zero: one that was given less than its first salary did not have that in it.
  const canBegin = isNew && sign * (start.given + preview.diff) >= 0;
  const byOpening = said.byOpening ?? (mistyped || (canBegin && undoes(preview.diff, start.older)));
  return {
    preview: byOpening ? { mode: 'opening', diff: preview.diff } : preview,
    slip,
    asks: true,
    byOpening,
  };
}
