import { addDays, isWithin } from '@/core/calendar';
import type { BackendError } from '@/core/outcome';
import { compareCode } from '@/core/sorting';

import type { Txn } from './records';

/** Both days included. */
export type Span = { from: string; to: string };

/** The entries that all screens share, newest first. */
export type TxnWindow = Span & {
  rows: readonly Txn[];
  /** The oldest rows are missing. */
  truncated: boolean;
  /** Why the last read failed; the rows are those held before. */
  error: BackendError | null;
  /** From this day on all were read. Later than `from` after a wider read that failed, null when none succeeded. */
  readFrom: string | null;
};

const DEFAULT_LOOKBACK_DAYS = 800;
/** Every window holds all that is scheduled. */
export const WINDOW_END = '9999-12-31';

export function covers(span: Span | null, from: string, to: string): boolean {
  return span !== null && span.from <= from && span.to >= to;
}

const earliest = (...dates: string[]) => dates.reduce((a, b) => (a < b ? a : b));
const latest = (...dates: string[]) => dates.reduce((a, b) => (a > b ? a : b));

/** What to read so that everything from a day on is there; a window never shrinks. */
export function txnWindowFor(from: string, previous: Span | null, today: string): Span {
  const start = earliest(from, addDays(today, -DEFAULT_LOOKBACK_DAYS), previous?.from ?? from);
  return { from: start, to: WINDOW_END };
}

/** What most screens open with, so the first read of a window begins with it. */
const RECENT_DAYS = 100;

export function recentPart({ from, to }: Span, today: string): Span {
  return { from: latest(from, addDays(today, -RECENT_DAYS)), to };
}

export const newestFirst = (a: Txn, b: Txn) =>
  compareCode(b.occurred_on, a.occurred_on) ||
  compareCode(b.created_at, a.created_at) ||
  compareCode(a.id, b.id);

/** The rows of a window after some of them changed; `present` are those of the changed ones that are still there. */
export function changedRows(
  { rows, truncated, from, to }: Pick<TxnWindow, 'rows' | 'truncated' | 'from' | 'to'>,
  changed: ReadonlySet<string>,
  present: readonly Txn[],
): readonly Txn[] {
  if (changed.size === 0) return rows;
  const oldest = truncated ? rows.at(-1) : undefined;
  const inside = present.filter(
    (row) => isWithin({ start: from, end: to }, row.occurred_on) && !(oldest && newestFirst(oldest, row) < 0),
  );
  const kept = rows.filter((row) => !changed.has(row.id));
  return inside.length === 0 ? kept : [...kept, ...inside].sort(newestFirst);
}

/** The place of the first row that is older than a date, or dated on it when `inclusive`. */
function placeOf(rows: readonly Txn[], date: string, inclusive: boolean): number {
  let [low, high] = [0, rows.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    const day = rows[middle]?.occurred_on ?? '';
    if (day < date || (inclusive && day === date)) high = middle;
    else low = middle + 1;
  }
  return low;
}

/** The rows of a range, of rows that stand newest first. */
export function sliceTxns(rows: readonly Txn[], from: string, to: string): readonly Txn[] {
  const [start, end] = [placeOf(rows, to, true), placeOf(rows, from, false)];
  return start === 0 && end === rows.length ? rows : rows.slice(start, end);
}

/** Whether rows of a range that begins on `from` may be missing. */
export function windowTruncatedFor(window: Pick<TxnWindow, 'rows' | 'truncated'>, from: string): boolean {
  const oldest = window.rows.at(-1);
  return window.truncated && (!oldest || from <= oldest.occurred_on);
}
