import { addDays, type DateSpan, dayNum, isWithin, rangeDays } from '@/core/calendar';
import { exact } from '@/core/exact';
import { addTo, sumOf } from '@/core/money-sums';
import { entriesOf } from '@/spending/breakdowns';
import {
  bucketIndexOf,
  type ChartBuckets,
  cycleBuckets,
  cycleShare,
  keptMonths,
  type Known,
  monthsOver,
} from '@/spending/buckets';
import { type CategoryParents, rollUpCategories } from '@/spending/category-tree';
import type { CategoryKind, Txn } from '@/spending/records';
import { reportRows, type SystemIds } from '@/spending/totals';

import { type CategoryShares, categoryShares, leftOutOf } from '../overview/category-shares';

type Ids = ReadonlySet<string>;

type AskedEntries = {
  kind: CategoryKind;
  range: DateSpan;
  wallets: Ids;
  system: SystemIds;
  parentOf: CategoryParents;
  /** One category, or null for all. */
  selected: string | null;
};

export type Breakdown = {
  shares: CategoryShares;
  /** Of the selected category, or of all. */
  shown: number;
  /** The amounts of each bucket by category, the largest first. */
  columns: readonly (readonly { categoryId: string | null; amount: number }[])[];
};

const none: Ids = new Set();

/** A selected subcategory is told apart from its parent. */
function parentsFor({ selected, parentOf }: AskedEntries): CategoryParents {
  const isChild = selected !== null && Boolean(parentOf.parents.get(selected));
  return isChild ? { ...parentOf, parents: new Map() } : parentOf;
}

/** The entries that make up the shown amount, in the categories that they count in. */
function shownEntries(rows: readonly Txn[], asked: AskedEntries): Txn[] {
  const { kind, range, wallets, system, selected } = asked;
  const excluded = leftOutOf(kind, system);
  const report = reportRows(rollUpCategories(rows, parentsFor(asked)), none, system.otherOut);
  return entriesOf(report, wallets, range, kind).filter(
    ({ category_id: category }) =>
      !excluded.has(category ?? '') && (selected === null || category === selected),
  );
}

/** Where the money of a period went or came from. */
export function breakdownOf(
  rows: readonly Txn[],
  asked: AskedEntries & { buckets: readonly DateSpan[] },
): Breakdown {
  const { kind, range, wallets, system, buckets } = asked;
  const entries = shownEntries(rows, asked);
  const sums = buckets.map(() => new Map<string | null, number>());
  for (const { category_id: category, amount, occurred_on: date } of entries) {
    const sum = sums[bucketIndexOf(buckets, date)];
    if (sum) addTo(sum, category, amount);
  }
  return {
    shares: categoryShares(rows, kind, range, wallets, system, parentsFor(asked)),
    shown: sumOf(entries, ({ amount }) => amount),
    columns: sums.map((sum) =>
      [...sum]
        .map(([categoryId, amount]) => ({ categoryId, amount: exact(amount) }))
        .sort((a, b) => b.amount - a.amount),
    ),
  };
}

export type Average = {
  amount: number;
  /** Only the months that are over make it up, while others are in view. */
  ofMonthsOver: boolean;
};

type AverageKnown = Known & { unit: ChartBuckets['unit'] };

/**
 * What the shown amount comes to in a week or month. The rent of the 1st, typed by somebody who begins on the 18th, counts with
 * the days since then; food that was only recorded from the 18th on does not, as these would make too little of it.
 */
export function averageOf(rows: readonly Txn[], asked: AskedEntries, known: AverageKnown): Average {
  const { since } = known;
  const first = rows.at(-1)?.occurred_on ?? since;
  const entries = shownEntries(rows, asked);
  const average = averageSince(rows, entries, asked.range, known);
  if (first >= since || since > asked.range.end) return average;
  const withEarlier = averageSince(rows, entries, asked.range, { ...known, since: first });
  return withEarlier.amount > average.amount ? withEarlier : average;
}

/**
 * Only whole months count once one is over: a salary on the 28th or a rent on the 1st would make too little or too much of the
 * running one. Otherwise what has passed since the books began counts, as nobody knows yet what the rest will bring.
 */
function averageSince(
  rows: readonly Txn[],
  entries: readonly Txn[],
  whole: DateSpan,
  { unit, ...known }: AverageKnown,
): Average {
  const { today, payday, since } = known;
  const shownIn = (spans: readonly DateSpan[]) =>
    sumOf(entries, ({ amount, occurred_on: date }) => (bucketIndexOf(spans, date) >= 0 ? amount : 0));
  const months = unit === 'cycle' ? keptMonths(monthsOver(whole, known), rows) : [];
  const [first, next] = months;
  // Who began on the 5th, after the salary had come, has that month without it, if with some small gift: the next one came
  // before a month had passed.
  if (first && next && since >= first.start) {
    const end = addDays(next.start, dayNum(since) - dayNum(first.start));
    if (shownIn([{ start: next.start, end }]) > 5 * shownIn([first])) months.shift();
  }
  const shown = shownIn(months);
  if (shown > 0) {
    const ofMonthsOver = months.length < cycleBuckets(whole, payday).length;
    return { amount: exact(shown / months.length), ofMonthsOver };
  }
  let { start, end } = whole;
  if (start < since && since <= end) start = since;
  if (start <= today && today < end) end = today;
  const range = { start, end };
  const length = unit === 'week' ? rangeDays(range) / 7 : cycleShare(range, payday);
  return { amount: exact(shownIn([range]) / Math.max(1, length)), ofMonthsOver: false };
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
