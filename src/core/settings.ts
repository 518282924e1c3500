// Everything an operator sets before a build. These values are for development with the local backend. `app.config.ts`
// reads them too, on any version of Node.js: no types here.

/** The hosted project's address, or that of a local backend which a phone reaches. */
export const PROJECT_ADDRESS = 'http://127.0.0.1:54321';

/** The project's publishable key; it only names the project and protects nothing. */
export const PUBLISHABLE_KEY = 'sb_publishable_local';

/** Where the browser build is served; invitation links begin with it. */
export const WEB_ADDRESS = PROJECT_ADDRESS;

/** Occurs in the address of the staging project and of no other; a build with HALCYRA_VARIANT=staging opens only there. */
export const STAGING_REF = 'halcyra-staging';

/** Who answers for the data; the e-mail address is also the support address. */
export const LEGAL_ENTITY = {
  name: 'Halcyra (local build)',
  address: '—',
  email: 'support@halcyra.example',
};

/** Who works with people's data for the operator; the privacy policy names them. */
export const PROCESSORS = {
  /** Runs the database, sign-in and files. */
  hosting: 'Halcyra (local build)',
  /** Delivers codes and invitations. */
  mail: 'Halcyra (local build)',
};

/** The privacy terms in force. Whoever agreed to older ones is asked again; versions are in the order of their texts. */
export const POLICY_VERSION = 'policy-2026-11-29b';

/** From when the legal documents apply. */
export const EFFECTIVE_DATE = '2026-11-01';

/** The app's id in both stores. */
export const APP_ID = 'app.lorimel.wealth';

/** The listing's number in the iOS app store. */
export const IOS_APP_ID = '0000000000';

/** Where that store shows its listings, without a slash at the end. */
export const IOS_STORE_ADDRESS = 'https://apps.apple.com';
