import {
  addDays,
  type DateSpan,
  dayNum,
  isWithin,
  payCycleOf,
  rangeDays,
  shiftPayCycle,
} from '@/core/calendar';

/** The current pay cycle, the one before it, and the last 3, 6 or 12 with the current one. */
export const RANGE_PRESETS = ['cur', 'prev', 'c3', 'c6', 'c12'] as const;
export type RangePreset = (typeof RANGE_PRESETS)[number];

/** The period that a screen shows. */
export type PeriodRange = DateSpan & { preset: RangePreset | 'custom' };

const cyclesIn: Readonly<Record<RangePreset, number>> = { cur: 1, prev: 1, c3: 3, c6: 6, c12: 12 };

export function rangeForPreset(preset: RangePreset, today: string, payday: number): PeriodRange {
  const current = payCycleOf(today, payday);
  if (preset === 'prev') return { ...shiftPayCycle(current, -1, payday), preset };
  const first = shiftPayCycle(current, 1 - cyclesIn[preset], payday);
  return { start: first.start, end: current.end, preset };
}

/**
 * A preset chosen earlier, for today and the payday as they are now. Dates stay, under the name of the preset that has them
 * at present.
 */
export function presentRange(range: PeriodRange, today: string, payday: number): PeriodRange {
  if (range.preset !== 'custom') return rangeForPreset(range.preset, today, payday);
  const presets = RANGE_PRESETS.map((preset) => rangeForPreset(preset, today, payday));
  return presets.find(({ start, end }) => start === range.start && end === range.end) ?? range;
}

export function customRange(one: string, other: string): PeriodRange {
  const [start, end] = one <= other ? [one, other] : [other, one];
  return { start, end, preset: 'custom' };
}

/** The period just before: as many pay cycles, or as many days for dates picked by hand. */
export function previousRange(range: PeriodRange, payday: number): DateSpan {
  const end = addDays(range.start, -1);
  if (range.preset === 'custom') return { start: addDays(range.start, -rangeDays(range)), end };
  const first = shiftPayCycle(payCycleOf(range.start, payday), -cyclesIn[range.preset], payday);
  return { start: first.start, end };
}

/** The fewest days of a running period that say something beside an earlier one. */
const MIN_COMPARE_DAYS = 7;

export type AlignedComparison = {
  now: DateSpan;
  before: DateSpan;
  /** The present period is still running, and both are cut to the days it has had. */
  partial: boolean;
  /** The days compared. */
  days: number;
  tooEarly: boolean;
};

export function alignedCompare(now: DateSpan, before: DateSpan, today: string): AlignedComparison {
  const span = { start: now.start, end: now.end };
  if (!isWithin(span, today) || today === span.end)
    return { now: span, before, partial: false, days: rangeDays(span), tooEarly: false };
  const days = dayNum(today) - dayNum(span.start) + 1;
  const sameDay = addDays(before.start, days - 1);
  return {
    now: { start: span.start, end: today },
    before: { start: before.start, end: sameDay < before.end ? sameDay : before.end },
    partial: true,
    days,
    tooEarly: days < MIN_COMPARE_DAYS,
  };
}
