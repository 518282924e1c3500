import type { ScreenOptions } from './screens';

/** Phones draw the header themselves, with their own way back. */
export const stackHeader: ScreenOptions = {};
