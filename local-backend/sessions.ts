/*
 * Keeps sessions as rows in the database and hands out two tokens for each: a signed access token
 * that expires, and a refresh token that is exchanged for the next pair. Signing in and refreshing
 * both end in `sessionFor`, which builds the common answer. The refresh tokens of a session form a
 * chain through `parent`, and the newest one that is not revoked is the current one. Deleting the
 * session row is what ends a session, since `signedIn` looks for that row even when the token
 * itself is still valid.
 */
import { randomUUID } from 'node:crypto';

import type { Database, Query } from './database.ts';
import { Failure } from './failure.ts';
import type { Settings } from './settings.ts';
import { bearerOf, type Tokens } from './tokens.ts';
import { findById, shown, type User } from './users.ts';

/** Begins, renews and ends the sessions of the people who sign in. */
export function sessionService(database: Database, tokens: Tokens, settings: Settings) {
  /** The answer to every way of signing in. */
  async function sessionFor(query: Query, user: User, sessionId: string, refreshToken: string) {
    // The ways this session was signed in with, newest first. They are read from the database so
    // that a refreshed token names the same ones as the first.
    const claims = await query<{ method: string; timestamp: number }>(
      `select authentication_method as method, extract(epoch from updated_at)::int as timestamp
        from auth.mfa_amr_claims where session_id = $1::text::uuid order by updated_at desc`,
      [sessionId],
    );
    const seconds = settings.tokenSeconds;
    const accessToken = await tokens.sign(
      {
        sub: user.id,
        email: user.email,
        phone: '',
        app_metadata: user.raw_app_meta_data,
        user_metadata: user.raw_user_meta_data,
        role: 'authenticated',
        aal: 'aal1',
        amr: claims,
        session_id: sessionId,
        is_anonymous: false,
      },
      seconds,
      'authenticated',
    );
    return {
      access_token: accessToken,
      token_type: 'bearer',
      expires_in: seconds,
      expires_at: Math.floor(Date.now() / 1000) + seconds,
      refresh_token: refreshToken,
      user: shown(user),
    };
  }

  // `parent` is the token that this one replaces, or null at sign-in. `refresh` needs it to
  // recognise the direct predecessor of the current token.
  async function addRefreshToken(query: Query, userId: string, sessionId: string, parent: string | null) {
    const token = randomUUID().replaceAll('-', '');
    await query(
      `insert into auth.refresh_tokens (token, user_id, session_id, parent) values ($1, $2, $3::text::uuid, $4)`,
      [token, userId, sessionId, parent],
    );
    return token;
  }

  async function signIn(query: Query, user: User, method: 'password' | 'otp') {
    // One statement does all three writes. Postgres carries out the writing parts of a `with` even
    // if the final select does not read them, so `touched` and `claimed` take effect as well.
    const [session] = await query<{ id: string }>(
      `with touched as (update auth.users set last_sign_in_at = now() where id = $1::text::uuid),
        made as (insert into auth.sessions (user_id) values ($1::text::uuid) returning id),
        claimed as (insert into auth.mfa_amr_claims (session_id, authentication_method) select id, $2 from made)
      select id::text from made`,
      [user.id, method],
    );
    const refreshToken = await addRefreshToken(query, user.id, session!.id, null);
    // Read again because `last_sign_in_at` has just changed and `user` still holds the old row.
    return sessionFor(query, await findById(query, user.id), session!.id, refreshToken);
  }

  /** Each use gives a new refresh token. The used one counts a moment longer, for answers that got lost and for other tabs. */
  async function refresh(given: string) {
    const outcome = await database.transaction(async (query) => {
      // The lock on the session row makes two refreshes of the same session wait for each other.
      // Otherwise two tabs could both replace the same token and split the chain.
      const [used] = await query<{ session: string; user: string; recent: boolean }>(
        `select r.session_id::text as session, s.user_id::text as "user",
          r.updated_at > now() - make_interval(secs => $2::text::int) as recent
        from auth.refresh_tokens r join auth.sessions s on s.id = r.session_id where r.token = $1 for update of s`,
        [given, String(settings.reuseSeconds)],
      );
      if (!used)
        throw new Failure(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
      const user = await findById(query, used.user);
      const [current] = await query<{ token: string; parent: string | null }>(
        `select token, parent from auth.refresh_tokens where session_id = $1::text::uuid and not revoked order by id desc limit 1`,
        [used.session],
      );
      // The given token was already replaced. Say A gave B, B gave C, and `reuseSeconds` is 10: A
      // still gets C's session within 10 seconds of its use, but later it ends the session. B, as
      // the parent of C, is accepted for as long as C is current.
      if (current && current.token !== given) {
        if (used.recent || current.parent === given)
          return sessionFor(query, user, used.session, current.token);
        await query(`delete from auth.sessions where id = $1::text::uuid`, [used.session]);
        return new Failure(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
      }
      // Besides revoking, this sets the time from which the `recent` check above counts.
      await query(`update auth.refresh_tokens set revoked = true, updated_at = now() where token = $1`, [
        given,
      ]);
      await query(
        `update auth.sessions set refreshed_at = now(), updated_at = now() where id = $1::text::uuid`,
        [used.session],
      );
      return sessionFor(
        query,
        user,
        used.session,
        await addRefreshToken(query, user.id, used.session, given),
      );
    });
    if (outcome instanceof Failure) throw outcome; // Thrown outside, so that the ended session stays ended.
    return outcome;
  }

  /** Refuses a token whose session was ended or whose account is gone. */
  async function signedIn(request: Request): Promise<{ id: string; session: string }> {
    // A request without a bearer token is read as an empty one and fails here too, with the same
    // 403.
    const claims = await tokens.read(bearerOf(request) ?? '', 'authenticated').catch((error: Failure) => {
      throw new Failure(403, 'bad_jwt', `invalid JWT: unable to parse or verify signature, ${error.message}`);
    });
    const [id, session] = [String(claims.sub), String(claims.session_id)];
    return database.transaction(async (query) => {
      // Only the failure for a missing account matters here; the row is not used.
      await findById(query, id);
      const [found] = await query(`select from auth.sessions where id = $1::text::uuid`, [session]);
      if (!found)
        throw new Failure(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
      return { id, session };
    });
  }

  // `local` ends the given session, `others` the person's remaining ones, and any other scope the
  // whole lot. The user id is always compared, so a session of somebody else is not touched.
  const endSessions = (query: Query, userId: string, session: string, scope: string) =>
    query(
      `delete from auth.sessions where user_id = $1::text::uuid
        and case $3 when 'local' then id = $2::text::uuid when 'others' then id <> $2::text::uuid else true end`,
      [userId, session, scope],
    );

  return { signIn, refresh, signedIn, endSessions };
}
