/*
 * Issues one-time codes for mails and redeems them. `sendCode` stores a sealed hash of address and
 * code and returns the function that mails the code; `redeem` finds the row by that hash, deletes
 * it and confirms the address. Both work through the caller's `query`, so their changes stand or
 * fall with its transaction. The table holds one row for each user and kind, which is why a new
 * code replaces the one before.
 */
import { randomInt } from 'node:crypto';

import type { Query } from './database.ts';
import { Failure } from './failure.ts';
import type { Mailer } from './mails.ts';
import type { Settings } from './settings.ts';
import type { Tokens } from './tokens.ts';
import { findById, type User } from './users.ts';

export type TokenKind = 'confirmation_token' | 'recovery_token';

/**
 * The test is `tries < 5`, so after five wrong attempts even the right code is refused.
 */
const maxTries = 5;

/** The codes that people get by mail, to confirm their address or to sign in. */
export function codeService(tokens: Tokens, mailer: Mailer, settings: Settings) {
  /** As a code is stored, and sent in a link. */
  const hashOf = (email: string, code: string) => tokens.seal(`${email}\n${code}`);

  /** Stores a fresh code and gives what mails it; the code before it no longer counts. `url` is that of the request. */
  async function sendCode(query: Query, user: User, kind: TokenKind, subject: string, url: URL) {
    // What is left of the pause, rounded up: with a pause of 60 seconds and a code 12.4 seconds
    // old it is 48. Zero or less means that a new code may be sent.
    const [last] = await query<{ wait: number }>(
      `select ceil($3::text::int - extract(epoch from now() - created_at))::int as wait
        from auth.one_time_tokens where user_id = $1::text::uuid and token_type = $2`,
      [user.id, kind, String(settings.mailPauseSeconds)],
    );
    if (last && last.wait > 0) {
      const message = `For security purposes, you can only request this after ${last.wait} seconds.`;
      throw new Failure(429, 'over_email_send_rate_limit', message);
    }
    // `randomInt` excludes its upper bound. With a length of 6 it gives 0 to 999999, and 42
    // becomes `000042`.
    const code = String(randomInt(10 ** settings.codeLength)).padStart(settings.codeLength, '0');
    const hash = hashOf(user.email, code);
    // Replacing a code also resets its tries and its age, so the pause and the lifetime begin
    // anew.
    await query(
      `insert into auth.one_time_tokens (user_id, token_type, token_hash, relates_to) values ($1::text::uuid, $2, $3, $4)
        on conflict (user_id, token_type) do update set token_hash = excluded.token_hash, tries = 0, created_at = now(), updated_at = now()`,
      [user.id, kind, hash, user.email],
    );
    const confirms = kind === 'confirmation_token';
    // A column name cannot be a parameter; it goes into the statement as one of these two fixed
    // names.
    const sentAt = confirms ? 'confirmation_sent_at' : 'recovery_sent_at';
    await query(`update auth.users set ${sentAt} = now() where id = $1::text::uuid`, [user.id]);
    const redirectTo = url.searchParams.get('redirect_to') ?? '';
    const link = new URLSearchParams({ token: hash, type: 'signup', redirect_to: redirectTo });
    // Returned instead of called, so that the caller can mail after the commit and no code is sent
    // whose row was rolled back.
    return () =>
      mailer.send({
        to: user.email,
        subject,
        code,
        ...(confirms && { link: `${url.origin}/auth/v1/verify?${link}` }),
      });
  }

  /** Uses up the code that `hash` belongs to; null when there is none that still counts. */
  async function redeem(
    query: Query,
    hash: string,
    kinds: TokenKind[],
    email: string | null,
  ): Promise<User | null> {
    // Shared by both statements below, so each has to keep `$1` for its own value and pass
    // `values` after it.
    const live = `created_at > now() - make_interval(secs => $2::text::int) and tries < ${maxTries} and token_type = any($3::text::text[])`;
    const values = [String(settings.codeSeconds), `{${kinds.join(',')}}`];
    // Checking and deleting are one statement, so of two simultaneous requests with the same code
    // only one gets the row.
    const [used] = await query<{ id: string }>(
      `delete from auth.one_time_tokens where token_hash = $1 and ${live} returning user_id::text as id`,
      [hash, ...values],
    );
    if (!used) {
      // A wrong hash does not tell which code was meant, so the try counts against each live code
      // of that address and these kinds. The result is null and not an error, because an error
      // leaving the transaction would undo the count.
      if (email)
        await query(`update auth.one_time_tokens set tries = tries + 1 where relates_to = $1 and ${live}`, [
          email,
          ...values,
        ]);
      return null;
    }
    // `coalesce` keeps the time of the first confirmation when a later code is redeemed.
    await query(
      `update auth.users set email_confirmed_at = coalesce(email_confirmed_at, now()), updated_at = now() where id = $1::text::uuid`,
      [used.id],
    );
    return findById(query, used.id);
  }

  return { hashOf, sendCode, redeem };
}
