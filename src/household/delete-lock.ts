import { closingsToReopen } from '@/core/final-closings';
import type { BackendError } from '@/core/outcome';
import { useRead } from '@/core/read';
import type { Snapshot } from '@/core/records';
import type { TextKey } from '@/i18n/text';

import { fetchFirstClosedEntry } from './data';

/** Whether closed books still need a member's profile. */
type DeleteLock =
  | { state: 'reading' | 'free' }
  | { state: 'locked'; since: string }
  | { state: 'failed'; error: BackendError; retry: () => void };

/** `lastClosed` is null when no books are closed or the member can't be deleted anyway. */
export function useDeleteLock(memberId: string, lastClosed: string | null): DeleteLock {
  const { data, error, reload } = useRead(lastClosed && `${memberId} ${lastClosed}`, () =>
    fetchFirstClosedEntry(memberId, lastClosed ?? ''),
  );
  if (lastClosed === null) return { state: 'free' };
  // What was read before may have changed since.
  if (error) return { state: 'failed', error, retry: () => void reload() };
  if (data === undefined) return { state: 'reading' };
  return data === null ? { state: 'free' } : { state: 'locked', since: data };
}

/** The closings that need the profile can be deleted unless one of them is final. */
export function wayOutOf(since: string, snapshots: readonly Snapshot[], today: string): TextKey {
  const final = closingsToReopen(since, snapshots, today) === null;
  return final ? 'members.deleteLockedForever' : 'members.deleteLockedWayOut';
}
