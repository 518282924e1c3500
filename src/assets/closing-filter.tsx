import { useApp } from '@/core/app-state';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { CategoryFilter, HolderFilter } from '@/ledger/list-filters';
import { FilterChips, FilterSheet } from '@/ui/filters';

import { activeFilterCount, type AssetFilter, NO_ASSET_FILTER, useAssetFilter } from './asset-filter';

/** What the list of a closing is narrowed to; closing saves the hidden assets too. */
type ClosingFilter = AssetFilter & { status: 'all' | 'untouched' | 'edited' };

export const NO_CLOSING_FILTER: ClosingFilter = { ...NO_ASSET_FILTER, status: 'all' };

/** `typing`: whether values are typed, so that there are edited ones. */
export function closingFilterCount(filter: ClosingFilter, typing: boolean): number {
  return activeFilterCount(filter) + (typing && filter.status !== 'all' ? 1 : 0);
}

export function useShownAssets(
  assets: readonly Asset[],
  filter: ClosingFilter,
  edited: ReadonlySet<string> | null,
): Asset[] {
  const fits = useAssetFilter(filter);
  return assets.filter((asset) => {
    if (edited && filter.status !== 'all' && edited.has(asset.id) !== (filter.status === 'edited'))
      return false;
    return fits(asset);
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
  const { ownersOf } = useApp();
  return (
    <FilterSheet
      {...sheet}
      activeCount={closingFilterCount(filter, typing)}
      onClear={() => onChange(NO_CLOSING_FILTER)}
    >
      <HolderFilter
        owners={assets.map(({ id }) => ownersOf(id))}
        chosen={filter.owner}
        onChange={(owner) => onChange({ ...filter, owner })}
      />
      <CategoryFilter
        assets={assets}
        chosen={filter.category}
        onChange={(category) => onChange({ ...filter, category })}
      />
      {typing && (
        <FilterChips
          label={t('closeMonth.status')}
          value={filter.status}
          options={[
            { key: 'all', label: t('common.all') },
            { key: 'untouched', label: t('closeMonth.statusUntouched') },
            { key: 'edited', label: t('closeMonth.statusEdited') },
          ]}
          onChange={(status) => onChange({ ...filter, status })}
        />
      )}
    </FilterSheet>
  );
}
