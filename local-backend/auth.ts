/*
 * Answers account requests: signing up, signing in, reading and changing an account, and signing
 * out. The returned handler builds a name from the request, looks it up in a table of calls, and
 * passes the parsed body to the function found there. Those functions work on the database inside
 * transactions and refuse by throwing, which the handler turns into a JSON answer. Where a code is
 * mailed, sendCode runs inside the transaction, and what it returns is called once that has ended.
 */
import { randomUUID } from 'node:crypto';

import type { Database } from './database.ts';
import { asFailure, Failure } from './failure.ts';
import { codeService, type TokenKind } from './mail-codes.ts';
import type { Mailer } from './mails.ts';
import { hashPassword, isLeaked, isPassword } from './passwords.ts';
import { sessionService } from './sessions.ts';
import { isRecord, type Settings } from './settings.ts';
import type { Tokens } from './tokens.ts';
import { addUser, findByEmail, findById, shown } from './users.ts';

const expired = () => new Failure(403, 'otp_expired', 'Token has expired or is invalid');
const badRequest = (message: string) => new Failure(400, 'validation_failed', message);

function emailIn(body: Record<string, unknown>): string {
  const email = typeof body.email === 'string' ? body.email.trim().toLowerCase() : '';
  if (email.length > 254 || !/^[^\s@]+@[^\s@]+$/.test(email)) {
    throw new Failure(400, 'email_address_invalid', 'Unable to validate email address: invalid format');
  }
  return email;
}

type Call = { body: Record<string, unknown>; url: URL; request: Request };

