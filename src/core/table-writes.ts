import { supabase } from './backend';
import type { Database } from './database.types';
import { written } from './lost-writes';
import { failed, type Outcome, succeeded } from './outcome';

// For plain records, which people write straight into their tables. The database decides who may write what.

type Tables = Database['public']['Tables'];
type Name = {
  [Table in keyof Tables]: Tables[Table]['Row'] extends { id: string } ? Table : never;
}[keyof Tables];

/** Gives the new row's id. */
export async function insertRow<N extends Name>(
  table: N,
  row: Tables[N]['Insert'],
): Promise<Outcome<string>> {
  const { data, error } = await supabase.from(table).insert(row).select('id').single();
  return written(error ? failed(error) : succeeded<string>(data.id));
}

export async function updateRow<N extends Name>(
  table: N,
  id: string,
  changes: Tables[N]['Update'],
): Promise<Outcome> {
  return touched(table, 'update', await supabase.from(table).update(changes).eq('id', id).select('id'));
}

export async function deleteRow(table: Name, id: string): Promise<Outcome> {
  return touched(table, 'delete', await supabase.from(table).delete().eq('id', id).select('id'));
}

/** A row that the row rules filter out comes back as no row and no error; people see it as missing permission. */
function touched(table: Name, operation: 'update' | 'delete', { data, error }: Outcome<unknown[]>): Outcome {
  if (error) return written(failed(error));
  return data.length > 0 ? succeeded() : failed({ code: '42501', message: `${table} ${operation}: 0 rows` });
}
