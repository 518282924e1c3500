import { monthsBetween, shiftMonth } from '@/core/months';
import { today } from '@/core/today';

// Goals count in calendar months; the day of the month plays no part. `now` is a local date "YYYY-MM-DD".

/** Whole months from this month to the date's; negative when it has passed. */
export function monthsUntil(date: string, now: string): number {
  return monthsBetween(now, date) || 0;
}

/** The first day of the month that lies so many months after this one. */
export function monthAfter(months: number, now: string): string {
  return shiftMonth(now, months);
}

export function monthsElapsed(start: string | null, now: string): number | null {
  return start ? Math.max(0, -monthsUntil(start, now)) : null;
}

/** The share of a goal's time that has passed, from 0 to 1; null when its start is not known. */
export function timeProgressOf(start: string | null, target: string, now: string = today()): number | null {
  const elapsed = monthsElapsed(start, now);
  if (elapsed === null) return null;
  const total = elapsed + Math.max(0, monthsUntil(target, now));
  return total > 0 ? Math.min(1, elapsed / total) : 1;
}

// A retirement goal keeps the age at retirement and its date; the age today follows from the two.

export function retirementDateFor(currentAge: number, retireAge: number, now: string = today()): string {
  return monthAfter(Math.round((retireAge - currentAge) * 12), now);
}

export function retirementAgeNow(retireAge: number, retirementDate: string, now: string = today()): number {
  return retireAge - Math.round(monthsUntil(retirementDate, now) / 12);
}

export function isRetiredNow(retirementDate: string, now: string = today()): boolean {
  return monthsUntil(retirementDate, now) <= 0;
}

/** The ages to simulate: whoever is past the retirement date retires today. */
export function retirementSimAges(
  retireAge: number,
  retirementDate: string,
  now: string = today(),
): { currentAge: number; retireAge: number } {
  const currentAge = retirementAgeNow(retireAge, retirementDate, now);
  return { currentAge, retireAge: Math.max(retireAge, currentAge) };
}
