// Month arithmetic on dates "YYYY-MM-DD" and months "YYYY-MM".

export function daysInMonth(year: number, month: number): number {
  return new Date(Date.UTC(year, month, 0)).getUTCDate();
}

/** The day of a month, or the month's last day when it is shorter; months run on past 12 and below 1. */
export function dateIn(year: number, month: number, day: number): string {
  const first = new Date(Date.UTC(year, month - 1, 1));
  const last = daysInMonth(first.getUTCFullYear(), first.getUTCMonth() + 1);
  first.setUTCDate(Math.min(day, last));
  return first.toISOString().slice(0, 10);
}

/** The day of the month so many months away, or that month's last one. */
function dayAway(date: string, months: number, day: number): string {
  return dateIn(Number(date.slice(0, 4)), Number(date.slice(5, 7)) + months, day);
}

/** The same day of the month so many months away, or that month's last one. */
export function monthsLater(date: string, months: number): string {
  return dayAway(date, months, Number(date.slice(8, 10)));
}

/** The month of a date, as "YYYY-MM". */
export const ymOf = (date: string) => date.slice(0, 7);

/** The month so many months earlier; later for a negative number. */
export function shiftYm(ym: string, months: number): string {
  return ymOf(shiftMonth(ym, -months));
}

/** Calendar months from the first date's to the second's, whatever the days; NaN when one has no month. */
export function monthsBetween(from: string, to: string): number {
  const count = (date: string) => Number(date.slice(0, 4)) * 12 + (Number(date.slice(5, 7)) || Number.NaN);
  return count(to) - count(from);
}

/** The same in whole months: one counts once its day has been reached. */
export function wholeMonthsBetween(from: string, to: string): number {
  return monthsBetween(from, to) - (to.slice(8, 10) < from.slice(8, 10) ? 1 : 0);
}

/** The first day of the month so many months away. */
export function shiftMonth(date: string, months: number): string {
  return dayAway(date, months, 1);
}

export function lastDayOfMonth(date: string): string {
  return dayAway(date, 0, 31);
}

export function lastDayOfPrevMonth(date: string): string {
  return dayAway(date, -1, 31);
}

/** From its first day to its last. */
export function monthOf(date: string) {
  return { start: shiftMonth(date, 0), end: lastDayOfMonth(date) };
}

export function nextMonthOf(date: string) {
  return monthOf(shiftMonth(date, 1));
}
