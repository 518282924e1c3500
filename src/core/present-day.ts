import { useSyncExternalStore } from 'react';

import { today } from './today';

const MINUTE = 60_000;

function eachMinute(notify: () => void) {
  const timer = setInterval(notify, MINUTE);
  return () => clearInterval(timer);
}

/** Today on a screen that stays open for days; drawn anew when the day has changed. */
export function useToday(): string {
  return useSyncExternalStore(eachMinute, today, today);
}
