/*
 * Draws the net worth on a dark gradient: the figure with its growth on top, and below it either a
 * chart or the reason why there is none. `trend.has` makes that choice, so the two don't appear
 * together. All numbers come ready in `overview`; the parts here add wording, layout and
 * navigation, and the pieces shared with other layouts come from net-worth-pieces.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { useSpaceChange } from '@/shell/space-change';
import { FigureLine } from '@/ui/figure-row';
import { useChartWidth } from '@/ui/responsive';
import { font, fontFamily, netWorthHero, onForest, radius, spacing, text } from '@/ui/theme';

import { BalancesButton } from './balances-button';
import { GrowthLine, NetWorthChart, NetWorthValue, useChartMoney } from './net-worth-pieces';
import type { WealthOverview } from './wealth-overview';

/** The dark card that opens the dashboard on phones. */
export function NetWorthHero({ overview }: { overview: WealthOverview }) {
  const t = useText();
  const { family } = useApp();
  const formatDate = useDateFormat();
  const { figures, trend, closable, today } = overview;
  // Without a family the label gets an empty name instead of failing. The date note hangs on
  // `sinceDate` by itself, because there is no start to name without a first closing.
  return (
    <LinearGradient colors={netWorthHero} start={{ x: 0, y: 0 }} end={{ x: 1, y: 1 }} style={styles.card}>
      <View style={styles.head}>
        <View style={styles.names}>
          <Text style={styles.label}>{t('dashboard.netWorthLabel', { family: family?.name ?? '' })}</Text>
          <Text style={styles.formula}>{t('dashboard.netWorthFormula')}</Text>
        </View>
        <BalancesButton on="dark" />
      </View>
      <View style={styles.figure}>
        <NetWorthValue netWorth={figures.netWorth} style={styles.value} />
        <GrowthLine trend={trend} onDark />
      </View>
      {trend.has && <Trend overview={overview} />}
      <View>
        {!trend.has && <NoTrend overview={overview} />}
        {trend.sinceDate && (
          <Text style={styles.note}>
            {t('dashboard.dataFromTo', { from: formatDate(trend.sinceDate), to: formatDate(today) })}
          </Text>
        )}
        {closable && <Text style={styles.note}>{t('dashboard.withoutWallets')}</Text>}
      </View>
    </LinearGradient>
  );
}

function Trend({ overview: { trend, figures } }: { overview: WealthOverview }) {
  const t = useText();
  // The legend uses the chart's formatter, so hidden balances show the same short bullets in both
  // places.
  const money = useChartMoney();
  // The chart needs its width as a number, so the space lost at the sides is passed in:
  // `spacing.lg` is the card's own padding, and the sum is doubled for left and right.
  const width = useChartWidth(2 * (spacing.md + spacing.lg));
  return (
    <>
      <NetWorthChart trend={trend} width={width} height={134} padTop={26} />
      <View style={styles.legend}>
        <LegendLine label={t('dashboard.totalAssets')} value={money(figures.totalAssets)} />
        <LegendLine label={t('dashboard.totalDebt')} value={money(figures.totalLiabilities)} />
      </View>
    </>
  );
}

function LegendLine({ label, value }: { label: string; value: string }) {
  return (
    <FigureLine
      label={label}
      labelStyle={styles.legendLabel}
      figure={value}
      figureStyle={styles.legendValue}
    />
  );
}

/**
 * Explains the missing chart, and the order of the cases decides what is said: first a range
 * without closings, then a viewer or view for which closing is not on offer, and last the
 * invitation to close the period.
 */
function NoTrend({ overview }: { overview: WealthOverview }) {
  const t = useText();
  const router = useRouter();
  const changeTo = useSpaceChange();
  const { canManage, money } = useApp();
  const { ranged, everybody, hasAssets, stamp, sharedDebt } = overview;
  // Comes first because with a chosen range the cause may be the range itself; advice to close the
  // period would then miss the point.
  if (ranged) return <Text style={styles.note}>{t('dashboard.noSnapInRange', { stamp })}</Text>;
  // One person's part has no closings, and nothing to close. Who has no right to close is not asked whether to.
  if (!hasAssets || !everybody || !canManage)
    return (
      <View>
        {sharedDebt > 0 && (
          <Text style={styles.note}>{t('dashboard.withoutSharedDebt', { amount: money(sharedDebt) })}</Text>
        )}
        <Text style={styles.note}>{t('dashboard.dataAsOf', { stamp })}</Text>
        {!hasAssets && <HeroLink label={t('dashboard.toWallets')} onPress={() => changeTo('flow')} />}
      </View>
    );
  // Reached with assets, the whole household in view and the right to manage, so the link leads to
  // a step that this person may take.
  return (
    <View>
      <Text style={styles.note}>{t('dashboard.trendHint')}</Text>
      <HeroLink label={t('dashboard.closeThisPeriod')} onPress={() => router.push('/close-month')} />
    </View>
  );
}

/**
 * The style already makes the link at least 44 high, so `hitSlop` widens the touch area at the
 * sides alone and does not reach into the notes above or below.
 */
function HeroLink({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="link"
      hitSlop={{ left: 8, right: 8 }}
      onPress={onPress}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <Text style={styles.linkLabel}>{label}</Text>
    </Pressable>
  );
}

/**
 * `overflow: 'hidden'` clips what the card holds to its rounded corners. In `names`, `flex: 1`
 * with `minWidth: 0` lets long text wrap beside the balances button instead of pushing it out.
 * Where a theme text style is spread, it stands first, so that the card's own colour and size win.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.xl, overflow: 'hidden' },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
  names: { flex: 1, minWidth: 0, gap: 4 },
  label: { fontSize: font.body, fontFamily: fontFamily.medium, color: onForest.text },
  formula: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: onForest.faint },
  figure: { gap: 4 },
  value: { ...text.figure, color: onForest.text },
  legend: { gap: 6 },
  legendLabel: { fontSize: font.small, fontFamily: fontFamily.regular, color: onForest.muted },
  legendValue: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.bold,
    color: onForest.text,
    textAlign: 'right',
  },
  note: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: onForest.faint },
  link: { minHeight: 44, alignSelf: 'flex-start', justifyContent: 'center' },
  linkLabel: { fontSize: font.body, fontFamily: fontFamily.semibold, color: onForest.cta },
  pressed: { opacity: 0.6 },
});
