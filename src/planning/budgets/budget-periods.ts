import { type DateSpan, payCycleOf, payCyclesAround, shiftPayCycle } from '@/core/calendar';
import { cycleBuckets } from '@/spending/buckets';
import { customRange, type PeriodRange, rangeForPreset } from '@/spending/periods';

/** The columns of the chart: the cycles of the range, or for a single one that cycle and the five before it. */
export function chartCycles({ start, end }: DateSpan, payday: number): DateSpan[] {
  if (end <= payCycleOf(start, payday).end) return payCyclesAround(start, payday, 5, 0);
  return cycleBuckets({ start, end }, payday);
}

/** The range that a tap on a column chooses. */
export function rangeOfColumn(column: DateSpan, today: string, payday: number): PeriodRange {
  const current = payCycleOf(today, payday);
  if (column.start === current.start) return rangeForPreset('cur', today, payday);
  if (column.start === shiftPayCycle(current, -1, payday).start) return rangeForPreset('prev', today, payday);
  return customRange(column.start, column.end);
}
