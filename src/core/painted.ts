/** Resolves once what has just been drawn is on the screen. */
export const painted = () => new Promise<void>((shown) => requestAnimationFrame(() => setTimeout(shown)));
