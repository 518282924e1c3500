import { exact } from '@/core/exact';
import type { Asset, AssetSnapshot, Snapshot } from '@/core/records';
import { roundedShares } from '@/core/shares';
import { computeContribution } from '@/overview/allocation';
import type { OwnersOf } from '@/overview/net-worth';
import { groupChartSlices } from '@/ui/charts/slices';
import { chartOther } from '@/ui/theme';

/** `ownerId` null: what the household shares; undefined: so many holders that have no colour of their own. */
export type HolderShare = {
  ownerId: string | null | undefined;
  count: number;
  value: number;
  color: string;
  /** Whole percent; all of them make 100. */
  share: number;
};

/** Who holds the assets, the largest part first. */
export function holderShares(assets: readonly Asset[], ownersOf: OwnersOf, decimals: number): HolderShare[] {
  const { head, otherCount, otherValue } = groupChartSlices(computeContribution(assets, ownersOf, decimals));
  const parts = head.map(({ ownerId, value, color }): Omit<HolderShare, 'share'> => ({
    ownerId,
    count: 1,
    value,
    color,
  }));
  if (otherCount > 0)
    parts.push({ ownerId: undefined, count: otherCount, value: otherValue, color: chartOther });
  const shares = roundedShares(parts.map(({ value }) => value));
  return parts.map((part, place) => ({ ...part, share: shares[place] ?? 0 }));
}

export type ValuePoint = { date: string; value: number; cost: number };

/** What some assets were worth at the closings that have any of them, oldest first, and today. */
export function valueTrend(
  closings: readonly Pick<Snapshot, 'id' | 'as_of'>[],
  rows: readonly AssetSnapshot[],
  assetIds: ReadonlySet<string>,
  now: ValuePoint,
): ValuePoint[] {
  const sums = new Map<string, { value: number; cost: number }>();
  for (const { snapshot_id, asset_id, value, principal } of rows) {
    if (!assetIds.has(asset_id)) continue;
    const sum = sums.get(snapshot_id) ?? { value: 0, cost: 0 };
    sums.set(snapshot_id, { value: exact(sum.value + value), cost: exact(sum.cost + principal) });
  }
  const closed = closings.flatMap(({ id, as_of }) => {
    const sum = sums.get(id);
    return sum ? { date: as_of, ...sum } : [];
  });
  return [...closed, now];
}
