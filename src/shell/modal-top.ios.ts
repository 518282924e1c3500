/** Here such a screen begins below the status bar. */
export const modalTop = (_top: number): number => 0;
