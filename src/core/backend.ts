import { createClient } from '@supabase/supabase-js';
import { AppState } from 'react-native';

import { BACKEND_ADDRESS } from './addresses';
import { BUILD_VARIANT } from './build';
import type { Database } from './database.types';
import { addressOf, followForeground, withTimeout } from './requests';
import { sessionStore } from './session-store';
import { PUBLISHABLE_KEY, STAGING_REF } from './settings';
import { storedOnce } from './write-keys';

export const IS_STAGING_DB = BACKEND_ADDRESS.includes(STAGING_REF);

/** A test build must never write to real people's households. */
export function guardStaging(variant: string | undefined, isStagingDb: boolean) {
  if (variant === 'staging' && !isStagingDb)
    throw new Error(
      'Bản Lorimel Dev đang trỏ database KHÔNG phải lorimel-staging — dừng để bảo vệ dữ liệu thật.',
    );
}

guardStaging(BUILD_VARIANT, IS_STAGING_DB);

const sessionKey = 'lorimel.session';
const transport = withTimeout(storedOnce((input, options) => fetch(input, options)));

/**
 * Without a token the tables and server functions answer that a permission is missing. When the session could only
 * not be renewed, that failure is the truth.
 */
const transportForPeople: typeof fetch = async (input, options) => {
  const token = new Headers(options?.headers).get('Authorization');
  if (token === `Bearer ${PUBLISHABLE_KEY}` && addressOf(input).startsWith(`${BACKEND_ADDRESS}/rest/`)) {
    const { error } = await supabase.auth.getSession();
    if (error) throw error;
  }
  return transport(input, options);
};

/** The one way to the backend. */
export const supabase = createClient<Database>(BACKEND_ADDRESS, PUBLISHABLE_KEY, {
  auth: {
    storage: sessionStore,
    storageKey: sessionKey,
    persistSession: true,
    autoRefreshToken: true,
    detectSessionInUrl: false,
  },
  // Whoever asked decides whether to ask again; a silent repeat could answer the next person.
  db: { retry: false },
  global: { fetch: transportForPeople },
});

AppState.addEventListener('change', followForeground(supabase.auth));

/** Forgets this device's session without asking the server. */
export async function wipeLocalSession(): Promise<void> {
  const keys = [sessionKey, `${sessionKey}-code-verifier`, `${sessionKey}-user`];
  await Promise.all(keys.map((key) => sessionStore.removeItem(key)));
}

type SignOutScope = 'local' | 'global' | 'others';
type SignOut = { signOut: (options: { scope: SignOutScope }) => Promise<{ error: unknown }> };

/** Who ended the session: the server, only this device, or nobody. */
export type SignOutOutcome = 'server' | 'local' | 'stuck';

export async function signOutEverywhere(
  auth: SignOut,
  wipe: () => Promise<void>,
  scope: SignOutScope = 'local',
): Promise<SignOutOutcome> {
  try {
    const { error } = await auth.signOut({ scope });
    if (!error) return 'server';
  } catch {
    // As good as an error value: the session is wiped below.
  }
  return wipe().then(
    () => 'local',
    () => 'stuck',
  );
}

/** Whether every other session of the account has ended. */
export async function signOutOtherDevices(auth: SignOut): Promise<boolean> {
  return auth.signOut({ scope: 'others' }).then(
    ({ error }) => !error,
    () => false,
  );
}

/** Ends the session that a stray refresh token belongs to; nothing is kept on the device. */
export async function revokeRefreshToken(refreshToken: string): Promise<void> {
  const { auth } = createClient(BACKEND_ADDRESS, PUBLISHABLE_KEY, {
    auth: {
      storageKey: 'lorimel-revoke-tmp',
      persistSession: false,
      autoRefreshToken: false,
      detectSessionInUrl: false,
    },
    global: { fetch: transport },
  });
  try {
    const { data } = await auth.refreshSession({ refresh_token: refreshToken });
    if (data.session) await auth.signOut({ scope: 'local' });
  } catch {
    // A token that cannot be exchanged any more needs no revoking.
  }
}
