/** "22 Nov 2026 · Lan": what there is of the parts. No line begins with a dot. */
export const dotted = (...parts: readonly (string | null | undefined | false | 0)[]) =>
  parts.filter(Boolean).join('\u00a0· ');
