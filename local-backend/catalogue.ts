/*
 * Reads from the system tables of Postgres what the public schema offers: tables and views, the
 * foreign keys between them, and functions. The queries gather the columns or arguments of an
 * object as JSON, so one row describes one object, and readCatalogue turns these rows into maps
 * keyed by name. Everything is read in one transaction, because the empty search path set at its
 * start shapes the type names in the later queries.
 */
import type { Database } from './database.ts';

export type Relation = {
  name: string;
  /** Quoted and with its schema, ready for a statement. */
  sql: string;
  /**
   * From the name of a column to its type, without a length or precision: varchar(20) is
   * "character varying" here.
   */
  columns: Map<string, string>;
  /** Expressions that fill columns which a row leaves out. */
  defaults: Map<string, string>;
  /**
   * Columns of the primary key; empty when there is none, as for a view.
   */
  key: string[];
  /**
   * One list of columns for each unique index that covers all rows. The primary key appears here
   * as well, since its index is unique too.
   */
  uniques: string[][];
  /**
   * From a role to the columns it may select; a role without any has an empty list.
   */
  readableBy: Record<string, string[]>;
};
/**
 * columns and toColumns belong together by position: the first column refers to the first of
 * toColumns, and so on.
 */
type ForeignKey = { name: string; from: string; columns: string[]; to: string; toColumns: string[] };
type Argument = { name: string; type: string; optional: boolean };
export type Routine = {
  name: string;
  sql: string;
  args: Argument[];
  returnsSet: boolean;
  /** Columns of the answer; none when it is a plain value. */
  columns: Map<string, string> | null;
  returns: string;
  /** The table whose rows it answers with, if any. */
  relation: string | null;
  /**
   * True for functions marked volatile, which is what Postgres assumes when a function says
   * nothing.
   */
  changes: boolean;
};
export type Catalogue = {
  relations: Map<string, Relation>;
  foreignKeys: ForeignKey[];
  /**
   * A list for each name, because Postgres allows functions that share a name and differ in their
   * arguments.
   */
  routines: Map<string, Routine[]>;
  /** Settings that `alter role` gave the app's roles, such as a time limit. */
  roleSettings: Map<string, [name: string, value: string][]>;
  /** The function that the REST layer is told to run before each request. */
  preRequest: string | null;
};

/**
 * A generated column gets no default, although Postgres stores its expression in the same place,
 * because no value may be written to it. Unique indexes with a condition are left out: they
 * promise nothing about rows outside of that condition.
 */
const relationsQuery = `
select c.relname as name, format('%I.%I', n.nspname, c.relname) as sql,
  json_agg(json_build_array(a.attname, format_type(a.atttypid, -1),
    case when a.attgenerated = '' then pg_get_expr(d.adbin, d.adrelid) end) order by a.attnum) as columns,
  coalesce((select json_agg(k.attname) from pg_index i join pg_attribute k on k.attrelid = c.oid and k.attnum = any(i.indkey)
    where i.indrelid = c.oid and i.indisprimary), '[]') as key,
  coalesce((select json_agg((select json_agg(k.attname) from pg_attribute k where k.attrelid = c.oid and k.attnum = any(i.indkey)))
    from pg_index i where i.indrelid = c.oid and i.indisunique and i.indpred is null), '[]') as uniques,
  (select json_object_agg(r.rolname, (select coalesce(json_agg(k.attname), '[]') from pg_attribute k
    where k.attrelid = c.oid and k.attnum > 0 and not k.attisdropped
      and has_column_privilege(r.oid, c.oid, k.attnum, 'select')))
    from pg_roles r where r.rolname in ('anon', 'authenticated', 'service_role')) as readable
from pg_class c join pg_namespace n on n.oid = c.relnamespace
join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
left join pg_attrdef d on d.adrelid = c.oid and d.adnum = a.attnum
where n.nspname = 'public' and c.relkind in ('r', 'p', 'v', 'm', 'f') group by c.oid, c.relname, n.nspname`;

/**
 * "with ordinality" keeps the columns in the order of the constraint. For a key (a, b) that refers
 * to (x, y), both lists must keep that order or the pairs would be mixed up.
 */
const foreignKeysQuery = `
select k.conname as name, f.relname as "from", t.relname as "to",
  (select json_agg(a.attname order by o) from unnest(k.conkey) with ordinality u(n, o)
    join pg_attribute a on a.attrelid = k.conrelid and a.attnum = u.n) as columns,
  (select json_agg(a.attname order by o) from unnest(k.confkey) with ordinality u(n, o)
    join pg_attribute a on a.attrelid = k.confrelid and a.attnum = u.n) as "toColumns"
from pg_constraint k join pg_class f on f.oid = k.conrelid join pg_class t on t.oid = k.confrelid
where k.contype = 'f' and f.relnamespace = 'public'::regnamespace and t.relnamespace = 'public'::regnamespace`;

