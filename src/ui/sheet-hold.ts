import { createContext } from 'react';

/** For a save that runs in a sheet or a form's page: while it does, nothing there can be changed, for that would be lost. */
export const SheetHold = createContext<((saving: boolean) => void) | null>(null);
