import { closestFirst } from '@/core/sorting';
import { today } from '@/core/today';

/** Local dates "YYYY-MM-DD", both within the range; null leaves that end open. */
export type DateRange = { from: string | null; to: string | null };

export function inRange(date: string, { from, to }: DateRange): boolean {
  return (!from || date >= from) && (!to || date <= to);
}

/** The same for a movement: a range up to today also holds what was recorded where the next day has begun already. */
export function holds(
  range: DateRange,
  { date, happened }: { date: string; happened: boolean },
  now: string,
): boolean {
  return inRange(date, range) || (happened && date > now && inRange(now, range));
}

/** The same day so many months earlier; a day which that month lacks runs on into the next: 31 March gives 3 March. */
export function fromMonthsBefore(months: number, date: string): string {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 - months, day)).toISOString().slice(0, 10);
}

/** With an open end it also holds what is still to come. */
export function rangeMonthsAgo(months: number, openEnd = false): DateRange {
  const now = today();
  return { from: fromMonthsBefore(months, now), to: openEnd ? null : now };
}

export const defaultRange = (openEnd = false) => rangeMonthsAgo(12, openEnd);

/** Spans back from today. */
const RANGE_PRESETS = [
  { key: '1m', months: 1, label: 'dateRange.m1' },
  { key: '3m', months: 3, label: 'dateRange.m3' },
  { key: '6m', months: 6, label: 'dateRange.m6' },
  { key: '12m', months: 12, label: 'dateRange.y1' },
] as const;

export type RangePreset = (typeof RANGE_PRESETS)[number];
export type RangePresetKey = RangePreset['key'];

/** The screen's own preset first, then those nearest to it. */
export function presetOrder(first: RangePresetKey): readonly RangePreset[] {
  const preset = RANGE_PRESETS.find(({ key }) => key === first);
  return preset ? closestFirst(RANGE_PRESETS, preset, ({ months }) => months) : RANGE_PRESETS;
}

/** The preset that gives this range today. */
export function presetOf({ from, to }: DateRange, now = today()): RangePresetKey | null {
  if (to && to !== now) return null;
  return RANGE_PRESETS.find(({ months }) => fromMonthsBefore(months, now) === from)?.key ?? null;
}

/** A preset chosen `before`, which was today then, is that of today again when a new day has come. */
export function movedOn(range: DateRange, before: string, now: string): DateRange {
  const chosen = presetOf(range, before);
  const preset = RANGE_PRESETS.find(({ key }) => key === chosen);
  return preset ? { from: fromMonthsBefore(preset.months, now), to: range.to && now } : range;
}
