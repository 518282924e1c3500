import { exact } from '@/core/exact';
import { groupedBy } from '@/core/grouped';
import { shiftYm, ymOf } from '@/core/months';
import type { Cashflow } from '@/core/records';
import { today } from '@/core/today';

import { type DateRange, holds } from './date-range';

type MonthGroup<T> = { ym: string; items: T[] };

/** Months in the order in which each first occurs; their entries keep their order. */
export function groupByMonth<T extends { date: string }>(entries: readonly T[]): MonthGroup<T>[] {
  return [...groupedBy(entries, ({ date }) => ymOf(date))].map(([ym, items]) => ({ ym, items }));
}

type Origin = Pick<Cashflow, 'kind' | 'is_opening' | 'began'>;
type Flow = Pick<
  Cashflow,
  'date' | 'happened' | 'type' | 'amount' | 'asset_id' | 'contributor_id' | keyof Origin
>;

/** Neither what only moved between assets nor what was there before is money in or out. */
export const isMoneyMoved = ({ kind, is_opening, began }: Origin) =>
  kind !== 'Transfer' && !is_opening && !began;

/** In a month's sum, an asset's first value stands also for what had been recorded before and was tied to it later. */
export const countsBesideFirst = (entry: Cashflow, _place: number, month: readonly Cashflow[]) =>
  !month.some(
    ({ is_opening, asset_id, date, created_at }) =>
      is_opening && asset_id === entry.asset_id && entry.date <= date && entry.created_at < created_at,
  );

type FlowFilter = {
  range: DateRange;
  today?: string;
  assetId?: string | null;
  memberId?: string | null;
};

export type MonthlyFlow = { ym: string; inSum: number; outSum: number; net: number };

/** Money in and out of the assets by month, oldest first. */
export function monthlyFlowBars(
  flows: readonly Flow[],
  { range, today: now = today(), assetId, memberId }: FlowFilter,
): MonthlyFlow[] {
  const sums = new Map<string, { inSum: number; outSum: number }>();
  let end = ymOf(range.to ?? now);
  for (const flow of flows) {
    if (!isMoneyMoved(flow) || !holds(range, flow, now)) continue;
    if (assetId && flow.asset_id !== assetId) continue;
    if (memberId && flow.contributor_id !== memberId) continue;
    const ym = ymOf(flow.date);
    if (flow.happened && ym > end) end = ym;
    const sum = sums.get(ym) ?? { inSum: 0, outSum: 0 };
    const side = flow.type === 'In' ? 'inSum' : 'outSum';
    sum[side] = exact(sum[side] + flow.amount);
    sums.set(ym, sum);
  }
  const [first] = [...sums.keys()].sort();
  if (!first) return [];

  const months: MonthlyFlow[] = [];
  for (let ym = range.from ? ymOf(range.from) : first; ym <= end; ym = shiftYm(ym, -1)) {
    const { inSum, outSum } = sums.get(ym) ?? { inSum: 0, outSum: 0 };
    months.push({ ym, inSum, outSum, net: exact(inSum - outSum) });
  }
  return months;
}
