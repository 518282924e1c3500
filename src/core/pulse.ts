import { supabase } from './backend';
import { today } from './today';

/** How often something has changed, by the household's id and the person's. Counts only ever grow. */
export type Counts = Readonly<Record<string, number>>;

/** What of the data has changed how often, as texts. Equal ones: nothing of it has. */
export type Pulse = {
  /** The household's own data. */
  wealth: string;
  /** Of the spending ledgers that the person sees, what stands beside the entries, and the entries. */
  lists: string;
  entries: string;
  /** The counts that say so. */
  rows: readonly PulseRow[];
};

export function countsText(counts: Counts): string {
  return Object.entries(counts)
    .filter(([, count]) => count > 0)
    .map(([id, count]) => `${id} ${count}`)
    .sort()
    .join();
}

/** A new day changes what is still to come. */
export const countsOn = (day: string, counts: Counts) => `${day} ${countsText(counts)}`;

/** The counts of a household or a person. */
export type PulseRow = { id: string; wealth: number; lists: number; entries: number };

/** Null when they could not be read. */
export async function fetchPulseRows(): Promise<PulseRow[] | null> {
  return (await supabase.from('ledger_pulse').select('id, wealth, lists, entries')).data;
}

export function pulseOf(rows: readonly PulseRow[], day = today()): Pulse {
  const countsOf = (what: 'wealth' | 'lists' | 'entries') =>
    Object.fromEntries(rows.map((row) => [row.id, row[what]]));
  return {
    wealth: countsOn(day, countsOf('wealth')),
    lists: countsText(countsOf('lists')),
    entries: countsOn(day, countsOf('entries')),
    rows,
  };
}
