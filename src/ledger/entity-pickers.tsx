import { useApp } from '@/core/app-state';
import { assetCatLabel, liabCatLabel } from '@/core/categories';
import { dotted } from '@/core/dotted';
import type { Asset, Liability } from '@/core/records';
import { compareText } from '@/core/sorting';
import { useText } from '@/i18n/text';
import { Picker } from '@/ui/picker';
import type { Refusal } from '@/ui/refusal';

import { useAssetOwnerLabel, useHolderName } from './owner-label';
import { AssetThumb, DebtThumb } from './thumbs';

// How every form picks an asset or a debt. Which ones are offered is the form's decision.

const THUMB = 40;

type AssetSelectFieldProps = {
  label?: string;
  refusal?: Refusal;
  assets: readonly Asset[];
  selectedId: string | null;
  onSelect: (id: string) => void;
  placeholder?: string;
  createLabel?: string;
  onCreate?: () => void;
};

export function AssetSelectField({
  assets,
  createLabel,
  onCreate,
  placeholder,
  ...field
}: AssetSelectFieldProps) {
  const t = useText();
  const { money } = useApp();
  const ownerLabel = useAssetOwnerLabel();
  const items = assets
    .map((asset) => ({ asset, owner: ownerLabel(asset.id) }))
    .sort((a, b) => compareText(a.owner, b.owner) || compareText(a.asset.name, b.asset.name))
    .map(({ asset, owner }) => ({
      id: asset.id,
      title: asset.name,
      sub: dotted(owner, assetCatLabel(t, asset.category), asset.brand),
      right: money(asset.current_value),
      asset,
    }));
  return (
    <Picker
      {...field}
      items={items}
      placeholder={placeholder ?? t('pickers.pickAsset')}
      title={t('pickers.pickAsset')}
      searchPlaceholder={t('pickers.searchAssetOrHolder')}
      emptyText={t('pickers.emptyAssets')}
      noMatchText={t('pickers.emptyFiltered')}
      thumbOf={(item) => <AssetThumb asset={item.asset} size={THUMB} />}
      add={createLabel && onCreate ? { label: createLabel, onPress: onCreate } : undefined}
      showRight
    />
  );
}

type LiabilitySelectFieldProps = {
  label?: string;
  refusal?: Refusal;
  liabilities: readonly Liability[];
  selectedId: string | null;
  onSelect: (id: string) => void;
  noneLabel?: string;
  noneSub?: string;
  onNone?: () => void;
};

export function LiabilitySelectField({
  liabilities,
  noneLabel,
  noneSub,
  onNone,
  ...field
}: LiabilitySelectFieldProps) {
  const t = useText();
  const { money } = useApp();
  const holderName = useHolderName();
  return (
    <Picker
      {...field}
      items={liabilities.map((debt) => ({
        id: debt.id,
        title: debt.name,
        sub: dotted(holderName(debt.owner_id), debt.lender?.trim(), liabCatLabel(t, debt.category)),
        right: money(debt.current_balance),
        debt,
      }))}
      placeholder={t('pickers.pickDebt')}
      title={t('pickers.pickDebt')}
      searchPlaceholder={t('pickers.searchDebt')}
      emptyText={t('cashflowSheet.noDebts')}
      noMatchText={t('pickers.emptyFiltered')}
      thumbOf={(item) => <DebtThumb debt={item.debt} size={THUMB} />}
      none={noneLabel && onNone ? { label: noneLabel, sub: noneSub, onPress: onNone } : undefined}
      showRight
    />
  );
}
