import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { fetchAssetSnapshots } from '@/closings/closing-requests';
import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { demoAssetSnapshots } from '@/core/demo-source';
import { useErrorText } from '@/core/errors';
import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { useRead } from '@/core/read';
import { type Asset, isActive } from '@/core/records';
import { useText } from '@/i18n/text';
import { useHolderName } from '@/ledger/owner-label';
import { computeNetWorth } from '@/overview/net-worth';
import { useChartMoney } from '@/overview/net-worth-pieces';
import { Chip } from '@/ui/badge';
import { Card } from '@/ui/card';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { ErrorBanner } from '@/ui/error-banner';
import { FigureLine } from '@/ui/figure-row';
import { useDetailChartWidth } from '@/ui/responsive';
import { UnderlineTabs } from '@/ui/tabs';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { holderShares, type HolderShare, type ValuePoint, valueTrend } from './category-figures';

/** So many closings at most; null for all. */
type Periods = 12 | 36 | null;

/** Who holds the assets of one type, and what they have been worth; closed ones count in the past. */
export function CategorySplitCard({ assets }: { assets: readonly Asset[] }) {
  const t = useText();
  const errorText = useErrorText();
  const { snapshots, ownersOf } = useApp();
  const today = useToday();
  const [chosen, setTab] = useState<'holders' | 'value' | null>(null);
  const [periods, setPeriods] = useState<Periods>(12);

  const closings = periods === null ? snapshots : snapshots.slice(-periods);
  const ids = closings.map(({ id }) => id);
  const { data, error, reload } = useRead(
    ids.length > 0 && assets.length > 0 ? `${periods}` : null,
    () => fetchAssetSnapshots(ids),
    () => ({ rows: demoAssetSnapshots(ids), truncated: false }),
  );
  const { totalAssets, investedCapital } = computeNetWorth(assets, []);
  const now = { date: today, value: totalAssets, cost: investedCapital };
  const points = valueTrend(closings, data?.rows ?? [], new Set(assets.map(({ id }) => id)), now);
  const holders = holderShares(assets.filter(isActive), ownersOf, useMoneyDecimals());

  // Another span is being read: its chart follows in the same place.
  const charted = points.length > 1 || chosen === 'value';
  // Nobody holds what is closed.
  const tab = chosen ?? (holders.length > 0 ? 'holders' : 'value');
  if (holders.length === 0 && !charted && !error) return null;
  return (
    <Card style={styles.card}>
      {charted ? (
        <UnderlineTabs
          tabs={[
            { key: 'holders', label: t('categoryDetail.whoHolds') },
            { key: 'value', label: t('categoryDetail.valueOverTime') },
          ]}
          active={tab}
          onChange={setTab}
          bleed={spacing.md}
        />
      ) : (
        <Text role="heading" aria-level={2} style={text.h4}>
          {t('categoryDetail.whoHolds')}
        </Text>
      )}
      {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
      {charted && tab === 'value' ? (
        <>
          <Text style={text.fine}>{t('categoryDetail.valueSub')}</Text>
          {snapshots.length > 12 && <PeriodChips chosen={periods} onChange={setPeriods} />}
          <ValueChart points={points} />
        </>
      ) : (
        <Holders holders={holders} />
      )}
    </Card>
  );
}

function PeriodChips({ chosen, onChange }: { chosen: Periods; onChange: (periods: Periods) => void }) {
  const t = useText();
  return (
    <View style={styles.chips}>
      {([12, 36, null] as const).map((periods) => (
        <Chip
          key={periods}
          label={periods === null ? t('common.all') : t('categoryDetail.periods', { n: periods })}
          active={periods === chosen}
          onPress={() => onChange(periods)}
        />
      ))}
    </View>
  );
}

function ValueChart({ points }: { points: readonly ValuePoint[] }) {
  const t = useText();
  const formatDate = useDateFormat();
  const format = useChartMoney();
  const width = useDetailChartWidth(66);
  const lines = [
    { label: t('categoryDetail.value'), color: colors.forest, values: points.map(({ value }) => value) },
    {
      label: t('categoryDetail.cost'),
      color: colors.tertiary,
      values: points.map(({ cost }) => cost),
      dashed: true,
    },
  ];
  return (
    <>
      <InteractiveTrendChart
        series={lines}
        dates={points.map(({ date }) => date)}
        width={width}
        format={format}
        dateFormat={formatDate}
        cursorColor="rgba(14,15,12,0.18)"
      />
      <View style={styles.legend}>
        {lines.map(({ label, color, dashed }) => (
          <View key={label} style={styles.entry}>
            <View style={dashed ? styles.dash : [styles.dot, { backgroundColor: color }]} />
            <Text style={text.fine}>{label}</Text>
          </View>
        ))}
      </View>
    </>
  );
}

function Holders({ holders }: { holders: readonly HolderShare[] }) {
  const t = useText();
  const { num } = useNumberFormat();
  const { money } = useApp();
  const holderName = useHolderName();
  const total = holders.reduce((sum, { value }) => sum + value, 0);
  return (
    <>
      <Text style={text.fine}>{t('categoryDetail.shareByPerson')}</Text>
      <View style={styles.bar}>
        {holders.map(({ ownerId, value, color }) => (
          <View
            key={`${ownerId}`}
            style={{
              flex: Math.max(0.04, total > 0 ? (value / total) * 100 : 0),
              borderRadius: 4,
              backgroundColor: color,
            }}
          />
        ))}
      </View>
      {holders.map(({ ownerId, count, value, color, share }) => (
        <View key={`${ownerId}`} style={styles.holder}>
          <View style={[styles.dot, { backgroundColor: color }]} />
          <View style={styles.texts}>
            <FigureLine
              label={
                ownerId === undefined ? t('categoryDetail.otherHolders', { count }) : holderName(ownerId)
              }
              labelStyle={styles.name}
              figure={`${money(value)} · ${num(share, 0)}%`}
              figureStyle={styles.figure}
              gap={spacing.sm}
            />
          </View>
        </View>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  legend: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  dash: { width: 14, borderTopWidth: 2, borderStyle: 'dashed', borderColor: colors.tertiary },
  bar: { height: 16, flexDirection: 'row', gap: 4, borderRadius: radius.sm, overflow: 'hidden' },
  holder: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.ink },
  figure: { ...text.num, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
});
