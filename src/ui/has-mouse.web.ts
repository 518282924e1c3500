/** Where there is a mouse, there is a keyboard as well; a touch screen would bring up its own. */
export const hasMouse = () => window.matchMedia('(hover: hover) and (pointer: fine)').matches;
