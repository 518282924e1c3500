import type { BackendError } from './outcome';

// The database may be older than the app. Reads then ask for fewer columns, writes send fewer arguments.

const unknownColumn = new Set(['42703', 'PGRST204', 'PGRST200', '42P01']);
const unknownFunction = new Set(['PGRST202', '42883']);

/** The database lacks a column, a relationship or the table itself. */
export function isMissingColumn(error: BackendError | null): boolean {
  return (
    error !== null && (unknownColumn.has(error.code ?? '') || /column .* does not exist/i.test(error.message))
  );
}

/** The database lacks the function, or knows it with fewer arguments. */
export function isMissingFn(error: BackendError | null): boolean {
  return (
    error !== null &&
    (unknownFunction.has(error.code ?? '') || /could not find the function/i.test(error.message))
  );
}

type Answer = { error: BackendError | null };

/** Asks with one list of columns after another as long as the database lacks something of it. */
export async function withKnownColumns<A extends Answer>(
  lists: readonly [string, ...string[]],
  read: (columns: string) => PromiseLike<A>,
): Promise<{ answer: A; columns: string }> {
  const [columns, next, ...rest] = lists;
  const answer = await read(columns);
  return next !== undefined && isMissingColumn(answer.error)
    ? withKnownColumns([next, ...rest], read)
    : { answer, columns };
}
