/*
 * Shows a payoff plan that worked out: the months until the last debt is cleared, the interest,
 * and the debts in the plan's order. The plan's lines carry names and amounts, while category and
 * interest rate are looked up in the app's liabilities by id. A debt without a rate is marked as
 * such on screen and left blank in the exported table, so that its interest isn't read as zero.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { csvMoney, toCsv } from '@/core/csv';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { LiabIcon } from '@/ui/category-icons';
import { ToolResultHero } from '@/ui/hero';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import type { PayoffComparison, PayoffPlan } from './debt-payoff';
import { ExportButton } from './export-button';
import { NoticeBox } from './notice-box';

type PayoffPlanProps = {
  /**
   * Only a successful plan fits here, so the caller has to deal with a failed one before
   * rendering.
   */
  plan: Extract<PayoffPlan, { ok: true }>;
  comparison: PayoffComparison;
  budget: number;
};

/** When everything is paid, what it costs, and in which order the debts go. */
export function PayoffPlanView({ plan, comparison, budget }: PayoffPlanProps) {
  const t = useText();
  const { money, liabilities } = useApp();
  const decimals = useMoneyDecimals();
  const { interestSaved, monthsSaved } = comparison;
  // Undefined when the id is no longer among the liabilities. Such a line still renders: it gets
  // the icon of "Other", and it counts as rated, because undefined is not null.
  const debtOf = (id: string) => liabilities.find((debt) => debt.id === id);
  // Nobody knows what these cost: it may be the most of all.
  const isUnrated = ({ id }: { id: string }) => debtOf(id)?.interest_rate === null;

  // Undefined when no interest is saved. A saving without a gain in time gets its own wording, so
  // that no "0 months" is shown.
  function saving(): string | undefined {
    if (interestSaved <= 0) return undefined;
    const amount = money(interestSaved);
    return monthsSaved > 0
      ? t('tools.debtPayoff.compare', { amount, months: monthsSaved })
      : t('tools.debtPayoff.compareSameTime', { amount });
  }

  // Handed to the export button as a function, and built from the plan of the current render. The
  // cells of a line must keep the order of the headings.
  const csv = () =>
    toCsv(
      [
        t('tools.debtPayoff.colOrder'),
        t('tools.debtPayoff.colDebt'),
        t('tools.debtPayoff.colCleared'),
        t('tools.debtPayoff.colInterest'),
      ],
      plan.lines.map((line, place) => [
        place + 1,
        line.name,
        line.clearedMonth,
        isUnrated(line) ? '' : csvMoney(line.interestPaid, decimals),
      ]),
    );

  // The total gives way to a dash only when no debt has a rate; with one rated debt among three,
  // the plan's total is shown.
  return (
    <>
      <ToolResultHero
        eyebrow={t('tools.debtPayoff.timeToFree')}
        value={t('tools.debtPayoff.months', { n: plan.months })}
        sub={saving()}
        stats={[
          {
            key: 'interest',
            label: t('tools.debtPayoff.totalInterest'),
            value: plan.lines.every(isUnrated) ? '—' : money(plan.totalInterest),
          },
          { key: 'budget', label: t('tools.debtPayoff.budgetKpi'), value: money(budget) },
        ]}
      />
      <NoticeBox
        tone="warning"
        title={t('tools.debtPayoff.minPaymentTitle')}
        text={t('tools.debtPayoff.minPaymentWarn')}
      />
      <View style={styles.order}>
        <Text role="heading" aria-level={2} style={text.h4}>
          {t('tools.debtPayoff.orderLabel')}
        </Text>
        {plan.lines.map(({ id, name, clearedMonth, interestPaid }, place) => (
          <View key={id} style={styles.step}>
            <View style={styles.place}>
              <Text style={styles.digit} allowFontScaling={false}>
                {place + 1}
              </Text>
            </View>
            <LiabIcon category={debtOf(id)?.category ?? 'Other'} size={22} />
            <View style={styles.texts}>
              <Text numberOfLines={2} style={text.title}>
                {name}
              </Text>
              <Text style={text.fine}>
                {dotted(
                  t('tools.debtPayoff.clearedAt', { n: clearedMonth }),
                  isUnrated({ id })
                    ? t('debtReport.noRate')
                    : t('tools.debtPayoff.interestOf', { amount: money(interestPaid) }),
                )}
              </Text>
            </View>
          </View>
        ))}
      </View>
      <ExportButton tool="debtPayoff" csv={csv} />
    </>
  );
}

/**
 * Width and height of the numbered badge; half of it, 13, as the radius makes a circle. The digit
 * ignores the system's font scale because the badge doesn't grow with it.
 */
const PLACE = 26;

const styles = StyleSheet.create({
  order: { gap: spacing.md },
  step: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  place: {
    width: PLACE,
    height: PLACE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PLACE / 2,
    backgroundColor: colors.mint,
  },
  digit: { fontSize: font.tiny, fontFamily: fontFamily.bold, color: colors.forest },
  texts: { flex: 1, gap: 2 },
});
