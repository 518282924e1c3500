import { type DateSpan, isWithin } from '@/core/calendar';
import { groupedBy } from '@/core/grouped';
import { hashOf } from '@/core/hash';
import { sumOf } from '@/core/money-sums';
import { dateIn } from '@/core/months';
import { compareCode } from '@/core/sorting';

import { billKey } from './bill-words';
import { isSpentBy, type Txn } from './records';

type Ids = ReadonlySet<string>;

/** Payments up to so much above or below the median belong together. */
const RECURRING_AMOUNT_BAND = 0.2;
/** In so many different months a payment must have come back. */
export const RECURRING_MIN_MONTHS = 6;
/** Years to choose from, the current one included. */
const RECURRING_YEARS = 4;

export type YearWindow = DateSpan & { year: number; current: boolean };

/** The current year up to today, then whole years backwards. */
export function recurringYears(today: string): YearWindow[] {
  return Array.from({ length: RECURRING_YEARS }, (_, back) => {
    const year = Number(today.slice(0, 4)) - back;
    return { year, start: `${year}-01-01`, end: back ? `${year}-12-31` : today, current: back === 0 };
  });
}

/**
 * What to begin with: in its first months nothing can have come back often enough in a year, nor in the one before if the books
 * began too late in it.
 */
export function firstRecurringYear(years: readonly YearWindow[], since = ''): YearWindow | undefined {
  const [current, before] = years;
  const isYoung = current && monthsInWindow(current) < RECURRING_MIN_MONTHS;
  return isYoung && before && since < `${before.year}-08` ? before : current;
}

export function monthsInWindow({ current, end }: YearWindow): number {
  return current ? Number(end.slice(5, 7)) : 12;
}

function medianOf(sorted: readonly number[]): number {
  const [low, high] = [sorted[(sorted.length - 1) >> 1] ?? 0, sorted[sorted.length >> 1] ?? 0];
  return (low + high) / 2;
}

/** The payments whose amount is like that of most. */
function alike(payments: readonly Txn[]): Txn[] {
  const median = medianOf(payments.map(({ amount }) => amount).sort((a, b) => a - b));
  // A hair more than the band, as its limits are binary fractions.
  const room = median * (RECURRING_AMOUNT_BAND + 1e-9);
  return payments.filter(({ amount }) => Math.abs(amount - median) <= room);
}

/** The person's own expenses by what their notes say was paid, for any month; without a note nothing recurs. */
function groupsIn(rows: readonly Txn[], window: DateSpan, me: string, excluded: Ids): Map<string, Txn[]> {
  const own = rows.filter(
    (row) =>
      row.kind === 'expense' &&
      isSpentBy(me, row) &&
      isWithin(window, row.occurred_on) &&
      !excluded.has(row.category_id ?? ''),
  );
  const groups = groupedBy(own, (row) => billKey(row.note ?? ''));
  groups.delete('');
  return groups;
}

export type RecurringGroup = {
  /** What the notes have in common. */
  key: string;
  /** These three and `lastOn` are the latest payment's. */
  note: string;
  category_id: string | null;
  amount: number;
  /** Different months with a payment. */
  months: number;
  count: number;
  total: number;
  lastOn: string;
  /** It comes several times a month, counting also what cost more or less. */
  often: boolean;
};

const monthsOf = (payments: readonly Txn[]) =>
  new Set(payments.map((payment) => payment.occurred_on.slice(0, 7))).size;

/**
 * When a payment is due again: on the same day of the next month, or on that month's last. What comes more often, like lunch
 * or fruit, is due on no such day: null.
 */
export function nextPayment({ lastOn, often }: RecurringGroup): string | null {
  if (often) return null;
  const [year = 0, month = 0, day = 0] = lastOn.split('-').map(Number);
  return dateIn(year, month + 1, day);
}

/** The expenses that come back month after month, the dearest first. */
export function findRecurring(
  rows: readonly Txn[],
  window: DateSpan,
  me: string,
  excluded: Ids = new Set(),
): RecurringGroup[] {
  const found: RecurringGroup[] = [];
  for (const [key, group] of groupsIn(rows, window, me, excluded)) {
    if (group.length < RECURRING_MIN_MONTHS) continue;
    const payments = alike(group);
    const months = monthsOf(payments);
    const [first, ...others] = payments;
    if (!first || months < RECURRING_MIN_MONTHS) continue;
    const last = others.reduce((a, b) => (b.occurred_on > a.occurred_on ? b : a), first);
    found.push({
      key,
      note: last.note?.trim() ?? '',
      category_id: last.category_id,
      amount: last.amount,
      months,
      count: payments.length,
      total: sumOf(payments, (payment) => payment.amount),
      lastOn: last.occurred_on,
      often: group.length >= 1.5 * monthsOf(group),
    });
  }
  return found.sort((a, b) => b.total - a.total || b.months - a.months);
}

/** Stands for a group in an address: browsers and servers remember those, and notes are private. */
export const addressKey = (me: string, key: string) => hashOf(`${me} ${key}`).toString(36);

/** The payments of one group, newest first. */
export function recurringMembers(
  rows: readonly Txn[],
  window: DateSpan,
  me: string,
  key: string,
  excluded: Ids = new Set(),
): Txn[] {
  return alike(groupsIn(rows, window, me, excluded).get(key) ?? []).sort((a, b) =>
    compareCode(b.occurred_on, a.occurred_on),
  );
}
