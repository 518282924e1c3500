import { createContext } from 'react';

/** How wide the content of the present screen may be; null where it has the whole window. */
export const PageColumnContext = createContext<number | null>(null);
