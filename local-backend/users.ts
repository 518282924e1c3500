/*
 * Finds, adds and presents rows of auth.users. The lookups and the insert run through the query
 * handed in, so they share the caller's transaction, while the presenting step only reshapes a row
 * already loaded. Passwords are stored as given, as no hashing happens here.
 */
import type { Query } from './database.ts';
import { Failure } from './failure.ts';
import { isRecord } from './settings.ts';

export type User = {
  id: string;
  email: string;
  encrypted_password: string | null;
  email_confirmed_at: string | null;
  raw_app_meta_data: Record<string, unknown>;
  raw_user_meta_data: Record<string, unknown>;
  created_at: string;
  [column: string]: unknown;
};

/**
 * Fetches the whole row as one JSON value, so dates arrive as text and further columns fit the
 * type's open index.
 */
const userRow = `select to_jsonb(u) as "user" from auth.users u`;

/**
 * Locks the row it finds until the caller's transaction ends, so two requests cannot change the
 * same user at once.
 */
export const findByEmail = async (query: Query, email: string) =>
  (await query<{ user: User }>(`${userRow} where u.email = $1 for update`, [email]))[0]?.user;

export async function findById(query: Query, id: string): Promise<User> {
  const [found] = await query<{ user: User }>(`${userRow} where u.id = $1::text::uuid`, [id]);
  if (!found) throw new Failure(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  return found.user;
}

export async function addUser(
  query: Query,
  email: string,
  password: string | null,
  data: unknown,
  confirmed: boolean,
) {
  // A conflict returns no row instead of raising an error, which would abort the caller's
  // transaction. An unconfirmed user gets null as the confirmation date.
  const [added] = await query<{ id: string }>(
    `insert into auth.users (email, encrypted_password, raw_user_meta_data, email_confirmed_at)
      values ($1, $2, $3::text::jsonb, case when $4::text::boolean then now() end)
      on conflict do nothing returning id::text`,
    [email, password, JSON.stringify(isRecord(data) ? data : {}), String(confirmed)],
  );
  if (!added) throw new Failure(422, 'user_already_exists', 'User already registered');
  return findById(query, added.id);
}

/** What the client sees of a person. */
export function shown(user: User) {
  // Picks columns by name, so encrypted_password never reaches the reply.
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
  // Null dates become undefined, which JSON leaves out, so an unconfirmed user shows no
  // email_confirmed_at at all.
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
