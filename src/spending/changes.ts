import { type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { ratioOf, sumOf } from '@/core/money-sums';

import type { Txn } from './records';
import { totalsFor } from './totals';

type Ids = ReadonlySet<string>;

/** The smallest relative change that is worth telling. */
const INSIGHT_MIN_RATIO = 0.15;

/** The relative change, 0.5 for half as much again; null when there was nothing before. */
export function changeRatio(now: number, before: number): number | null {
  return before > 0 ? ratioOf(now - before, before) : null;
}

export function isTelling(now: number, before: number): boolean {
  return Math.abs(changeRatio(now, before) ?? 0) >= INSIGHT_MIN_RATIO;
}

export type CategoryChange = {
  categoryId: string | null;
  now: number;
  before: number;
  /** `now` less `before`. */
  diff: number;
};

/** What was spent in each category in two periods, the largest change first. */
export function categoryChanges(
  rows: readonly Txn[],
  wallets: Ids,
  now: DateSpan,
  before: DateSpan,
): CategoryChange[] {
  const sums = new Map<string | null, { now: number; before: number }>();
  for (const row of rows) {
    if (row.kind !== 'expense' || !wallets.has(row.wallet_id)) continue;
    const isNow = isWithin(now, row.occurred_on);
    if (!isNow && !isWithin(before, row.occurred_on)) continue;
    const sum = sums.get(row.category_id) ?? { now: 0, before: 0 };
    sum[isNow ? 'now' : 'before'] += row.amount;
    sums.set(row.category_id, sum);
  }
  return [...sums]
    .map(([categoryId, sum]) => ({
      categoryId,
      now: exact(sum.now),
      before: exact(sum.before),
      diff: exact(sum.now - sum.before),
    }))
    .sort((a, b) => Math.abs(b.diff) - Math.abs(a.diff));
}

/** The changes worth telling. A category that had nothing before counts by what it adds to all spending. */
export function tellingChanges(changes: readonly CategoryChange[]): CategoryChange[] {
  const least = sumOf(changes, ({ before }) => before) * INSIGHT_MIN_RATIO;
  return changes.filter(({ now, before }) => (before === 0 ? now >= least : isTelling(now, before)));
}

type Change = { now: number; before: number };

export type RangeInsight =
  | ({ kind: 'spentUp' | 'spentDown' | 'savedMore' | 'savedLess' } & Change)
  | ({ kind: 'catUp' | 'catDown'; categoryId: string | null } & Change);

/** What changed against the period before: spending, saving, and the categories that rose and fell most. */
export function rangeInsights(
  rows: readonly Txn[],
  wallets: Ids,
  now: DateSpan,
  before: DateSpan,
  excluded: Ids = new Set(),
): RangeInsight[] {
  const counted = rows.filter((row) => row.kind !== 'expense' || !excluded.has(row.category_id ?? ''));
  const [present, past] = [totalsFor(counted, wallets, now), totalsFor(counted, wallets, before)];
  const insights: RangeInsight[] = [];

  const spent = { now: present.spent, before: past.spent };
  if (isTelling(spent.now, spent.before))
    insights.push({ kind: spent.now > spent.before ? 'spentUp' : 'spentDown', ...spent });

  const saved = { now: present.net, before: past.net };
  if (isTelling(saved.now, saved.before))
    insights.push({ kind: saved.now > saved.before ? 'savedMore' : 'savedLess', ...saved });

  // Of equal changes that of the category with more in the present period.
  const moves = categoryChanges(counted, wallets, now, before)
    .filter((move) => isTelling(move.now, move.before))
    .sort((a, b) => Math.abs(b.diff) - Math.abs(a.diff) || b.now - a.now);
  const [rise, fall] = [moves.find(({ diff }) => diff > 0), moves.find(({ diff }) => diff < 0)];
  if (rise) insights.push({ kind: 'catUp', ...moveOf(rise) });
  if (fall) insights.push({ kind: 'catDown', ...moveOf(fall) });
  return insights;
}

const moveOf = ({ categoryId, now, before }: CategoryChange) => ({ categoryId, now, before });
