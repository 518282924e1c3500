import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { CategoryFilter, HolderFilter } from '@/ledger/list-filters';
import { FilterChips, FilterSheet } from '@/ui/filters';

import { activeFilterCount, type HoldingsFilter, type HoldingsView, NO_FILTER } from './holdings-lists';
import { isActive } from './net-worth';

type HoldingsFilterSheetProps = {
  view: HoldingsView;
  filter: HoldingsFilter;
  onChange: (filter: HoldingsFilter) => void;
  onClose: () => void;
};

export function HoldingsFilterSheet({ view, filter, onChange, onClose }: HoldingsFilterSheetProps) {
  const t = useText();
  const { liveAssets, liveLiabilities, ownersOf } = useApp();
  const assets = liveAssets.filter(isActive);
  const owners =
    view === 'debt'
      ? liveLiabilities.filter(isActive).map(({ owner_id }) => (owner_id ? [owner_id] : []))
      : assets.map(({ id }) => ownersOf(id));
  return (
    <FilterSheet
      visible
      onClose={onClose}
      activeCount={activeFilterCount(filter, view)}
      onClear={() => onChange({ ...NO_FILTER, query: filter.query })}
    >
      <HolderFilter
        owners={owners}
        chosen={filter.holder}
        onChange={(holder) => onChange({ ...filter, holder })}
      />
      {view === 'layer' && (
        <>
          <CategoryFilter
            assets={assets}
            chosen={filter.category}
            onChange={(category) => onChange({ ...filter, category })}
          />
          <FilterChips
            label={t('holdings.pnlStatus')}
            value={filter.profit}
            options={[
              { key: 'all', label: t('common.all') },
              { key: 'profit', label: t('holdings.inProfit') },
              { key: 'loss', label: t('holdings.inLoss') },
            ]}
            onChange={(profit) => onChange({ ...filter, profit })}
          />
        </>
      )}
    </FilterSheet>
  );
}
