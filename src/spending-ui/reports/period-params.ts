import { isCalendarDate } from '@/core/dates';
import { customRange, type PeriodRange, RANGE_PRESETS, rangeForPreset } from '@/spending/periods';

/** As one spending screen hands its period to another. */
export type PeriodParams = { preset?: string; from?: string; to?: string };

/** The period that a link asks for; null when it names none. */
export function periodOf(
  { preset, from, to }: PeriodParams,
  today: string,
  payday: number,
): PeriodRange | null {
  const known = RANGE_PRESETS.find((candidate) => candidate === preset);
  if (known) return rangeForPreset(known, today, payday);
  return isCalendarDate(from) && isCalendarDate(to) ? customRange(from, to) : null;
}
