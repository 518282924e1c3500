import { useApp } from '@/core/app-state';
import { ownerLabelOf } from '@/core/owners';
import { useText } from '@/i18n/text';

/** Names who holds something: a member by id, or null for the household together. */
export function useHolderName(): (memberId: string | null) => string {
  const t = useText();
  const { members } = useApp();
  return (memberId) =>
    memberId === null ? t('dashboard.shared') : (members.find(({ id }) => id === memberId)?.name ?? '—');
}

/** Names the owners of an asset by its id. */
export function useAssetOwnerLabel(): (assetId: string) => string {
  const t = useText();
  const { members, ownersOf } = useApp();
  const names = new Map(members.map(({ id, name }) => [id, name]));
  return (assetId) => ownerLabelOf(t, ownersOf(assetId), names);
}
