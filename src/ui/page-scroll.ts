import { useLayoutEffect, useRef } from 'react';
import type { ScrollViewInstance, ScrollViewProps } from 'react-native';

import { useInputInView } from '@/ui/input-in-view';

/**
 * For a scroll view that shows pages in turn: a page begins at its top, and the first one stands where it was left, unless it
 * shows another `subject` since. The keyboard may cover some of its lower end.
 */
export function usePageScroll(page: string | undefined, covered: number, subject = '') {
  const view = useRef<ScrollViewInstance>(null);
  const scrolled = useRef(new Map<string | undefined, number>());
  const inputInView = useInputInView(view, () => scrolled.current.get(page) ?? 0, covered);

  useLayoutEffect(() => {
    scrolled.current = new Map();
  }, [subject]);

  useLayoutEffect(() => {
    if (page === undefined) scrolled.current = new Map([[page, scrolled.current.get(page) ?? 0]]);
    view.current?.scrollTo({ y: scrolled.current.get(page) ?? 0, animated: false });
  }, [page]);

  const props: ScrollViewProps = {
    scrollEventThrottle: 100,
    onScroll({ nativeEvent }) {
      scrolled.current.set(page, nativeEvent.contentOffset.y);
    },
    ...inputInView,
  };
  return { ref: view, ...props };
}
