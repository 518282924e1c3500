import { dayNum } from '@/core/calendar';
import { exact } from '@/core/exact';
import { groupedBy } from '@/core/grouped';
import { assetEffect } from '@/core/pending';
import type { Asset, AssetSnapshot, Cashflow } from '@/core/records';
import { ASSET_VALUE_EPS } from '@/ledger/value-rules';

import { inPeriod } from './closing-rules';

// What the assets were worth on an earlier day. Closing that day stores what the database reckons by the same rules; a test
// compares the two.

/** What a closing says of an asset, or said until it was deleted. */
export type KnownValue = Pick<AssetSnapshot, 'asset_id' | 'value' | 'principal'> & { as_of: string };

export type PastEntry = Pick<
  Cashflow,
  'asset_id' | 'type' | 'amount' | 'raised' | 'cost_basis_delta' | 'date' | 'is_opening' | 'began'
>;

export type PastRecords = { known: readonly KnownValue[]; entries: readonly PastEntry[] };

/** The stored figures contain every entry, however far ahead its day. */
const EVER = '9999-12-31';

const daysApart = (one: string, other: string) => Math.abs(dayNum(one) - dayNum(other));

/** The closings that are nearer to a day than today is. */
export function knownNear<T extends { as_of: string }>(
  date: string,
  today: string,
  closings: readonly T[],
): readonly T[] {
  return closings.filter(({ as_of }) => daysApart(as_of, date) < daysApart(today, date));
}

/** The assets of which a closing of that very day says something, or said it until it was deleted. */
export const saidOn = (date: string, records: PastRecords | undefined): ReadonlySet<string> =>
  new Set(records?.known.filter(({ as_of }) => as_of === date).map(({ asset_id }) => asset_id));

/** What is known of an asset nearest to the day; of two as near the later, and today's before all. */
function nearestValue(asset: Asset, date: string, today: string, known: readonly KnownValue[]) {
  let nearest = { at: EVER, value: asset.current_value, principal: asset.principal };
  let days = daysApart(today, date);
  for (const { as_of: at, value, principal } of known) {
    const apart = daysApart(at, date);
    if (apart > days || (apart === days && at < nearest.at)) continue;
    nearest = { at, value, principal };
    days = apart;
  }
  return nearest;
}

/**
 * The assets as they stood on a day before today. Each starts from the value known nearest to it, a closing's or today's,
 * and goes along the entries between; those whose value of today was just typed start from that.
 */
export function backDatedAssets(
  assets: readonly Asset[],
  date: string,
  today: string,
  records: PastRecords,
  typed: ReadonlySet<string> = new Set(),
): Asset[] {
  const knownOf = groupedBy(records.known, ({ asset_id }) => asset_id);
  const entriesOf = groupedBy(records.entries, ({ asset_id }) => asset_id);
  return assets.map((asset) => {
    const start = nearestValue(asset, date, today, typed.has(asset.id) ? [] : (knownOf.get(asset.id) ?? []));
    const [from, to, way] = start.at > date ? [date, start.at, -1] : [start.at, date, 1];
    let { value, principal } = start;
    for (const entry of entriesOf.get(asset.id) ?? []) {
      if (entry.date <= from || entry.date > to) continue;
      // What was there when an asset began has been there since, however late it was recorded.
      if (entry.began ? entry.began <= date : entry.is_opening) continue;
      value = exact(value + way * assetEffect(entry));
      principal = exact(principal + way * (entry.cost_basis_delta ?? 0));
    }
    // A fund that grew and then fell is worth less today than was paid in since: its price of today counts for what it had
    // cost by then.
    if (value < 0)
      value = start.principal === 0 ? 0 : Math.max(0, exact((principal * start.value) / start.principal));
    return { ...asset, current_value: value, principal, value_adjustment: exact(value - principal) };
  });
}

/** The assets that were closed since but still held something on the close date. */
export function closedAssetsAtDate(
  assets: readonly Asset[],
  date: string,
  today: string,
  records: PastRecords,
): Asset[] {
  const closed = assets.filter((asset) => asset.status === 'Closed' && inPeriod(asset, date));
  return backDatedAssets(closed, date, today, records).filter(
    ({ current_value }) => Math.abs(current_value) > ASSET_VALUE_EPS,
  );
}
