import { isAuthRetryableFetchError } from '@supabase/supabase-js';

import { strayClient, supabase } from '@/core/backend';
import { failed, type Outcome, succeeded } from '@/core/outcome';

import { composedPassword, isPasswordTooLong } from './auth-rules';

// Every call of the authentication service that signs people in or changes how they do.

async function ask<Answer extends { data: unknown; error: Error | null }>(
  call: () => Promise<Answer>,
): Promise<Outcome<Answer['data']>> {
  try {
    const { data, error } = await call();
    if (!error) return succeeded(data);
    // A connection that broke off says so in the platform's own words.
    return failed(isAuthRetryableFetchError(error) ? { message: 'Network request failed' } : error);
  } catch (error) {
    return failed({ message: error instanceof Error ? error.message : String(error) });
  }
}

const done = ({ error }: Outcome<unknown>): Outcome => (error ? failed(error) : succeeded());

export async function signIn(email: string, password: string): Promise<Outcome> {
  // The server would only say that it is wrong.
  if (isPasswordTooLong(password)) return failed({ message: 'Password cannot be longer than 72 bytes' });
  return done(
    await ask(() =>
      supabase.auth.signInWithPassword({ email: email.trim(), password: composedPassword(password) }),
    ),
  );
}

/** Whether it is the account's password. It is asked beside the session, which stays as it is. */
export async function checkPassword(email: string, password: string): Promise<Outcome> {
  const { auth } = strayClient();
  const outcome = done(
    await ask(() => auth.signInWithPassword({ email, password: composedPassword(password) })),
  );
  if (!outcome.error) void auth.signOut({ scope: 'local' }).catch(() => {});
  return outcome;
}

/** Gives whether the person is signed in; if not, the address has to be confirmed first. */
export async function signUp(fullName: string, email: string, password: string): Promise<Outcome<boolean>> {
  const { data, error } = await ask(() =>
    supabase.auth.signUp({
      email: email.trim(),
      password: composedPassword(password),
      options: { data: { full_name: fullName.trim() } },
    }),
  );
  return error ? failed(error) : succeeded(data.session !== null);
}

export async function mailRecoveryCode(email: string): Promise<Outcome> {
  return done(await ask(() => supabase.auth.resetPasswordForEmail(email.trim())));
}

/** Signs the person in. */
export async function verifyRecoveryCode(email: string, token: string): Promise<Outcome> {
  return done(await ask(() => supabase.auth.verifyOtp({ email: email.trim(), token, type: 'recovery' })));
}

export async function setPassword(password: string): Promise<Outcome> {
  return done(await ask(() => supabase.auth.updateUser({ password: composedPassword(password) })));
}

/** Mails a code to the address of an account; it never makes one. */
export async function mailSignInCode(email: string): Promise<Outcome> {
  return done(await ask(() => supabase.auth.signInWithOtp({ email, options: { shouldCreateUser: false } })));
}

/** Signs the person in anew, which proves the address. */
export async function verifySignInCode(email: string, token: string): Promise<Outcome> {
  return done(await ask(() => supabase.auth.verifyOtp({ email, token, type: 'email' })));
}
