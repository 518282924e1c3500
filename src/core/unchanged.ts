// What was read anew, in the objects held before wherever nothing changed, so that nothing is drawn or
// computed again for it.

function equal(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false;
  if (a instanceof Map && b instanceof Map) return equal([...a], [...b]);
  if (a instanceof Set && b instanceof Set) return equal([...a], [...b]);
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && equal(Reflect.get(a, name), Reflect.get(b, name)))
  );
}

export function keep<T>(held: T, read: T): T {
  return equal(held, read) ? held : read;
}

/** Keeps each row that did not change, and the list when none did. */
export function keepRows<T extends { id: string }>(
  held: readonly T[],
  read: readonly T[],
  same: (a: T, b: T) => boolean = equal,
): readonly T[] {
  if (read === held || (held.length === 0 && read.length > 0)) return read;
  const heldById = new Map(held.map((row) => [row.id, row]));
  const rows = read.map((row) => {
    const before = heldById.get(row.id);
    return before && same(before, row) ? before : row;
  });
  return rows.length === held.length && rows.every((row, index) => row === held[index]) ? held : rows;
}
