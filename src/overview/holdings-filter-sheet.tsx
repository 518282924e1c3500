import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { Chip } from '@/ui';
import { FilterGroup, FilterSelect, FilterSheet } from '@/ui/filters';

import {
  activeFilterCount,
  holderChoices,
  type HoldingsFilter,
  type HoldingsView,
  NO_FILTER,
} from './holdings-lists';
import { isActive } from './net-worth';

type HoldingsFilterSheetProps = {
  view: HoldingsView;
  filter: HoldingsFilter;
  onChange: (filter: HoldingsFilter) => void;
  onClose: () => void;
};

export function HoldingsFilterSheet({ view, filter, onChange, onClose }: HoldingsFilterSheetProps) {
  const t = useText();
  const { liveAssets, liveLiabilities, members, ownersOf } = useApp();
  const assets = liveAssets.filter(isActive);
  const holders =
    view === 'debt'
      ? liveLiabilities.filter(isActive).map(({ owner_id }) => (owner_id ? [owner_id] : []))
      : assets.map(({ id }) => ownersOf(id));
  const choices = holderChoices(holders, members, filter.holder);
  // The type chosen stays a choice though nothing of it is left.
  const types = new Set<HoldingsFilter['category']>([
    FILTER_ALL,
    ...assets.map(({ category }) => category),
    filter.category,
  ]);
  const profits = [
    { key: 'all', label: t('common.all') },
    { key: 'profit', label: t('holdings.inProfit') },
    { key: 'loss', label: t('holdings.inLoss') },
  ] as const;
  const holderOptions = [
    { id: FILTER_ALL, name: t('holdings.everyone') },
    ...(choices.shared ? [{ id: OWNER_SHARED, name: t('dashboard.shared') }] : []),
    ...choices.members,
  ];
  return (
    <FilterSheet
      visible
      onClose={onClose}
      activeCount={activeFilterCount(filter, view)}
      onClear={() => onChange({ ...NO_FILTER, query: filter.query })}
    >
      {holderOptions.length > 2 && (
        <FilterGroup label={t('holdings.holders')}>
          {holderOptions.map(({ id, name }) => (
            <Chip
              key={id}
              label={name}
              active={id === filter.holder}
              onPress={() => onChange({ ...filter, holder: id })}
            />
          ))}
        </FilterGroup>
      )}
      {view === 'layer' && (
        <>
          <FilterSelect
            label={t('holdings.byType')}
            value={filter.category}
            options={[...types].map((key) => ({
              key,
              label: key === FILTER_ALL ? t('holdings.allTypes') : assetCatLabel(t, key),
            }))}
            onChange={(category) => onChange({ ...filter, category })}
          />
          <FilterGroup label={t('holdings.pnlStatus')}>
            {profits.map(({ key, label }) => (
              <Chip
                key={key}
                label={label}
                active={key === filter.profit}
                onPress={() => onChange({ ...filter, profit: key })}
              />
            ))}
          </FilterGroup>
        </>
      )}
    </FilterSheet>
  );
}
