import { createContext, useContext } from 'react';
import type { SharedValue } from 'react-native-reanimated';

export type Collapse = Readonly<Pick<SharedValue<number>, 'get'>>;

export const HeaderCollapseContext = createContext<Collapse | null>(null);

/** From 0 at the top of the page to 1 once the header has collapsed; null outside a collapsing header. */
export function useHeaderCollapse(): Collapse | null {
  return useContext(HeaderCollapseContext);
}
