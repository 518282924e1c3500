/** The roles of a row of tabs that open a space's screens, and of each tab in it. */
export const tabRoles = { row: { role: 'tablist' }, tab: { accessibilityRole: 'tab' } } as const;
