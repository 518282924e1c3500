import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { ViewInstance, ViewStyle } from 'react-native';

import { elementIn } from './controls.web';

type Scrolling = ViewStyle & { overflowY: 'auto' };

const scrolling: Scrolling = { overflowY: 'auto' };

export const scrollsWhole: ViewStyle | null = scrolling;
export const staysBelow = { position: 'sticky', bottom: 0 } as const;

/** A new page begins at its top; the one below a page on top stands where it was left. */
export function useWholePages(content: RefObject<ViewInstance | null>, page: string, onTop: boolean) {
  const left = useRef(0);
  const wasOnTop = useRef(onTop);
  useLayoutEffect(() => {
    const panel = elementIn(content)?.parentElement;
    if (!panel) return;
    panel.scrollTop = wasOnTop.current && !onTop ? left.current : 0;
    wasOnTop.current = onTop;
    if (onTop) return;
    const note = () => {
      left.current = panel.scrollTop;
    };
    panel.addEventListener('scroll', note);
    return () => panel.removeEventListener('scroll', note);
  }, [content, page, onTop]);
}
