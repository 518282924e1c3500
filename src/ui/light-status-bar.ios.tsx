import { useEffect, useSyncExternalStore } from 'react';

let mounted = 0;
const listeners = new Set<() => void>();

function count(more: 1 | -1) {
  mounted += more;
  for (const notify of listeners) notify();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function LightStatusBar() {
  useEffect(() => {
    count(1);
    return () => count(-1);
  }, []);
  return null;
}

/** Here the open screen alone decides, and what `StatusBar` says is not heard. */
export function useStatusBarStyle() {
  const light = useSyncExternalStore(subscribe, () => mounted > 0);
  return { statusBarStyle: light ? 'light' : 'dark' } as const;
}
