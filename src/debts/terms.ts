import { daysInMonth, monthsBetween, monthsLater } from '@/core/months';
import { today } from '@/core/today';
import { parseDecimalInput } from '@/core/typed-numbers';

/** Whole months since a loan began; a day that this month lacks is reached on its last one. */
export function elapsedTermMonths(start: string, now: string = today()): number | null {
  const months = monthsBetween(start, now);
  if (Number.isNaN(months)) return null;
  const [nowYear = 0, nowMonth = 0, nowDay = 0] = now.split('-').map(Number);
  const day = Number(start.slice(8, 10));
  if (!day) return months;
  return nowDay < Math.min(day, daysInMonth(nowYear, nowMonth)) ? months - 1 : months;
}

/** 0 or below once the term is over; null for a loan without one. */
export function monthsRemaining(
  start: string | null,
  termMonths: number | null,
  now: string = today(),
): number | null {
  if (!start || !termMonths) return null;
  const elapsed = elapsedTermMonths(start, now);
  return elapsed === null ? null : Math.round(termMonths) - Math.max(0, elapsed);
}

/** The same for calculations, which need at least one month to pay in. */
export function remainingTermMonths(
  start: string | null,
  termMonths: number | null,
  now: string = today(),
): number | null {
  const left = termMonths !== null && termMonths > 0 ? monthsRemaining(start, termMonths, now) : null;
  return left === null ? null : Math.max(1, left);
}

/** A typed term in whole months; null when it is not even one. */
export function termToMonths(text: string, unit: 'year' | 'month'): number | null {
  const months = Math.round((parseDecimalInput(text) ?? 0) * (unit === 'year' ? 12 : 1));
  return months > 0 ? months : null;
}

/** A thousand years; what is longer has no date. */
const MOST_MONTHS = 12_000;

/** The day of a loan's last instalment; null without a term. */
export function lastDueDate(start: string, termMonths: number | null): string | null {
  return termMonths && termMonths <= MOST_MONTHS ? monthsLater(start, termMonths) : null;
}
