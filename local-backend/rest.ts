/*
 * Answers HTTP requests for tables and functions by building SQL and letting Postgres make the
 * body. The returned handler finds the relation or function and hands over to `read`, `write` or
 * `call`; these collect SQL and its bound values in one `Statement`, and `ask` runs it under the
 * person's rights, after the function that is set to go before. The statement yields one row with
 * body, count and total, from which `respond` makes status and range. Errors thrown along this
 * path become a JSON answer in the handler.
 */
import type { Catalogue, Relation, Routine } from './catalogue.ts';
import type { Query } from './database.ts';
import { asFailure, Failure } from './failure.ts';
import type { Actor, Person } from './person.ts';
import { parseQuery, type Node } from './query-text.ts';
import { isRecord } from './settings.ts';
import { asSource, quoted, Statement, typeOf, type RowSettings, type Source } from './statement.ts';

type Asker = Person & { request: Request };
type Answer = { body: string; count: number; total: number | null };
type Body = 'none' | 'list' | 'object';

/**
 * `json_agg` over no rows gives SQL null, so an empty list falls back to `[]` and a missing object
 * to `null`.
 */
const bodies: Record<Body, string> = {
  none: `''`,
  list: `coalesce(json_agg(r.*), '[]')::text`,
  object: `coalesce(json_agg(r.*) -> 0, 'null')::text`,
};
/** The answer is built by Postgres, so that figures and dates look as they do on a hosted project. */
const answerFrom = (rows: string, body: Body, total = 'null::int') =>
  `select ${bodies[body]} as body, count(*)::int as count, ${total} as total from (${rows}) as r`;

const wantsObject = (request: Request) =>
  request.headers.get('accept')?.startsWith('application/vnd.pgrst.object+json') ?? false;
const wishesOf = (request: Request) =>
  new Set((request.headers.get('prefer') ?? '').split(',').map((wish) => wish.trim()));
const wantsTotal = (request: Request) =>
  /count=(exact|planned|estimated)/.test(request.headers.get('prefer') ?? '');

function parseBody(text: string): unknown {
  try {
    return JSON.parse(text === '' ? '{}' : text);
  } catch {
    throw new Failure(400, 'PGRST102', 'Empty or invalid json');
  }
}

function respond({ body, count, total }: Answer, offset: number, status: number): Response {
  // An offset equal to the total still passes and gives an empty page; offset 0 never fails here,
  // even on an empty table.
  if (total !== null && offset > 0 && offset > total) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw new Failure(416, 'PGRST103', 'Requested range not satisfiable', details);
  }
  // Offset 20 with 10 rows gives `20-29`; with a total of 45 the header reads `20-29/45` and a
  // status of 200 becomes 206.
  const range = count > 0 ? `${offset}-${offset + count - 1}` : '*';
  // An empty text becomes null because a 204 answer may not have a body.
  return new Response(body === '' ? null : body, {
    status: status === 200 && total !== null && count < total ? 206 : status,
    headers: {
      'content-type': 'application/json; charset=utf-8',
      'content-range': `${range}/${total ?? '*'}`,
    },
  });
}

/** A function called with arguments by name, as something to read from. */
function callOf(routine: Routine, names: string[], json: string): string {
  // Only arguments that were sent are passed on, so Postgres fills in the defaults of the others.
  const args = routine.args.filter(({ name }) => names.includes(name));
  const call = `${routine.sql}(${args.map(({ name }) => `${quoted(name)} => sent.${quoted(name)}`).join(', ')})`;
  const sent = `jsonb_to_record(${json}) as sent(${args.map(({ name, type }) => `${quoted(name)} ${type}`).join(', ')})`;
  const from = args.length > 0 ? ` from ${sent}` : '';
  if (!routine.columns) return `select ${call} as value${from}`;
  // `lateral` lets the function see the columns of `sent`, which stands before it in the same
  // `from`.
  return `select answer.*${from === '' ? ' from ' : `${from}, lateral `}${call} as answer`;
}

