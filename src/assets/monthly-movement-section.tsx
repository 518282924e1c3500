import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useSpanFormat } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import type { MonthlyFlow } from '@/ledger/monthly-flows';
import { CashflowBarChart } from '@/ui/charts/cashflow-bar-chart';
import { FigureLine } from '@/ui/figure-row';
import { useChartWidth, useResponsive, WIDE_GUTTER } from '@/ui/responsive';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { flowBars, flowTotals } from './monthly-movement';

type MonthlyMovementProps = { months: readonly MonthlyFlow[]; range: DateRange };

/** What came in, went out and was left in each month, and in all of them together. */
export function MonthlyMovement({ months, range }: MonthlyMovementProps) {
  const t = useText();
  const formatSpan = useSpanFormat();
  const day = useToday();
  const { money, moneyShort, signedMoney } = useApp();
  const { wide } = useResponsive();
  const width = useChartWidth(2 * (wide ? WIDE_GUTTER : spacing.md));
  if (months.length === 0) return <Text style={styles.nothing}>{t('cashflow.noDataRange')}</Text>;
  const { inSum, outSum, net } = flowTotals(months);
  const marks = [
    { label: t('cashflow.moneyIn'), color: colors.positive },
    { label: t('cashflow.moneyOut'), color: colors.danger },
    { label: t('cashflow.net'), color: colors.forest },
  ];
  return (
    <>
      <View style={styles.totals}>
        <Total label={t('cashflow.moneyIn')} value={money(inSum)} color={colors.positive} />
        <Total label={t('cashflow.moneyOut')} value={money(outSum)} color={colors.danger} />
        <View style={styles.rule} />
        <Total label={t('cashflow.net')} value={signedMoney(net)} strong />
      </View>
      <Text style={text.fine}>{t('cashflow.totalsNote', { count: months.length })}</Text>
      <CashflowBarChart
        months={flowBars(months, range, day, { t, formatSpan })}
        width={width}
        height={160}
        format={money}
        formatAxis={moneyShort}
      />
      <View style={styles.legend}>
        {marks.map(({ label, color }) => (
          <View key={label} style={styles.mark}>
            <View style={[styles.bar, { backgroundColor: color }]} />
            <Text style={text.fine}>{label}</Text>
          </View>
        ))}
      </View>
    </>
  );
}

type TotalProps = { label: string; value: string; color?: string; strong?: boolean };

function Total({ label, value, color = colors.ink, strong = false }: TotalProps) {
  return (
    <FigureLine
      label={label}
      labelStyle={[text.muted, strong && styles.strong]}
      figure={value}
      figureStyle={[styles.value, { color }, strong && styles.net]}
    />
  );
}

const styles = StyleSheet.create({
  nothing: { ...text.muted, paddingVertical: spacing.lg, textAlign: 'center' },
  totals: { gap: spacing.sm, padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.cloud },
  rule: { height: StyleSheet.hairlineWidth, marginVertical: spacing.xs, backgroundColor: colors.border },
  value: { ...text.num, fontSize: font.body, fontFamily: fontFamily.semibold },
  strong: { fontFamily: fontFamily.semibold, color: colors.ink },
  net: { fontSize: font.h4, fontFamily: fontFamily.extrabold },
  legend: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: spacing.md },
  mark: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  bar: { width: 14, height: 4, borderRadius: 2 },
});
