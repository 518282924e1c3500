import { useSyncExternalStore } from 'react';

function subscribe(changed: () => void) {
  const viewport = window.visualViewport;
  viewport?.addEventListener('resize', changed);
  viewport?.addEventListener('scroll', changed);
  return () => {
    viewport?.removeEventListener('resize', changed);
    viewport?.removeEventListener('scroll', changed);
  };
}

/** Of the keyboard that a touch screen brings up. */
export function keyboardHeight(): number {
  const viewport = window.visualViewport;
  return viewport ? Math.round(window.innerHeight - viewport.height * viewport.scale) : 0;
}

/** A browser moves the page up when the keyboard would cover what was tapped: that much of its lower end is in sight again. */
const coveredHeight = () =>
  Math.max(0, Math.round(keyboardHeight() - (window.visualViewport?.offsetTop ?? 0)));

/** What a phone browser's keyboard covers: the page itself keeps its height there. */
export function useCoveredHeight(): number {
  return useSyncExternalStore(subscribe, coveredHeight);
}
