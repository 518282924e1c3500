import { useIsFocused } from 'expo-router';
import { use, useCallback, useEffect, useRef, useState } from 'react';

import { AppContext, useApp } from './app-state';
import type { BackendError, Outcome } from './outcome';
import { writesEnded } from './requests';
import { keep } from './unchanged';

export type Read<T> = {
  /** Undefined until the first answer for this key; after a failure what was there before stays. */
  data: T | undefined;
  /** Why the last read failed. */
  error: BackendError | null;
  /** There is nothing to show yet. */
  waiting: boolean;
  reload: () => Promise<void>;
};

export type FollowingRead<T> = Read<T> & {
  /** Since the household was last loaded no answer has come yet: figures of the two may not fit together. */
  behind: boolean;
};

type Answer<T> = { place: string; data: T | undefined; error: BackendError | null; version: number };

/**
 * Rows that a screen reads itself. They are read when the key changes, after each load of the household and whenever
 * `changed` is another value; when the screen comes back into view only if something has changed since, here or elsewhere.
 * Only the latest answer counts. Null as the key asks nothing. In the demo `demo` answers.
 */
export function useRead<T>(
  key: string | null,
  read: () => Promise<Outcome<T>>,
  demo?: () => T,
  changed?: unknown,
): FollowingRead<T> {
  const { demo: inDemo, session, wealthVersion } = useApp();
  const source = use(AppContext);
  const focused = useIsFocused();
  const place = key === null || inDemo ? null : `${session?.user.id} ${key}`;
  const [answer, setAnswer] = useState<Answer<T> | null>(null);
  const latest = useRef({ read, asked: 0, version: wealthVersion });
  /** What the rows held follow; null when that is not known. */
  const followed = useRef<readonly unknown[] | null>(null);
  useEffect(() => {
    latest.current.read = read;
    latest.current.version = wealthVersion;
  });

  const ask = useCallback(async () => {
    const asked = ++latest.current.asked;
    const { version } = latest.current;
    if (place === null) return;
    const { data, error } = await latest.current.read();
    if (asked !== latest.current.asked) return;
    if (error) followed.current = null;
    setAnswer((held) => {
      const before = held?.place === place ? held.data : undefined;
      return error
        ? { place, data: before, error, version }
        : { place, data: keep<T | undefined>(before, data), error: null, version };
    });
  }, [place]);

  useEffect(() => {
    if (!focused) return;
    // Not from useApp, which would draw the screen anew with every entry that anybody records.
    const pulse = source?.value().pulse;
    const now = pulse && [
      ask,
      wealthVersion,
      changed,
      writesEnded(),
      pulse.wealth,
      pulse.lists,
      pulse.entries,
    ];
    const held = followed.current;
    if (now && held && now.every((value, at) => Object.is(value, held[at]))) return;
    followed.current = now ?? null;
    void ask();
  }, [focused, ask, wealthVersion, changed, source]);

  const reload = useCallback(() => {
    // The person sees that something happens.
    setAnswer((held) => held && { ...held, error: null });
    return ask();
  }, [ask]);

  if (key !== null && inDemo && demo)
    return { data: demo(), error: null, waiting: false, behind: false, reload };
  const { data, error } = answer?.place === place ? answer : { data: undefined, error: null };
  const waiting = place !== null && data === undefined && error === null;
  return { data, error, waiting, behind: place !== null && answer?.version !== wealthVersion, reload };
}
