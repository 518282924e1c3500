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

/** Who ended the session: the server, only this device, or nobody. */
export type SignOutOutcome = 'server' | 'local' | 'stuck';

/**
 * Ends the session of this device at once, also without a connection. The returned function then has the server end
 * it, or every session of the account, as far as the server can be reached.
 */
export async function leaveSession(): Promise<(scope: 'local' | 'global') => Promise<SignOutOutcome>> {
  const held = await sessionStore.getItem(sessionKey).catch(() => null);
  const keys = [sessionKey, `${sessionKey}-code-verifier`, `${sessionKey}-user`];
  const gone = await Promise.all(keys.map((key) => sessionStore.removeItem(key))).then(
    () => true,
    () => false,
  );
  return async (scope) => {
    // The client finds nothing stored, so this needs no network: it tells the other windows.
    await supabase.auth.signOut({ scope: 'local' }).catch(() => {});
    if (held && (await endOnServer(held, scope))) return 'server';
    return gone ? 'local' : 'stuck';
  };
}

type StoredTokens = { access_token: string; refresh_token: string; expires_at?: number };

async function endOnServer(stored: string, scope: 'local' | 'global'): Promise<boolean> {
  try {
    const { access_token, refresh_token, expires_at = 0 }: StoredTokens = JSON.parse(stored);
    const { auth } = strayClient();
    // An expired token is exchanged for one that the server takes.
    const expired = expires_at * 1000 < Date.now() + 10_000;
    const renewed = expired ? (await auth.refreshSession({ refresh_token })).data.session : null;
    if (expired && !renewed) return false;
    return !(await auth.admin.signOut(renewed?.access_token ?? access_token, scope)).error;
  } catch {
    return false;
  }
}

type SignOut = { signOut: (options: { scope: 'others' }) => Promise<{ error: unknown }> };

/** Whether every other session of the account has ended. */
export async function signOutOtherDevices(auth: SignOut): Promise<boolean> {
  return auth.signOut({ scope: 'others' }).then(
    ({ error }) => !error,
    () => false,
  );
}

/** Keeps nothing on the device and knows nobody. */
export function strayClient() {
  return createClient(BACKEND_ADDRESS, PUBLISHABLE_KEY, {
    auth: {
      storageKey: 'lorimel-revoke-tmp',
      persistSession: false,
      autoRefreshToken: false,
      detectSessionInUrl: false,
    },
    global: { fetch: transport },
  });
}

/** Ends the session that a stray refresh token belongs to. */
export async function revokeRefreshToken(refreshToken: string): Promise<void> {
  const { auth } = strayClient();
  try {
    const { data } = await auth.refreshSession({ refresh_token: refreshToken });
    if (data.session) await auth.signOut({ scope: 'local' });
  } catch {
    // A token that cannot be exchanged any more needs no revoking.
  }
}
