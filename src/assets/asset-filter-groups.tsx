import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import type { Asset, AssetCategory } from '@/core/records';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui/badge';
import { FilterGroup, FilterSelect } from '@/ui/filters';

import { categoriesOf, ownerFilterUseful, ownerOptionsOf } from './asset-filter';

export type AssetChoice = {
  /** `FILTER_ALL`, `OWNER_SHARED` or a member's id. */
  owner: string;
  category: AssetCategory | typeof FILTER_ALL;
};

type AssetFilterGroupsProps = {
  assets: readonly Asset[];
  chosen: AssetChoice;
  onChange: (choice: Partial<AssetChoice>) => void;
};

/** Holder and type in the filter sheet of a list of assets, each only where there is a choice. */
export function AssetFilterGroups({ assets, chosen, onChange }: AssetFilterGroupsProps) {
  const t = useText();
  const { members, ownersOf } = useApp();
  const owners = ownerOptionsOf(
    assets.map(({ id }) => ({ ownerIds: ownersOf(id) })),
    members.map(({ id }) => id),
  );
  const categories = categoriesOf(assets);
  const holders = [
    { id: FILTER_ALL, name: t('holdings.everyone') },
    ...owners.memberIds.map((id) => ({ id, name: members.find((member) => member.id === id)?.name ?? '—' })),
    ...(owners.hasShared ? [{ id: OWNER_SHARED, name: t('dashboard.shared') }] : []),
  ];
  return (
    <>
      {ownerFilterUseful(owners) && (
        <FilterGroup label={t('holdings.holders')}>
          {holders.map(({ id, name }) => (
            <Chip
              key={id}
              label={name}
              active={chosen.owner === id}
              onPress={() => onChange({ owner: id })}
            />
          ))}
        </FilterGroup>
      )}
      {categories.length > 1 && (
        <FilterSelect
          label={t('holdings.byType')}
          value={chosen.category}
          options={[
            { key: FILTER_ALL, label: t('holdings.allTypes') },
            ...categories.map((category) => ({ key: category, label: assetCatLabel(t, category) })),
          ]}
          onChange={(category) => onChange({ category })}
        />
      )}
    </>
  );
}
