import { type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { addTo, sumOf } from '@/core/money-sums';
import { roundedShares } from '@/core/shares';
import { localISODate } from '@/core/today';

import type { Txn, Wallet } from './records';

type Ids = ReadonlySet<string>;

const none: Ids = new Set();

const isIn = (ids: Ids, id: string | null) => id !== null && ids.has(id);

// Scheduled entries

export function isScheduled(
  { occurred_on: date, happened }: Pick<Txn, 'occurred_on' | 'happened'>,
  today: string,
): boolean {
  return date > today && !happened;
}

/** Tells each wallet that an entry changes by how much. */
function eachEffect(
  { kind, amount, wallet_id: wallet, to_wallet_id: to }: Txn,
  tell: (wallet: string, change: number) => void,
) {
  if (kind === 'income') tell(wallet, amount);
  if (kind === 'expense' || kind === 'transfer') tell(wallet, -amount);
  if (kind === 'transfer' && to) tell(to, amount);
}

/** What the entries after today will change in each wallet. */
export function scheduledByWallet(rows: readonly Txn[], today: string): Map<string, number> {
  const changes = new Map<string, number>();
  const note = (wallet: string, change: number) => addTo(changes, wallet, change);
  for (const row of rows) if (isScheduled(row, today)) eachEffect(row, note);
  for (const [wallet, change] of changes) changes.set(wallet, exact(change));
  return changes;
}

export function realizedRows(rows: readonly Txn[], today: string): Txn[] {
  return rows.filter((row) => !isScheduled(row, today));
}

export type ScheduledSummary = { count: number; spent: number; earned: number };

/** What is still to come in and to be spent in a range; transfers are neither. */
export function scheduledSummary(
  rows: readonly Txn[],
  wallets: Ids,
  range: DateSpan,
  today: string,
): ScheduledSummary {
  const coming = rows.filter(
    (row) => row.kind !== 'transfer' && isScheduled(row, today) && inReach(row, wallets, range),
  );
  const total = (kind: string) => sumOf(coming, (row) => (row.kind === kind ? row.amount : 0));
  return { count: coming.length, spent: total('expense'), earned: total('income') };
}

// Totals of a period

export type PeriodTotals = {
  spent: number;
  earned: number;
  /** The part of `spent` that went into investments; `living` is the rest. */
  invested: number;
  living: number;
  /** Earned less spent. */
  net: number;
  count: number;
};

/** Transfers move money and count as nothing. */
export function totalsFor(
  rows: readonly Txn[],
  wallets: Ids,
  range: DateSpan,
  investIds: Ids = none,
): PeriodTotals {
  let [spent, earned, invested, count] = [0, 0, 0, 0];
  for (const { kind, amount, wallet_id: wallet, category_id: category, occurred_on: date } of rows) {
    if (!isWithin(range, date) || !wallets.has(wallet)) continue;
    if (kind === 'expense') {
      spent += amount;
      if (isIn(investIds, category)) invested += amount;
    } else if (kind === 'income') earned += amount;
    else continue;
    count += 1;
  }
  return {
    spent: exact(spent),
    earned: exact(earned),
    invested: exact(invested),
    living: exact(spent - invested),
    net: exact(earned - spent),
    count,
  };
}

/** What transfers brought into these wallets from others, less what they took there. */
export function transferredIn(rows: readonly Txn[], wallets: Ids, range: DateSpan): number {
  return sumOf(rows, ({ kind, amount, wallet_id: from, to_wallet_id: to, occurred_on: date }) =>
    kind === 'transfer' && isWithin(range, date)
      ? amount * (Number(isIn(wallets, to)) - Number(wallets.has(from)))
      : 0,
  );
}

// What reports count. Borrowed money is no income and a loan repaid no spending, though both pass
// through the wallets; screens show them as other money in and out.

/** System keys of categories. */
export const OTHER_IN_KEYS = ['borrow', 'collect_debt', 'withdraw', 'card_payment'] as const;
export const OTHER_OUT_KEYS = ['debt_repay', 'lend'] as const;
/** Their entries say what a wallet held, and balances are kept by them. */
export const ADJUSTMENT_KEYS = ['adjust_in', 'adjust_out'] as const;

function isOtherIn(row: Txn, otherIn: Ids): boolean {
  return row.kind === 'income' && isIn(otherIn, row.category_id);
}

function isOtherOut(row: Txn, otherOut: Ids): boolean {
  return row.kind === 'expense' && isIn(otherOut, row.category_id);
}

/** The interest within a repayment, which is spending. */
function interestKept({ debt_interest: interest, amount }: Txn): number {
  return interest > 0 ? Math.min(interest, amount) : 0;
}

const inReach = (row: Txn, wallets: Ids, range: DateSpan) =>
  isWithin(range, row.occurred_on) && wallets.has(row.wallet_id);

export function otherInTotal(rows: readonly Txn[], wallets: Ids, range: DateSpan, otherIn: Ids): number {
  return sumOf(rows, (row) => (isOtherIn(row, otherIn) && inReach(row, wallets, range) ? row.amount : 0));
}

export function otherOutTotal(rows: readonly Txn[], wallets: Ids, range: DateSpan, otherOut: Ids): number {
  return sumOf(rows, (row) =>
    isOtherOut(row, otherOut) && inReach(row, wallets, range) ? row.amount - interestKept(row) : 0,
  );
}

/** The entries as reports count them: no other money in, and of other money out only the interest. */
export function reportRows(rows: readonly Txn[], otherIn: Ids, otherOut: Ids): Txn[] {
  const counted: Txn[] = [];
  for (const row of rows) {
    if (isOtherIn(row, otherIn)) continue;
    if (!isOtherOut(row, otherOut)) counted.push(row);
    else if (interestKept(row) > 0) counted.push({ ...row, amount: interestKept(row) });
  }
  return counted;
}

/** The categories that mean something to the reports. */
export type SystemIds = { invest: Ids; otherIn: Ids; otherOut: Ids };

/** The categories of money that comes back one day. */
export type LoanIds = { lent: Ids; collected: Ids; repaid: Ids; borrowed: Ids };

/** What was lent and not paid back yet, and what was repaid of earlier debts. */
export function lentAndRepaid(
  rows: readonly Txn[],
  wallets: Ids,
  range: DateSpan,
  { lent, collected, repaid, borrowed }: LoanIds,
): number {
  const gone = (out: Ids, back: Ids) =>
    Math.max(0, otherOutTotal(rows, wallets, range, out) - otherInTotal(rows, wallets, range, back));
  return exact(gone(lent, collected) + gone(repaid, borrowed));
}

/** What is left for living once the investments are taken out, whose categories are given. */
export function withoutInvestments(rows: readonly Txn[], investIds: Ids): Txn[] {
  return rows.filter((row) => !isIn(investIds, row.category_id));
}

// Balances

export function walletsTotal(wallets: readonly Wallet[]): number {
  return sumOf(wallets, (wallet) => (wallet.exclude_from_total ? 0 : wallet.balance));
}

/**
 * The balance at the end of a day, from one that holds all that has happened by `bound`. Live balances hold what has by
 * today.
 */
export function balanceAt(
  balance: number,
  rows: readonly Txn[],
  wallets: Ids,
  date: string,
  bound: string,
): number {
  if (date >= bound) return balance;
  let later = 0;
  const note = (wallet: string, change: number) => {
    if (wallets.has(wallet)) later += change;
  };
  for (const row of rows) if (row.occurred_on > date && !isScheduled(row, bound)) eachEffect(row, note);
  return exact(balance - later);
}

/** The day of an instant, null when there is none. */
export function dayOf(instant: string | null | undefined): string | null {
  const time = Date.parse(instant ?? '');
  return Number.isNaN(time) ? null : localISODate(time);
}

/**
 * What wallets held together at the end of a day, those left out that had been archived by then. What is left in one
 * made and archived since, as by mistake, does not count either.
 */
export function heldOn(
  wallets: readonly Wallet[],
  rows: readonly Txn[],
  date: string,
  today: string,
): number {
  const there = wallets.filter(({ archived_at }) => (dayOf(archived_at) ?? '9999') > date);
  return balanceAt(
    sumOf(there, ({ archived_at, created_at, balance }) =>
      archived_at && !existedOn(created_at, date) ? 0 : balance,
    ),
    rows,
    new Set(there.map(({ id }) => id)),
    date,
    today,
  );
}

/** Whether a wallet was there on a day; one without a readable creation time always was. */
export function existedOn(createdAt: string | null | undefined, date: string): boolean {
  return (dayOf(createdAt) ?? '') <= date;
}

export function balanceChange(now: number, before: number): number | null {
  return Number.isFinite(now) && Number.isFinite(before) ? exact(now - before) : null;
}

/** How much of the money there was has been used, in whole percent; null when there was none. */
export function usedSplit(used: number, left: number): { usedPct: number } | null {
  const [usedPct = 0, leftPct = 0] = roundedShares([used, left]);
  return usedPct + leftPct > 0 ? { usedPct } : null;
}
