/*
 * Tries the listed requests with argument values that make no sense and expects a known refusal,
 * then takes one account down through the roles and expects the requests open to each role to
 * succeed. The setup builds one household, reads types from the Postgres catalog and installs a
 * function that runs a statement and undoes it. The second test changes the household's roles
 * without restoring them, so it must come last.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';

import { calls, type Level } from './calls.ts';
import { refusalOf, send, type Ask, type Row } from './database.ts';
import { db } from './fresh-database.ts';
import { fullHousehold, type Ids } from './full-household.ts';

let home: Ids;
/** Types of a function's arguments or a table's columns, and which of them may be left out. */
let types: Map<string, Record<string, { type: string; optional: boolean }>>;
before(async () => {
  const person = (role: string) => db.addPerson(`${role}@example.com`);
  const people = { full: await person('full'), basic: await person('basic'), viewer: await person('viewer') };
  home = await fullHousehold(db, { owner: await person('owner'), ...people }, 'Home');
  // Defaults sit at the end of an argument list, so the place tells which arguments are optional:
  // with 5 arguments and 2 defaults, places 4 and 5 exceed 5 - 2. A column is optional when it
  // takes null or has a default.
  const rows = await db.admin<{ name: string; parts: Record<string, { type: string; optional: boolean }> }>(
    `select proname as name, json_object_agg(arg, json_build_object('type', format_type(type, null),
       'optional', place > pronargs - pronargdefaults)) as parts
     from pg_proc, unnest(proargnames[1:pronargs], proargtypes::oid[]) with ordinality as given (arg, type, place)
     where pronamespace = 'public'::regnamespace group by proname
     union all
     select relname, json_object_agg(attname, json_build_object('type', format_type(atttypid, null),
       'optional', not attnotnull or atthasdef))
     from pg_class join pg_attribute on attrelid = pg_class.oid and attnum > 0
     where relnamespace = 'public'::regnamespace and relkind = 'r' group by relname`,
  );
  // Raising ZZ000 after a successful statement makes the exception block roll it back, and the
  // handler turns that code into 'taken'. A pg_temp function exists only in the session that
  // created it, so later calls need the same connection.
  await db.admin(`create function pg_temp.attempt(p_statement text) returns text language plpgsql as $$
    begin
      execute p_statement;
      raise exception using errcode = 'ZZ000';
    exception when others then
      return case sqlstate when 'ZZ000' then 'taken' else sqlstate end;
    end $$`);
  await db.admin('grant execute on function pg_temp.attempt to authenticated');
  types = new Map(rows.map(({ name, parts }) => [name, parts]));
});

const long = 'x'.repeat(10_001);
/**
 * Keyed by the names format_type returns. An empty list still leaves null to be tried, but a type
 * missing here makes the spread in the first test throw.
 */
const unfit: Record<string, unknown[]> = {
  uuid: [],
  'uuid[]': [[null]],
  boolean: [],
  integer: [-1],
  numeric: [-1, 'NaN', 'Infinity'],
  'numeric[]': [[null], [-1], [0.5], [101]],
  date: ['infinity', '-infinity', '0044-03-15 BC', '10000-01-01'],
  text: [long],
  'text[]': [[long]],
  jsonb: ['null', '{}', '[1]', '[{"amount": -1}]'],
};

/**
 * [null] becomes '{null}' and -1 becomes '-1'; Postgres converts the quoted text to the type of
 * the argument.
 */
function literal(value: unknown): string {
  if (value === null) return 'null';
  if (Array.isArray(value)) return literal(`{${value.map((item) => JSON.stringify(item)).join()}}`);
  return `'${(typeof value === 'string' ? value : JSON.stringify(value)).replaceAll("'", "''")}'`;
}

/** For each set of arguments the code of the refusal, or "taken"; whatever was written is taken back. */
async function outcomes(name: string, attempts: Row[]): Promise<string[]> {
  const statements: string[] = [];
  // Stands in for a real query function: the statement is only collected, with its values written
  // in, $1 being values[0].
  const write: Ask = async (text, values = []) => {
    statements.push(text.replace(/\$(\d+)/g, (_, place) => literal(values[place - 1])));
    return [];
  };
  for (const args of attempts) await send(write, name, args);
  const rows = await db.asPerson(home.owner, (ask) =>
    ask<{ came: string }>('select pg_temp.attempt(statement) as came from unnest($1::text[]) as statement', [
      statements,
    ]),
  );
  return rows.map(({ came }) => came);
}

/** Codes the app has a text for, and those of values that are no values. */
const refusal = /^(P0001|2350[25]|23514|22\w{3}|42501)$/;

test('no argument takes what makes no sense', async () => {
  const faults: string[] = [];
  for (const { name, args, nulls = [], below = [], free = [], refused } of calls) {
    const good = args(home);
    const kinds = types.get(name.split(' ').at(-1)!)!;
    const attempts = Object.keys(good).flatMap((key) =>
      [null, ...unfit[kinds[key]!.type]!].map((value) => ({
        key,
        value,
        fits:
          free.includes(key) ||
          (value === null
            ? kinds[key]!.optional || nulls.includes(key)
            : value === -1 && below.includes(key)),
      })),
    );
    // The unchanged arguments go first, so others[index] belongs to attempts[index]. Unless they
    // pass, a refusal says nothing about the one argument that was changed.
    const [first, ...others] = await outcomes(name, [
      good,
      ...attempts.map(({ key, value }) => ({ ...good, [key]: value })),
    ]);
    if (first !== (refused ? 'P0001' : 'taken')) faults.push(`${name} ${JSON.stringify(good)}: ${first}`);
    for (const [index, { key, value, fits }] of attempts.entries()) {
      const came = others[index]!;
      if (refusal.test(came) || (fits && came === 'taken')) continue;
      faults.push(`${name} ${key} ${JSON.stringify(value).slice(0, 20)}: ${came}`);
    }
  }
  assert.deepEqual(faults, []);
});

test('each role may make every request that is for it', async () => {
  const { owner, account, flow } = home;
  const give = (person: string, role: string) =>
    db.admin('update family_members set family_role = $2 where user_id = $1', [person, role]);
  // What a basic member recorded lately is theirs to change.
  await db.admin('update cashflows set created_by = $2 where id = $1', [flow, owner]);
  await give(owner, 'full');
  await give(account, 'owner');
  const levels: Level[] = ['account', 'member', 'writer', 'manager'];
  const faults: string[] = [];
  // The number is how many levels a role reaches from the front: basic with 3 gets account, member
  // and writer, but not manager.
  for (const [role, count] of Object.entries({ full: 4, basic: 3, viewer: 2 })) {
    await give(owner, role);
    for (const { name, level, args, refused } of calls) {
      if (refused || !levels.slice(0, count).includes(level)) continue;
      const given = name === 'delete_my_account' ? { p_role: role } : args(home);
      const { code, message } = await refusalOf(
        db.asPerson(owner, async (ask) => {
          // Success has to throw as well, so that there is a message to compare. A statement on a
          // table can match no row without any error, hence the separate 'no row'.
          const reached = await send(ask, name, given);
          throw new Error(name.includes(' ') && !(reached as Row[]).length ? 'no row' : 'taken back');
        }),
      );
      // Viewers keep a ledger of their own, without ties to what they may only look at.
      const isTied = ['p_mode', 'p_link_asset', 'p_debt_link'].some((key) => key in given);
      if (role === 'viewer' && isTied ? code !== 'P0001' : message !== 'taken back')
        faults.push(`${role}: ${name}: ${message}`);
    }
  }
  assert.deepEqual(faults, []);
});
