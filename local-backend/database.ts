/*
 * Gives the backend one `Database` interface over two engines: PGlite inside this process, or a
 * Postgres server reached through a pool. Both hand `work` a query function bound to one open
 * transaction, and that function returns rows alone. The embedded engine runs transactions one
 * after the other and opens its folder again after a crash; the server variant runs up to ten at
 * once and keeps a separate connection for notifications. `migrate` works on either: it sets up
 * the platform's schema, compares what is recorded with the given scripts, applies the missing
 * ones and lastly installs the triggers that announce changes.
 */
import { existsSync, readdirSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';

import { PGlite, type Transaction } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import pg from 'pg';

import { Failure } from './failure.ts';
import { root, StartError } from './settings.ts';

/**
 * Lists are not among these, so a caller passes one as an array literal in text, such as `{a,b}`
 * cast to `text[]`.
 */
export type Value = string | number | boolean | null;
/** One statement inside a transaction. */
export type Query = <Row>(text: string, values?: Value[]) => Promise<Row[]>;

export type Database = {
  /** Commits when `work` resolves; an error of the commit itself is thrown as well. */
  transaction<T>(work: (query: Query) => Promise<T>): Promise<T>;
  /** Runs a script of several statements as one transaction. */
  run(script: string): Promise<void>;
  listen(channel: string, heard: (payload: string) => void): Promise<void>;
  close(): Promise<void>;
};

/** Makes the database beside its place: one that was interrupted half-way could never be opened. */
async function createIn(folder: string): Promise<void> {
  // A neighbour of `folder` lies on the same file system, so the rename below is a single step.
  // `folder` therefore appears only when it is complete, and `openEmbedded` can take its existence
  // as proof of that.
  const unfinished = `${folder}-unfinished`;
  rmSync(unfinished, { recursive: true, force: true });
  const database = await PGlite.create({ dataDir: unfinished });
  // The engine has to finish its files and let go of them before the folder is moved.
  await database.close();
  renameSync(unfinished, folder);
}

/**
 * The test is `>`, so 200 open brackets pass and the 201st is refused.
 */
const deepest = 200;

/** Whether brackets lie so deep in each other that they would crash the embedded Postgres; texts in quotes are free. */
function isTooDeep(text: unknown): boolean {
  if (typeof text !== 'string') return false;
  let depth = 0;
  let quoted = false;
  for (let at = 0; at < text.length; at++) {
    const letter = text[at]!;
    // Inside quotes a backslash skips the character after it, so an escaped quote does not end the
    // text: in `"a\"[["` both brackets still count as quoted and the depth stays 0.
    if (letter === '"') quoted = !quoted;
    else if (quoted) at += letter === '\\' ? 1 : 0;
    else if ('[{('.includes(letter)) depth++;
    else if (')}]'.includes(letter)) depth--;
    // Tested at each step, because the depth at the end says nothing: 1000 opening and 1000
    // closing brackets come back to 0.
    if (depth > deepest) return true;
  }
  return false;
}

/**
 * Wraps a call to the engine: results and ordinary errors pass through, but after a crash the
 * returned promise never settles.
 */
type Guard = <T>(statement: Promise<T>) => Promise<T>;

/** A fault of the engine itself, after which it must not be touched again. */
const isCrash = (error: unknown) =>
  error instanceof WebAssembly.RuntimeError ||
  error instanceof RangeError ||
  (error instanceof Error && error.name === 'ExitStatus');

/** Postgres inside this process, kept in `folder` or, without one, in memory. After a crash it opens the folder again. */
export async function openEmbedded(
  folder?: string,
  prepared?: Blob,
): Promise<Database & { dump(): Promise<Blob> }> {
  if (folder && !existsSync(folder)) await createIn(folder);
  const open = () =>
    PGlite.create({ dataDir: folder, extensions: { pgcrypto }, loadDataDir: prepared }).catch(
      (error: Error) => {
        throw new StartError(
          `The database in ${folder ?? 'memory'} cannot be opened (${error.message}). Put a copy of that folder back, or choose another place with --data.`,
        );
      },
    );
  // Reassigned by `reopen`, so the methods below read this variable at each call and must not keep
  // a copy of it.
  let database = await open();
  const heardOn = new Map<string, (payload: string) => void>();

  // Throws even when opening again succeeded, because the transaction that was under way is lost.
  // The channels are subscribed anew from `heardOn`, since the new engine knows none of them.
  async function reopen(cause: unknown): Promise<never> {
    console.error('The database crashed.', cause);
    if (folder) {
      database = await open();
      for (const [channel, heard] of heardOn) await database.listen(channel, heard);
    }
    throw new Failure(500, '57P02', 'The database crashed during this request');
  }

  // One after the other, so that whoever waits while it crashes finds it open again.
  let last: Promise<unknown> = Promise.resolve();
  // Queues `work` behind the run before it, then races two ends: that of the transaction, and a
  // crash. On a crash `reopen` runs within the same turn and its Failure ends the race, while the
  // abandoned transaction stays pending.
  function inTurn<T>(work: (inner: Transaction, guard: Guard) => Promise<T>): Promise<T> {
    const run = last.then(() => {
      const crash = Promise.withResolvers<never>();
      const guard: Guard = (statement) =>
        statement.catch((error: unknown) => {
          // An ordinary error, such as a violated constraint, goes back to `work`; if `work`
          // rejects with it, PGlite rolls the transaction back.
          if (!isCrash(error)) throw error;
          crash.reject(error);
          return new Promise<never>(() => {}); // With any end the broken engine would be told to roll back.
        });
      return Promise.race([database.transaction((inner) => work(inner, guard)), crash.promise.catch(reopen)]);
    });
    // The chain swallows the error, otherwise one failed transaction would keep all later ones
    // from starting. The caller still gets it through `run`.
    last = run.catch(() => {});
    return run;
  }

  return {
    transaction: (work) =>
      inTurn((inner, guard) =>
        work(async <Row>(text: string, values: Value[] = []) => {
          if ([text, ...values].some(isTooDeep)) throw new Failure(400, '54001', 'Nested too deeply');
          return (await guard(inner.query<Row>(text, values))).rows;
        }),
      ),
    async run(script) {
      // `exec` accepts several statements at once but no parameters, whereas `query` takes a
      // single statement.
      await inTurn((inner, guard) => guard(inner.exec(script)));
    },
    async listen(channel, heard) {
      heardOn.set(channel, heard);
      await database.listen(channel, heard);
    },
    // Lets the transactions queued so far finish. `last` never rejects, so a failed one does not
    // prevent the closing.
    close: () => last.then(() => database.close()),
    // The dump is uncompressed and can be given to `openEmbedded` as `prepared`.
    dump: () => database.dumpDataDir('none'),
  };
}

/** Any running Postgres. */
export async function openServer(address: string): Promise<Database> {
  // An eleventh transaction waits for a free connection, and fails after ten seconds without one.
  const pool = new pg.Pool({ connectionString: address, max: 10, connectionTimeoutMillis: 10_000 });
  // The pool emits this for idle connections. Without a handler Node would end the process.
  pool.on('error', (error) => console.error(`The connection to Postgres was lost: ${error.message}`));
  const heardOn = new Map<string, (payload: string) => void>();
  let listener: pg.Client | undefined;
  let closed = false;

  // Listening needs a connection that stays, while a pooled one passes from one transaction to the
  // next. Each attempt makes a new client, because a `pg` client cannot connect twice.
  async function connectListener() {
    const client = new pg.Client({ connectionString: address, keepAlive: true });
    client.on('error', () => {});
    // A lost connection is replaced after a second. The timer does not keep the process alive, and
    // `closed` tells a deliberate end from a loss.
    client.on('end', () => {
      if (!closed)
        void wait(1000, undefined, { ref: false })
          .then(connectListener)
          .catch(() => {});
    });
    client.on('notification', ({ channel, payload }) => heardOn.get(channel)?.(payload ?? ''));
    await client.connect();
    // LISTEN takes no parameters, so the name goes into the text and must be a plain lower-case
    // identifier: Postgres folds unquoted names, and `heardOn` is searched by the name it reports.
    for (const channel of heardOn.keys()) await client.query(`listen ${channel}`);
    listener = client;
  }

  async function transaction<T>(work: (query: Query) => Promise<T>): Promise<T> {
    const client = await pool.connect();
    let broken = false;
    try {
      await client.query('begin');
      const result = await work(async (text, values) => (await client.query(text, values)).rows);
      // Postgres answers the commit of a failed transaction with ROLLBACK and no error. If `work`
      // caught the error of a statement and went on, only this command name shows that nothing was
      // stored.
      const { command } = await client.query('commit');
      if (command !== 'COMMIT') throw new Error('The transaction was rolled back.');
      return result;
    } catch (error) {
      // When even the rollback fails, the connection is unusable; `release(true)` then discards it
      // instead of returning it to the pool.
      await client.query('rollback').catch(() => (broken = true));
      throw error;
    } finally {
      client.release(broken);
    }
  }

  // Tries one transaction at once, so that a wrong address ends the start and not the first
  // request.
  await transaction((query) => query('select 1')).catch((error: Error) => {
    throw new StartError(
      `No Postgres answers at DATABASE_URL (${error.message}). Start it or correct the address.`,
    );
  });
  return {
    transaction,
    async run(script) {
      // Without values `pg` uses the simple protocol, which allows several statements in one text.
      await transaction((query) => query(script));
    },
    async listen(channel, heard) {
      // Must come first: `connectListener` subscribes to the channels in this map, now and after
      // each lost connection.
      heardOn.set(channel, heard);
      if (listener) await listener.query(`listen ${channel}`);
      else await connectListener();
    },
    async close() {
      // Set before the listener ends, or its `end` event would start a new connection.
      closed = true;
      await listener?.end();
      await pool.end();
    },
  };
}

export type Script = { version: string; name: string; text: string };

export const platformScript = () => readFileSync(join(root, 'local-backend', 'platform.sql'), 'utf8');

export function readMigrations(): Script[] {
  const folder = join(root, 'supabase', 'migrations');
  // The names are sorted as text, so version numbers need equal lengths: `10_b.sql` would come
  // before `9_a.sql`.
  const files = readdirSync(folder).filter((file) => /^\d+_.*\.sql$/.test(file));
  return files.sort().map((file) => {
    // `0012_add_lists.sql` gives version `0012` and name `add_lists`; the version stays text and
    // keeps its zeros.
    const [, version = '', name = ''] = /^(\d+)_(.*)\.sql$/.exec(file) ?? [];
    return { version, name, text: readFileSync(join(folder, file), 'utf8') };
  });
}

/** Tells the stream of changes which row was touched; the row itself is read again as each listener. */
const announceChanges = `
create schema if not exists realtime;
create or replace function realtime.announce() returns trigger language plpgsql set search_path = '' as $$
declare
  touched jsonb := to_jsonb(case when tg_op = 'DELETE' then old else new end);
  key jsonb := (select coalesce(jsonb_object_agg(column_name, touched -> column_name), '{}')
    from unnest(tg_argv) as column_name);
begin
  perform pg_notify('realtime_changes', jsonb_build_object(
    'schema', tg_table_schema, 'table', tg_table_name, 'type', tg_op, 'key', key, 'at', now())::text);
  return null;
end $$;
do $$
declare published record;
begin
  for published in
    select format('%I.%I', p.schemaname, p.tablename) as name,
      (select string_agg(quote_literal(a.attname), ', ') from pg_index i
        join pg_attribute a on a.attrelid = i.indrelid and a.attnum = any(i.indkey)
        where i.indrelid = format('%I.%I', p.schemaname, p.tablename)::regclass and i.indisprimary) as key
    from pg_publication_tables p where p.pubname = 'supabase_realtime'
  loop
    execute format('create or replace trigger zz_realtime_announce after insert or update or delete on %s
      for each row execute function realtime.announce(%s)', published.name, published.key);
  end loop;
end $$;`;

/** Brings a database to the state of the migrations, each applied once and in order. */
export async function migrate(database: Database, migrations: Script[], place: string): Promise<void> {
  // Read before anything is created, since the steps below change both answers. `to_regclass`
  // gives null for a missing table where a plain cast would fail.
  const [state] = await database.transaction((query) =>
    query<{ fresh: boolean; recorded: boolean }>(
      `select to_regclass('auth.one_time_tokens') is null as fresh,
        to_regclass('supabase_migrations.schema_migrations') is not null as recorded`,
    ),
  );
  if (state?.fresh) {
    await database.run(platformScript()).catch((error: Error & { code?: string }) => {
      // 42501 is Postgres's code for insufficient privilege; other errors go on unchanged.
      if (error.code !== '42501') throw error;
      throw new StartError(
        `${place} cannot be set up (${error.message}). Name a superuser of that Postgres in DATABASE_URL.`,
      );
    });
  }
  if (!state?.recorded) {
    await database.run(`create schema if not exists supabase_migrations;
      create table supabase_migrations.schema_migrations (version text primary key, statements text[], name text);`);
  }

  const applied = await database.transaction((query) =>
    query<{ version: string; text: string | null }>(
      `select version, array_to_string(statements, '') as text from supabase_migrations.schema_migrations order by version`,
    ),
  );
  const known = new Map(migrations.map((migration) => [migration.version, migration]));
  const unknown = applied.find(({ version }) => !known.has(version));
  if (unknown) {
    throw new StartError(
      `${place} was written by a newer version of the app (migration ${unknown.version}). Update the app, or choose another data folder with --data.`,
    );
  }
  for (const { version, text } of applied) {
    const migration = known.get(version)!;
    // `create table a (id int);` and the same text without its semicolon both shrink to
    // `createtablea(idint)` and count as equal. A row recorded without statements has null here
    // and is accepted.
    if (state?.recorded && text !== null && letters(text) !== letters(migration.text)) {
      throw new StartError(
        `${place} was made before migration ${version}_${migration.name} changed, and no longer fits the app. The version that you had before still opens it. Delete it to begin anew, or choose another data folder with --data.`,
      );
    }
  }

  const done = new Set(applied.map(({ version }) => version));
  for (const { version, name, text } of migrations) {
    if (done.has(version)) continue;
    // Dollar quotes let the script be stored with its own quotes and `$$` bodies unescaped.
    // Version 1 gives the tag `$m1$`, which the script itself must not contain.
    const tag = `$m${version}$`;
    const record = `insert into supabase_migrations.schema_migrations (version, name, statements)
      values ('${version}', ${tag}${name}${tag}, array[${tag}${text}${tag}]);`;
    // Script and record run as one transaction, so neither is kept without the other. The
    // semicolon stands on a new line so that it still counts after a closing `--` comment.
    const script = `set local search_path to "$user", public, extensions;\n${text}\n;${record}`;
    await database.run(script).catch((error: Error & { position?: string }) => {
      // Exactly one line precedes the migration's text, so the line breaks before the error equal
      // its line there: an error in its third line has three before it. Without a position the
      // count is 0 and no line is named.
      const before = script.slice(0, Number(error.position ?? 0)).split('\n').length - 1;
      const line = before > 0 ? ` in line ${before}` : '';
      throw new StartError(`Migration ${version}_${name} failed${line}: ${error.message}`, { cause: error });
    });
  }
  // Runs at every start and after the migrations, because it reads which tables they have
  // published.
  await database.run(announceChanges);
}

/** The platform's tool records statements without their semicolons and outer spaces; comments change nothing. */
const letters = (text: string) => text.replace(/^\s*--.*$/gm, '').replace(/[\s;]/g, '');
