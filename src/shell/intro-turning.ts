/** Whether the ways into the app stand under each page of the introduction; phones turn to them. */
export const WAYS_ON_EVERY_PAGE = false;

/** Turns the pages by a keyboard's arrows. */
export function useTurningKeys(_turn: (step: 1 | -1) => void) {}
