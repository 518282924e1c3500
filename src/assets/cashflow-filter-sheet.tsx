import { useApp } from '@/core/app-state';
import { isActive } from '@/core/records';
import { FILTER_ALL } from '@/household/owner-selection';
import { useText } from '@/i18n/text';
import { FilterChips, FilterSelect, FilterSheet } from '@/ui/filters';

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
  const optionOf = ({ id, name }: { id: string; name: string }) => ({ key: id, label: name });
  return (
    <FilterSheet
      visible
      onClose={onClose}
      activeCount={cashflowFilterCount(filter)}
      onClear={() => onChange(NO_CASHFLOW_FILTER)}
    >
      {members.length > 0 && (
        <FilterChips
          label={t('cashflow.contributor')}
          value={filter.memberId}
          options={[{ key: FILTER_ALL, label: t('holdings.everyone') }, ...members.map(optionOf)]}
          onChange={(memberId) => onChange({ ...filter, memberId })}
        />
      )}
      <FilterSelect
        label={t('tabs.assets')}
        value={filter.assetId}
        options={[
          { key: FILTER_ALL, label: t('cashflow.allAssets') },
          ...assets.filter(isActive).map(optionOf),
        ]}
        onChange={(assetId) => onChange({ ...filter, assetId })}
      />
    </FilterSheet>
  );
}
