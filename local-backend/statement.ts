/*
 * Turns a parsed request into the SQL text of one Postgres query, with the values collected beside
 * it. `rows` assembles the select and calls itself for embedded tables, which become subqueries
 * that return JSON; `where` and `condition` can also be used alone for other statements. The
 * methods share the list of values, the counter for aliases and the set of needed columns, so an
 * instance serves a single statement. The alias `t` marks the outermost table, and only its
 * columns are recorded as needed.
 */
import type { Catalogue, Relation } from './catalogue.ts';
import type { Value } from './database.ts';
import { Failure } from './failure.ts';
import type { Settings } from './settings.ts';
import { listOf, type Condition, type Embed, type Field, type Filter, type Node } from './query-text.ts';

/** What rows are read from: a table, or the answer of a function. */
export type Source = { name: string; columns: Map<string, string>; relation: Relation | null };

/**
 * A quote inside a name is doubled, so that it cannot end the name: `a"b` becomes `"a""b"`.
 */
export const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`;
/**
 * Also the check that a column exists: names from a request pass through here before they reach
 * the SQL.
 */
export const typeOf = (source: Source, column: string): string => {
  const type = source.columns.get(column);
  if (type === undefined) throw new Failure(400, '42703', `column ${source.name}.${column} does not exist`);
  return type;
};

/**
 * Writes a Postgres array literal. The values `a` and `b"c` become `{"a","b\"c"}`, and no values
 * become `{}`, which matches no row.
 */
const arrayText = (values: string[]) =>
  `{${values.map((value) => `"${value.replace(/[\\"]/g, '\\$&')}"`).join(',')}}`;

/**
 * Operators of a request and their SQL. A map finds nothing for a word like `constructor`, where a
 * plain object would return an inherited member.
 */
const comparisons = new Map(
  Object.entries({
    eq: '=',
    neq: '<>',
    gt: '>',
    gte: '>=',
    lt: '<',
    lte: '<=',
    cs: '@>',
    cd: '<@',
    ov: '&&',
  }),
).set('isdistinct', 'is distinct from');
const patterns = new Map(Object.entries({ like: 'like', ilike: 'ilike', match: '~', imatch: '~*' }));
const truths = new Set(['null', 'not_null', 'true', 'false', 'unknown']);
/**
 * A cast goes into the SQL as plain text, so nothing outside this list may get there.
 */
const casts = new Set('text numeric int integer bigint float8 boolean date json jsonb'.split(' '));

/**
 * A hosted project sorts texts as dictionaries do, the embedded Postgres by the numbers of their letters. This comes
 * close: accents and capitals count only between words that are otherwise the same, and đ follows d.
 */
const sortedBy = (sql: string, type: string, direction: string) =>
  type === 'text' || type.startsWith('character')
    ? `replace(lower(regexp_replace(normalize(${sql}, NFD), '[\\u0300-\\u036f]', '', 'g')), 'đ', 'd~') ${direction}, ${sql} ${direction}`
    : `${sql} ${direction}`;

/** `one`: a row has at most one partner over there. */
type Link = { one: boolean; parentColumns: string[]; childColumns: string[] };

/**
 * Pairs the columns by position, so a key over several columns needs both lists in the same order.
 */
const joined = ({ parentColumns, childColumns }: Link, parent: string, child: string) =>
  parentColumns
    .map((column, at) => `${parent}.${quoted(column)} = ${child}.${quoted(childColumns[at]!)}`)
    .join(' and ');

export type RowSettings = Pick<Settings, 'maxRows' | 'shuffleRows'>;

/** Builds the text of one statement: names come from the catalogue, values only ever as parameters. */
export class Statement {
  /**
   * The place in this list is the number of the parameter, so entries may only be added at the
   * end.
   */
  readonly values: Value[] = [];
  /** Columns of the outermost table that the answer needs. */
  readonly needed = new Set<string>();
  private aliases = 0;
  private readonly catalogue: Catalogue;
  private readonly settings: RowSettings;

  constructor(catalogue: Catalogue, settings: RowSettings) {
    this.catalogue = catalogue;
    this.settings = settings;
  }

  /**
   * The value travels as text and Postgres converts it: `bind('5', 'integer')` returns
   * `$1::text::integer` for the first value. `type` becomes part of the SQL and must therefore
   * come from the catalogue or from the code, not from the request.
   */
  bind(value: string, type = 'text'): string {
    this.values.push(value);
    return `$${this.values.length}::text${type === 'text' ? '' : `::${type}`}`;
  }

  private field(source: Source, alias: string, { column, steps }: Field): { sql: string; type: string } {
    const type = typeOf(source, column);
    if (alias === 't') this.needed.add(column);
    // Whole numbers of up to nine digits are written directly, as positions in an array, and
    // always fit an integer. Other keys are bound: `meta`, then `a`, then `b` as text gives
    // `(t."meta" -> $1::text ->> $2::text)`.
    const path = steps.map(
      ({ key, asText }) => ` ${asText ? '->>' : '->'} ${/^-?\d{1,9}$/.test(key) ? key : this.bind(key)}`,
    );
    if (steps.length === 0) return { sql: `${alias}.${quoted(column)}`, type };
    return {
      sql: `(${alias}.${quoted(column)}${path.join('')})`,
      type: steps.at(-1)?.asText ? 'text' : 'jsonb',
    };
  }

  private filter(source: Source, alias: string, { field, operator, value }: Filter): string {
    const { sql, type } = this.field(source, alias, field);
    // Only the listed words get into the SQL here. `is` with another value matches none of the
    // branches below and ends in the failure.
    if (operator === 'is' && truths.has(value)) return `${sql} is ${value.replace('_', ' ')}`;
    // The whole list is a single parameter, so the number of parameters does not grow with it.
    if (operator === 'in') return `${sql} = any(${this.bind(arrayText(listOf(value)), `${type}[]`)})`;
    const pattern = patterns.get(operator);
    // Requests write `*` for any run of characters, which is `%` in SQL. The regular expressions
    // keep their `*`, since it has a meaning of its own there.
    if (pattern)
      return `${sql} ${pattern} ${this.bind(operator.includes('like') ? value.replaceAll('*', '%') : value)}`;
    const comparison = comparisons.get(operator);
    if (comparison) return `${sql} ${comparison} ${this.bind(value, type)}`;
    throw new Failure(400, 'PGRST100', `"failed to parse filter (${operator}.${value.slice(0, 200)})"`);
  }

  /**
   * The parentheses around each part keep the grouping when `and` and `or` are nested, and make
   * `not` cover the whole group.
   */
  condition(source: Source, alias: string, condition: Condition): string {
    const sql =
      'parts' in condition
        ? condition.parts.map((part) => this.condition(source, alias, part)).join(` ${condition.join} `)
        : this.filter(source, alias, condition);
    return condition.negated ? `not (${sql})` : `(${sql})`;
  }

  /** Conditions on the rows themselves and on embedded rows that must exist. */
  private conditions(node: Node, source: Source, alias: string): string[] {
    // Tests for a partner with `exists` instead of a join, so a row with three partners still
    // comes once. Conditions of deeper embeds are nested in the same way.
    const required = node.embeds
      .filter(({ inner }) => inner)
      .map((embed) => {
        const { child, link } = this.link(source, alias, embed);
        const inside = `t${++this.aliases}`;
        const all = [joined(link, alias, inside), ...this.conditions(embed.node, asSource(child), inside)];
        return `exists (select from ${child.sql} as ${inside} where ${all.join(' and ')})`;
      });
    return [...node.conditions.map((condition) => this.condition(source, alias, condition)), ...required];
  }

  where(node: Node, source: Source, alias = 't', more: string[] = []): string {
    const all = [...more, ...this.conditions(node, source, alias)];
    return all.length > 0 ? ` where ${all.join(' and ')}` : '';
  }

  /** The rows that `node` asks for, as a query. */
  rows(
    node: Node,
    source: Source,
    from: string,
    alias = 't',
    more: string[] = [],
    unlimited = false,
  ): string {
    const fields = node.columns.map(({ field, alias: name, cast }) => {
      if (cast && !casts.has(cast)) throw new Failure(400, '42704', `type "${cast}" does not exist`);
      return `${this.field(source, alias, field).sql}${cast && `::${cast}`} as ${quoted(name)}`;
    });
    if (node.all) {
      // `t.*` reads the whole row, so every column counts as needed.
      if (alias === 't') for (const column of source.columns.keys()) this.needed.add(column);
      fields.unshift(`${alias}.*`);
    }
    for (const embed of node.embeds) {
      // An embed that shows nothing gets no field. If it is `inner`, it still filters the rows
      // through `conditions`.
      if (!embed.node.all && embed.node.columns.length + embed.node.embeds.length === 0) continue;
      const { child, link } = this.link(source, alias, embed);
      const inside = `t${++this.aliases}`;
      const rows = this.rows(embed.node, asSource(child), child.sql, inside, [joined(link, alias, inside)]);
      // Without a partner, `to_json` leaves null. `json_agg` over no rows would give null too, so
      // it is turned into an empty list.
      const value = link.one ? 'to_json(e)' : `coalesce(json_agg(e), '[]')`;
      fields.push(`(select ${value} from (${rows}) as e) as ${quoted(embed.alias)}`);
    }
    const sorting = node.order.map(({ field, direction }) => {
      const { sql, type } = this.field(source, alias, field);
      return sortedBy(sql, type, direction);
    });
    // The rows of a function have the order that it gives them.
    if (this.settings.shuffleRows && from === source.relation?.sql) sorting.push('random()');
    // Kept apart because a later page with embeds uses it twice: inside to choose the page, and
    // outside because SQL does not promise to keep the order of a subquery.
    const order = sorting.length > 0 ? ` order by ${sorting.join(', ')}` : '';
    const { maxRows } = this.settings;
    // With `maxRows` at 1000, a request for 5000 rows gets 1000 and one for 20 gets 20.
    // `unlimited` leaves just the limit asked for, if there is one. Embedded rows always have the
    // cap.
    const limit = unlimited ? node.limit : Math.min(node.limit ?? maxRows, maxRows);
    const chosen = [
      `from ${from} as ${alias}${this.where(node, source, alias, more)}${order}`,
      limit === null ? '' : ` limit ${limit}`,
      node.offset > 0 ? ` offset ${node.offset}` : '',
    ].join('');
    // Rows before the page are skipped without looking up what belongs to them.
    return node.offset > 0 && node.embeds.length > 0
      ? `select ${fields.join(', ')} from (select ${alias}.* ${chosen}) as ${alias}${order}`
      : `select ${fields.join(', ')} ${chosen}`;
  }

  /** Finds the one foreign key by which two tables belong together. */
  private link(source: Source, alias: string, { table, hint }: Embed): { child: Relation; link: Link } {
    const child = this.catalogue.relations.get(table);
    const links = this.catalogue.foreignKeys.flatMap((key): Link[] => {
      // A hint is either the name of the foreign key or its columns joined by commas.
      if (!child || (hint !== '' && hint !== key.name && key.columns.join() !== hint)) return [];
      // The row itself holds the key, so it has one partner at most. A key from a table to itself
      // is caught here first and leads to the row it points to.
      if (key.from === source.relation?.name && key.to === table) {
        return [{ one: true, parentColumns: key.columns, childColumns: key.toColumns }];
      }
      if (key.from !== table || key.to !== source.relation?.name) return [];
      // The other table holds the key. There is still only one partner if a unique set lies within
      // the key's columns: unique `user_id` suffices for a key on `user_id`, unique `user_id` and
      // `name` together do not.
      const one = child.uniques.some((columns) => columns.every((column) => key.columns.includes(column)));
      return [{ one, parentColumns: key.toColumns, childColumns: key.columns }];
    });
    const [link, another] = links;
    if (!child || !link) {
      throw new Failure(
        400,
        'PGRST200',
        `Could not find a relationship between '${source.name}' and '${table}' in the schema cache`,
        `Searched for a foreign key relationship between '${source.name}' and '${table}'${hint && ` using the hint '${hint}'`} in the schema 'public', but no matches were found.`,
      );
    }
    // Picking one of several keys could return the wrong rows, so the request has to name it.
    if (another) {
      throw new Failure(
        300,
        'PGRST201',
        `Could not embed because more than one relationship was found for '${source.name}' and '${table}'`,
        null,
        `Try changing '${table}' to '${table}!<relationship>', naming the foreign key.`,
      );
    }
    // The subqueries compare these columns, so the outermost rows must carry them even if the
    // request does not show them.
    if (alias === 't') for (const column of link.parentColumns) this.needed.add(column);
    return { child, link };
  }
}

export const asSource = (relation: Relation): Source => ({
  name: relation.name,
  columns: relation.columns,
  relation,
});
