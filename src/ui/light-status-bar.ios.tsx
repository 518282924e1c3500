import { useEffect, useSyncExternalStore } from 'react';

import { createListeners } from '@/core/listeners';

let mounted = 0;
const { subscribe, notify } = createListeners();

function count(more: 1 | -1) {
  mounted += more;
  notify();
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
