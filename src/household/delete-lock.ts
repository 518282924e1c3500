import { useEffect, useState } from 'react';

import type { BackendError, Outcome } from '@/core/outcome';
import type { TextKey } from '@/i18n/text';

import { fetchFirstClosedEntry } from './data';

/** Whether closed books still need a member's profile. */
export type DeleteLock =
  | { state: 'reading' | 'free' }
  | { state: 'locked'; since: string }
  | { state: 'failed'; error: BackendError; retry: () => void };

type Answer = { asked: string; outcome: Outcome<string | null> };

/** `lastClosed` is null when no books are closed or the member can't be deleted anyway. */
export function useDeleteLock(memberId: string, lastClosed: string | null): DeleteLock {
  const [tries, setTries] = useState(0);
  const [answer, setAnswer] = useState<Answer | null>(null);
  const asked = `${memberId} ${lastClosed} ${tries}`;

  useEffect(() => {
    if (lastClosed === null) return;
    let wanted = true;
    void fetchFirstClosedEntry(memberId, lastClosed).then(
      (outcome) => wanted && setAnswer({ asked, outcome }),
    );
    return () => {
      wanted = false;
    };
  }, [memberId, lastClosed, asked]);

  if (lastClosed === null) return { state: 'free' };
  if (answer?.asked !== asked) return { state: 'reading' };
  const { data: since, error } = answer.outcome;
  if (error) return { state: 'failed', error, retry: () => setTries(tries + 1) };
  return since === null ? { state: 'free' } : { state: 'locked', since };
}

/** A year's closings can be deleted until the year has ended. */
export function wayOutOf(since: string, today: string): TextKey {
  return since.slice(0, 4) < today.slice(0, 4) ? 'members.deleteLockedForever' : 'members.deleteLockedWayOut';
}
