import { addDays, type DateSpan, isWithin, payCycleOf, rangeDays, shiftPayCycle } from '@/core/calendar';
import { exact } from '@/core/exact';
import { addTo } from '@/core/money-sums';
import { entriesOf } from '@/spending/breakdowns';
import { bucketIndexOf, type ChartBuckets, cycleBuckets, cycleShare } from '@/spending/buckets';
import { type CategoryParents, rollUpCategories } from '@/spending/category-tree';
import type { CategoryKind, Txn } from '@/spending/records';
import { reportRows, type SystemIds } from '@/spending/totals';

import { type CategoryShares, categoryShares, leftOutOf } from '../overview/category-shares';

type Ids = ReadonlySet<string>;

type Asked = {
  kind: CategoryKind;
  range: DateSpan;
  wallets: Ids;
  system: SystemIds;
  parentOf: CategoryParents;
  /** One category, or null for all. */
  selected: string | null;
  buckets: readonly DateSpan[];
};

export type Breakdown = {
  shares: CategoryShares;
  /** Of the selected category, or of all. */
  shown: number;
  /** The entries that make it up. */
  count: number;
  /** The amounts of each bucket by category, the largest first. */
  columns: readonly (readonly { categoryId: string | null; amount: number }[])[];
};

const none: Ids = new Set();

/** Where the money of a period went or came from. A selected subcategory is told apart from its parent. */
export function breakdownOf(rows: readonly Txn[], asked: Asked): Breakdown {
  const { kind, range, wallets, system, selected, buckets } = asked;
  const isChild = selected !== null && Boolean(asked.parentOf.parents.get(selected));
  const parentOf = isChild ? { ...asked.parentOf, parents: new Map<string, null>() } : asked.parentOf;
  const shares = categoryShares(rows, kind, range, wallets, system, parentOf);

  const excluded = leftOutOf(kind, system);
  const report = reportRows(rollUpCategories(rows, parentOf), none, system.otherOut);
  const counted = entriesOf(report, wallets, range, kind).filter(
    (row) => !excluded.has(row.category_id ?? ''),
  );
  const sums = buckets.map(() => new Map<string | null, number>());
  for (const { category_id: category, amount, occurred_on: date } of counted) {
    const sum = sums[bucketIndexOf(buckets, date)];
    if (sum && (selected === null || category === selected)) addTo(sum, category, amount);
  }
  const lines = shares.lines.filter(({ categoryId }) => selected === null || categoryId === selected);
  return {
    shares,
    shown: selected === null ? shares.total : (lines[0]?.amount ?? 0),
    count: lines.reduce((sum, { count }) => sum + count, 0),
    columns: sums.map((sum) =>
      [...sum]
        .map(([categoryId, amount]) => ({ categoryId, amount: exact(amount) }))
        .sort((a, b) => b.amount - a.amount),
    ),
  };
}

type AverageOn = { unit: ChartBuckets['unit']; today: string; payday: number; since: string };

/** The days of a range of which something is known: none ahead, unless all are, and none from before the books began. */
function knownDays({ start, end }: DateSpan, { unit, today, payday, since }: AverageOn): DateSpan {
  if (start <= today && today < end) end = today;
  if (start < since && since <= end) {
    const month = payCycleOf(since, payday).start;
    // Whoever begins in the first week of a month has recorded that month.
    const whole = unit === 'cycle' && since < addDays(month, 7);
    if (!whole) start = since;
    else if (start < month) start = month;
  }
  return { start, end };
}

/** Without the month that has only begun; null when no other one is known from its first day on. */
function wholeMonths({ start, end }: DateSpan, { unit, payday }: AverageOn): DateSpan | null {
  const last = payCycleOf(end, payday);
  if (unit !== 'cycle' || end === last.end || start > shiftPayCycle(last, -1, payday).start) return null;
  return { start, end: addDays(last.start, -1) };
}

export type Average = {
  amount: number;
  /** The month that has only begun does not count. */
  ofWholeMonths: boolean;
};

/**
 * What the shown amount comes to in a week or pay cycle. Of a running period only what has passed counts, as nobody knows yet
 * what the rest will bring. But a salary or a rent comes once a month: it would count in full for the first few days.
 */
export function averageOf(rows: readonly Txn[], asked: Omit<Asked, 'buckets'>, on: AverageOn): Average {
  const { unit, payday } = on;
  const known = knownDays(asked.range, on);
  const whole = wholeMonths(known, on);
  const sumIn = (range: DateSpan) => ({ range, ...breakdownOf(rows, { ...asked, range, buckets: [] }) });
  const all = sumIn(known);
  const earlier = whole ? sumIn(whole) : all;
  const months = cycleBuckets(earlier.range, payday).length;
  const isMonthly = asked.kind === 'income' || (earlier.count === months && all.count <= months + 1);
  const ofWholeMonths = whole !== null && isMonthly && earlier.shown > 0;
  const { range, shown } = ofWholeMonths ? earlier : all;
  const length = unit === 'week' ? rangeDays(range) / 7 : cycleShare(range, payday);
  return { amount: exact(shown / Math.max(1, length)), ofWholeMonths };
}

export type Transfers = {
  rows: readonly Txn[];
  columns: readonly { in: number; out: number }[];
  in: number;
  out: number;
};

/** What moved into the wallets in view and out of them; between two of them it counts as both. */
export function transfersOf(
  rows: readonly Txn[],
  wallets: Ids,
  range: DateSpan,
  buckets: readonly DateSpan[],
): Transfers {
  const moved = rows.filter(
    ({ kind, wallet_id: from, to_wallet_id: to, occurred_on: date }) =>
      kind === 'transfer' && isWithin(range, date) && (wallets.has(from) || wallets.has(to ?? '')),
  );
  const columns = buckets.map(() => ({ in: 0, out: 0 }));
  const whole = { in: 0, out: 0 };
  for (const { wallet_id: from, to_wallet_id: to, amount, occurred_on: date } of moved)
    for (const sum of [whole, columns[bucketIndexOf(buckets, date)]]) {
      if (sum && wallets.has(to ?? '')) sum.in = exact(sum.in + amount);
      if (sum && wallets.has(from)) sum.out = exact(sum.out + amount);
    }
  return { rows: moved, columns, ...whole };
}
