import { useIsFocused } from 'expo-router';
import { type PropsWithChildren, use, useDeferredValue, useLayoutEffect, useState } from 'react';

import { AppContext, type AppSource } from '@/core/app-state';
import { createListeners } from '@/core/listeners';
import { HfContext } from '@/spending/hf-provider';

/** Leaves the open tab the time to answer. */
const PAUSE_MS = 100;

/** Runs once what is being drawn now has been painted; the returned function calls it off. */
function afterPaint(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(run, PAUSE_MS);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

/** The app state for a tab: while that is out of sight it is told of changes later, and of another person at once. */
export function createFollower(source: AppSource) {
  let inSight = true;
  let held = source.value();
  let callOff: (() => void) | undefined;
  const { subscribe, notify } = createListeners();

  function stopWaiting() {
    callOff?.();
    callOff = undefined;
  }

  function catchUp() {
    stopWaiting();
    if (held === source.value()) return;
    held = source.value();
    notify();
  }

  function follow() {
    if (inSight || held.session !== source.value().session) catchUp();
    else callOff ??= afterPaint(catchUp);
  }

  return {
    value: () => (inSight ? source.value() : held),
    subscribe,
    /** Until the returned function is called. */
    start(isInSight: boolean) {
      inSight = isInSight;
      catchUp();
      const stop = source.subscribe(follow);
      return () => {
        stopWaiting();
        stop();
      };
    },
  };
}

/** Stands around each tab of a space, so that a change draws the open one first. */
export function TabScene({ children }: PropsWithChildren) {
  const focused = useIsFocused();
  const source = use(AppContext);
  const ledger = use(HfContext);
  const laterLedger = useDeferredValue(ledger);
  const [follower] = useState(() => source && createFollower(source));
  // Before anything is painted: a tab that opens shows nothing old.
  useLayoutEffect(() => follower?.start(focused), [follower, focused]);
  return (
    <AppContext value={follower}>
      <HfContext value={focused ? ledger : laterLedger}>{children}</HfContext>
    </AppContext>
  );
}
