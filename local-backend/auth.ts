import { randomInt, randomUUID } from 'node:crypto';

import type { Database, Query } from './database.ts';
import { asFailure, Failure } from './failure.ts';
import type { Mailer } from './mails.ts';
import { hashPassword, isLeaked, isPassword } from './passwords.ts';
import { isRecord, type Settings } from './settings.ts';
import { bearerOf, type Tokens } from './tokens.ts';

type User = {
  id: string;
  email: string;
  encrypted_password: string | null;
  email_confirmed_at: string | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
  created_at: string;
  [column: string]: unknown;
};
type TokenKind = 'confirmation_token' | 'recovery_token';

const maxTries = 5;
const userRow = `select to_jsonb(u) as "user" from auth.users u`;
const expired = () => new Failure(403, 'otp_expired', 'Token has expired or is invalid');
const badRequest = (message: string) => new Failure(400, 'validation_failed', message);

/** What the client sees of a person. */
function shown(user: User) {
  const { id, email, email_confirmed_at, raw_app_meta_data, raw_user_meta_data, created_at, updated_at } =
    user;
  const identity = {
    identity_id: id,
    id,
    user_id: id,
    identity_data: { email, sub: id, ...raw_user_meta_data },
    provider: 'email',
    created_at,
    updated_at,
    last_sign_in_at: user.last_sign_in_at,
    email,
  };
  return {
    id,
    aud: 'authenticated',
    role: 'authenticated',
    email,
    phone: '',
    email_confirmed_at: email_confirmed_at ?? undefined,
    confirmed_at: email_confirmed_at ?? undefined,
    confirmation_sent_at: user.confirmation_sent_at ?? undefined,
    recovery_sent_at: user.recovery_sent_at ?? undefined,
    last_sign_in_at: user.last_sign_in_at ?? undefined,
    app_metadata: raw_app_meta_data,
    user_metadata: raw_user_meta_data,
    identities: [identity],
    created_at,
    updated_at,
    is_anonymous: false,
  };
}

