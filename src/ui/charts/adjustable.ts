/** What readers know as a slider, and the gestures that move it. */
export const adjustable = {
  accessibilityRole: 'adjustable',
  accessibilityActions: [{ name: 'decrement' }, { name: 'increment' }],
} as const;
