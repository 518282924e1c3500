/** For a text that answers what somebody types, to be heard as well as seen. */
export const said = { role: 'alert', 'aria-live': 'polite' } as const;
