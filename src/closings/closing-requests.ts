import { supabase } from '@/core/backend';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { fetchAllRows, MOST_IDS } from '@/core/paging';
import type { AssetSnapshot, Cashflow, Snapshot } from '@/core/records';
import { expected, order, send } from '@/core/server-functions';
import type { RowList } from '@/ledger/ledger-rows';

import { knownNear, type KnownValue, type PastEntry, type PastRecords } from './past-figures';

/** What the closings say of each asset. */
export async function fetchAssetSnapshots(
  closingIds: readonly string[],
): Promise<Outcome<RowList<AssetSnapshot>>> {
  if (closingIds.length === 0) return succeeded({ rows: [], truncated: false });
  const wanted = new Set(closingIds);
  const { rows, truncated, error } = await fetchAllRows<AssetSnapshot>((from, to) => {
    const all = supabase.from('asset_snapshots').select('snapshot_id, asset_id, value, principal');
    return (closingIds.length > MOST_IDS ? all : all.in('snapshot_id', closingIds))
      .order('snapshot_id')
      .order('asset_id')
      .range(from, to);
  });
  if (error) return failed(error);
  return succeeded({ rows: rows.filter(({ snapshot_id }) => wanted.has(snapshot_id)), truncated });
}

/** The gains taken after one closing, up to and including the date of the next. */
export async function fetchRealizedBetween(
  assetIds: readonly string[],
  after: string,
  until: string,
): Promise<Outcome<Pick<Cashflow, 'asset_id' | 'realized_pnl'>[]>> {
  if (assetIds.length === 0) return succeeded([]);
  const { rows, error } = await fetchAllRows<Pick<Cashflow, 'id' | 'asset_id' | 'realized_pnl'>>((from, to) =>
    supabase
      .from('cashflows')
      .select('id, asset_id, realized_pnl')
      .gt('date', after)
      .lte('date', until)
      .not('realized_pnl', 'is', null)
      .order('id')
      .range(from, to),
  );
  // Chosen here: the ids of several hundred assets would not fit into the request's address.
  const wanted = new Set(assetIds);
  return error ? failed(error) : succeeded(rows.filter(({ asset_id }) => wanted.has(asset_id)));
}

/** What the assets were worth on a day before today is reckoned from this. */
export async function fetchPastRecords(
  date: string,
  today: string,
  closings: readonly Pick<Snapshot, 'id' | 'as_of'>[],
): Promise<Outcome<PastRecords>> {
  const near = knownNear(date, today, closings);
  const [said, reopened, entries] = await Promise.all([
    fetchAssetSnapshots(near.map(({ id }) => id)),
    supabase.from('reopened_values').select('asset_id, as_of, value, principal').eq('as_of', date),
    fetchEntriesAfter(near.reduce((first, { as_of }) => (as_of < first ? as_of : first), date)),
  ]);
  if (said.error) return said;
  if (reopened.error) return failed(reopened.error);
  if (entries.error) return entries;
  const dateOf = new Map(near.map(({ id, as_of }) => [id, as_of]));
  const known = said.data.rows.map((row): KnownValue => ({
    ...row,
    as_of: dateOf.get(row.snapshot_id) ?? date,
  }));
  return succeeded({ known: [...known, ...reopened.data], entries: entries.data });
}

/** All of the household's entries after a date or a failure, since figures of that date need every one. */
async function fetchEntriesAfter(date: string): Promise<Outcome<PastEntry[]>> {
  const { rows, truncated, error } = await fetchAllRows<PastEntry & { id: string }>((from, to) =>
    supabase
      .from('cashflows')
      .select('id, asset_id, type, amount, raised, cost_basis_delta, date, is_opening, began')
      .gt('date', date)
      .order('id')
      .range(from, to),
  );
  if (error) return failed(error);
  return truncated ? failed({ message: 'truncated' }) : succeeded(rows);
}

/** `moved`: what it differs by was put in or taken out, and is no gain or loss. */
type AssetWorth = { asset_id: string; value: number; moved?: boolean };

/**
 * Gives the closing's id. Values are stored ones; without any the records decide. `corrected` is what assets were worth on
 * the date itself, where it was closed before with other values.
 */
export async function closeMonth(
  familyId: string,
  date: string,
  values: readonly AssetWorth[],
  corrected: readonly AssetWorth[] = [],
): Promise<Outcome<string>> {
  const answer = await send('close_month', {
    p_family: familyId,
    p_as_of: date,
    p_values: [...values],
    ...(corrected.length > 0 && { p_corrected: [...corrected] }),
  });
  return expected(answer, (id) => id);
}

export function deleteSnapshot(id: string): Promise<Outcome> {
  return order('delete_snapshot', { p_id: id });
}
