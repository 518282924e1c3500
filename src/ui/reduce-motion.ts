import { useSyncExternalStore } from 'react';
import { AccessibilityInfo } from 'react-native';

import { createListeners } from '@/core/listeners';

let reduced = false;
const { subscribe, notify } = createListeners();

function take(setting: boolean) {
  reduced = setting;
  notify();
}

// Asked once and early: an overlay whose animation is taken away while it opens never gets the focus in a browser.
AccessibilityInfo.isReduceMotionEnabled().then(take, () => {}); // Without an answer the animations stay.
AccessibilityInfo.addEventListener('reduceMotionChanged', take);

/** The platform's reduce-motion setting; false until it has answered. */
export function useReduceMotion(): boolean {
  return useSyncExternalStore(subscribe, () => reduced);
}
