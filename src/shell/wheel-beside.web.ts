// On wide windows forms, lists and reports stand in a column; the wheel moves them from beside it as well.

/** The browser tells of wheels in pixels or in lines. */
const LINE_PX = 16;

function scrollerAround(element: Element | null): Element | null {
  for (let around = element; around; around = around.parentElement)
    if (around.scrollHeight > around.clientHeight && /auto|scroll/.test(getComputedStyle(around).overflowY))
      return around;
  return null;
}

addEventListener(
  'wheel',
  ({ target, deltaY, deltaMode, ctrlKey }) => {
    if (ctrlKey || !(target instanceof Element) || scrollerAround(target)) return;
    const column = scrollerAround(document.elementFromPoint(innerWidth / 2, innerHeight / 2));
    column?.scrollBy({ top: deltaMode === WheelEvent.DOM_DELTA_LINE ? deltaY * LINE_PX : deltaY });
  },
  { passive: true },
);
