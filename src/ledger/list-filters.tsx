import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import type { Asset, AssetCategory } from '@/core/records';
import { FILTER_ALL, holdersOf, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { FilterChips, FilterSelect } from '@/ui/filters';

import { useHolderName } from './owner-label';

// What the filter sheets of lists over the household's records share. Each shows only where there is a choice.

type HolderFilterProps = {
  /** Of each record in the list; none of what is shared. */
  owners: readonly (readonly string[])[];
  /** `FILTER_ALL`, `OWNER_SHARED` or a member's id. */
  chosen: string;
  onChange: (holder: string) => void;
};

export function HolderFilter({ owners, chosen, onChange }: HolderFilterProps) {
  const t = useText();
  const { members } = useApp();
  const holderName = useHolderName();
  const holders = holdersOf(owners, members, chosen);
  if (holders.length < 2) return null;
  return (
    <FilterChips
      label={t('holdings.holders')}
      value={chosen}
      options={[
        { key: FILTER_ALL, label: t('holdings.everyone') },
        ...holders.map((key) => ({ key, label: holderName(key === OWNER_SHARED ? null : key) })),
      ]}
      onChange={onChange}
    />
  );
}

export type CategoryChoice = AssetCategory | typeof FILTER_ALL;

type CategoryFilterProps = {
  assets: readonly Pick<Asset, 'category'>[];
  chosen: CategoryChoice;
  onChange: (category: CategoryChoice) => void;
};

export function CategoryFilter({ assets, chosen, onChange }: CategoryFilterProps) {
  const t = useText();
  // The type chosen stays a choice though nothing of it is left.
  const choices = new Set<CategoryChoice>([FILTER_ALL, ...assets.map(({ category }) => category), chosen]);
  if (choices.size < 3 && chosen === FILTER_ALL) return null;
  return (
    <FilterSelect
      label={t('holdings.byType')}
      value={chosen}
      options={[...choices].map((key) => ({
        key,
        label: key === FILTER_ALL ? t('holdings.allTypes') : assetCatLabel(t, key),
      }))}
      onChange={onChange}
    />
  );
}
