import { useEffect, useId, useState, useSyncExternalStore } from 'react';

import { createListeners } from '@/core/listeners';

/** The mounted overlays that can draw a toast or a question; the one mounted last does. */
export type OverlayHosts = {
  /** Null while there is none, and the app's root draws. */
  active: () => string | null;
  subscribe: (changed: () => void) => () => void;
  /** Gives what takes the host back. */
  register: (id: string) => () => void;
};

// Beside React's state, in which every overlay that opens or closes would have all screens looked through.
function newHosts(): OverlayHosts {
  let ids: readonly string[] = [];
  const { subscribe, notify } = createListeners();
  function change(next: readonly string[]) {
    ids = next;
    notify();
  }
  return {
    active: () => ids.at(-1) ?? null,
    subscribe,
    register(id) {
      change([...ids, id]);
      return () => change(ids.filter((other) => other !== id));
    },
  };
}

export const useOverlayHosts = (): OverlayHosts => useState(newHosts)[0];

const useActive = ({ subscribe, active }: OverlayHosts) => useSyncExternalStore(subscribe, active, active);

/** Registers the calling component while it is mounted; true while it is the one to draw. */
export function useActiveHost(hosts: OverlayHosts): boolean {
  const id = useId();
  useEffect(() => hosts.register(id), [id, hosts]);
  return useActive(hosts) === id;
}

/** True while the app's root draws. */
export const useNoHost = (hosts: OverlayHosts): boolean => useActive(hosts) === null;
