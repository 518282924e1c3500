/** What is shown with the focused input, if there is room: its label, and the next field with a line below it. */
export const AROUND_INPUT = { above: 32, below: 136 };
