import { createContext, type ReactNode, useContext, useLayoutEffect } from 'react';

export const SheetBelowContext = createContext<((below: ReactNode) => void) | null>(null);

/** From inside a sheet, for its lower end: the button of a page that alone knows what it does stays in reach there. */
export function SheetBelow({ children }: { children: ReactNode }) {
  const place = useContext(SheetBelowContext);
  useLayoutEffect(() => place?.(children), [place, children]);
  useLayoutEffect(() => () => place?.(null), [place]);
  return place ? null : children;
}
