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
  let watching = true;

  async function check(): Promise<boolean> {
    const expired = idleExpired(parseStamp(await stamp.read()), Date.now());
    if (!watching) return false;
    if (expired) {
      stop();
      onIdle();
    }
    return !expired;
  }

  /** After a long sleep the first movement must not pass for a busy hour. */
  async function note() {
    const now = Date.now();
    if (!shouldWriteStamp(written, now)) return;
    written = now;
    if (await check()) await stamp.write(String(now)).catch(() => {});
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
