import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';
import { deviceKeys } from '@/core/storage';

import { IDLE_CHECK_EVERY_MS, idleExpired, parseStamp, shouldWriteStamp } from './idle';

const stamp = deviceKeys.webLastActive;
const ACTIVITY = ['pointerdown', 'pointermove', 'wheel', 'keydown', 'focus'] as const;

/** Signs out after an hour in which nobody touched any window of the app, closed ones included. */
export function WebIdleSignOut() {
  const { session, loading, demo, signOut } = useApp();
  const userId = session?.user.id;

  const leave = useEffectEvent(() => void signOut({ idle: true }));

  useEffect(() => {
    if (loading || demo) return;
    if (userId) return watchActivity(() => leave());
    // The stamp belongs to a signed-in person; an old one would end the next sign-in at once.
    void stamp.remove().catch(() => {});
  }, [userId, loading, demo]);
  return null;
}

function watchActivity(onIdle: () => void): () => void {
  let written: number | null = null;
  /** The last activity in this window, for a browser that stores no stamp. */
  let seen = 0;
  let watching = true;

  async function check(): Promise<boolean> {
    const last = Math.max(parseStamp(await stamp.read()) ?? 0, seen) || null;
    if (!watching) return false;
    const now = Date.now();
    const expired = idleExpired(last, now);
    if (expired) {
      stop();
      onIdle();
    } else if (last !== null && last > now) await keep(now); // The clock was set back, so the hour begins anew.
    return !expired;
  }

  async function keep(now: number) {
    seen = now;
    await stamp.write(String(now)).catch(() => {});
  }

  /** After a long sleep the first movement must not pass for a busy hour. */
  async function note() {
    const now = Date.now();
    if (!shouldWriteStamp(written, now)) return;
    written = now;
    if (await check()) await keep(now);
  }

  const onActivity = () => {
    if (document.visibilityState === 'visible') void note();
  };
  const timer = setInterval(() => void check(), IDLE_CHECK_EVERY_MS);
  for (const event of ACTIVITY) window.addEventListener(event, onActivity, { passive: true });
  document.addEventListener('visibilitychange', onActivity);
  onActivity();

  function stop() {
    watching = false;
    clearInterval(timer);
    for (const event of ACTIVITY) window.removeEventListener(event, onActivity);
    document.removeEventListener('visibilitychange', onActivity);
  }
  return stop;
}
