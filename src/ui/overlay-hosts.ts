import { useEffect, useState } from 'react';

/** The mounted overlays that can draw a toast or a question; the one mounted last does. */
export type OverlayHosts = {
  activeHostId: number | null;
  registerHost: (id: number) => void;
  unregisterHost: (id: number) => void;
};

export function useOverlayHosts(): OverlayHosts {
  const [ids, setIds] = useState<readonly number[]>([]);
  const [actions] = useState(() => ({
    registerHost: (id: number) => setIds((held) => (held.includes(id) ? held : [...held, id])),
    unregisterHost: (id: number) => setIds((held) => held.filter((other) => other !== id)),
  }));
  return { activeHostId: ids.at(-1) ?? null, ...actions };
}

/** Registers the calling component while it is mounted; true while it is the one to draw. */
export function useActiveHost(
  { activeHostId, registerHost, unregisterHost }: OverlayHosts,
  nextId: () => number,
) {
  const [id] = useState(nextId);
  useEffect(() => {
    registerHost(id);
    return () => unregisterHost(id);
  }, [id, registerHost, unregisterHost]);
  return activeHostId === id;
}

export function idCounter(): () => number {
  let last = 0;
  return () => ++last;
}
