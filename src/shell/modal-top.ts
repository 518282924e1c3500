/** What the device's upper edge covers of a screen presented as a modal. */
export const modalTop = (top: number): number => top;
