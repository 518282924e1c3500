import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { closingsToReopen } from '@/core/final-closings';
import { useToday } from '@/core/present-day';
import type { Snapshot } from '@/core/records';
import { useText } from '@/i18n/text';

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

type LedgerLock = {
  lastClosed: string | null;
  isLocked: (date: string) => boolean;
  /** How a closed date can be opened again after all; null for those who cannot, and where it is closed for good. */
  wayOut: (date: string) => string | null;
  /** The same for deleting what closed books have needed since a day, as the sentences to add: one or none. */
  deletionWayOut: (since: string) => string[];
  /** Under a date field that holds a closed date. */
  hintFor: (date: string) => string | undefined;
};

export function useLedgerLock(): LedgerLock {
  const { snapshots, canManage } = useApp();
  const today = useToday();
  const t = useText();
  const formatDate = useDateFormat();
  const lastClosed = lastClosedDate(snapshots);
  const isLocked = (date: string) => isLedgerLocked(date, lastClosed);
  const toReopen = (date: string) => (canManage ? closingsToReopen(date, snapshots, today) : null);
  function wayOut(date: string) {
    const count = toReopen(date);
    return count === null ? null : t('ledgerLock.editWayOut', { count });
  }
  const deletionWayOut = (since: string) =>
    toReopen(since) === null ? [] : [t('ledgerLock.deleteWayOut', { date: formatDate(since) })];
  const hintFor = (date: string) =>
    isLocked(date) ? [t('ledgerLock.addHint'), wayOut(date)].filter(Boolean).join(' ') : undefined;
  return { lastClosed, isLocked, wayOut, deletionWayOut, hintFor };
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
