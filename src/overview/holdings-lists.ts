/*
 * Turns the household's assets and debts into the lists behind the holdings views. One filter
 * object serves three views, but each list reads its own part of it: assets use holder, category,
 * profit and query, while types and debts go without category and profit. Owner lookup, labels and
 * translation are passed in, so the functions are plain calculations that build new arrays and
 * leave their input unchanged.
 */
import { assetCatLabel, liabCatLabel } from '@/core/categories';
import { exact } from '@/core/exact';
import { type Asset, type AssetCategory, isActive, type Liability } from '@/core/records';
import { matchesSearch } from '@/core/search';
import { FILTER_ALL, isHeldBy } from '@/household/owner-selection';
import type { Translate } from '@/i18n/text';
import { type AssetFilter, NO_ASSET_FILTER } from '@/ledger/asset-filter';

import { computeAllocation } from './allocation';
import { filterAssetsByOwner, filterLiabilitiesByOwner, type OwnersOf } from './net-worth';

export type HoldingsView = 'layer' | 'category' | 'debt';

export type HoldingsFilter = AssetFilter & { profit: 'all' | 'profit' | 'loss' };

export const NO_FILTER: HoldingsFilter = { ...NO_ASSET_FILTER, profit: 'all' };

/** Type and profit narrow the list by asset only. */
export function activeFilterCount({ holder, category, profit }: HoldingsFilter, view: HoldingsView): number {
  // Category and profit stay in the filter when the view changes, so counting them elsewhere would
  // announce filters that do nothing there. Holder plus category gives 2 in the asset view and 1
  // in the others; the query is not counted.
  const byAsset = view === 'layer' ? [category !== FILTER_ALL, profit !== 'all'] : [];
  return [holder !== FILTER_ALL, ...byAsset].filter(Boolean).length;
}

/** What an asset gained; null without a principal. */
export function assetPnl({ current_value, principal }: Pick<Asset, 'current_value' | 'principal'>) {
  return principal > 0 ? exact(current_value - principal) : null;
}

type Owners = { ownersOf: OwnersOf; ownerLabel: (assetId: string) => string };

/** The assets with their full values, whoever holds a part of them; the closed ones apart. */
export function listAssets(
  t: Translate,
  assets: readonly Asset[],
  { query, holder, category, profit }: HoldingsFilter,
  { ownersOf, ownerLabel }: Owners,
): { active: Asset[]; closed: Asset[] } {
  const fitting = assets.filter((asset) => {
    if (!isHeldBy(holder, ownersOf(asset.id))) return false;
    if (category !== FILTER_ALL && asset.category !== category) return false;
    const { id, name, brand } = asset;
    return matchesSearch([name, brand, ownerLabel(id), assetCatLabel(t, asset.category)], query);
  });
  // An asset without a principal counts as 0 here, so it shows under 'all' but under neither
  // 'profit' nor 'loss'. A value of 120 on a principal of 100 gives 20 and passes 'profit'.
  const profits = (asset: Asset) => {
    const pnl = assetPnl(asset) ?? 0;
    return profit === 'all' || (profit === 'profit' ? pnl > 0 : pnl < 0);
  };
  return {
    active: fitting.filter((asset) => isActive(asset) && profits(asset)),
    closed: fitting.filter(({ status }) => status === 'Closed'),
  };
}

export type TypeTotal = { category: AssetCategory; value: number; count: number };

/** The assets by type, largest first; of what several own, a member's view counts that member's part. */
export function listTypes(
  t: Translate,
  assets: readonly Asset[],
  { query, holder }: HoldingsFilter,
  ownersOf: OwnersOf,
  decimals: number,
): TypeTotal[] {
  // Splitting comes before the totals, so a flat of 900 with three owners adds 300 to one member's
  // view and still counts as one asset.
  const held = filterAssetsByOwner(assets, holder, ownersOf, decimals).filter(isActive);
  const counts = new Map<AssetCategory, number>();
  for (const { category } of held) counts.set(category, (counts.get(category) ?? 0) + 1);
  // The search looks at the type's label after the totals are made, so a query hides whole types
  // but leaves their sums alone.
  return computeAllocation(held)
    .filter(({ category }) => matchesSearch([assetCatLabel(t, category)], query))
    .map(({ category, value }) => ({ category, value, count: counts.get(category) ?? 0 }));
}

export function listDebts(
  t: Translate,
  liabilities: readonly Liability[],
  { query, holder }: HoldingsFilter,
): { active: Liability[]; closed: Liability[] } {
  return {
    active: filterLiabilitiesByOwner(liabilities.filter(isActive), holder).filter(
      ({ name, lender, category }) => matchesSearch([name, lender, liabCatLabel(t, category)], query),
    ),
    closed: liabilities.filter(({ status }) => status === 'Closed'),
  };
}
