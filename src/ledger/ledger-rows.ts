import { supabase } from '@/core/backend';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { fetchAllRows, MOST_IDS } from '@/core/paging';
import { today } from '@/core/today';

import type { DateRange } from './date-range';

// What the requests of assets and debts have in common. The row rules show each person their own household.

type Movements = 'cashflows' | 'debt_payments';
type Movement = { id: string; asset_id: string | null; liability_id: string | null };

/** `truncated`: there are more than the app reads; `none`: there has never been one, in whatever range. */
export type RowList<T> = { rows: readonly T[]; truncated: boolean; none?: boolean };

/** Every movement whose column holds one of the ids, the newest first; for many ids all are read, and chosen from here. */
export async function fetchMovements<T extends Movement>(
  table: Movements,
  column: 'asset_id' | 'liability_id',
  ids: readonly string[],
  { from, to }: DateRange,
  more: Record<string, string> = {},
): Promise<Outcome<RowList<T>>> {
  if (ids.length === 0) return succeeded({ rows: [], truncated: false });
  const wanted = new Set<string | null>(ids);
  // What has happened lies ahead for nobody, also where its day has yet to begin.
  const until = to ?? '9999-12-31';
  const inTime = `date.lte.${until}${until >= today() ? ',happened.is.true' : ''}`;
  const { rows, truncated, error } = await fetchAllRows<T>((first, last) => {
    const all = supabase.from(table).select('*').match(more);
    return (ids.length > MOST_IDS ? all : all.in(column, ids))
      .gte('date', from ?? '0001-01-01')
      .or(inTime)
      .order('date', { ascending: false })
      .order('created_at', { ascending: false })
      .order('id')
      .range(first, last)
      .overrideTypes<T[], { merge: false }>();
  });
  if (error) return failed(error);
  return succeeded({ rows: rows.filter((row) => wanted.has(row[column])), truncated });
}

/** Null when there is no such movement. */
export async function fetchMovement<T>(table: Movements, id: string): Promise<Outcome<T | null>> {
  const { data, error } = await supabase
    .from(table)
    .select('*')
    .eq('id', id)
    .overrideTypes<T[], { merge: false }>();
  return error ? failed(error) : succeeded<T | null>(data[0] ?? null);
}

/** The day of an asset's or a debt's first movement; null when it has none up to the day given. */
export async function firstMovementDay(
  table: Movements,
  column: 'asset_id' | 'liability_id',
  id: string,
  until: string,
): Promise<Outcome<string | null>> {
  const { data, error } = await supabase
    .from(table)
    .select('date')
    .eq(column, id)
    .lte('date', until)
    .order('date')
    .limit(1);
  return error ? failed(error) : succeeded(data[0]?.date ?? null);
}
