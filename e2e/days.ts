/** A calendar day so many days from now, in UTC; the journeys' browser, in Vietnam, is a day ahead in the evening. */
export const day = (offset = 0) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

/** A calendar day of the month that lies so many months back; 31 is the last one of any month. */
export function monthsAgo(months: number, date: number): string {
  const now = new Date();
  const [year, month] = [now.getUTCFullYear(), now.getUTCMonth() - months];
  const last = new Date(Date.UTC(year, month + 1, 0)).getUTCDate();
  return new Date(Date.UTC(year, month, Math.min(date, last))).toISOString().slice(0, 10);
}
