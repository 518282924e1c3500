import { type RefObject, useEffect, useRef, useState } from 'react';
import type { ScrollViewInstance } from 'react-native';

import { scrollsWhole } from '@/ui/scrolls-whole';

type Framed = {
  above: boolean;
  below: boolean;
  /** Around what stands between them. */
  gap: number;
  maxHeight: number;
};

/**
 * In a low window, as at a large zoom, head and foot of a sheet would leave no room for what stands between them: it then
 * scrolls as a `whole`. `measured` is told how high they are.
 */
export function useFrame({ above, below, gap, maxHeight }: Framed) {
  const [taken, setTaken] = useState({ head: 0, above: 0, below: 0 });
  const measured = (part: keyof typeof taken, size: number) =>
    setTaken((known) => (known[part] === size ? known : { ...known, [part]: size }));
  const framed = taken.head + (above ? taken.above : 0) + (below ? taken.below : 0) + 2 * gap;
  return { whole: framed > maxHeight / 2 && scrollsWhole, measured };
}

/**
 * The greatest height that the list on a page has had. Where it `keeps` that, what stands above it, like a search box, does not
 * move down with each row that a search leaves out.
 */
export function useTallest(page: string, keeps: boolean) {
  const [tallest, setTallest] = useState({ page, height: 0 });
  function noteHeight(_width: number, height: number) {
    if (keeps && (tallest.page !== page || tallest.height < height)) setTallest({ page, height });
  }
  return { tallest: tallest.page === page ? tallest.height : 0, noteHeight };
}

/** Scrolls to the end when something unfolds there. */
export function useUnfoldedEnd(view: RefObject<ScrollViewInstance | null>, unfolded: boolean) {
  const wasUnfolded = useRef(unfolded);
  useEffect(() => {
    if (unfolded && !wasUnfolded.current) view.current?.scrollToEnd();
    wasUnfolded.current = unfolded;
  }, [unfolded, view]);
}
