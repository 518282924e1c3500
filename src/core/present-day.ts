import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

import { today } from './today';

const MINUTE = 60_000;
/** Few of the app's dates are from these twenty years, and time zones had their present offsets. */
const LITTLE_ASKED = { from: Date.UTC(2000), length: 20 * 365 * 24 * 60 * MINUTE };

/**
 * The phones' JavaScript engine keeps the time zone it has seen, also after a journey, until it is asked for a moment far
 * from all that it knows. From the next question on it answers by the new one.
 */
function noticeTimeZone() {
  new Date(LITTLE_ASKED.from + Math.random() * LITTLE_ASKED.length).getTimezoneOffset();
}

// Before anybody else who looks at the clock when the app is seen again.
AppState.addEventListener('change', noticeTimeZone);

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
