/** What the clock in Vietnam, where the journeys' browser is, is ahead of UTC; there is no summer time. */
const AHEAD = 7 * 3_600_000;

/** A calendar day so many days from the browser's today. */
export const day = (offset = 0) =>
  new Date(Date.now() + AHEAD + offset * 86_400_000).toISOString().slice(0, 10);

/** A calendar day of the browser's month that lies so many months back; 31 is the last one of any month. */
export function monthsAgo(months: number, date: number): string {
  const now = new Date(Date.now() + AHEAD);
  const [year, month] = [now.getUTCFullYear(), now.getUTCMonth() - months];
  const last = new Date(Date.UTC(year, month + 1, 0)).getUTCDate();
  return new Date(Date.UTC(year, month, Math.min(date, last))).toISOString().slice(0, 10);
}
