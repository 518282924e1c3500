/** VoiceOver moves whatever has this role; actions would be offered beside it, by their English names. */
export const adjustable = { accessibilityRole: 'adjustable' } as const;
