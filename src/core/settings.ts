import Constants from 'expo-constants';

import { servedFrom } from './served-from';

// Everything an operator sets before a build. The values below serve the local backend.

/** The hosted project's address, or the local backend's. */
const compiledAddress = 'http://127.0.0.1:54321';

/** The project's publishable key; it only names the project and protects nothing. */
export const PUBLISHABLE_KEY = 'sb_publishable_local';

/** Occurs in the address of the staging project and of no other. */
export const STAGING_REF = 'halcyra-staging';

/** Where the browser build is served, without a slash at the end; invitation links begin with it. */
const compiledWebBase = 'http://127.0.0.1:54321';

/** Who answers for the data; the e-mail address is also the support address. */
export const LEGAL_ENTITY = {
  name: 'Halcyra (local build)',
  address: '—',
  email: 'support@halcyra.example',
} as const;

/** Who works with people's data for the operator; the privacy policy names them. */
export const PROCESSORS = {
  /** Runs the database, sign-in and files. */
  hosting: 'Halcyra (local build)',
  /** Delivers codes and invitations. */
  mail: 'Halcyra (local build)',
} as const;

/** The privacy terms in force. Whoever agreed to others is asked again. */
export const POLICY_VERSION = 'policy-2026-11-29b';

/** From when the legal documents apply, shown as it stands here in every language. */
export const EFFECTIVE_DATE = '01/11/2026';

export const APP_ID = 'app.lorimel.wealth';

/** The listing's number in the iOS app store. */
export const IOS_APP_ID = '0000000000';

// The local backend serves the browser build itself, on whichever port it found free.
const localOrigin = compiledAddress.startsWith('http://127.0.0.1') ? servedFrom : undefined;

export const BACKEND_ADDRESS = localOrigin ?? compiledAddress;
export const INVITE_WEB_BASE = localOrigin ?? compiledWebBase;

type BuildExtra = { variant?: string; commit?: string; commitDate?: string; dirty?: boolean };

const extra: BuildExtra = Constants.expoConfig?.extra ?? {};

export const BUILD_VARIANT = extra.variant;

export type Build = { version: string; commit: string; commitDate: string; dirty: boolean };

export function buildOf(version: string | undefined, { commit, commitDate, dirty }: BuildExtra): Build {
  return {
    version: version ?? '0.0.0',
    commit: commit || 'unknown',
    commitDate: commitDate ?? '',
    dirty: dirty === true,
  };
}

export const BUILD = buildOf(Constants.expoConfig?.version, extra);

/** Commit and date for people who report a fault; empty when the build carries none. */
export function buildStamp({ commit, commitDate, dirty } = BUILD): string {
  if (commit === 'unknown') return '';
  return [commit + (dirty ? '*' : ''), commitDate].filter(Boolean).join(' · ');
}
