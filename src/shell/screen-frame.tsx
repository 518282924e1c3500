import type { ReactElement } from 'react';

import type { ScreenOptions } from './screens';

export type ScreenFrameProps = {
  route: { key: string; name: string };
  options: Pick<ScreenOptions, 'title' | 'headerShown' | 'presentation'>;
  children: ReactElement;
};

/** What stands around each screen; phones have its code, and name it themselves. */
export const framed = ({ children }: ScreenFrameProps) => children;
