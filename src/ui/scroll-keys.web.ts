import { isShortcut } from './shortcut';

// A browser scrolls what has the focus in it. A screen's heading and the tabs stand beside what scrolls, so from there the
// keys would move nothing: they scroll what lies in the middle of the window.

/** In window heights. */
const STEPS: Record<string, number> = {
  ArrowDown: 0.08,
  ArrowUp: -0.08,
  PageDown: 0.88,
  PageUp: -0.88,
  End: 1e6,
  Home: -1e6,
};

/** Whether it would scroll what does not fit into it. */
export const canScroll = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowY);

export function scrollerAround(element: Element | null): Element | null {
  for (let around = element; around; around = around.parentElement)
    if (around.scrollHeight > around.clientHeight && canScroll(around)) return around;
  return null;
}

function pressed(event: KeyboardEvent) {
  const { key, target } = event;
  const step = STEPS[key];
  if (step === undefined || event.defaultPrevented || isShortcut(event)) return;
  if (!(target instanceof Element) || target.matches('input, textarea') || scrollerAround(target)) return;
  const middle = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
  scrollerAround(middle)?.scrollBy({ top: step * innerHeight });
}

export const letKeysScroll = () => window.addEventListener('keydown', pressed);