export function authService(database: Database, tokens: Tokens, mailer: Mailer, settings: Settings) {
  const findByEmail = async (query: Query, email: string) =>
    (await query<{ user: User }>(`${userRow} where u.email = $1 for update`, [email]))[0]?.user;

  async function findById(query: Query, id: string): Promise<User> {
    const [found] = await query<{ user: User }>(`${userRow} where u.id = $1::text::uuid`, [id]);
    if (!found) throw new Failure(403, 'user_not_found', 'User from sub claim in JWT does not exist');
    return found.user;
  }

  function checkPassword(password: unknown): string {
    if (typeof password !== 'string' || password === '') throw badRequest('Signup requires a valid password');
    const least = settings.passwordLength;
    if (password.length < least) {
      throw new Failure(422, 'weak_password', `Password should be at least ${least} characters.`);
    }
    if (Buffer.byteLength(password) > 72) throw badRequest('Password cannot be longer than 72 characters');
    if (isLeaked(password)) {
      const message = 'Password is known to be weak and easy to guess, please choose a different one.';
      throw new Failure(422, 'weak_password', message);
    }
    return password;
  }

  function emailIn(body: Record<string, unknown>): string {
    const email = typeof body.email === 'string' ? body.email.trim().toLowerCase() : '';
    if (email.length > 254 || !/^[^\s@]+@[^\s@]+$/.test(email)) {
      throw new Failure(400, 'email_address_invalid', 'Unable to validate email address: invalid format');
    }
    return email;
  }

  /** The answer to every way of signing in. */
  async function sessionFor(query: Query, user: User, sessionId: string, refreshToken: string) {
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

  async function addRefreshToken(query: Query, userId: string, sessionId: string, parent: string | null) {
    const token = randomUUID().replaceAll('-', '');
    await query(
      `insert into auth.refresh_tokens (token, user_id, session_id, parent) values ($1, $2, $3::text::uuid, $4)`,
      [token, userId, sessionId, parent],
    );
    return token;
  }

  async function signIn(query: Query, user: User, method: 'password' | 'otp') {
    const [session] = await query<{ id: string }>(
      `with touched as (update auth.users set last_sign_in_at = now() where id = $1::text::uuid),
        made as (insert into auth.sessions (user_id) values ($1::text::uuid) returning id),
        claimed as (insert into auth.mfa_amr_claims (session_id, authentication_method) select id, $2 from made)
      select id::text from made`,
      [user.id, method],
    );
    const refreshToken = await addRefreshToken(query, user.id, session!.id, null);
    return sessionFor(query, await findById(query, user.id), session!.id, refreshToken);
  }

  /** Stores a fresh code and gives what mails it; the code before it no longer counts. `url` is that of the request. */
  async function sendCode(query: Query, user: User, kind: TokenKind, subject: string, url: URL) {
    const [last] = await query<{ wait: number }>(
      `select ceil($3::text::int - extract(epoch from now() - created_at))::int as wait
        from auth.one_time_tokens where user_id = $1::text::uuid and token_type = $2`,
      [user.id, kind, String(settings.mailPauseSeconds)],
    );
    if (last && last.wait > 0) {
      const message = `For security purposes, you can only request this after ${last.wait} seconds.`;
      throw new Failure(429, 'over_email_send_rate_limit', message);
    }
    const code = String(randomInt(10 ** settings.codeLength)).padStart(settings.codeLength, '0');
    const hash = tokens.seal(`${user.email}\n${code}`);
    await query(
      `insert into auth.one_time_tokens (user_id, token_type, token_hash, relates_to) values ($1::text::uuid, $2, $3, $4)
        on conflict (user_id, token_type) do update set token_hash = excluded.token_hash, tries = 0, created_at = now(), updated_at = now()`,
      [user.id, kind, hash, user.email],
    );
    const confirms = kind === 'confirmation_token';
    const sentAt = confirms ? 'confirmation_sent_at' : 'recovery_sent_at';
    await query(`update auth.users set ${sentAt} = now() where id = $1::text::uuid`, [user.id]);
    const redirectTo = url.searchParams.get('redirect_to') ?? '';
    const link = new URLSearchParams({ token: hash, type: 'signup', redirect_to: redirectTo });
    return () =>
      mailer.send({
        to: user.email,
        subject,
        code,
        ...(confirms && { link: `${url.origin}/auth/v1/verify?${link}` }),
      });
  }

  async function addUser(
    query: Query,
    email: string,
    password: string | null,
    data: unknown,
    confirmed: boolean,
  ) {
    const [added] = await query<{ id: string }>(
      `insert into auth.users (email, encrypted_password, raw_user_meta_data, email_confirmed_at)
        values ($1, $2, $3::text::jsonb, case when $4::text::boolean then now() end)
        on conflict do nothing returning id::text`,
      [email, password, JSON.stringify(isRecord(data) ? data : {}), String(confirmed)],
    );
    if (!added) throw new Failure(422, 'user_already_exists', 'User already registered');
    return findById(query, added.id);
  }

  type Call = { body: Record<string, unknown>; url: URL; request: Request };

  async function signUp({ body, url }: Call) {
    const email = emailIn(body);
    const password = await hashPassword(checkPassword(body.password));
    const { answer, mail } = await database.transaction(async (query) => {
      const known = await findByEmail(query, email);
      if (!settings.confirmEmail) {
        if (known) throw new Failure(422, 'user_already_exists', 'User already registered');
        const user = await addUser(query, email, password, body.data, true);
        return { answer: await signIn(query, user, 'password'), mail: undefined };
      }
      // With confirmation on, the answer does not tell whether the address is taken.
      if (known?.email_confirmed_at)
        return { answer: { ...shown({ ...known, id: randomUUID() }), identities: [] }, mail: undefined };
      // An unconfirmed account keeps its first password: whoever asks again may be somebody else.
      const user = known ?? (await addUser(query, email, password, body.data, false));
      const mail = await sendCode(query, user, 'confirmation_token', 'Confirm your address', url);
      return { answer: shown(await findById(query, user.id)), mail };
    });
    await mail?.();
    return answer;
  }

  async function signInWithPassword({ body }: Call) {
    const email = emailIn(body);
    const user = await database.transaction((query) => findByEmail(query, email));
    const right = await isPassword(
      typeof body.password === 'string' ? body.password : '',
      user?.encrypted_password,
    );
    if (!user || !right) throw new Failure(400, 'invalid_credentials', 'Invalid login credentials');
    if (!user.email_confirmed_at) throw new Failure(400, 'email_not_confirmed', 'Email not confirmed');
    return database.transaction((query) => signIn(query, user, 'password'));
  }

  /** Each use gives a new refresh token. The used one counts a moment longer, for answers that got lost and for other tabs. */
  async function refresh({ body }: Call) {
    const given = typeof body.refresh_token === 'string' ? body.refresh_token : '';
    const outcome = await database.transaction(async (query) => {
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
      if (current && current.token !== given) {
        if (used.recent || current.parent === given)
          return sessionFor(query, user, used.session, current.token);
        await query(`delete from auth.sessions where id = $1::text::uuid`, [used.session]);
        return new Failure(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
      }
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
    const claims = await tokens.read(bearerOf(request) ?? '', 'authenticated').catch((error: Failure) => {
      throw new Failure(403, 'bad_jwt', `invalid JWT: unable to parse or verify signature, ${error.message}`);
    });
    const [id, session] = [String(claims.sub), String(claims.session_id)];
    return database.transaction(async (query) => {
      await findById(query, id);
      const [found] = await query(`select from auth.sessions where id = $1::text::uuid`, [session]);
      if (!found)
        throw new Failure(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
      return { id, session };
    });
  }

  async function readUser({ request }: Call) {
    const { id } = await signedIn(request);
    return shown(await database.transaction((query) => findById(query, id)));
  }

  async function updateUser({ body, request }: Call) {
    const { id, session } = await signedIn(request);
    if (body.email !== undefined || body.phone !== undefined)
      throw badRequest('The local backend changes no addresses.');
    const password = body.password === undefined ? null : checkPassword(body.password);
    const before = await database.transaction((query) => findById(query, id));
    if (password !== null && (await isPassword(password, before.encrypted_password))) {
      throw new Failure(422, 'same_password', 'New password should be different from the old password.');
    }
    const hash = password === null ? null : await hashPassword(password);
    return database.transaction(async (query) => {
      await query(
        `update auth.users set encrypted_password = coalesce($2, encrypted_password),
          raw_user_meta_data = jsonb_strip_nulls(raw_user_meta_data || $3::text::jsonb), updated_at = now() where id = $1::text::uuid`,
        [id, hash, JSON.stringify(isRecord(body.data) ? body.data : {})],
      );
      // Whoever knew the old password is out.
      if (hash) await endSessions(query, id, session, 'others');
      return shown(await findById(query, id));
    });
  }

  const endSessions = (query: Query, userId: string, session: string, scope: string) =>
    query(
      `delete from auth.sessions where user_id = $1::text::uuid
        and case $3 when 'local' then id = $2::text::uuid when 'others' then id <> $2::text::uuid else true end`,
      [userId, session, scope],
    );

  async function signOut({ request, url }: Call) {
    const scope = url.searchParams.get('scope') ?? 'global';
    if (!['local', 'others', 'global'].includes(scope))
      throw badRequest(`Unsupported logout scope "${scope}"`);
    const { id, session } = await signedIn(request);
    await database.transaction((query) => endSessions(query, id, session, scope));
  }

  /** Mails a code to sign in with; an unknown address gets the same answer unless a new account is wanted. */
  async function mailCode({ body, url }: Call, signsIn: boolean) {
    const email = emailIn(body);
    const creates = signsIn && body.create_user !== false;
    const mail = await database.transaction(async (query) => {
      let user = await findByEmail(query, email);
      if (!user && signsIn && !creates) throw new Failure(422, 'otp_disabled', 'Signups not allowed for otp');
      if (!user && creates) user = await addUser(query, email, null, body.data, false);
      const subject = signsIn ? 'Your code to sign in' : 'Your code for a new password';
      return user && sendCode(query, user, 'recovery_token', subject, url);
    });
    await mail?.();
    return {};
  }

  async function resend({ body, url }: Call) {
    if (body.type !== 'signup') throw badRequest('Only the sign-up mail can be sent again');
    const email = emailIn(body);
    const mail = await database.transaction(async (query) => {
      const user = await findByEmail(query, email);
      if (!user || user.email_confirmed_at) return undefined;
      return sendCode(query, user, 'confirmation_token', 'Confirm your address', url);
    });
    await mail?.();
    return {};
  }

  const kindsByType = new Map<string, TokenKind[]>(
    Object.entries<TokenKind[]>({
      signup: ['confirmation_token'],
      recovery: ['recovery_token'],
      magiclink: ['recovery_token'],
      email: ['recovery_token', 'confirmation_token'],
    }),
  );

  /** Uses up the code that `hash` belongs to; null when there is none that still counts. */
  async function redeem(
    query: Query,
    hash: string,
    kinds: TokenKind[],
    email: string | null,
  ): Promise<User | null> {
    const live = `created_at > now() - make_interval(secs => $2::text::int) and tries < ${maxTries} and token_type = any($3::text::text[])`;
    const values = [String(settings.codeSeconds), `{${kinds.join(',')}}`];
    const [used] = await query<{ id: string }>(
      `delete from auth.one_time_tokens where token_hash = $1 and ${live} returning user_id::text as id`,
      [hash, ...values],
    );
    if (!used) {
      if (email)
        await query(`update auth.one_time_tokens set tries = tries + 1 where relates_to = $1 and ${live}`, [
          email,
          ...values,
        ]);
      return null;
    }
    await query(
      `update auth.users set email_confirmed_at = coalesce(email_confirmed_at, now()), updated_at = now() where id = $1::text::uuid`,
      [used.id],
    );
    return findById(query, used.id);
  }

  async function verify({ body }: Call) {
    const kinds = kindsByType.get(String(body.type));
    if (!kinds) throw badRequest('Verify requires a verification type');
    const email = typeof body.token_hash === 'string' ? null : emailIn(body);
    const hash = email === null ? String(body.token_hash) : tokens.seal(`${email}\n${String(body.token)}`);
    const session = await database.transaction(async (query) => {
      const user = await redeem(query, hash, kinds, email);
      return user && signIn(query, user, 'otp');
    });
    if (!session) throw expired(); // Thrown outside, so that the try counts.
    return session;
  }

  /** The link in a mail: confirms the address and leads back to the app, with a session in the address. */
  async function followLink({ url }: Call): Promise<Response> {
    const type = url.searchParams.get('type') ?? '';
    const session = await database.transaction(async (query) => {
      const hash = url.searchParams.get('token') ?? '';
      const user = await redeem(query, hash, kindsByType.get(type) ?? [], null);
      return user && signIn(query, user, 'otp');
    });
    const wanted = URL.parse(url.searchParams.get('redirect_to') || '/', url.origin);
    const allowed = wanted && [url.origin, new URL(settings.siteUrl).origin].includes(wanted.origin);
    const target = new URL(allowed ? wanted : url.origin);
    target.hash = new URLSearchParams(
      session
        ? {
            access_token: session.access_token,
            expires_in: String(session.expires_in),
            refresh_token: session.refresh_token,
            token_type: session.token_type,
            type,
          }
        : {
            error: 'access_denied',
            error_code: 'otp_expired',
            error_description: 'Email link is invalid or has expired',
          },
    ).toString();
    return new Response(null, { status: 303, headers: { location: target.href } });
  }

  const calls: Record<string, (call: Call) => Promise<unknown>> = {
    'POST signup': signUp,
    'POST token password': signInWithPassword,
    'POST token refresh_token': refresh,
    'GET user': readUser,
    'PUT user': updateUser,
    'POST logout': signOut,
    'POST recover': (call) => mailCode(call, false),
    'POST otp': (call) => mailCode(call, true),
    'POST resend': resend,
    'POST verify': verify,
    'GET verify': followLink,
    'GET health': async () => ({ name: 'local backend' }),
  };

  return async (request: Request): Promise<Response> => {
    try {
      const url = new URL(request.url);
      const name = [
        request.method,
        url.pathname.replace('/auth/v1/', ''),
        url.searchParams.get('grant_type') ?? '',
      ]
        .join(' ')
        .trim();
      const call = Object.hasOwn(calls, name) ? calls[name] : undefined;
      if (!call) throw new Failure(404, 'not_found', 'The local backend does not offer this');
      const text = request.method === 'GET' ? '' : await request.text();
      let body: unknown;
      try {
        body = JSON.parse(text || '{}') ?? {};
      } catch {
        throw new Failure(400, 'bad_json', 'Could not parse request body as JSON');
      }
      const answer = await call({ request, url, body: isRecord(body) ? body : {} });
      if (answer instanceof Response) return answer;
      return answer === undefined ? new Response(null, { status: 204 }) : Response.json(answer);
    } catch (error) {
      const { status, code, message } = asFailure(error, true);
      return Response.json({ code: status, error_code: code, msg: message }, { status });
    }
  };
}
