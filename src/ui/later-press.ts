import { useEffect, useRef } from 'react';

type Tap = { at: number; x: number; y: number };
type Touch = { nativeEvent: { timestamp: number; pageX: number; pageY: number } };

const DOUBLE_TAP = 300;
/** The same by slow hands. Nobody closes on purpose what has only just opened. */
const SLOW_DOUBLE_TAP = 600;
const NEAR = 24;

/** Whether both are one double tap, by which people mean one thing. */
export const isDoubleTap = (first: Tap, second: Tap) =>
  second.at - first.at <= DOUBLE_TAP && Math.hypot(second.x - first.x, second.y - first.y) < NEAR;

/** The press without the second half of the double tap that opened the overlay or its page, which would close it again. */
export function useLaterPress(onPress?: () => void, page?: string): () => void {
  const shownAt = useRef(Infinity);
  useEffect(() => {
    shownAt.current = Date.now();
  }, [page]);
  return () => {
    if (Date.now() - shownAt.current > SLOW_DOUBLE_TAP) onPress?.();
  };
}

/**
 * Takes the second half of a double tap that has turned the page: what stands there now, such as "Save" where "Next" was,
 * would be pressed unseen.
 */
export function useTurningTap(page: string) {
  const last = useRef({ at: 0, x: 0, y: 0, page });
  return ({ nativeEvent: { timestamp, pageX, pageY } }: Touch): boolean => {
    const tap = { at: timestamp, x: pageX, y: pageY };
    const turned = page !== last.current.page && isDoubleTap(last.current, tap);
    last.current = { ...tap, page: turned ? last.current.page : page };
    return turned;
  };
}
