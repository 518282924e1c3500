import { type DateSpan, isWithin, rangeDays } from '@/core/calendar';
import { bucketsFor, cumulative, flowSeries } from '@/spending/buckets';
import { monthStartIn } from '@/spending/periods';
import type { Txn } from '@/spending/records';

type Ids = ReadonlySet<string>;

/** What came in and what was spent over a period, a point for each date. */
export type FlowLines = { dates: string[]; income: number[]; expense: number[]; daily: boolean };

/** Running sums day by day; long periods have a sum for each pay cycle. `living` leaves out investments. */
export function flowLines(
  range: DateSpan,
  payday: number,
  wallets: Ids,
  report: readonly Txn[],
  living: readonly Txn[],
): FlowLines {
  const { unit, buckets } = bucketsFor(range, monthStartIn(range, payday));
  const daily = unit === 'day';
  const points = (sums: number[]) => (daily ? cumulative(sums) : sums);
  return {
    dates: buckets.map(({ start }) => start),
    income: points(flowSeries(report, wallets, buckets).income),
    expense: points(flowSeries(living, wallets, buckets).expense),
    daily,
  };
}

/** The same up to today, with what had been spent by each day of the period before. */
export function comparedLines(
  lines: FlowLines,
  { range, before, today, payday }: { range: DateSpan; before: DateSpan; today: string; payday: number },
  wallets: Ids,
  living: readonly Txn[],
): FlowLines & { before: number[] | null } {
  if (!lines.daily) return { ...lines, before: null };
  const begun = isWithin(range, today) ? rangeDays({ start: range.start, end: today }) : lines.dates.length;
  const shown = Math.max(2, begun);
  const earlier = flowLines(before, payday, wallets, [], living).expense;
  return {
    ...lines,
    dates: lines.dates.slice(0, shown),
    income: lines.income.slice(0, shown),
    expense: lines.expense.slice(0, shown),
    before: earlier.slice(0, Math.min(shown, lines.dates.length)),
  };
}
