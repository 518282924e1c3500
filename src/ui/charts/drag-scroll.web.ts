import { useEffect, type RefObject } from 'react';
import type { ScrollViewInstance } from 'react-native';

/** In pixels; less is a click. */
const DRAG_FROM = 5;

/** A mouse has no swipe, and the plot shows no scroll bar: it is dragged. */
export function useDragScroll(scroll: RefObject<ScrollViewInstance | null>) {
  useEffect(() => {
    const element: unknown = scroll.current?.getScrollableNode();
    if (!(element instanceof HTMLElement)) return;
    const listening = new AbortController();
    const { signal } = listening;
    let start: { x: number; left: number } | null = null;

    element.addEventListener(
      'pointerdown',
      ({ pointerType, button, clientX }) => {
        if (pointerType === 'mouse' && button === 0) start = { x: clientX, left: element.scrollLeft };
      },
      { signal },
    );
    element.addEventListener(
      'pointermove',
      ({ clientX, pointerId }) => {
        if (!start) return;
        const way = clientX - start.x;
        // Once captured, the release is no click on the period under the mouse.
        if (Math.abs(way) >= DRAG_FROM) element.setPointerCapture(pointerId);
        if (element.hasPointerCapture(pointerId)) element.scrollLeft = start.left - way;
      },
      { signal },
    );
    for (const end of ['pointerup', 'pointercancel'] as const) {
      element.addEventListener(end, () => (start = null), { signal });
    }
    return () => listening.abort();
  }, [scroll]);
}
