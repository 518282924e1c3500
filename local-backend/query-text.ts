/*
 * Turns the text of a request address into a tree of nodes that holds no SQL yet. `parseQuery`
 * first reads `select`, which makes one node per embedded table, and then hangs each other
 * parameter on the node that its dotted name leads to. Lists, logic trees and channel filters
 * share one splitter that respects brackets and quotes, so nested text is cut one level at a time.
 * Text that cannot be read ends in a `Failure` with status 400.
 */
import { Failure } from './failure.ts';

/** A column, with the steps into its JSON (`data->a->>b`). */
export type Field = { column: string; steps: { key: string; asText: boolean }[] };
export type Filter = { field: Field; negated: boolean; operator: string; value: string };
type Logic = { join: 'and' | 'or'; negated: boolean; parts: Condition[] };
export type Condition = Filter | Logic;
type Order = { field: Field; direction: string };
type Column = { field: Field; alias: string; cast: string };
export type Embed = { table: string; alias: string; hint: string; inner: boolean; node: Node };
/** What is asked of one table: columns, embedded tables, conditions, order and range. */
export type Node = {
  all: boolean;
  columns: Column[];
  embeds: Embed[];
  conditions: Condition[];
  order: Order[];
  limit: number | null;
  offset: number;
};

const unreadable = (what: string, text: string) =>
  new Failure(400, 'PGRST100', `"failed to parse ${what} (${text.slice(0, 200)})"`);

/**
 * Counts as quoted only when a separator or the end follows the closing quote. The sticky flag
 * makes it match exactly at `lastIndex`, which `split` sets before each use.
 */
const quotedText = /"(?:\\.|[^"\\])*"(?=[,)}:]|$)/sy;

/** Splits at commas outside of brackets and quotes; of an empty text nothing is left. */
function split(text: string): string[] {
  const parts: string[] = [];
  let [depth, start] = [0, 0];
  for (let at = 0; at < text.length; at++) {
    const letter = text[at]!;
    quotedText.lastIndex = at;
    // A quote inside a word is a letter like any other.
    if (letter === '"' && (at === 0 || ',(.{:'.includes(text[at - 1]!)) && quotedText.test(text)) {
      // Jumps to the closing quote; the loop's own step then goes past it, so commas and brackets
      // in between are not seen.
      at = quotedText.lastIndex - 1;
    } else if (letter === '(' || letter === '{') depth++;
    else if (letter === ')' || letter === '}') depth--;
    else if (letter === ',' && depth === 0) {
      parts.push(text.slice(start, at));
      start = at + 1;
    }
  }
  if (depth !== 0) throw unreadable('list', text);
  const all = [...parts, text.slice(start)].map((part) => part.trim());
  return all.length === 1 && all[0] === '' ? [] : all;
}

const unquote = (text: string) => (/^".*"$/s.test(text) ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text);

/** The members of `(a,"b,c")`. */
export function listOf(text: string): string[] {
  if (!/^\(.*\)$/s.test(text)) throw unreadable('filter', text);
  return split(text.slice(1, -1)).map(unquote);
}

function parseField(text: string): Field {
  const [column = '', ...rest] = text.split(/(->>?)/);
  // The split keeps the arrows: `data->a->>b` leaves `->`, `a`, `->>`, `b`, so keys sit at odd
  // places, each after the arrow that tells whether it is read as text.
  const steps = rest.flatMap((part, index) =>
    index % 2 ? [{ key: part, asText: rest[index - 1] === '->>' }] : [],
  );
  if (column === '' || steps.some(({ key }) => key === '')) throw unreadable('column', text);
  return { column: unquote(column), steps };
}

const emptyNode = (): Node => ({
  all: false,
  columns: [],
  embeds: [],
  conditions: [],
  order: [],
  limit: null,
  offset: 0,
});

function parseSelect(text: string, depth = 0): Node {
  if (depth > 8) throw unreadable('select parameter', text);
  const node = emptyNode();
  for (const item of split(text)) {
    // `author:users!fk!inner(name)` gives alias `author`, table `users`, hint `fk` and an inner
    // join, and `name` is parsed as a node of its own.
    const embed = /^(?:([^:()]+):)?([^!:()]+)((?:![^!()]+)*)\((.*)\)$/s.exec(item);
    if (embed) {
      const [, alias, table = '', marks = '', inside = ''] = embed;
      const hints = marks.split('!').slice(1);
      const hint = hints.find((mark) => mark !== 'inner' && mark !== 'left') ?? '';
      const inner = hints.includes('inner');
      node.embeds.push({ table, alias: alias ?? table, hint, inner, node: parseSelect(inside, depth + 1) });
    } else if (item === '*') node.all = true;
    else {
      // The colon of an alias must not be followed by another: `amount::text` is a cast without
      // alias, `total:amount::text` has both. Without alias the last JSON key names the column, so
      // `data->a->>b` becomes `b`.
      const [, alias, name = '', cast = ''] = /^(?:([^:]+):(?!:))?([^:]+)(?:::(\w+))?$/.exec(item) ?? [];
      const field = parseField(name);
      node.columns.push({ field, alias: alias ?? field.steps.at(-1)?.key ?? field.column, cast });
    }
  }
  return node;
}

