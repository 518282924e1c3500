import { sumOf } from '@/core/money-sums';
import type { Asset, Liability, Snapshot } from '@/core/records';

import {
  type AttributionCategory,
  type AttributionRow,
  type ClosingRow,
  computePeriodAttributionDetailed,
  computePeriodBridge,
  type PeriodBridge,
} from '../attribution';

/** A closing with the one just before it. */
export type ClosingPair = { closing: Snapshot; previous: Snapshot | null };

export function closingPairOf(snapshots: readonly Snapshot[], id: string | undefined): ClosingPair | null {
  const place = snapshots.findIndex((snapshot) => snapshot.id === id);
  const closing = snapshots[place];
  return closing ? { closing, previous: snapshots[place - 1] ?? null } : null;
}

/** What was read of both closings. */
export type PeriodRows = {
  closing: readonly ClosingRow[];
  previous: readonly ClosingRow[];
  realizedByAsset: ReadonlyMap<string, number>;
};

export type PeriodChange = {
  bridge: PeriodBridge;
  rows: readonly AttributionRow[];
  hasTrackingChange: boolean;
  /** The contributions or the debts have in them what was recorded for the first time, and may have been there before. */
  hasNewRecords: boolean;
  topGain: AttributionRow | null;
  topLoss: AttributionRow | null;
};

type PeriodReport = {
  /** Closings by older versions lack the figures of single assets. */
  missing: 'noAssetDetail' | 'noPrevDetail' | null;
  /** Null for the first closing, and while something is missing. */
  change: PeriodChange | null;
};

const lacksDetail = (closing: Snapshot, rows: readonly ClosingRow[]) =>
  rows.length === 0 && closing.total_assets !== 0;

/** A month that is closed late is without the loans taken since. */
const hasDebt = ({ as_of, created_at: closed }: Snapshot, { created_at, start_date }: Liability) =>
  created_at <= closed && (start_date ?? '') <= as_of;

/** Why the net worth moved between the two closings. */
export function periodReportOf(
  { closing, previous }: ClosingPair,
  rows: PeriodRows,
  assets: readonly Asset[],
  debts: readonly Liability[],
): PeriodReport {
  if (lacksDetail(closing, rows.closing)) return { missing: 'noAssetDetail', change: null };
  if (!previous) return { missing: null, change: null };
  if (lacksDetail(previous, rows.previous)) return { missing: 'noPrevDetail', change: null };
  const byId = new Map(assets.map((asset) => [asset.id, asset]));
  const { rows: changes, hasTrackingChange } = computePeriodAttributionDetailed(
    rows.closing,
    rows.previous,
    (id): AttributionCategory => byId.get(id)?.category ?? 'Other',
    {
      realizedByAsset: rows.realizedByAsset,
      heldBefore: (id) => {
        const asset = byId.get(id);
        // One that was there and empty at the closing before has been bought anew.
        const late = asset !== undefined && asset.created_at > previous.created_at;
        return late && asset.start_date !== null && asset.start_date <= previous.as_of;
      },
    },
  );
  const mostOf = (sign: 1 | -1) =>
    changes.reduce<AttributionRow | null>((most, row) => {
      const gain = row.revalPnl * sign;
      return gain > 0 && gain > (most ? most.revalPnl * sign : 0) ? row : most;
    }, null);
  const bridge = computePeriodBridge(changes, previous.total_liabilities, closing.total_liabilities);
  const known = new Set(rows.previous.map(({ asset_id }) => asset_id));
  const paidIntoNew = sumOf(rows.closing, ({ asset_id, principal }) => (known.has(asset_id) ? 0 : principal));
  const hasNewDebt = debts.some((debt) => hasDebt(closing, debt) && !hasDebt(previous, debt));
  const change = {
    bridge,
    rows: changes,
    hasTrackingChange,
    // What other assets paid for is not in the contributions.
    hasNewRecords:
      hasNewDebt || (!hasTrackingChange && paidIntoNew > 0 && paidIntoNew <= bridge.contribTotal),
    topGain: mostOf(1),
    topLoss: mostOf(-1),
  };
  return { missing: null, change };
}
