import { useApp } from '@/core/app-state';
import { ownerLabelOf } from '@/core/owners';
import { useText } from '@/i18n/text';

/** Names the owners of an asset by its id. */
export function useAssetOwnerLabel(): (assetId: string) => string {
  const t = useText();
  const { members, ownersOf } = useApp();
  const names = new Map(members.map(({ id, name }) => [id, name]));
  return (assetId) => ownerLabelOf(t, ownersOf(assetId), names);
}