function parseFilter(name: string, text: string, inLogic = false): Filter {
  // `not.eq.1.5` gives negated, `eq` and `1.5`: dots after the operator belong to the value. Which
  // operators exist is not checked here.
  const [, not, operator, value] = /^(not\.)?([a-z]+)\.(.*)$/s.exec(text) ?? [];
  if (operator === undefined || value === undefined) throw unreadable('filter', text);
  // Inside a logic tree quotes protect commas and are taken off; in a parameter of its own they
  // belong to the value.
  return {
    field: parseField(name),
    negated: not !== undefined,
    operator,
    value: inLogic ? unquote(value) : value,
  };
}

function parseLogic(join: string, negated: boolean, text: string, depth = 0): Logic {
  if (!/^\(.*\)$/s.test(text) || depth > 8) throw unreadable('logic tree', text);
  const written = split(text.slice(1, -1));
  if (written.length === 0) throw unreadable('logic tree', text);
  const parts = written.map((part): Condition => {
    const [, not, inner, inside] = /^(not\.)?(and|or)(\(.*\))$/s.exec(part) ?? [];
    if (inner !== undefined && inside !== undefined)
      return parseLogic(inner, not !== undefined, inside, depth + 1);
    const dot = part.indexOf('.');
    if (dot < 1) throw unreadable('logic tree', part);
    return parseFilter(part.slice(0, dot), part.slice(dot + 1), true);
  });
  return { join: join === 'or' ? 'or' : 'and', negated, parts };
}

function parseOrder(text: string): Order[] {
  return split(text).map((part) => {
    // `name.desc.nullslast` gives `desc nulls last`. Only these fixed words can become a
    // direction; any other ending stays part of the field name.
    const [, name = '', direction = 'asc', nulls] =
      /^(.+?)(?:\.(asc|desc))?(?:\.nulls(first|last))?$/.exec(part) ?? [];
    return { field: parseField(name), direction: direction + (nulls ? ` nulls ${nulls}` : '') };
  });
}

function count(text: string): number {
  // Fifteen digits still fit a JavaScript number exactly. A sign, a fraction or an empty text is
  // refused.
  if (!/^\d{1,15}$/.test(text)) throw unreadable('range', text);
  return Number(text);
}

const notFilters = new Set(['select', 'columns', 'on_conflict']);

/** Reads the address of a request; `skip` names parameters that mean something else. */
export function parseQuery(parameters: URLSearchParams, skip: Set<string> = notFilters): Node {
  const root = parseSelect(parameters.get('select') ?? '*');
  for (const [name, value] of parameters) {
    if (skip.has(name) || notFilters.has(name)) continue;
    const path = name.split('.');
    let node = root;
    // `author.not.or` moves to the node of `author` and stops at `not.or`, whose two remaining
    // steps mean a negated tree.
    while (path.length > 1 && !(path.length === 2 && path[0] === 'not')) {
      const step = path.shift();
      const embed = node.embeds.find(({ alias, table }) => alias === step || table === step);
      if (!embed) {
        throw new Failure(
          400,
          'PGRST108',
          `'${step}' is not an embedded resource in this request`,
          null,
          `Verify that '${step}' is included in the 'select' query parameter.`,
        );
      }
      node = embed.node;
    }
    const negated = path.length === 2;
    const last = path.at(-1) ?? '';
    // Conditions add up, so `age=gte.18&age=lt.65` keeps both; of a repeated order, limit or
    // offset the last one counts.
    if (last === 'and' || last === 'or') node.conditions.push(parseLogic(last, negated, value));
    else if (last === 'order') node.order = parseOrder(value);
    else if (last === 'limit') node.limit = count(value);
    else if (last === 'offset') node.offset = count(value);
    else node.conditions.push(parseFilter(last, value));
  }
  return root;
}

/** A filter as realtime channels write it: `id=in.(a,b)`, several joined by commas. */
export function parseChannelFilter(text: string): Condition[] {
  return split(text).map((part) => {
    const at = part.indexOf('=');
    // A part without `=` gets an empty name, which no field may have, so it fails instead of
    // matching everything.
    return parseFilter(part.slice(0, Math.max(at, 0)), part.slice(at + 1), true);
  });
}
