import { useEffect, useRef } from 'react';

/** Tells whether the caller is still on the screen: a late answer must not close what was opened since. */
export function useStillOpen(): () => boolean {
  const open = useRef(false);
  useEffect(() => {
    open.current = true;
    return () => {
      open.current = false;
    };
  }, []);
  return () => open.current;
}
