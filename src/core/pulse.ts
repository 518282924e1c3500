import { supabase } from './backend';
import { today } from './today';

/** How often the data of the household and of the person alone have changed. Equal texts: nothing has. */
export type Pulse = { household: string; own: string };

/** Null when it could not be read. */
export async function fetchPulse(userId: string): Promise<Pulse | null> {
  const { data } = await supabase.from('ledger_pulse').select('id, n').order('id');
  if (!data) return null;
  const countsOf = (rows: typeof data) => rows.map(({ id, n }) => `${id} ${n}`).join();
  return {
    // A new day changes what is still to come.
    household: `${today()} ${countsOf(data.filter(({ id }) => id !== userId))}`,
    own: countsOf(data.filter(({ id }) => id === userId)),
  };
}
