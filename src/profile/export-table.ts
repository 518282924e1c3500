import type { CsvValue } from '@/core/csv';
import { groupedBy } from '@/core/grouped';

// Headers and fixed words are part of the files' form: they never follow the interface language.

export type ExportTable = { header: readonly string[]; rows: CsvValue[][] };

/** Each column with what a record has in it. */
export function tableOf<T>(
  records: readonly T[],
  columns: Readonly<Record<string, (record: T) => CsvValue>>,
): ExportTable {
  const values = Object.values(columns);
  return {
    header: Object.keys(columns),
    rows: records.map((record) => values.map((valueOf) => valueOf(record))),
  };
}

/** Empty when it was never said. */
export function yesNo(value: boolean | null | undefined): string | null {
  if (value == null) return null;
  return value ? 'co' : 'khong';
}

type Id = string | null | undefined;

/** So much of an id tells the records of one name apart. */
const ID_START = 8;

/**
 * Gives the name of a record by its id, with the beginning of that id where others have the name too; undefined when it
 * has not been read.
 */
export function namesIn(records: readonly { id: string; name: string }[]): (id: Id) => string | undefined {
  const groups = groupedBy(records, ({ name }) => name);
  const names = new Map(
    [...groups].flatMap(([name, alike]) =>
      alike.map(({ id }) => [id, alike.length > 1 ? `${name} (${id.slice(0, ID_START)})` : name]),
    ),
  );
  return (id) => names.get(id ?? '');
}

/** Gives what the records hold under a key, in their order. */
export function listsIn<T>(
  records: readonly T[],
  keyOf: (record: T) => string,
  valueOf: (record: T) => string,
): (key: string) => readonly string[] {
  const groups = groupedBy(records, keyOf);
  return (key) => (groups.get(key) ?? []).map(valueOf);
}
