import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import type { Snapshot } from '@/core/records';

// Up to the latest closing the books are closed: nothing is added, deleted or changed there but notes.

export function lastClosedDate(snapshots: readonly Pick<Snapshot, 'as_of'>[]): string | null {
  return snapshots.reduce<string | null>(
    (last, { as_of }) => (last === null || as_of > last ? as_of : last),
    null,
  );
}

export function isLedgerLocked(date: string, lastClosed: string | null): boolean {
  return lastClosed !== null && date <= lastClosed;
}

type LedgerLock = { lastClosed: string | null; isLocked: (date: string) => boolean };

export function useLedgerLock(): LedgerLock {
  const lastClosed = lastClosedDate(useApp().snapshots);
  return { lastClosed, isLocked: (date) => isLedgerLocked(date, lastClosed) };
}

/** When a new asset's opening value is entered: on its start date, or right after the closed books. */
export function openingDateFor(
  startDate: string,
  lastClosed: string | null,
): { date: string; shifted: boolean } {
  return lastClosed !== null && startDate <= lastClosed
    ? { date: addDays(lastClosed, 1), shifted: true }
    : { date: startDate, shifted: false };
}
