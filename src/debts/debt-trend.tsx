import { StyleSheet, Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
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

function Change({ since, delta }: { since: string; delta: number }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money, hideBalances } = useApp();
  const smallest = 10 ** -useMoneyDecimals();
  const date = formatDate(since);
  if (Math.abs(delta) < smallest / 2)
    return <Text style={text.muted}>{t('debtReport.trendFlat', { date })}</Text>;
  const grown = delta > 0;
  // Hidden balances hide whether they rose, too.
  const sign = hideBalances ? '' : grown ? '▲ +' : '▼ −';
  const color = hideBalances ? colors.slate : grown ? colors.danger : colors.positive;
  return (
    <Text style={text.muted}>
      <Text style={[styles.delta, { color }]}>{sign + money(Math.abs(delta))}</Text>{' '}
      {t('debtReport.trendSince', { date })}
    </Text>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  delta: { fontSize: font.small, fontFamily: fontFamily.bold },
});
