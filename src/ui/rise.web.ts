import { useEffectEvent, useLayoutEffect } from 'react';
import { useSharedValue } from 'react-native-reanimated';

import type { Rising } from '@/ui/rise';

import { elementIn } from './controls.web';

const RISE = { duration: 350, easing: 'cubic-bezier(0.2, 0.7, 0.2, 1)' };
export const FADE = { duration: 180 };

/** An opening movement that the browser runs by itself, however busy the page is with what it shows. */
export function moveIn(
  element: HTMLElement,
  way: PropertyIndexedKeyframes,
  timing: KeyframeAnimationOptions,
) {
  if (!matchMedia('(prefers-reduced-motion: reduce)').matches) element.animate(way, timing);
}

/** The same; the values that it gives are at their end from the first moment on. */
export function useRise({ content, hiddenOffset, wide }: Rising) {
  const rise = useEffectEvent(() => {
    const shown = elementIn(content);
    const panel = shown?.parentElement;
    if (!panel) return;
    const way = wide ? hiddenOffset : panel.offsetHeight;
    moveIn(panel, { translate: [`0 ${way}px`, '0 0'] }, RISE);
    moveIn(shown, { translate: [`0 ${-way}px`, '0 0'] }, RISE);
    if (wide) moveIn(panel, { opacity: [0, 1] }, FADE);
  });
  // Not on a change of the height: a browser's keyboard changes it, and the sheet would rise anew at every input.
  useLayoutEffect(() => rise(), [wide]);
  return { curtain: useSharedValue(0), fade: useSharedValue(1) };
}
