/** Phones tell only browsers. */
export const onOnline = (_run: () => void) => () => {};
