import { useRouter } from 'expo-router';

import { useApp } from '@/core/app-state';
import { assetCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { useForeignMoney } from '@/core/foreign-money';
import { formatRate, useNumberFormat } from '@/core/number-format';
import type { Asset } from '@/core/records';
import { goalNameOf } from '@/goals/goal-name';
import { availablePercentOf } from '@/goals/goal-progress';
import { useText } from '@/i18n/text';
import { InfoGroup } from '@/ledger/info-group';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { Sheet } from '@/ui/sheet';

import { goalSharesOf } from './asset-figures';
import { useHoldingDuration } from './holding-text';

type AssetInfoSheetProps = { asset: Asset; visible: boolean; onClose: () => void };

/** Everything that is known of an asset beside its figures. */
export function AssetInfoSheet({ visible, ...props }: AssetInfoSheetProps) {
  const t = useText();
  return (
    <Sheet visible={visible} onClose={props.onClose} title={t('assetDetail.info')}>
      <AssetInfo {...props} />
    </Sheet>
  );
}

function AssetInfo({ asset, onClose }: Omit<AssetInfoSheetProps, 'visible'>) {
  const t = useText();
  const formatDate = useDateFormat();
  const held = useHoldingDuration();
  const ownerLabel = useAssetOwnerLabel();
  const { category, currency, start_date: start, risk_level: risk, liquidity, notes } = asset;
  return (
    <>
      <InfoGroup
        title={t('assetDetail.general')}
        rows={[
          { label: t('assetDetail.issuer'), value: asset.brand || '—' },
          { label: t('assetDetail.assetType'), value: assetCatLabel(t, category) },
          { label: t('assetDetail.heldBy'), value: ownerLabel(asset.id) },
          { label: t('assetDetail.currency'), value: currency },
        ]}
      />
      <InfoGroup
        title={t('assetDetail.holding')}
        rows={[
          { label: t('assetDetail.startDate'), value: formatDate(start) },
          { label: t('assetDetail.holdingDuration'), value: start ? held(start) : '—' },
        ]}
      />
      <GoalsGroup asset={asset} onClose={onClose} />
      <ForeignGroup asset={asset} />
      <InfoGroup
        title={t('assetDetail.riskLiquidity')}
        rows={[
          risk && { label: t('assetDetail.riskLevel'), value: t(`assetDetail.level.${risk}`) },
          liquidity && { label: t('assetDetail.liquidity'), value: t(`assetDetail.level.${liquidity}`) },
        ]}
      />
      <InfoGroup
        title={t('assetDetail.notes')}
        rows={[
          asset.do_not_sell && { label: t('assetDetail.tag'), value: t('assetDetail.doNotSellLong') },
          { label: t('assetDetail.notes'), value: notes },
        ]}
      />
    </>
  );
}

function GoalsGroup({ asset, onClose }: Omit<AssetInfoSheetProps, 'visible'>) {
  const t = useText();
  const router = useRouter();
  const { pctUpTo, num } = useNumberFormat();
  const { goals, goalsKnown, goalAllocations, money } = useApp();
  const rows = goalSharesOf(asset, goals, goalAllocations).map(({ goal, percentage, amount }) => ({
    label: goalNameOf(t, goal),
    value: `${pctUpTo(percentage)} · ${money(amount)}`,
    figure: true,
    onPress: () => {
      onClose();
      router.push({ pathname: '/goal/[id]', params: { id: goal.id } });
    },
  }));
  const free = availablePercentOf(asset.id, goalAllocations);
  // Shares that could not be read are not free.
  if (!goalsKnown) return null;
  return (
    <InfoGroup
      title={t('assetDetail.usedByGoals')}
      rows={rows}
      note={t('assetDetail.goalsFree', { pct: num(free, 0) })}
    />
  );
}

function ForeignGroup({ asset }: { asset: Asset }) {
  const t = useText();
  const { locale } = useNumberFormat();
  const foreignMoney = useForeignMoney();
  const { money, hideBalances, baseCurrency } = useApp();
  const { currency, foreign_amount: quantity } = asset;
  if (!quantity || quantity < 0 || currency === baseCurrency) return null;

  /** Money of one unit. Rounded to coins, a small rate would lose the digits that count. */
  const rateOf = (total: number) => {
    const rate = total / quantity;
    const small = rate > 0 && rate < 1000 && !hideBalances;
    const figure = small ? `${formatRate(Number(rate.toPrecision(4)), locale)} ${baseCurrency}` : money(rate);
    return `${figure}/${currency}`;
  };

  return (
    <InfoGroup
      title={t('assetDetail.fxConversion')}
      rows={[
        {
          label: t('assetDetail.fxAmount'),
          value: foreignMoney(quantity, currency),
          figure: true,
        },
        { label: t('assetDetail.avgCost'), value: rateOf(asset.principal), figure: true },
        { label: t('assetDetail.currentPrice'), value: `≈ ${rateOf(asset.current_value)}`, figure: true },
      ]}
    />
  );
}
