import { useApp } from '@/core/app-state';
import type { Asset } from '@/core/records';
import { FILTER_ALL, toOwnerSelection } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { Chip } from '@/ui/badge';
import { FilterGroup, FilterSheet } from '@/ui/filters';

import { activeFilterCount, type AssetFilter, matchesAssetFilter } from './asset-filter';
import { type AssetChoice, AssetFilterGroups } from './asset-filter-groups';

/** What the list of a closing is narrowed to; closing saves the hidden assets too. */
export type ClosingFilter = AssetChoice & {
  query: string;
  status: 'all' | 'untouched' | 'edited';
};

export const NO_CLOSING_FILTER: ClosingFilter = {
  query: '',
  owner: FILTER_ALL,
  category: FILTER_ALL,
  status: 'all',
};

const assetFilterOf = ({ query, owner, category }: ClosingFilter): AssetFilter => ({
  query,
  owner: toOwnerSelection(owner),
  category: category === FILTER_ALL ? null : category,
});

/** `typing`: whether values are typed, so that there are edited ones. */
export function closingFilterCount(filter: ClosingFilter, typing: boolean): number {
  return activeFilterCount(assetFilterOf(filter), typing && filter.status !== 'all' ? 1 : 0);
}

export function useShownAssets(
  assets: readonly Asset[],
  filter: ClosingFilter,
  edited: ReadonlySet<string> | null,
): Asset[] {
  const { ownersOf } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  const wanted = assetFilterOf(filter);
  return assets.filter(({ id, name, category }) => {
    if (edited && filter.status !== 'all' && edited.has(id) !== (filter.status === 'edited')) return false;
    return matchesAssetFilter({ name, category, ownerLabel: ownerLabel(id), ownerIds: ownersOf(id) }, wanted);
  });
}

type ClosingFilterSheetProps = {
  assets: readonly Asset[];
  filter: ClosingFilter;
  onChange: (filter: ClosingFilter) => void;
  typing: boolean;
  visible: boolean;
  onClose: () => void;
};

export function ClosingFilterSheet({ assets, filter, onChange, typing, ...sheet }: ClosingFilterSheetProps) {
  const t = useText();
  const statuses = [
    { key: 'all', label: t('common.all') },
    { key: 'untouched', label: t('closeMonth.statusUntouched') },
    { key: 'edited', label: t('closeMonth.statusEdited') },
  ] as const;
  return (
    <FilterSheet
      {...sheet}
      activeCount={closingFilterCount(filter, typing)}
      onClear={() => onChange(NO_CLOSING_FILTER)}
    >
      <AssetFilterGroups
        assets={assets}
        chosen={filter}
        onChange={(choice) => onChange({ ...filter, ...choice })}
      />
      {typing && (
        <FilterGroup label={t('closeMonth.status')}>
          {statuses.map(({ key, label }) => (
            <Chip
              key={key}
              label={label}
              active={filter.status === key}
              onPress={() => onChange({ ...filter, status: key })}
            />
          ))}
        </FilterGroup>
      )}
    </FilterSheet>
  );
}
