import type { SupabaseClient } from '@supabase/supabase-js';

import { supabase } from './backend';
import type { Database } from './database.types';
import { written } from './lost-writes';
import { failed, type Outcome, succeeded } from './outcome';

// For plain records, which people write straight into their tables. The database decides who may write what.

/** The types below say more of a table known by its name only than the client's do. */
const anyTable: SupabaseClient = supabase;

type Tables = Database['public']['Tables'];
type Name = {
  [Table in keyof Tables]: Tables[Table]['Row'] extends { id: string } ? Table : never;
}[keyof Tables];

/** Gives the new row's id. */
export async function insertRow<N extends Name>(
  table: N,
  row: Tables[N]['Insert'],
): Promise<Outcome<string>> {
  const { data, error } = await anyTable.from(table).insert(row).select('id').single();
  return written(error ? failed(error) : succeeded<string>(data.id));
}

export async function updateRow<N extends Name>(
  table: N,
  id: string,
  changes: Tables[N]['Update'],
): Promise<Outcome> {
  // The server would take an update without a field for one that touched no row.
  if (Object.values(changes).every((value) => value === undefined)) return succeeded();
  return touched(table, id, await anyTable.from(table).update(changes).eq('id', id).select('id'));
}

export async function deleteRow(table: Name, id: string): Promise<Outcome> {
  return touched(table, id, await anyTable.from(table).delete().eq('id', id).select('id'));
}

/**
 * A row that the row rules keep from being changed comes back as no row and no error, and so does one that somebody
 * else has just deleted. Only the first can still be read.
 */
async function touched(table: Name, id: string, { data, error }: Outcome<unknown[]>): Promise<Outcome> {
  if (error) return written(failed(error));
  if (data.length > 0) return succeeded();
  const left = await anyTable.from(table).select('id').eq('id', id);
  const gone = left.data?.length === 0;
  return failed({ code: gone ? 'PGRST116' : '42501', message: `${table}: no row was touched` });
}
