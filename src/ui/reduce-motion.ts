import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

let reduced = false;
const listeners = new Set<() => void>();

function take(setting: boolean) {
  reduced = setting;
  for (const notify of listeners) notify();
}

// Asked once and early: an overlay whose animation is taken away while it opens never gets the focus in a browser.
AccessibilityInfo.isReduceMotionEnabled().then(take, () => {}); // Without an answer the animations stay.
AccessibilityInfo.addEventListener('reduceMotionChanged', take);

function subscribe(changed: () => void) {
  listeners.add(changed);
  return () => listeners.delete(changed);
}

/** The platform's reduce-motion setting; false until it has answered. */
export function useReduceMotion(): boolean {
  return useSyncExternalStore(subscribe, () => reduced);
}
