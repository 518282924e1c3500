import type { Asset, AssetCategory } from '@/core/records';
import { matchesSearch } from '@/core/search';
import { moneyInputToNumber } from '@/core/typed-numbers';
import type { OwnerSelection } from '@/household/owner-selection';

// Search, owner and type filter of the lists in which assets are valued or picked.

export type AssetFilter = {
  query: string;
  owner: OwnerSelection;
  /** Null: every type. */
  category: AssetCategory | null;
};

export const NO_ASSET_FILTER: AssetFilter = { query: '', owner: { kind: 'all' }, category: null };

export type AssetFilterItem = {
  name: string;
  ownerLabel: string;
  /** Empty when the whole household owns the asset. */
  ownerIds: readonly string[];
  category: AssetCategory;
};

export function ownerSelectionMatches(ownerIds: readonly string[], selection: OwnerSelection): boolean {
  if (selection.kind === 'all') return true;
  return selection.kind === 'shared' ? ownerIds.length === 0 : ownerIds.includes(selection.memberId);
}

export function matchesAssetFilter(
  { name, ownerLabel, ownerIds, category }: AssetFilterItem,
  filter: AssetFilter,
): boolean {
  return (
    ownerSelectionMatches(ownerIds, filter.owner) &&
    (filter.category === null || filter.category === category) &&
    matchesSearch([name, ownerLabel], filter.query)
  );
}

/** The number on the filter button; `extra` counts a screen's own filters. */
export function activeFilterCount({ owner, category }: AssetFilter, extra = 0): number {
  return (owner.kind === 'all' ? 0 : 1) + (category === null ? 0 : 1) + extra;
}

/** Whom a list can be narrowed to. */
export type OwnerOptions = { memberIds: string[]; hasShared: boolean };

export function ownerOptionsOf(
  items: readonly Pick<AssetFilterItem, 'ownerIds'>[],
  memberIds: readonly string[],
): OwnerOptions {
  const owners = new Set(items.flatMap((item) => item.ownerIds));
  return {
    memberIds: memberIds.filter((id) => owners.has(id)),
    hasShared: items.some((item) => item.ownerIds.length === 0),
  };
}

/** With a single choice besides "everyone" there is nothing to narrow. */
export function ownerFilterUseful({ memberIds, hasShared }: OwnerOptions): boolean {
  return memberIds.length + (hasShared ? 1 : 0) > 1;
}

export function categoriesOf(assets: readonly Pick<Asset, 'category'>[]): AssetCategory[] {
  return [...new Set(assets.map((asset) => asset.category))];
}

/** The assets whose typed value is another number than the one filled in before. */
export function editedAssetIds(
  prefilled: Readonly<Record<string, string>>,
  current: Readonly<Record<string, string>>,
): Set<string> {
  const numberIn = (text = '') => moneyInputToNumber(text);
  return new Set(Object.keys(prefilled).filter((id) => numberIn(prefilled[id]) !== numberIn(current[id])));
}
