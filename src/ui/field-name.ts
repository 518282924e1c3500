/** For an input below its label, which has the given id. */
export const namedBy = (label?: string, _labelId?: string) => ({ accessibilityLabel: label });
