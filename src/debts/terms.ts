import { today } from '@/core/today';

/** Whole months since a loan began; a day that this month lacks is reached on its last one. */
export function elapsedTermMonths(start: string, now: string = today()): number | null {
  const [year, month, day] = start.split('-').map(Number);
  const [nowYear = 0, nowMonth = 0, nowDay = 0] = now.split('-').map(Number);
  if (!year || !month) return null;
  const months = (nowYear - year) * 12 + nowMonth - month;
  if (!day) return months;
  const lastDay = new Date(Date.UTC(nowYear, nowMonth, 0)).getUTCDate();
  return nowDay < Math.min(day, lastDay) ? months - 1 : months;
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
