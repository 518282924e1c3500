import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';

import { useApp } from './app-state';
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
 * `changed` is another value. A hidden screen waits with that until it comes back into view, where it also reads after any
 * write of this device. Only the latest answer counts. Null as the key asks nothing. In the demo `demo` answers.
 */
export function useRead<T>(
  key: string | null,
  read: () => Promise<Outcome<T>>,
  demo?: () => T,
  changed?: unknown,
): FollowingRead<T> {
  const { demo: inDemo, session, wealthVersion } = useApp();
  const focused = useIsFocused();
  const place = key === null || inDemo ? null : `${session?.user.id} ${key}`;
  const [answer, setAnswer] = useState<Answer<T> | null>(null);
  const latest = useRef({ read, asked: 0, version: wealthVersion });
  /** What the rows held follow; nothing after a failure. */
  const followed = useRef<readonly unknown[]>([]);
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
    if (error) followed.current = [];
    setAnswer((held) => {
      const before = held?.place === place ? held.data : undefined;
      return error
        ? { place, data: before, error, version }
        : { place, data: keep<T | undefined>(before, data), error: null, version };
    });
  }, [place]);

  useEffect(() => {
    if (!focused) return;
    const now = [ask, wealthVersion, changed, writesEnded()];
    if (now.every((value, at) => Object.is(value, followed.current[at]))) return;
    followed.current = now;
    void ask();
  }, [focused, ask, wealthVersion, changed]);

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
