import { useSyncExternalStore } from 'react';

import { createListeners } from '@/core/listeners';

import type { Space } from './last-space';

/** A change of space under way; `go` changes the route once the overlay covers the screen. */
export type SpaceWelcome = { space: Space; go: () => void; key: number };

let current: SpaceWelcome | null = null;
let lastKey = 0;
const { subscribe, notify } = createListeners();

function hold(request: SpaceWelcome | null) {
  current = request;
  notify();
}

export function startSpaceWelcome(space: Space, go: () => void) {
  hold({ space, go, key: ++lastKey });
}

/** Does nothing once a newer request has taken over. */
export function endSpaceWelcome(key: number) {
  if (current?.key === key) hold(null);
}

export function peekSpaceWelcome(): SpaceWelcome | null {
  return current;
}

export function useSpaceWelcome(): SpaceWelcome | null {
  return useSyncExternalStore(subscribe, peekSpaceWelcome, peekSpaceWelcome);
}
