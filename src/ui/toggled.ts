/** The state of a button that stays pressed while its choice holds: phones read the one, browsers the other. */
export function toggled(on: boolean) {
  return { accessibilityRole: 'button', accessibilityState: { selected: on }, 'aria-pressed': on } as const;
}
