import { useApp } from '@/core/app-state';
import type { Asset } from '@/core/records';
import { useText } from '@/i18n/text';
import { activeFilterCount, type AssetFilter, NO_ASSET_FILTER, useAssetFilter } from '@/ledger/asset-filter';
import { CategoryFilter, HolderFilter } from '@/ledger/list-filters';
import { FilterChips, FilterSheet } from '@/ui/filters';

/** What the list of a closing is narrowed to; closing saves the hidden assets too. */
export type ClosingFilter = AssetFilter & {
  status: 'all' | 'untouched' | 'edited';
  /** The assets that were edited when the status was chosen: a card must not vanish under the typing hand. */
  edited: ReadonlySet<string>;
};

export const NO_CLOSING_FILTER: ClosingFilter = { ...NO_ASSET_FILTER, status: 'all', edited: new Set() };

/** `typing`: whether values are typed, so that there are edited ones. */
export function closingFilterCount(filter: ClosingFilter, typing: boolean): number {
  return activeFilterCount(filter) + (typing && filter.status !== 'all' ? 1 : 0);
}

export function useShownAssets(assets: readonly Asset[], filter: ClosingFilter, typing: boolean): Asset[] {
  const fits = useAssetFilter(filter);
  const { status, edited } = filter;
  return assets.filter(
    (asset) => (!typing || status === 'all' || edited.has(asset.id) === (status === 'edited')) && fits(asset),
  );
}

type ClosingFilterSheetProps = {
  assets: readonly Asset[];
  filter: ClosingFilter;
  onChange: (filter: ClosingFilter) => void;
  typing: boolean;
  edited: ReadonlySet<string>;
  visible: boolean;
  onClose: () => void;
};

export function ClosingFilterSheet({
  assets,
  filter,
  onChange,
  typing,
  edited,
  ...sheet
}: ClosingFilterSheetProps) {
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
        chosen={filter.holder}
        onChange={(holder) => onChange({ ...filter, holder })}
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
          onChange={(status) => onChange({ ...filter, status, edited })}
        />
      )}
    </FilterSheet>
  );
}
