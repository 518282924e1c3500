type Modifiers = { ctrlKey?: boolean; metaKey?: boolean; altKey?: boolean };

/** Whether a key belongs to the browser or the system, as an arrow does that goes back with the Alt key. */
export const isShortcut = ({ ctrlKey, metaKey, altKey }: Modifiers) => Boolean(ctrlKey || metaKey || altKey);
