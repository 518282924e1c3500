import { addDays } from './calendar';
import type { Snapshot } from './records';

/** Days of the next month on which the app still asks to close the last one. */
export const GRACE_DAYS = 3;

/** A year's closings are final once its December is no longer asked for. */
export function isYearOver(date: string, today: string): boolean {
  return date.slice(0, 4) < addDays(today, -GRACE_DAYS).slice(0, 4);
}

/** How many closings stand in the way of an entry; null when one of them is final. */
export function closingsToReopen(
  date: string,
  snapshots: readonly Pick<Snapshot, 'as_of'>[],
  today: string,
): number | null {
  const over = snapshots.filter(({ as_of }) => as_of >= date);
  return over.some(({ as_of }) => isYearOver(as_of, today)) ? null : over.length;
}
