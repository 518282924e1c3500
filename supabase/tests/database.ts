import { PGlite } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';

import { readMigrations } from '../../local-backend/database.ts';
import { preparedDatabase } from '../../local-backend/prepared.ts';

export type Row = Record<string, unknown>;
/** One statement in the transaction of one person; money comes back as numbers, dates as text. */
export type Ask = <T = Row>(text: string, values?: unknown[]) => Promise<T[]>;
export type Refusal = { code: string; hint: string; message: string };

/** The calendar day this many days from now (UTC). */
export const day = (offset = 0) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);

/** An argument as the database reads it: records travel as JSON. */
const asValue = (value: unknown) =>
  typeof value === 'object' &&
  value !== null &&
  (!Array.isArray(value) || typeof (value[0] ?? '') === 'object')
    ? JSON.stringify(value)
    : value;

/**
 * What the app may ask for: a function by its name, or a direct write such as "insert assets", "update assets" or "delete
 * assets", which gives the ids of the rows it reached.
 */
export async function send(ask: Ask, name: string, args: Row): Promise<unknown> {
  const [verb, table] = name.split(' ');
  const { id, ...columns } = args;
  const given = table ? columns : args;
  const [keys, values] = [Object.keys(given), Object.values(given).map(asValue)];
  const places = keys.map((_, index) => `$${index + 1}`);
  const pairs = (sign: string) => keys.map((key, index) => `${key} ${sign} ${places[index]}`).join(', ');
  if (!table) {
    const [row] = await ask<{ result: unknown }>(`select public.${name}(${pairs('=>')}) as result`, values);
    return row?.result;
  }
  if (verb === 'insert')
    return ask(
      `insert into ${table} (${keys.join(', ')}) values (${places.join(', ')}) returning id`,
      values,
    );
  const change = verb === 'update' ? `update ${table} set ${pairs('=')}` : `delete from ${table}`;
  return ask(`${change} where id = $${values.length + 1} returning id`, [...values, id]);
}

export type Transaction = <T>(work: (ask: Ask) => Promise<T>) => Promise<T>;

/** How tests speak to a database, whichever engine runs it. */
export function accessTo(transaction: Transaction) {
  /** Reads and writes past every rule, for set-up and for checking what was stored. */
  const admin: Ask = (text, values) => transaction((ask) => ask(text, values));

  /** Runs `work` in one transaction, with the rights the REST layer gives this person and the day that their device names. */
  function asPerson<T>(userId: string, work: (ask: Ask) => Promise<T>, claims: Row = {}): Promise<T> {
    return transaction(async (ask) => {
      const token = JSON.stringify({ sub: userId, role: 'authenticated', ...claims });
      await ask(
        `select set_config('request.jwt.claims', $1, true), set_config('request.headers', $2, true),
          set_config('role', 'authenticated', true)`,
        [token, JSON.stringify({ 'x-today': day() })],
      );
      return work(ask);
    });
  }

  return {
    admin,
    asPerson,

    /** Calls a server function with named arguments, in a transaction of its own. */
    call: <T = unknown>(userId: string, name: string, args: Row = {}, claims: Row = {}): Promise<T> =>
      asPerson(userId, (ask) => send(ask, name, args), claims) as Promise<T>,

    addPerson: async (email: string, fullName = ''): Promise<string> => {
      const [person] = await admin<{ id: string }>(
        `insert into auth.users (email, raw_user_meta_data) values ($1, jsonb_build_object('full_name', $2::text)) returning id`,
        [email, fullName],
      );
      return person!.id;
    },
  };
}

export type Access = ReturnType<typeof accessTo>;

/** A database of its own for one test file. */
export async function openDatabase() {
  const database = await PGlite.create({
    extensions: { pgcrypto },
    parsers: { 1082: String, 1114: String, 1184: String, 1700: Number },
    loadDataDir: await preparedDatabase(readMigrations()),
  });
  await database.exec('set search_path to "$user", public, extensions');
  const transaction: Transaction = (work) =>
    database.transaction((inner) =>
      work(async <T>(text: string, values?: unknown[]) => (await inner.query<T>(text, values)).rows),
    );
  return { ...accessTo(transaction), transaction, close: () => database.close() };
}

/** The refusal a call ends with; fails when it succeeds. */
export async function refusalOf(call: Promise<unknown>): Promise<Refusal> {
  try {
    await call;
  } catch (error) {
    const { code = '', hint = '', message = '' } = error as Partial<Refusal>;
    return { code, hint, message };
  }
  throw new Error('Expected a refusal, but the call succeeded.');
}