/**
 * Postgres leaves proallargtypes empty when a function has only inputs, and proargmodes likewise,
 * hence the fallbacks to proargtypes and mode "i". Trigger functions, procedures and aggregates
 * are left out. A function that returns a composite type of its own has columns but no relation.
 */
const routinesQuery = `
select p.proname as name, format('%I.%I', n.nspname, p.proname) as sql, p.proretset as "returnsSet",
  p.provolatile = 'v' as changes, format_type(p.prorettype, -1) as returns, c.relname as relation, p.pronargdefaults as defaults,
  coalesce((select json_agg(json_build_object('name', coalesce(p.proargnames[o], ''), 'type', format_type(t, -1),
    'mode', coalesce(p.proargmodes[o]::text, 'i')) order by o)
    from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality u(t, o)), '[]') as args,
  (select json_agg(json_build_array(a.attname, format_type(a.atttypid, -1)) order by a.attnum)
    from pg_attribute a where a.attrelid = t.typrelid and a.attnum > 0 and not a.attisdropped) as columns
from pg_proc p join pg_namespace n on n.oid = p.pronamespace join pg_type t on t.oid = p.prorettype
left join pg_class c on c.oid = t.typrelid and c.relkind in ('r', 'v', 'm', 'p')
where n.nspname = 'public' and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype`;

type RelationRow = {
  name: string;
  sql: string;
  columns: [name: string, type: string, fallback: string | null][];
  key: string[];
  uniques: string[][];
  readable: Record<string, string[]>;
};
/**
 * defaults is the number of inputs that have a default, not the defaults themselves.
 */
type RoutineRow = Omit<Routine, 'args' | 'columns'> & {
  defaults: number;
  args: { name: string; type: string; mode: string }[];
  columns: [string, string][] | null;
};

function asRoutine({ args, columns, defaults, ...routine }: RoutineRow): Routine {
  // The modes are i for in, o for out, b for both, v for variadic and t for a column of "returns
  // table"; b therefore counts on both sides.
  const inputs = args.filter(({ mode }) => 'ibv'.includes(mode));
  const outputs = args
    .filter(({ mode }) => 'obt'.includes(mode))
    .map(({ name, type }): [string, string] => [name, type]);
  // Declared outputs win over the columns of the returned type, since a function with "returns
  // table" returns a bare record that has no columns to look up.
  const answer = outputs.length > 0 ? outputs : columns;
  // In Postgres only the last inputs can have defaults, so their number is enough: with 3 inputs
  // and 1 default, just index 2 is optional.
  return {
    ...routine,
    args: inputs.map(({ name, type }, index) => ({
      name,
      type,
      optional: index >= inputs.length - defaults,
    })),
    columns: answer && new Map(answer),
  };
}

/** What the exposed schema holds. A name that is not in here never reaches a statement. */
export function readCatalogue(database: Database): Promise<Catalogue> {
  return database.transaction(async (query) => {
    await query(`select set_config('search_path', '', true)`); // Types then carry their schema.
    const relations = (await query<RelationRow>(relationsQuery)).map(
      ({ columns, readable, ...relation }) => ({
        ...relation,
        columns: new Map(columns.map(([name, type]) => [name, type])),
        defaults: new Map(
          columns.flatMap(([name, , fallback]) => (fallback === null ? [] : [[name, fallback]])),
        ),
        readableBy: readable,
      }),
    );
    const roles = await query<{ name: string; settings: string[] }>(
      `select rolname as name, to_json(rolconfig) as settings from pg_roles
        where rolname in ('anon', 'authenticated', 'service_role', 'authenticator') and rolconfig is not null`,
    );
    // to_regproc gives null for a function that does not exist, so an outdated setting counts as
    // none instead of making the whole reading fail.
    const [preRequest] = await query<{ name: string | null }>(
      `select to_regproc(split_part(setting, '=', 2))::text as name from pg_roles, unnest(rolconfig) as setting
        where rolname = 'authenticator' and setting like 'pgrst.db_pre_request=%'`,
    );
    // Role settings are split at the first "=" only, so "a=b=c" becomes "a" and "b=c" and a value
    // may hold the sign itself.
    return {
      preRequest: preRequest?.name ?? null,
      relations: new Map(relations.map((relation) => [relation.name, relation])),
      foreignKeys: await query<ForeignKey>(foreignKeysQuery),
      routines: Map.groupBy((await query<RoutineRow>(routinesQuery)).map(asRoutine), ({ name }) => name),
      roleSettings: new Map(
        roles.map(({ name, settings }) => [
          name,
          settings.map((entry) => [entry.slice(0, entry.indexOf('=')), entry.slice(entry.indexOf('=') + 1)]),
        ]),
      ),
    };
  });
}
