/** An iPhone knows no tabs, only bars of buttons: VoiceOver then says "tab, 1 of 4". */
export const tabRoles = {
  row: { accessibilityRole: 'tabbar', collapsable: false },
  tab: { accessibilityRole: 'button' },
} as const;
