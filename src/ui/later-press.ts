import { useEffect, useRef } from 'react';

const DOUBLE_TAP = 300;

/** The press without the second half of the double tap that opened the overlay, which would close it again. */
export function useLaterPress(onPress?: () => void): () => void {
  const shownAt = useRef(0);
  useEffect(() => {
    shownAt.current = Date.now();
  }, []);
  return () => {
    if (Date.now() - shownAt.current > DOUBLE_TAP) onPress?.();
  };
}
