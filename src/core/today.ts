// Calendar dates are texts "YYYY-MM-DD" in the device's own time zone; their text order is their order.

/** The local calendar date of a moment. */
export function localISODate(moment: Date | number): string {
  const date = new Date(moment);
  const two = (part: number) => String(part).padStart(2, '0');
  return `${String(date.getFullYear()).padStart(4, '0')}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
}

let fixed: string | undefined;

/** The only place that asks what day it is. While it draws, a component asks `useToday`: it would keep this answer. */
export function today(): string {
  return fixed ?? localISODate(Date.now());
}

/** Tests and picture runs hold the date still; without an argument it runs again. */
export function fixToday(date?: string) {
  fixed = date;
}

export function isFutureDate(date: string): boolean {
  return date !== '' && date > today();
}
