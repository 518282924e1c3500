/** TalkBack says what an input holds, or asks for, in place of a name of its own; that of its label it adds. */
export const namedBy = (_label?: string, labelId?: string) => ({ accessibilityLabelledBy: labelId });
