import { PROJECT_ADDRESS, PUBLISHABLE_KEY, WEB_ADDRESS } from '../src/core/settings.ts';

/** With a slip in an address the app would be built and then not open. */
function urlOf(name: string, address: string): URL {
  if (/^https?:\/\/[^/\s]+\/?$/.test(address)) return new URL(address);
  throw new Error(
    `${name} in src/core/settings.ts is "${address}". Write it like https://example.com, with no path.`,
  );
}

if (PUBLISHABLE_KEY.startsWith('sb_secret_'))
  throw new Error(
    'PUBLISHABLE_KEY in src/core/settings.ts is a secret key, which everybody could read in the app. Take the publishable one.',
  );

export const PROJECT = urlOf('PROJECT_ADDRESS', PROJECT_ADDRESS);
export const WEB = urlOf('WEB_ADDRESS', WEB_ADDRESS);
