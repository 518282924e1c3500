import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

import { today } from './today';

const MINUTE = 60_000;

const told = new Set<() => void>();
let day = '';
let stopWatching = () => {};

function look() {
  if (day === today()) return;
  day = today();
  for (const tell of told) tell();
}

/** One watch for all. A device that slept over midnight looks as soon as the app is seen again. */
function watch() {
  day = today();
  const timer = setInterval(look, MINUTE);
  const listener = AppState.addEventListener('change', look);
  return () => {
    clearInterval(timer);
    listener.remove();
  };
}

/** Tells whenever the day has changed, until the returned function is called. */
export function onNewDay(tell: () => void): () => void {
  if (told.size === 0) stopWatching = watch();
  told.add(tell);
  return () => {
    if (told.delete(tell) && told.size === 0) stopWatching();
  };
}

/**
 * Today on a screen that stays open for days; drawn anew when the day has changed. What a component shows asks this:
 * compiled components keep what `today()` gave them first.
 */
export function useToday(): string {
  return useSyncExternalStore(onNewDay, today, today);
}
