import { addDays } from '@/core/calendar';
import { calendarDayOf, isCalendarDate } from '@/core/dates';
import { GRACE_DAYS } from '@/core/final-closings';
import { lastDayOfMonth, lastDayOfPrevMonth } from '@/core/months';
import type { Asset } from '@/core/records';

import { closeMode } from './closing-rules';

// When the app asks to close the books of a month: on its last day, and once more in the first days after it.

/** A closing on one of so many last days of a month is that month's closing. */
const CLOSED_WINDOW_DAYS = 7;

export type ClosingPrompt = {
  /** The last day of the month to close. */
  periodEnd: string;
  phase: 'lastDay' | 'grace';
  /** Under which the device remembers that it has asked. */
  key: string;
};

/** The month from 1 to 12, for texts. */
export function periodMonthLabel(periodEnd: string): { month: number; year: number } {
  return { month: Number(periodEnd.slice(5, 7)), year: Number(periodEnd.slice(0, 4)) };
}

export function isPeriodClosed(periodEnd: string, closedPeriods: readonly string[]): boolean {
  const first = addDays(periodEnd, 1 - CLOSED_WINDOW_DAYS);
  return closedPeriods.some((date) => first <= date && date <= periodEnd);
}

function duePeriod(today: string): Pick<ClosingPrompt, 'periodEnd' | 'phase'> | null {
  if (today === lastDayOfMonth(today)) return { periodEnd: today, phase: 'lastDay' };
  if (Number(today.slice(8)) > GRACE_DAYS) return null;
  return { periodEnd: lastDayOfPrevMonth(today), phase: 'grace' };
}

/** Null when no month is to be closed today, or the device has asked already. */
export function closingPrompt({
  today,
  closedPeriods,
  reminded,
}: {
  today: string;
  /** The dates of the household's closings. */
  closedPeriods: readonly string[];
  /** The keys of the prompts shown before. */
  reminded: readonly string[];
}): ClosingPrompt | null {
  const due = isCalendarDate(today) ? duePeriod(today) : null;
  if (!due || isPeriodClosed(due.periodEnd, closedPeriods)) return null;
  const key = `${due.periodEnd}:${due.phase}`;
  return reminded.includes(key) ? null : { ...due, key };
}

/** An asset recorded since the period's end has no value of that day. */
export function hasAssetsFor(periodEnd: string, assets: readonly Pick<Asset, 'created_at'>[]): boolean {
  return assets.some(({ created_at }) => calendarDayOf(created_at) < periodEnd);
}

/**
 * The day that people mean who close without naming one: the last month's end, while that is open and they still know what
 * things were worth then.
 */
export function dayToClose(
  today: string,
  closedPeriods: readonly string[],
  /** Where there is no asset, the debts. */
  records: readonly Pick<Asset, 'created_at'>[],
): string {
  const lastEnd = lastDayOfPrevMonth(today);
  const meant =
    closeMode(lastEnd, today) === 'recent' &&
    !isPeriodClosed(lastEnd, closedPeriods) &&
    hasAssetsFor(lastEnd, records);
  return meant ? lastEnd : today;
}
