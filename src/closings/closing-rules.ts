import { dayNum } from '@/core/calendar';
import { isCalendarDate } from '@/core/dates';
import { exact } from '@/core/exact';
import { isYearOver } from '@/core/final-closings';
import type { Asset } from '@/core/records';

/** So many days after a date people still know what their assets are worth, and type it. */
const CLOSE_TYPED_WINDOW_DAYS = 7;

/**
 * "today" takes the values typed; "recent" takes today's values and goes back from them; "past" only shows what
 * the records say.
 */
export type CloseMode = 'today' | 'recent' | 'past';

function daysBetween(from: string, to: string): number {
  return dayNum(to) - dayNum(from);
}

function isBackDatedClose(closeDate: string, today: string): boolean {
  return isCalendarDate(closeDate) && isCalendarDate(today) && closeDate < today;
}

export function closeMode(closeDate: string, today: string): CloseMode {
  if (!isBackDatedClose(closeDate, today)) return 'today';
  return daysBetween(closeDate, today) <= CLOSE_TYPED_WINDOW_DAYS ? 'recent' : 'past';
}

/** Whether the closing of a date can never be taken back. */
export function isFinalClose(closeDate: string, today: string): boolean {
  return isBackDatedClose(closeDate, today) && isYearOver(closeDate, today);
}

/** Closings of earlier years stay as they are; a date of such a year that was never closed still can be. */
export function isLockedReclose(closeDate: string, today: string, closedDates: readonly string[]): boolean {
  return isFinalClose(closeDate, today) && closedDates.includes(closeDate);
}

/** People type what an asset is worth today; what is stored contains the entries still to come. */
export function storedValueFromToday(typed: number, pendingChange: number): number {
  return exact(typed + pendingChange);
}

export function inPeriod({ start_date }: Pick<Asset, 'start_date'>, date: string): boolean {
  return !start_date || start_date <= date;
}

/** The assets still without a value; a typed 0 is one. */
export function blankValueIds(ids: readonly string[], texts: Readonly<Record<string, string>>): string[] {
  return ids.filter((id) => !texts[id]?.trim());
}
