import { useContext, useEffect, useLayoutEffect, useRef, useState, type ComponentRef } from 'react';
import { StyleSheet, Text } from 'react-native';

import { leastScale, nextFitScale, WEB_MIN_FONT_SCALE } from '@/ui/fit-scale';
import type { FitTextProps } from '@/ui/fit-text';
import { useFontScale, WindowWidthContext } from '@/ui/large-text';
import { font } from '@/ui/theme';

import { elementIn } from './controls.web';

/** A window less wide than that is zoomed: its letters are larger by as much, and may shrink further. */
const SMALLEST_PHONE = 320;

function widthsOf(element: HTMLElement) {
  const content = document.createRange();
  content.selectNodeContents(element);
  // Not `clientWidth`, which is rounded: the last digits give way to an ellipsis at a quarter of a pixel too much.
  return { box: element.getBoundingClientRect().width, drawn: content.getBoundingClientRect().width };
}

/** Measuring an item far down a list would make the browser lay it out; the observer tells when it has. */
function isLaidOut(element: HTMLElement): boolean {
  const known = 'checkVisibility' in element; // Older browsers lay out everything.
  return !known || element.checkVisibility({ contentVisibilityAuto: true });
}

// One for all texts: a long list has hundreds of them.
const measures = new WeakMap<Element, () => void>();
const observer =
  typeof ResizeObserver === 'undefined'
    ? null
    : new ResizeObserver((changes) => {
        for (const { target } of changes) measures.get(target)?.();
      });

/** Browsers shrink no text by themselves, so its scale is found by measuring. */
export function FitText({ style, minimumFontScale, maxFontSizeMultiplier, children }: FitTextProps) {
  const ref = useRef<ComponentRef<typeof Text>>(null);
  // Many a box is only as wide as its text: what had to shrink for a moment while a phone is turned would stay so.
  const within = useContext(WindowWidthContext);
  const unfitted = { text: children, within, scale: 1, box: 0 };
  const [fit, setFit] = useState(unfitted);
  if (fit.text !== children || fit.within !== within) setFit(unfitted);
  const { scale } = fit;
  const min = leastScale(minimumFontScale ?? WEB_MIN_FONT_SCALE, useFontScale(maxFontSizeMultiplier));

  useLayoutEffect(() => {
    const element = elementIn(ref);
    if (!element) return;
    const measure = () => {
      const widths = widthsOf(element);
      const zoomed = Math.min(1, innerWidth / SMALLEST_PHONE);
      const next = nextFitScale({ ...widths, scale, min: min * zoomed });
      if (next === null) return;
      // Letters do not shrink evenly: in the same box a text between two sizes would go back and forth for ever.
      const sameBox = Math.abs(fit.box - widths.box) < 0.5;
      if (next < scale || !sameBox) setFit({ ...fit, scale: next, box: widths.box });
    };
    measures.set(element, measure);
    if (isLaidOut(element)) measure();
  });

  useEffect(() => {
    const element = elementIn(ref);
    if (!element) return;
    observer?.observe(element);
    return () => observer?.unobserve(element);
  }, []);

  const size = StyleSheet.flatten(style)?.fontSize ?? font.small;
  return (
    <Text
      ref={ref}
      numberOfLines={1}
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      style={[style, scale < 1 && { fontSize: size * scale }]}
    >
      {children}
    </Text>
  );
}
