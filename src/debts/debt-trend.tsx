/*
 * Charts the total debt at each snapshot, with the present total and today's date added as the
 * last point, and says above the chart how much has changed since the first snapshot. The
 * snapshots come from the app state, the present total from the caller. Values and dates are built
 * from the same list in the same order, which keeps them paired by index.
 */
import { StyleSheet, Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { directionOf, useMoneyChange } from '@/ledger/money-change';
import { Card } from '@/ui/card';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { useDetailChartWidth } from '@/ui/responsive';
import { chart, colors, font, fontFamily, spacing, text } from '@/ui/theme';

/** The debt at every closing and now; nothing before the first closing. */
export function DebtTrend({ totalDebt }: { totalDebt: number }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { snapshots, money } = useApp();
  const today = useToday();
  const width = useDetailChartWidth(66);
  const [first] = snapshots;
  // The hooks stand above this return, so their order stays the same when the first snapshot
  // arrives.
  if (!first) return null;
  return (
    <Card style={styles.card}>
      <Text role="heading" aria-level={2} style={text.h4}>
        {t('debtReport.trendLabel')}
      </Text>
      <Change since={first.as_of} delta={exact(totalDebt - first.total_liabilities)} />
      <InteractiveTrendChart
        series={[
          {
            label: t('debtReport.totalLabel'),
            color: chart.debt,
            values: [...snapshots.map(({ total_liabilities }) => total_liabilities), totalDebt],
          },
        ]}
        dates={[...snapshots.map(({ as_of }) => as_of), today]}
        width={width}
        height={132}
        baseline={0}
        cursorColor={colors.grey400}
        format={money}
        dateFormat={formatDate}
      />
    </Card>
  );
}

/**
 * Colours from the view of someone who owes: direction 1 is shown as danger. The key '-1' needs
 * quotes, yet the number -1 finds it, because property keys are strings.
 */
const INKS = { 1: colors.danger, 0: colors.slate, '-1': colors.positive } as const;

function Change({ since, delta }: { since: string; delta: number }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { label, direction } = useMoneyChange()(delta);
  const date = formatDate(since);
  // The direction is judged with the decimals of money, not by comparing `delta` with 0. A flat
  // result gets a sentence of its own without an amount.
  if (directionOf(delta, useMoneyDecimals()) === 0)
    return <Text style={text.muted}>{t('debtReport.trendFlat', { date })}</Text>;
  return (
    <Text style={text.muted}>
      <Text style={[styles.delta, { color: INKS[direction] }]}>{label}</Text>{' '}
      {t('debtReport.trendSince', { date })}
    </Text>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  delta: { fontSize: font.small, fontFamily: fontFamily.bold },
});
