import { type DateSpan, payCycleOf, type PayCycle, shiftPayCycle, weekOf } from '@/core/calendar';
import { type AlignedComparison, alignedCompare, type PeriodRange, previousRange } from '@/spending/periods';

/** All the periods that the overview of a range tells about. */
export type OverviewPeriods = {
  range: PeriodRange;
  before: DateSpan;
  compared: AlignedComparison;
  /** The present pay cycle and week, whatever the range. */
  cycle: PayCycle;
  week: DateSpan;
  /** As far into the last pay cycle as today is into this one: the day that the balance is compared with. */
  balanceDay: string;
  /** Holds them all. */
  whole: DateSpan;
};

export function overviewPeriods(range: PeriodRange, today: string, payday: number): OverviewPeriods {
  const before = previousRange(range, payday);
  const cycle = payCycleOf(today, payday);
  const week = weekOf(today);
  const spans = [before, range, cycle, week];
  return {
    range,
    before,
    compared: alignedCompare(range, before, today, payday),
    cycle,
    week,
    balanceDay: alignedCompare(cycle, shiftPayCycle(cycle, -1, payday), today, payday).before.end,
    whole: {
      start: spans.map(({ start }) => start).reduce((a, b) => (a < b ? a : b)),
      end: spans.map(({ end }) => end).reduce((a, b) => (a > b ? a : b)),
    },
  };
}
