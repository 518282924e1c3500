import { useApp } from '@/core/app-state';
import { isActive } from '@/core/records';
import { holdersOf } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { CategoryFilter, HolderFilter } from '@/ledger/list-filters';
import { FilterChips, FilterIconButton, FilterSheet } from '@/ui/filters';

import { activeFilterCount, type HoldingsFilter, type HoldingsView, NO_FILTER } from './holdings-lists';

type Filtered = { view: HoldingsView; filter: HoldingsFilter };

/** Of each record in the view; none of what is shared. */
function useOwnersIn(view: HoldingsView): readonly (readonly string[])[] {
  const { liveAssets, liveLiabilities, ownersOf } = useApp();
  return view === 'debt'
    ? liveLiabilities.filter(isActive).map(({ owner_id }) => (owner_id ? [owner_id] : []))
    : liveAssets.filter(isActive).map(({ id }) => ownersOf(id));
}

/** Types and debts can be filtered by their holder only; where all have the same one the sheet would be empty. */
export function HoldingsFilterButton({ view, filter, onPress }: Filtered & { onPress: () => void }) {
  const { members } = useApp();
  const holders = holdersOf(useOwnersIn(view), members, filter.holder);
  const count = activeFilterCount(filter, view);
  if (view !== 'layer' && holders.length < 2 && count === 0) return null;
  return <FilterIconButton count={count} onPress={onPress} />;
}

type HoldingsFilterSheetProps = Filtered & {
  onChange: (filter: HoldingsFilter) => void;
  onClose: () => void;
};

export function HoldingsFilterSheet({ view, filter, onChange, onClose }: HoldingsFilterSheetProps) {
  const t = useText();
  const assets = useApp().liveAssets.filter(isActive);
  const owners = useOwnersIn(view);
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
