import { StyleSheet, Text, type StyleProp, type TextStyle, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { useMoneyChange } from '@/ledger/money-change';
import { AnimatedNumber } from '@/ui/animated-number';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { chartOnForest, colors, font, fontFamily, onForest } from '@/ui/theme';

import type { NetWorthTrend } from './net-worth';

// What the dashboard says of the net worth; the phone's dark card and the head of a wide window lay it out.

/** In charts, whose labels have little room. */
const HIDDEN = '••••';

export function useChartMoney(): (amount: number) => string {
  const { money, hideBalances } = useApp();
  return hideBalances ? () => HIDDEN : (amount) => money(amount);
}

export function NetWorthValue({ netWorth, style }: { netWorth: number; style: StyleProp<TextStyle> }) {
  const { money, hideBalances } = useApp();
  if (hideBalances) return <Text style={[style, styles.hidden]}>{money(netWorth)}</Text>;
  return <AnimatedNumber fit value={netWorth} format={money} style={style} />;
}

/** How much the household gained or lost since the first closing in the range; nothing when it stands still. */
export function GrowthLine({ trend, onDark = false }: { trend: NetWorthTrend; onDark?: boolean }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { signedPct } = useNumberFormat();
  const { hideBalances } = useApp();
  const changeOf = useMoneyChange();
  const { growthAbs, growthPct, sinceDate } = trend;
  if (hideBalances || growthAbs === null || Math.round(growthAbs) === 0) return null;
  const tones = onDark ? onForest : colors;
  const grown = growthAbs > 0;
  const pct = growthPct === null ? '' : ` · ${signedPct(growthPct)}`;
  const muted = { color: onDark ? onForest.muted : colors.slate };
  return (
    <View style={styles.growth}>
      <View style={styles.parts}>
        <Text
          maxFontSizeMultiplier={1.7} // Keeps the triangle beside its amount.
          style={[styles.amount, { color: grown ? tones.positive : tones.danger }]}
        >
          {changeOf(growthAbs).label + pct}
        </Text>
        {sinceDate && (
          <View style={styles.since}>
            <Text style={[styles.dot, muted]}>·</Text>
            <Text style={[styles.line, styles.date, muted]}>
              {t('dateRange.since', { date: formatDate(sinceDate) })}
            </Text>
          </View>
        )}
      </View>
    </View>
  );
}

type TrendChartProps = { trend: NetWorthTrend; width: number; height: number; padTop?: number };

/** Stands on the dark gradient. */
export function NetWorthChart({ trend, ...size }: TrendChartProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const format = useChartMoney();
  return (
    <InteractiveTrendChart
      {...size}
      series={[
        {
          label: t('dashboard.netWorth'),
          color: chartOnForest.netWorth,
          values: trend.values,
          dashed: true,
        },
      ]}
      dates={trend.dates}
      format={format}
      dateFormat={formatDate}
      minSpanRatio={0.15}
      axisColor={onForest.faint}
      fillUnder
    />
  );
}

const line = { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular } as const;
const DOT = 12;

const styles = StyleSheet.create({
  hidden: { fontFamily: fontFamily.medium }, // The serif's bullets are oval.
  // The dot between the parts lies outside, and is cut off, when the second one begins a line.
  growth: { overflow: 'hidden' },
  parts: { flexDirection: 'row', flexWrap: 'wrap', marginLeft: -DOT },
  amount: { ...line, marginLeft: DOT, fontFamily: fontFamily.bold },
  since: { flexDirection: 'row', maxWidth: '100%' },
  date: { flexShrink: 1, minWidth: 0 },
  dot: { ...line, width: DOT, textAlign: 'center' },
  line,
});
