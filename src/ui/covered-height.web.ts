import { useSyncExternalStore } from 'react';

function subscribe(changed: () => void) {
  window.visualViewport?.addEventListener('resize', changed);
  return () => window.visualViewport?.removeEventListener('resize', changed);
}

function coveredHeight(): number {
  const viewport = window.visualViewport;
  return viewport ? Math.max(0, Math.round(window.innerHeight - viewport.height * viewport.scale)) : 0;
}

/** What a phone browser's keyboard covers: the page itself keeps its height there. */
export function useCoveredHeight(): number {
  return useSyncExternalStore(subscribe, coveredHeight);
}
