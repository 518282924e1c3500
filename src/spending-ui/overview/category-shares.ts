import type { DateSpan } from '@/core/calendar';
import { sumOf } from '@/core/money-sums';
import { roundedShares } from '@/core/shares';
import { categoryBreakdown } from '@/spending/breakdowns';
import { type CategoryParents, rollUpCategories } from '@/spending/category-tree';
import type { CategoryKind, Txn } from '@/spending/records';
import { otherOutTotal, reportRows, type SystemIds } from '@/spending/totals';
import { groupChartSlices } from '@/ui/charts/slices';
import { chartOther } from '@/ui/theme';

type Ids = ReadonlySet<string>;

export type CategoryLine = {
  /** Null for entries without a category. */
  categoryId: string | null;
  amount: number;
  /** How many entries it has. */
  count: number;
  /** Whole percent; all lines together are 100. */
  percent: number;
  color: string;
};

export type CategoryShares = {
  lines: readonly CategoryLine[];
  total: number;
  slices: readonly { value: number; color: string }[];
  /** What the lines leave out. */
  invested: number;
  otherIn: number;
  otherOut: number;
};

const none: Ids = new Set();

/** The categories that the lines leave out: what is invested is not spent, and a loan is no income. */
export const leftOutOf = (kind: CategoryKind, { invest, otherIn }: SystemIds): Ids =>
  kind === 'expense' ? invest : otherIn;

/** Where the money of a period went or came from, by top-level category. */
export function categoryShares(
  rows: readonly Txn[],
  kind: CategoryKind,
  range: DateSpan,
  wallets: Ids,
  system: SystemIds,
  parentOf: CategoryParents,
): CategoryShares {
  const { otherOut } = system;
  const spending = kind === 'expense';
  // A loan repaid is spending only as far as it is interest.
  const report = reportRows(rollUpCategories(rows, parentOf), none, otherOut);
  const all = categoryBreakdown(report, wallets, range, kind);
  const excluded = leftOutOf(kind, system);
  const isExcluded = ({ categoryId }: { categoryId: string | null }) =>
    categoryId !== null && excluded.has(categoryId);
  const sum = (entries: readonly { amount: number }[]) => sumOf(entries, ({ amount }) => amount);

  const listed = all.filter((entry) => !isExcluded(entry));
  const left = sum(all.filter(isExcluded));
  const percents = roundedShares(listed.map(({ amount }) => amount));
  const { head, otherValue } = groupChartSlices(listed.map(({ amount }) => ({ value: amount })));
  return {
    lines: listed.map(({ categoryId, amount, count }, place) => ({
      categoryId,
      amount,
      count,
      percent: percents[place] ?? 0,
      color: head[place]?.color ?? chartOther,
    })),
    total: sum(listed),
    slices: otherValue > 0 ? [...head, { value: otherValue, color: chartOther }] : head,
    invested: spending ? left : 0,
    otherIn: spending ? 0 : left,
    otherOut: spending ? otherOutTotal(rows, wallets, range, otherOut) : 0,
  };
}
