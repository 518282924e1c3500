import { Stack, useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fetchCashflows } from '@/assets/cashflow-requests';
import { CategorySplitCard } from '@/assets/category-split-card';
import { kindLabel } from '@/assets/txn-rights';
import { useApp } from '@/core/app-state';
import { assetCategoryList, assetCatLabel } from '@/core/categories';
import { useDateFormat } from '@/core/date-pattern';
import { demoCashflows } from '@/core/demo-source';
import { dotted } from '@/core/dotted';
import { useNumberFormat } from '@/core/number-format';
import { type Asset, type AssetCategory, type Cashflow, isActive } from '@/core/records';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { HistoryPane, type RangeRead, useHistory } from '@/ledger/history-pane';
import { countsBesideFirst } from '@/ledger/monthly-flows';
import { useAssetOwnerLabel } from '@/ledger/owner-label';
import { AssetThumb } from '@/ledger/thumbs';
import { assetPnlPct, computeNetWorth } from '@/overview/net-worth';
import { CategoryBadge } from '@/ui/category-icons';
import { EmptyState } from '@/ui/empty-state';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { useGradualRows } from '@/ui/gradual-rows';
import { SYSTEM } from '@/ui/illustrations';
import { OptionRow } from '@/ui/option-row';
import { HEAD_PICTURE, RecordHead } from '@/ui/record-head';
import { DetailSplit } from '@/ui/split';
import { TabBar } from '@/ui/tabs';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

export default function CategoryDetail() {
  const { cat } = useLocalSearchParams<{ cat: string }>();
  const category = assetCategoryList.find((known) => known === cat);
  return (
    <RightGate title="tabs.assets" need="read">
      {category ? <CategoryPage key={category} category={category} /> : <UnknownCategory />}
    </RightGate>
  );
}

function UnknownCategory() {
  const t = useText();
  return <EmptyState image={SYSTEM.folderEmpty} title={t('holdings.noTypeMatch')} />;
}

function CategoryPage({ category }: { category: AssetCategory }) {
  const t = useText();
  const { liveAssets } = useApp();
  const [tab, setTab] = useState<'assets' | 'history'>('assets');
  const everyAsset = liveAssets.filter((asset) => asset.category === category);
  const assets = everyAsset.filter(isActive);
  const ids = assets.map(({ id }) => id);
  const history = useHistory(
    [...ids].sort().join(),
    (range) => fetchCashflows(ids, range),
    (range) => demoCashflows(ids, range),
  );
  return (
    <>
      <Stack.Screen options={{ title: assetCatLabel(t, category) }} />
      <DetailSplit
        contentContainerStyle={styles.column}
        left={
          <>
            <CategoryHead category={category} assets={assets} />
            <CategorySplitCard assets={everyAsset} />
          </>
        }
        right={
          <>
            <TabBar
              tabs={[
                { key: 'assets', label: t('categoryDetail.assetsTab', { count: assets.length }) },
                { key: 'history', label: t('assetDetail.history') },
              ]}
              active={tab}
              onChange={setTab}
            />
            {tab === 'assets' ? (
              <AssetRows assets={assets} />
            ) : (
              <CategoryHistory assets={assets} history={history} />
            )}
          </>
        }
      />
    </>
  );
}

type CategoryHeadProps = { category: AssetCategory; assets: readonly Asset[] };

function CategoryHead({ category, assets }: CategoryHeadProps) {
  const t = useText();
  const { ownersOf, money, hideBalances } = useApp();
  const { totalAssets, investedCapital, unrealizedPnl } = computeNetWorth(assets, []);
  const holders = new Set(assets.flatMap(({ id }) => ownersOf(id))).size;
  const counts = { cat: assetCatLabel(t, category), assets: assets.length, holders };
  const gained = unrealizedPnl > 0;
  return (
    <RecordHead
      picture={<CategoryBadge category={category} size={HEAD_PICTURE} />}
      label={t(holders > 0 ? 'categoryDetail.heroSub' : 'categoryDetail.heroSubNoHolder', counts)}
      figure={money(totalAssets)}
    >
      <Text style={[text.muted, styles.centred]}>
        {t('categoryDetail.principalLine', { value: money(investedCapital) })}
        {unrealizedPnl !== 0 && !hideBalances && (
          <>
            {' · '}
            <Text style={{ color: gained ? colors.positive : colors.danger }}>
              {t(gained ? 'assetDetail.profitPrefix' : 'assetDetail.lossPrefix') +
                money(Math.abs(unrealizedPnl))}
            </Text>
          </>
        )}
      </Text>
    </RecordHead>
  );
}

function AssetRows({ assets }: { assets: readonly Asset[] }) {
  const t = useText();
  const shown = useGradualRows(assets);
  if (assets.length === 0)
    return <EmptyState image={SYSTEM.folderEmpty} title={t('pickers.emptyFiltered')} />;
  return (
    <View style={styles.rows}>
      {shown.map((asset) => (
        <AssetRow key={asset.id} asset={asset} />
      ))}
    </View>
  );
}

function AssetRow({ asset }: { asset: Asset }) {
  const router = useRouter();
  const ownerLabel = useAssetOwnerLabel();
  const { signedPct } = useNumberFormat();
  const { money } = useApp();
  const pct = assetPnlPct(asset);
  return (
    <OptionRow
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/asset/[id]', params: { id: asset.id } })}
      style={styles.row}
    >
      <AssetThumb asset={asset} size={40} />
      <FigureRow
        name={asset.name}
        figure={
          <>
            <FitText style={styles.figure}>{money(asset.current_value)}</FitText>
            {pct !== null && (
              <Text style={[text.fine, text.num, { color: pct >= 0 ? colors.positive : colors.danger }]}>
                {signedPct(pct)}
              </Text>
            )}
          </>
        }
      >
        {/* Beside billions, "Thảo Điền flat (let)" needs them. */}
        <Text numberOfLines={3} style={text.title}>
          {asset.name}
        </Text>
        <Text numberOfLines={2} style={text.fine}>
          {ownerLabel(asset.id)}
        </Text>
      </FigureRow>
    </OptionRow>
  );
}

type CategoryHistoryProps = { assets: readonly Asset[]; history: RangeRead<Cashflow> };

function CategoryHistory({ assets, history }: CategoryHistoryProps) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { members } = useApp();

  return (
    <HistoryPane
      history={history}
      counts={countsBesideFirst}
      titleFor={({ asset_id }) =>
        assets.find(({ id }) => id === asset_id)?.name ?? t('cashflow.assetFallback')
      }
      subtitleFor={(entry) => dotted(formatDate(entry.date), t(kindLabel(entry)))}
      line3For={({ contributor_id }) => members.find(({ id }) => id === contributor_id)?.name}
      onPress={({ id }) => router.push({ pathname: '/txn/[id]', params: { id } })}
    />
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.lg },
  centred: { textAlign: 'center' },
  rows: { gap: spacing.sm },
  row: { paddingVertical: 12, paddingHorizontal: spacing.md },
  figure: { ...text.num, fontSize: font.body, fontFamily: fontFamily.bold, color: colors.ink },
});