/** The ways to sign up and in, and what people may change of their account. */
export function authService(database: Database, tokens: Tokens, mailer: Mailer, settings: Settings) {
  const { signIn, refresh, signedIn, endSessions } = sessionService(database, tokens, settings);
  const { hashOf, sendCode, redeem } = codeService(tokens, mailer, settings);

  function checkPassword(password: unknown): string {
    if (typeof password !== 'string' || password === '') throw badRequest('Signup requires a valid password');
    const least = settings.passwordLength;
    if (password.length < least) {
      throw new Failure(422, 'weak_password', `Password should be at least ${least} characters.`);
    }
    // The lower limit counts characters, this one bytes: 40 times "é" is 80 bytes in UTF-8 and is
    // refused.
    if (Buffer.byteLength(password) > 72) throw badRequest('Password cannot be longer than 72 characters');
    if (isLeaked(password)) {
      const message = 'Password is known to be weak and easy to guess, please choose a different one.';
      throw new Failure(422, 'weak_password', message);
    }
    return password;
  }

  async function signUp({ body, url }: Call) {
    const email = emailIn(body);
    // Checked and hashed before the transaction opens, so a bad password costs no query and the
    // hashing does not keep a transaction waiting.
    const password = await hashPassword(checkPassword(body.password));
    const { answer, mail } = await database.transaction(async (query) => {
      const known = await findByEmail(query, email);
      // Without confirmation the account counts as confirmed at once and the answer is a session;
      // otherwise the answer is just the account, and a session has to wait for the code.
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
    // Runs after the commit, so no mail speaks of an account that was rolled back. If sending
    // fails the account stays, and signing up again finds it as known and unconfirmed and makes
    // another code.
    await mail?.();
    return answer;
  }

  async function signInWithPassword({ body }: Call) {
    const email = emailIn(body);
    const user = await database.transaction((query) => findByEmail(query, email));
    // Also runs when no account was found, with undefined in place of the hash; an unknown address
    // and a wrong password then end in the same refusal.
    const right = await isPassword(
      typeof body.password === 'string' ? body.password : '',
      user?.encrypted_password,
    );
    if (!user || !right) throw new Failure(400, 'invalid_credentials', 'Invalid login credentials');
    // Comes after the password check, so only somebody who knows the password learns that the
    // address is unconfirmed.
    if (!user.email_confirmed_at) throw new Failure(400, 'email_not_confirmed', 'Email not confirmed');
    return database.transaction((query) => signIn(query, user, 'password'));
  }

  async function readUser({ request }: Call) {
    const { id } = await signedIn(request);
    return shown(await database.transaction((query) => findById(query, id)));
  }

  async function updateUser({ body, request }: Call) {
    const { id, session } = await signedIn(request);
    if (body.email !== undefined || body.phone !== undefined)
      throw badRequest('The local backend changes no addresses.');
    // Null stands for "leave the password alone": it skips the comparison and the hashing, and
    // coalesce in the update then keeps the stored hash.
    const password = body.password === undefined ? null : checkPassword(body.password);
    const before = await database.transaction((query) => findById(query, id));
    if (password !== null && (await isPassword(password, before.encrypted_password))) {
      throw new Failure(422, 'same_password', 'New password should be different from the old password.');
    }
    const hash = password === null ? null : await hashPassword(password);
    return database.transaction(async (query) => {
      // Sent data is merged into the stored data key by key, and null removes a key:
      // {"name":"Ann","age":3} with {"age":null} becomes {"name":"Ann"}. Without data an empty
      // object is merged.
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

  // Answers nothing, which the handler turns into status 204. Without a scope in the address,
  // "global" is taken.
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
    // Asking for a sign-in code makes an account unless create_user is exactly false; asking for a
    // new password never does.
    const creates = signsIn && body.create_user !== false;
    const mail = await database.transaction(async (query) => {
      let user = await findByEmail(query, email);
      if (!user && signsIn && !creates) throw new Failure(422, 'otp_disabled', 'Signups not allowed for otp');
      // Such an account starts without a password and unconfirmed.
      if (!user && creates) user = await addUser(query, email, null, body.data, false);
      const subject = signsIn ? 'Your code to sign in' : 'Your code for a new password';
      // Both mails use the kind recovery_token and differ just in their subject, so verify takes
      // either code under "recovery", "magiclink" or "email". Without a user nothing is sent.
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
      // An unknown or already confirmed address gets no mail but the same empty answer, so the
      // caller cannot tell the cases apart.
      if (!user || user.email_confirmed_at) return undefined;
      return sendCode(query, user, 'confirmation_token', 'Confirm your address', url);
    });
    await mail?.();
    return {};
  }

  // Maps the type a client names to the kinds of code it may redeem. "email" takes both, since a
  // code typed in by hand may come from signing up or from signing in.
  const kindsByType = new Map<string, TokenKind[]>(
    Object.entries<TokenKind[]>({
      signup: ['confirmation_token'],
      recovery: ['recovery_token'],
      magiclink: ['recovery_token'],
      email: ['recovery_token', 'confirmation_token'],
    }),
  );

  async function verify({ body }: Call) {
    const kinds = kindsByType.get(String(body.type));
    if (!kinds) throw badRequest('Verify requires a verification type');
    // There are two ways in: a token_hash is used as it stands, with no address to compare, while
    // a typed code is hashed together with its address, which must then be valid.
    const email = typeof body.token_hash === 'string' ? null : emailIn(body);
    const hash = email === null ? String(body.token_hash) : hashOf(email, String(body.token));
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
      // An unknown type gives an empty list of kinds instead of a refusal as in verify, because
      // whoever follows a link should end up in the app and not on a JSON error.
      const user = await redeem(query, hash, kindsByType.get(type) ?? [], null);
      return user && signIn(query, user, 'otp');
    });
    // A relative redirect_to is resolved against the backend's own origin. URL.parse gives null
    // for an address it cannot read, which then counts as not allowed.
    const wanted = URL.parse(url.searchParams.get('redirect_to') || '/', url.origin);
    // The tokens travel with the redirect, so only the backend's own origin and that of siteUrl
    // may receive them. Any other wish is dropped and leads to the root of the backend.
    const allowed = wanted && [url.origin, new URL(settings.siteUrl).origin].includes(wanted.origin);
    const target = new URL(allowed ? wanted : url.origin);
    // Placed in the fragment, which browsers do not send to the server, so the page itself has to
    // read the session or the error from it.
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
    'POST token refresh_token': ({ body }) =>
      refresh(typeof body.refresh_token === 'string' ? body.refresh_token : ''),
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
      // A POST to /auth/v1/token with grant_type=password becomes "POST token password". Without a
      // grant type the trailing space is trimmed, which leaves "GET user", for example.
      const name = [
        request.method,
        url.pathname.replace('/auth/v1/', ''),
        url.searchParams.get('grant_type') ?? '',
      ]
        .join(' ')
        .trim();
      // hasOwn keeps properties that the object inherits from counting as calls.
      const call = Object.hasOwn(calls, name) ? calls[name] : undefined;
      if (!call) throw new Failure(404, 'not_found', 'The local backend does not offer this');
      const text = request.method === 'GET' ? '' : await request.text();
      let body: unknown;
      try {
        // An empty body counts as {}, and so does the JSON value null, which would otherwise come
        // through as a valid result.
        body = JSON.parse(text || '{}') ?? {};
      } catch {
        throw new Failure(400, 'bad_json', 'Could not parse request body as JSON');
      }
      const answer = await call({ request, url, body: isRecord(body) ? body : {} });
      // followLink builds its own redirect, which must pass unchanged and not be wrapped in JSON.
      if (answer instanceof Response) return answer;
      return answer === undefined ? new Response(null, { status: 204 }) : Response.json(answer);
    } catch (error) {
      const { status, code, message } = asFailure(error, true);
      return Response.json({ code: status, error_code: code, msg: message }, { status });
    }
  };
}
