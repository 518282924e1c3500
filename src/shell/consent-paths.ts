// Paths as the navigation reports them; none stands for the paths below it.

/** The screens of people who are not signed in. */
export const AUTH_PATHS: readonly string[] = ['/waiting', '/login', '/register', '/forgot'];

/** Open to people who have not agreed: the documents to agree to, and their rights over their data. */
const CONSENT_OPEN_PATHS: readonly string[] = [
  '/consent',
  '/profile/terms',
  '/profile/privacy-policy',
  '/profile/privacy',
  '/profile/delete-account',
  '/profile/export',
  '/family/transfer-owner',
];

/** What decides where a person may be. `consentOk` is null until it is known. */
export type Whereabouts = { userId: string | null; consentOk: boolean | null; path: string };

/** An invitation's screen is left alone: it leads there itself, once it has put the invitation by. */
export function mustConsentFirst({ userId, consentOk, path }: Whereabouts): boolean {
  return (
    userId !== null &&
    consentOk === false &&
    !AUTH_PATHS.includes(path) &&
    !CONSENT_OPEN_PATHS.includes(path) &&
    !path.startsWith('/join/')
  );
}
