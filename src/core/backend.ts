import AsyncStorage from '@react-native-async-storage/async-storage';
import { createClient } from '@supabase/supabase-js';
import { AppState } from 'react-native';

import { followForeground, withTimeout } from './requests';
import { BACKEND_ADDRESS, BUILD_VARIANT, PUBLISHABLE_KEY, STAGING_REF } from './settings';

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
const transport = withTimeout((input, options) => fetch(input, options));

/**
 * Tables and server functions serve signed-in people only. To a request without their token they would answer that
 * a permission is missing, where in truth the token could not be renewed.
 */
const transportForPeople: typeof fetch = async (input, options) => {
  const token = new Headers(options?.headers).get('Authorization');
  if (token !== `Bearer ${PUBLISHABLE_KEY}` || !String(input).startsWith(`${BACKEND_ADDRESS}/rest/`))
    return transport(input, options);
  const { error } = await supabase.auth.getSession();
  throw error ?? new Error('not authenticated');
};

/** The one way to the backend. */
export const supabase = createClient(BACKEND_ADDRESS, PUBLISHABLE_KEY, {
  auth: {
    storage: AsyncStorage,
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
  await AsyncStorage.multiRemove([sessionKey, `${sessionKey}-code-verifier`, `${sessionKey}-user`]);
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