/** Lets the database see the request, and runs the function that is set to go before each. */
async function beforeEach(query: Query, request: Request, { preRequest }: Catalogue) {
  if (!preRequest) return;
  const path = new URL(request.url).pathname.replace(/^\/rest\/v1/, '');
  // The settings last until the transaction ends, and must be in place before the function below
  // can read them.
  await query(
    `select set_config('request.headers', $1, true), set_config('request.method', $2, true), set_config('request.path', $3, true)`,
    [JSON.stringify(Object.fromEntries(request.headers)), request.method, path],
  );
  await query(`select ${preRequest}()`);
}

/** Tables, views and functions over HTTP: one request is one transaction under the caller's rights. */
export function restService(actAs: Actor, catalogue: () => Catalogue, settings: RowSettings) {
  const ask = (person: Asker, sql: string, statement: Statement, single: boolean, readOnly: boolean) =>
    actAs(
      person,
      async (query) => {
        await beforeEach(query, person.request, catalogue());
        const [answer] = await query<Answer>(sql, statement.values);
        if (!answer) throw new Error('A statement gave no answer.');
        // Checked within the transaction's work, so a write that gives two rows, or none, for a
        // single object fails before the transaction is over.
        if (!single || answer.count === 1) return answer;
        const details = `The result contains ${answer.count} rows`;
        throw new Failure(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', details);
      },
      readOnly,
    );

  async function read(request: Request, person: Asker, relation: Relation, url: URL): Promise<Response> {
    const [node, source, single] = [parseQuery(url.searchParams), asSource(relation), wantsObject(request)];
    const statement = new Statement(catalogue(), settings);
    const rows = statement.rows(node, source, relation.sql);
    // Counts with the same filters but without limit and offset. Both queries bind into one
    // statement, so `statement.values` serves them together.
    const total = wantsTotal(request)
      ? `(select count(*)::int from ${relation.sql} as t${statement.where(node, source)})`
      : undefined;
    const body = request.method === 'HEAD' ? 'none' : single ? 'object' : 'list';
    const answer = await ask(person, answerFrom(rows, body, total), statement, single, true);
    return respond(answer, node.offset, 200);
  }

  async function write(request: Request, person: Asker, relation: Relation, url: URL): Promise<Response> {
    const { method } = request;
    const wishes = wishesOf(request);
    const source = asSource(relation);
    const node = parseQuery(url.searchParams);
    const statement = new Statement(catalogue(), settings);

    const text = method === 'DELETE' ? '' : await request.text();
    const given = parseBody(text);
    const records = Array.isArray(given) ? given : [given];
    if (!records.every(isRecord)) throw new Failure(400, 'PGRST102', 'Empty or invalid json');
    const asked = url.searchParams
      .get('columns')
      ?.split(',')
      .map((name) => name.trim().replace(/^"(.*)"$/, '$1'));
    // The `columns` parameter wins over the keys sent. Otherwise a key found in any row counts,
    // and an inserted row that lacks it gets null there unless defaults were asked for.
    const columns = [...new Set(asked ?? records.flatMap(Object.keys))];
    for (const column of columns) {
      if (relation.columns.has(column)) continue;
      const message = `Could not find the '${column}' column of '${relation.name}' in the schema cache`;
      throw new Failure(400, 'PGRST204', message);
    }

    /** The sent rows, typed by Postgres itself: no figure passes through a JavaScript number. */
    const sent = () => {
      // Binding happens only when this function is called, so a DELETE carries no value that its
      // SQL does not use.
      const json = statement.bind(Array.isArray(given) ? text : `[${text}]`, 'jsonb');
      const defaults = columns.flatMap((column) => {
        const fallback = wishes.has('missing=default') ? relation.defaults.get(column) : undefined;
        return fallback === undefined ? [] : [`'${column.replaceAll("'", "''")}', ${fallback}`];
      });
      // The right side of `||` wins: with a default `new` for `status`, `{"title":"a"}` gains that
      // status, while a sent status stays, even a null.
      const filled = `(select jsonb_agg(jsonb_build_object(${defaults.join(', ')}) || e) from jsonb_array_elements(${json}) as e)`;
      const types = columns.map((column) => `${quoted(column)} ${typeOf(source, column)}`).join(', ');
      return `jsonb_to_recordset(${defaults.length > 0 ? filled : json}) as sent(${types})`;
    };
    const assign = (from: string) =>
      columns.map((column) => `${quoted(column)} = ${from}.${quoted(column)}`).join(', ');

    const shown = wishes.has('return=representation');
    const single = shown && wantsObject(request);
    // The change has already applied the conditions. Testing them again would hide rows that no
    // longer match: when rows found by `status=eq.new` are patched to `done`, they must still be
    // shown.
    const unranged: Node = { ...node, conditions: [], limit: null, offset: 0 };
    // With nothing to show, `select from written` gives rows without columns, which is enough to
    // count them.
    const rows = shown ? statement.rows(unranged, source, 'written', 't', [], true) : 'select from written';
    // Read after `rows` is built, since building it is what tells the columns needed. `returning`
    // takes at least one expression, hence the `1`.
    const returning =
      shown && statement.needed.size > 0
        ? [...statement.needed].map((name) => `t.${quoted(name)}`).join(', ')
        : '1';

    let change: string;
    if (method === 'POST') {
      if (records.length === 0) return respond({ body: shown ? '[]' : '', count: 0, total: null }, 0, 201);
      const list = columns.map(quoted).join(', ');
      change = `insert into ${relation.sql} as t `;
      change += columns.length === 0 ? 'default values' : `(${list}) select ${list} from ${sent()}`;
      // Without `on_conflict` the table's key decides what a duplicate is.
      const target = url.searchParams.get('on_conflict')?.split(',') ?? relation.key;
      const merges = wishes.has('resolution=merge-duplicates');
      if (target.length > 0 && (merges || wishes.has('resolution=ignore-duplicates'))) {
        for (const column of target) typeOf(source, column);
        // `excluded` is Postgres's name for the row that was to be inserted. Without columns there
        // is nothing to set, so merging falls back to `nothing`.
        const action = merges && columns.length > 0 ? `update set ${assign('excluded')}` : 'nothing';
        change += ` on conflict (${target.map(quoted).join(', ')}) do ${action}`;
      }
    } else {
      // A hosted project refuses to touch a whole table.
      const verb = method === 'PATCH' ? 'UPDATE' : 'DELETE';
      if (node.conditions.length === 0) throw new Failure(400, '21000', `${verb} requires a WHERE clause`);
      if (method === 'PATCH' && columns.length === 0) throw new Failure(400, 'PGRST102', 'Nothing to update');
      const start =
        method === 'PATCH'
          ? `update ${relation.sql} as t set ${assign('sent')} from ${sent()}`
          : `delete from ${relation.sql} as t`;
      // Embedded tables shape only the answer; left out here, they cannot narrow which rows are
      // changed.
      change = start + statement.where({ ...node, embeds: [] }, source);
    }

    // The change and its answer are one statement. The outer query would still see the table as it
    // was before, so it reads from `written`.
    const sql = `with written as (${change} returning ${returning}) ${answerFrom(rows, !shown ? 'none' : single ? 'object' : 'list')}`;
    const answer = await ask(person, sql, statement, single, false);
    const total = wantsTotal(request) ? answer.count : null;
    return respond({ ...answer, total }, 0, method === 'POST' ? 201 : shown ? 200 : 204);
  }

  async function call(request: Request, person: Asker, name: string, url: URL): Promise<Response> {
    const reads = request.method !== 'POST';
    const routines = catalogue().routines.get(name) ?? [];
    // For reads the address holds both arguments and filters: a name that some variant of the
    // function takes is an argument, the rest is left to `parseQuery`.
    const known = new Set(routines.flatMap(({ args }) => args.map((arg) => arg.name)));
    const text = reads
      ? JSON.stringify(Object.fromEntries([...url.searchParams].filter(([key]) => known.has(key))))
      : (await request.text()) || '{}';
    const given = parseBody(text);
    if (!isRecord(given)) throw new Failure(400, 'PGRST102', 'Empty or invalid json');
    const names = Object.keys(given);
    // Each name sent must be an argument, and each argument that is not optional must be sent.
    // With `a` required and `b` optional, `{a}` and `{a, b}` fit, `{b}` and `{a, c}` do not.
    const [routine, another] = routines.filter(
      ({ args }) =>
        names.every((key) => args.some((arg) => arg.name === key)) &&
        args.every((arg) => arg.optional || names.includes(arg.name)),
    );
    const signature = `public.${name}${names.length > 0 ? `(${names.toSorted().join(', ')})` : ' without parameters'}`;
    if (!routine) {
      const details = `Searched for the function ${signature}, but no matches were found in the schema cache.`;
      throw new Failure(
        404,
        'PGRST202',
        `Could not find the function ${signature} in the schema cache`,
        details,
      );
    }
    if (another)
      throw new Failure(
        300,
        'PGRST203',
        `Could not choose the best candidate function between several named ${signature}`,
      );
    if (reads && routine.changes) {
      throw new Failure(405, '25006', `cannot execute ${routine.sql} in a read-only transaction`);
    }

    // A POST to a function that changes nothing also runs read-only.
    const readOnly = reads || !routine.changes;
    const statement = new Statement(catalogue(), settings);
    const called = callOf(routine, names, names.length > 0 ? statement.bind(text, 'jsonb') : '');
    if (!routine.columns) {
      // A function without columns gives plain values: a set becomes a list, a single value is
      // taken out of its list of one.
      const value = routine.returnsSet ? `json_agg(called.value)` : `json_agg(called.value) -> 0`;
      const empty = routine.returnsSet ? '[]' : 'null';
      // Postgres does not even call a stable function whose value nobody asks for.
      const nothing = `left(count(called.value)::text, 0)`;
      const body = routine.returns === 'void' ? nothing : `coalesce(${value}, '${empty}')::text`;
      const sql = `select ${body} as body, count(*)::int as count, null::int as total from (${called}) as called`;
      const answer = await ask(person, sql, statement, false, readOnly);
      return respond(answer, 0, routine.returns === 'void' ? 204 : 200);
    }
    const relation = catalogue().relations.get(routine.relation ?? '') ?? null;
    const source: Source = { name, columns: routine.columns, relation };
    const node = parseQuery(url.searchParams, reads ? known : undefined);
    const single = wantsObject(request);
    const rows = statement.rows(node, source, 'called');
    const total = wantsTotal(request)
      ? `(select count(*)::int from called as t${statement.where(node, source)})`
      : undefined;
    // A function that returns one row answers with an object unasked; only a request for an object
    // makes `ask` insist on exactly one row.
    const body = single || !routine.returnsSet ? 'object' : 'list';
    // The result may be read twice, for rows and total; `materialized` has the function run once
    // for both.
    const sql = `with called as materialized (${called}) ${answerFrom(rows, body, total)}`;
    return respond(await ask(person, sql, statement, single, readOnly), node.offset, 200);
  }

  return async (request: Request, asker: Person): Promise<Response> => {
    const person = { ...asker, request };
    try {
      const url = new URL(request.url);
      const [, rpc, name = ''] = /^\/rest\/v1\/(rpc\/)?([^/]+)\/?$/.exec(url.pathname) ?? [];
      if (rpc) return await call(request, person, decodeURIComponent(name), url);
      // Decoding throws on a malformed name; inside the `try` that too becomes an answer.
      const relation = catalogue().relations.get(decodeURIComponent(name));
      if (!relation)
        throw new Failure(404, 'PGRST205', `Could not find the table 'public.${name}' in the schema cache`);
      const reads = request.method === 'GET' || request.method === 'HEAD';
      return await (reads ? read : write)(request, person, relation, url);
    } catch (error) {
      const { status, code, details, hint, message } = asFailure(error, person.role !== 'anon');
      return Response.json({ code, details, hint, message }, { status });
    }
  };
}
