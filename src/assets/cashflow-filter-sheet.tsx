import { useApp } from '@/core/app-state';
import { FILTER_ALL } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { isActive } from '@/overview/net-worth';
import { Chip } from '@/ui';
import { FilterGroup, FilterSelect, FilterSheet } from '@/ui/filters';

/** Each an id or `FILTER_ALL`. */
export type CashflowFilter = { assetId: string; memberId: string };

export const NO_CASHFLOW_FILTER: CashflowFilter = { assetId: FILTER_ALL, memberId: FILTER_ALL };

export const cashflowFilterCount = (filter: CashflowFilter) =>
  Object.values(filter).filter((chosen) => chosen !== FILTER_ALL).length;

type CashflowFilterSheetProps = {
  filter: CashflowFilter;
  onChange: (filter: CashflowFilter) => void;
  onClose: () => void;
};

export function CashflowFilterSheet({ filter, onChange, onClose }: CashflowFilterSheetProps) {
  const t = useText();
  const { assets, members } = useApp();
  const people = [{ id: FILTER_ALL, name: t('holdings.everyone') }, ...members];
  return (
    <FilterSheet
      visible
      onClose={onClose}
      activeCount={cashflowFilterCount(filter)}
      onClear={() => onChange(NO_CASHFLOW_FILTER)}
    >
      {members.length > 0 && (
        <FilterGroup label={t('cashflow.contributor')}>
          {people.map(({ id, name }) => (
            <Chip
              key={id}
              label={name}
              active={id === filter.memberId}
              onPress={() => onChange({ ...filter, memberId: id })}
            />
          ))}
        </FilterGroup>
      )}
      <FilterSelect
        label={t('tabs.assets')}
        value={filter.assetId}
        options={[
          { key: FILTER_ALL, label: t('cashflow.allAssets') },
          ...assets.filter(isActive).map(({ id, name }) => ({ key: id, label: name })),
        ]}
        onChange={(assetId) => onChange({ ...filter, assetId })}
      />
    </FilterSheet>
  );
}
