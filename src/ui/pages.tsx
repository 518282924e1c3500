import { Activity, type ReactNode, useDeferredValue, useEffect, useState } from 'react';

/** Until a sheet has risen, which should not stutter. */
const RISES_MS = 400;

type PagesProps<Page extends string> = {
  open: Page;
  pages: Record<Page, ReactNode>;
  /** Where the person goes from the first one: drawn meanwhile, it opens at once. */
  next: Page;
};

/**
 * One of several pages. The one that is left is hidden at once, and gone only after the other has been painted: a browser
 * lays out everything anew to take away what has the focus.
 */
export function Pages<Page extends string>({ open, pages, next }: PagesProps<Page>) {
  const left = useDeferredValue(open);
  const [ahead, setAhead] = useState<Page | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setAhead(next), RISES_MS);
    return () => clearTimeout(timer);
  }, [next]);
  // From now on it comes and goes like the others.
  if (ahead === open) setAhead(null);
  // In this order, so that the focus of what goes finds its place in what has come.
  const drawn = new Set([left, open, ahead ?? open]);
  return Array.from(drawn, (page) => (
    <Activity key={page} mode={page === open ? 'visible' : 'hidden'}>
      {pages[page]}
    </Activity>
  ));
}
