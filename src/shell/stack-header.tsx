import type { ScreenOptions } from './screens';

/** Phones draw the header themselves, with their own way back. */
export const stackHeader: ScreenOptions = {};

/** And keep its buttons at the window's edges. */
export const headerAbove: Record<'page' | 'form' | 'full', ScreenOptions> = { page: {}, form: {}, full: {} };
