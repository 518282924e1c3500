/** Local dates "YYYY-MM-DD", both within the range; null leaves that end open. */
export type DateRange = { from: string | null; to: string | null };

export function inRange(date: string, { from, to }: DateRange): boolean {
  return (!from || date >= from) && (!to || date <= to);
}

/** The same day so many months earlier; a day which that month lacks runs on into the next: 31 March gives 3 March. */
export function fromMonthsBefore(months: number, date: string): string {
  const [year = 0, month = 1, day = 1] = date.split('-').map(Number);
  return new Date(Date.UTC(year, month - 1 - months, day)).toISOString().slice(0, 10);
}
