import { useSyncExternalStore } from 'react';

import { today } from './today';

const MINUTE = 60_000;

/** Tells of each new day while the app stays open. */
export function onNewDay(tell: () => void): () => void {
  let day = today();
  const timer = setInterval(() => {
    if (day === today()) return;
    day = today();
    tell();
  }, MINUTE);
  return () => clearInterval(timer);
}

/** Today on a screen that stays open for days; drawn anew when the day has changed. */
export function useToday(): string {
  return useSyncExternalStore(onNewDay, today, today);
}
