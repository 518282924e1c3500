import {
  addDays,
  cycleLength,
  type DateSpan,
  dayNum,
  isoOfDay,
  isWithin,
  payCycleOf,
  rangeDays,
  shiftPayCycle,
} from '@/core/calendar';
import { exact } from '@/core/exact';

import type { Txn } from './records';

/** The parts of a period that a chart draws, in order and without gaps. */
export type ChartBuckets = { unit: 'day' | 'week' | 'cycle'; buckets: DateSpan[] };

/** Longer ranges are drawn by pay cycles. */
const LONGEST_DAYS = 62;

/** Spans of so many days from the range's first day on; the last ends with the range. */
function spansOf({ start, end }: DateSpan, days: number): DateSpan[] {
  const [first, last] = [dayNum(start), dayNum(end)];
  return Array.from({ length: Math.max(0, Math.ceil((last - first + 1) / days)) }, (_, index) => ({
    start: isoOfDay(first + index * days),
    end: isoOfDay(Math.min(last, first + (index + 1) * days - 1)),
  }));
}

/** The pay cycles that meet a range, cut to it. */
export function cycleBuckets({ start, end }: DateSpan, payday: number): DateSpan[] {
  const buckets: DateSpan[] = [];
  for (let cycle = payCycleOf(start, payday); cycle.start <= end; cycle = shiftPayCycle(cycle, 1, payday)) {
    buckets.push({
      start: cycle.start > start ? cycle.start : start,
      end: cycle.end < end ? cycle.end : end,
    });
    if (cycle.end >= end) break; // Behind it there may be no further cycle.
  }
  return buckets;
}

/** What says which months can be told of: `since` is the day on which the books began. */
export type Known = { today: string; payday: number; since: string };

/** The whole months of a range that are over. Whoever begins in the first week of a month has recorded that month. */
export function monthsOver(range: DateSpan, { today, payday, since }: Known): DateSpan[] {
  return cycleBuckets(range, payday).filter(({ start, end }) => {
    const month = payCycleOf(start, payday);
    return start === month.start && end === month.end && end <= today && since < addDays(start, 7);
  });
}

/** All that parts in order and without gaps cover; null without parts. */
export function wholeOf(parts: readonly DateSpan[]): DateSpan | null {
  const [first, last] = [parts[0], parts.at(-1)];
  return first && last ? { start: first.start, end: last.end } : null;
}

/** For lines: a point a day. */
export function bucketsFor(range: DateSpan, payday: number): ChartBuckets {
  if (rangeDays(range) <= LONGEST_DAYS) return { unit: 'day', buckets: spansOf(range, 1) };
  return { unit: 'cycle', buckets: cycleBuckets(range, payday) };
}

/** For columns: seven days each, counted from the range's first day. */
export function columnBuckets(range: DateSpan, payday: number): ChartBuckets {
  if (rangeDays(range) <= LONGEST_DAYS) return { unit: 'week', buckets: spansOf(range, 7) };
  return { unit: 'cycle', buckets: cycleBuckets(range, payday) };
}

/** The length of a range in pay cycles; a budget's limit for the range is its amount times this. */
export function cycleShare(range: DateSpan, payday: number): number {
  return cycleBuckets(range, payday).reduce(
    (share, bucket) => share + rangeDays(bucket) / cycleLength(payCycleOf(bucket.start, payday)),
    0,
  );
}

/** −1 when no bucket holds the date. */
export function bucketIndexOf(buckets: readonly DateSpan[], date: string): number {
  let [low, high] = [0, buckets.length - 1];
  while (low <= high) {
    const middle = (low + high) >> 1;
    const bucket = buckets[middle];
    if (!bucket || date < bucket.start) high = middle - 1;
    else if (date > bucket.end) low = middle + 1;
    else return middle;
  }
  return -1;
}

/**
 * Of months in a row, those in which the books were kept. Whoever comes back after an empty month did not live on nothing in it,
 * and what is then found missing in a wallet is not one month's spending. All months count for people who record less than once a
 * week: they may have had nothing to record.
 */
export function keptMonths<Month extends DateSpan>(months: Month[], rows: readonly Txn[]): Month[] {
  const entries = months.map(() => 0);
  for (const { occurred_on: date } of rows) {
    const place = bucketIndexOf(months, date);
    if (place >= 0) entries[place]! += 1;
  }
  const isKept = (_: unknown, place: number) => entries[place] !== 0 && entries[place - 1] !== 0;
  const kept = months.filter(isKept);
  const recorded = entries.filter(isKept).reduce((sum, count) => sum + count, 0);
  return kept.length > 0 && recorded >= 4 * kept.length ? kept : months;
}

export type FlowSeries = { income: number[]; expense: number[] };

/** What came in and went out in each bucket; transfers count as neither. */
export function flowSeries(
  rows: readonly Txn[],
  wallets: ReadonlySet<string>,
  buckets: readonly DateSpan[],
): FlowSeries {
  const income = buckets.map(() => 0);
  const expense = buckets.map(() => 0);
  const whole = wholeOf(buckets);
  let index = 0;
  for (const { kind, amount, wallet_id: wallet, occurred_on: date } of rows) {
    const sums = kind === 'income' ? income : kind === 'expense' ? expense : null;
    if (!sums || !whole || !isWithin(whole, date) || !wallets.has(wallet)) continue;
    // Rows come by date, so most lie in the bucket of the one before.
    const last = buckets[index];
    if (!last || !isWithin(last, date)) index = bucketIndexOf(buckets, date);
    const sum = sums[index];
    if (sum !== undefined) sums[index] = sum + amount;
  }
  return { income: income.map(exact), expense: expense.map(exact) };
}

export function cumulative(values: readonly number[]): number[] {
  let sum = 0;
  return values.map((value) => (sum = exact(sum + value)));
}
