import { useApp } from '@/core/app-state';
import type { Asset } from '@/core/records';
import { matchesSearch } from '@/core/search';
import { FILTER_ALL, isHeldBy } from '@/household/owner-selection';

import type { CategoryChoice } from './list-filters';
import { useAssetOwnerLabel } from './owner-label';

// Search, owner and type filter of the lists in which assets are valued or picked.

export type AssetFilter = {
  query: string;
  /** `FILTER_ALL`, `OWNER_SHARED` or a member's id. */
  owner: string;
  category: CategoryChoice;
};

export const NO_ASSET_FILTER: AssetFilter = { query: '', owner: FILTER_ALL, category: FILTER_ALL };

/** The number on the filter button, without a screen's own filters. */
export function activeFilterCount({ owner, category }: AssetFilter): number {
  return [owner, category].filter((chosen) => chosen !== FILTER_ALL).length;
}

/** Tells which assets the filter leaves. */
export function useAssetFilter({ query, owner, category }: AssetFilter): (asset: Asset) => boolean {
  const { ownersOf } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  return (asset) =>
    isHeldBy(owner, ownersOf(asset.id)) &&
    (category === FILTER_ALL || category === asset.category) &&
    matchesSearch([asset.name, ownerLabel(asset.id)], query);
}
