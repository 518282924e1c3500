import { createClient, isAuthApiError, type Session } from '@supabase/supabase-js';
import { AppState } from 'react-native';

import { claimsOf } from './access-token';
import { BACKEND_ADDRESS } from './addresses';
import { BUILD_VARIANT } from './build';
import type { Database } from './database.types';
import { fromBackend } from './foreign-answers';
import { addressOf, followForeground, withTimeout } from './requests';
import { sessionStore } from './session-store';
import { PUBLISHABLE_KEY, STAGING_REF } from './settings';
import { lifeFromNow } from './token-life';
import { unkeptFetch } from './unkept-fetch';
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
const transport = withTimeout(storedOnce(lifeFromNow(fromBackend(unkeptFetch))));

/** As the device holds it: its token may have run out. The client renews that for the first request. */
export async function storedSession(): Promise<Session | null> {
  const stored = await sessionStore.getItem(sessionKey);
  return stored && JSON.parse(stored);
}

/**
 * A session that nobody answers for stays as it is, and whatever needed it fails for want of a connection. The client
 * would try to renew it for half a minute, and then not once more for a whole one, connected again or not. One that has
 * left the device is over at once: until then the client would tell nobody who signs in next.
 */
const renewedOrKept: typeof fetch = async (input, options) => {
  try {
    return await transport(input, options);
  } catch (cause) {
    if (!addressOf(input).includes('grant_type=refresh_token')) throw cause;
    const held = await storedSession();
    return new Response(JSON.stringify(held ?? { error_code: 'session_not_found' }), {
      status: held ? 200 : 403,
      headers: { 'Content-Type': 'application/json' },
    });
  }
};

const transportForPeople: typeof fetch = async (input, options) => {
  if (!addressOf(input).startsWith(`${BACKEND_ADDRESS}/rest/`)) return renewedOrKept(input, options);
  const headers = new Headers(options?.headers);
  const token = headers.get('Authorization')?.slice('Bearer '.length);
  const answer = await transport(input, options);
  const fresh = answer.status === 401 && token ? await tokenAfter(token) : null;
  if (!fresh) return answer;
  headers.set('Authorization', `Bearer ${fresh}`);
  return transport(input, { ...options, headers });
};

/** One that is refused from the start is not renewed again. */
let renewed: string | undefined;

/**
 * The next token of the same sign-in when the server refused this one. After the device's clock was set back the client
 * takes one that has run out for a good one.
 */
async function tokenAfter(refused: string): Promise<string | null> {
  let { session } = (await supabase.auth.getSession()).data;
  if (session?.access_token === refused) {
    if (refused === renewed) return null;
    const { data, error } = await supabase.auth.refreshSession();
    if (data.session?.refresh_token === session.refresh_token) throw new TypeError('Network request failed');
    // The client keeps a session whose token it takes for good.
    if (isAuthApiError(error) && error.status < 429) await supabase.auth.signOut({ scope: 'local' });
    session = data.session;
    renewed = session?.access_token;
  }
  const signInOf = (token?: string) => claimsOf(token).session_id;
  const next = session?.access_token ?? null;
  return next && signInOf(next) === signInOf(refused) ? next : null;
}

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

supabase.auth.onAuthStateChange((kind, session) => {
  if (session || kind === 'SIGNED_OUT')
    void sessionStore.follow(sessionKey, session && JSON.stringify(session)).catch(() => {});
});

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
