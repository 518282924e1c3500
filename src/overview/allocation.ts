import { type Asset, type AssetCategory, isActive } from '@/core/records';
import { groupChartSlices } from '@/ui/charts/slices';

import { equalParts, type OwnersOf } from './net-worth';

/** `pct` is the percentage of all active assets, not rounded. */
type AllocationRow = { category: AssetCategory; value: number; pct: number };
/** Without an owner: what the household shares. */
type OwnerContribution = { ownerId: string | null; value: number; pct: number };

export const ALLOCATION_OTHER_KEY = '__other__';

type AllocationSlice = {
  key: AssetCategory | typeof ALLOCATION_OTHER_KEY;
  label: string;
  value: number;
  pct: number;
  color: string;
};

/** Sums by key, largest first; assets that are worth nothing together have shares of 0. */
function sharesOf<K>(parts: readonly (readonly [key: K, value: number])[]) {
  const sums = new Map<K, number>();
  for (const [key, value] of parts) sums.set(key, (sums.get(key) ?? 0) + value);
  const total = parts.reduce((sum, [, value]) => sum + value, 0) || 1;
  return [...sums]
    .map(([key, value]) => ({ key, value, pct: (value / total) * 100 }))
    .sort((a, b) => b.value - a.value);
}

export function computeAllocation(assets: readonly Asset[]): AllocationRow[] {
  const parts = assets.filter(isActive).map((asset) => [asset.category, asset.current_value] as const);
  return sharesOf(parts).map(({ key, value, pct }) => ({ category: key, value, pct }));
}

/** Assets with several owners count in equal parts for each. */
export function computeContribution(
  assets: readonly Asset[],
  ownersOf: OwnersOf,
  decimals: number,
): OwnerContribution[] {
  const parts = assets.filter(isActive).flatMap(({ id, current_value }) => {
    const owners = ownersOf(id);
    const holders: readonly (string | null)[] = owners.length > 0 ? owners : [null];
    const values = equalParts(current_value, holders.length, decimals);
    return holders.map((holder, place) => [holder, values[place] ?? 0] as const);
  });
  return sharesOf(parts).map(({ key, value, pct }) => ({ ownerId: key, value, pct }));
}

type SliceLabels = {
  categoryLabel: (category: AssetCategory) => string;
  otherLabel: (count: number) => string;
};

/** The chart's slices: the largest categories in the palette's colours, the others as one last slice. */
export function buildAllocationSlices(
  assets: readonly Asset[],
  { categoryLabel, otherLabel }: SliceLabels,
  otherColor: string,
): AllocationSlice[] {
  const rows = computeAllocation(assets);
  const { head, otherCount, otherValue } = groupChartSlices(rows);
  const slices: AllocationSlice[] = head.map(({ category, value, pct, color }) => ({
    key: category,
    label: categoryLabel(category),
    value,
    pct,
    color,
  }));
  if (otherCount === 0) return slices;
  const pct = rows.slice(head.length).reduce((sum, row) => sum + row.pct, 0);
  return [
    ...slices,
    { key: ALLOCATION_OTHER_KEY, label: otherLabel(otherCount), value: otherValue, pct, color: otherColor },
  ];
}
