import { useEffect, useId, useState } from 'react';

/** The mounted overlays that can draw a toast or a question; the one mounted last does. */
export type OverlayHosts = {
  /** Null while there is none, and the app's root draws. */
  activeHost: string | null;
  /** Gives what takes the host back. */
  registerHost: (id: string) => () => void;
};

export function useOverlayHosts(): OverlayHosts {
  const [ids, setIds] = useState<readonly string[]>([]);
  const [registerHost] = useState(() => (id: string) => {
    setIds((held) => [...held, id]);
    return () => setIds((held) => held.filter((other) => other !== id));
  });
  return { activeHost: ids.at(-1) ?? null, registerHost };
}

/** Registers the calling component while it is mounted; true while it is the one to draw. */
export function useActiveHost({ activeHost, registerHost }: OverlayHosts): boolean {
  const id = useId();
  useEffect(() => registerHost(id), [id, registerHost]);
  return activeHost === id;
}
