/** What became of the link in a confirmation mail. */
export type MailLink = 'confirmed' | 'expired';

/** Such links open a browser. */
export const takeMailLink = (): MailLink | null => null;
