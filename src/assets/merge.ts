import { sumOf } from '@/core/money-sums';
import type { Asset } from '@/core/records';
import { mergedOwnerIds } from '@/ledger/value-rules';

/** What can be merged into an asset: open ones of the same currency. */
export function mergeCandidates(assets: readonly Asset[], target: Asset): Asset[] {
  return assets.filter(
    ({ id, status, currency }) => id !== target.id && status === 'Active' && currency === target.currency,
  );
}

/** The target as it will be. */
export function mergePreview(
  target: Asset,
  sources: readonly Asset[],
  ownersOf: (assetId: string) => readonly string[],
) {
  const all = [target, ...sources];
  return {
    value: sumOf(all, (asset) => asset.current_value),
    principal: sumOf(all, (asset) => asset.principal),
    ownerIds: mergedOwnerIds(all.map(({ id }) => ownersOf(id))),
  };
}
