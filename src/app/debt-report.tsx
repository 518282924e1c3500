import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { DebtBar } from '@/debts/debt-bar';
import { buildDebtReport, type DebtLine, type DebtReportFigures } from '@/debts/debt-report';
import { QualitySplit, SecuritySplit } from '@/debts/debt-slices';
import { DebtTrend } from '@/debts/debt-trend';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { Icon } from '@/ui/icon';
import { DEBT_IMAGES, SYSTEM } from '@/ui/illustrations';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Picture } from '@/ui/picture';
import { RecordHead } from '@/ui/record-head';
import { useDetailColumns } from '@/ui/responsive';
import { DetailSplit } from '@/ui/split';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

/** What the household owes, what it costs, and which debt costs most. */
export default function DebtReport() {
  const report = buildDebtReport(useApp().liveLiabilities);
  return (
    <RightGate title="debtReport.title" need="read">
      {report.lines.length > 0 ? <Report report={report} /> : <NoDebt />}
    </RightGate>
  );
}

function NoDebt() {
  const t = useText();
  const router = useRouter();
  const { canWrite } = useApp();
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <EmptyState
        image={SYSTEM.success}
        title={t('debtReport.emptyTitle')}
        sub={t('debtReport.emptyMsg')}
        action={
          canWrite && (
            <Button
              variant="secondary"
              title={t('liabilityForm.newTitle')}
              onPress={() => router.push('/liability/new')}
            />
          )
        }
      />
    </PageScrollView>
  );
}

function Report({ report }: { report: DebtReportFigures }) {
  const t = useText();
  const { canWrite } = useApp();
  const { twoCol } = useDetailColumns();
  const costliest = report.costliest && <Costliest line={report.costliest} />;
  const bars = [...report.lines].sort((a, b) => b.balance - a.balance);
  const largest = bars[0]?.balance ?? 0;
  return (
    <DetailSplit
      contentContainerStyle={styles.column}
      left={
        <>
          <KnowledgeLink
            title={t('debtReport.guideLink')}
            sub={t('debtReport.guideLinkSub')}
            href="/debt-report-guide"
          />
          <Total report={report} />
          <DebtTrend totalDebt={report.totalDebt} />
          {twoCol && costliest}
        </>
      }
      right={
        <>
          <QualitySplit good={report.good} bad={report.bad} />
          <SecuritySplit secured={report.secured} unsecured={report.unsecured} />
          {!twoCol && costliest}
          <View style={styles.bars}>
            <Text role="heading" aria-level={2} style={text.h3}>
              {t('debtReport.allLabel')}
            </Text>
            {bars.map((line) => (
              <DebtBar key={line.id} line={line} largest={largest} />
            ))}
          </View>
          {canWrite && report.securedGuessCount > 0 && (
            <View style={styles.guess}>
              <Icon name="Warning" size={18} color={colors.warning} />
              <Text style={[text.fine, styles.texts]}>
                {t('debtReport.securityDisclaimer', { count: report.securedGuessCount })}
              </Text>
            </View>
          )}
        </>
      }
    />
  );
}

function Total({ report }: { report: DebtReportFigures }) {
  const t = useText();
  const { money } = useApp();
  return (
    <RecordHead
      picture={<Picture source={DEBT_IMAGES.insight} style={styles.insight} />}
      label={t('debtReport.totalLabel')}
      figure={money(report.totalDebt)}
    >
      {/* Without a single rate nobody knows what the debts cost. */}
      {report.lines.some((line) => line.rateDeclared) && (
        <View style={styles.pill}>
          <Text style={styles.pillText}>
            {t('debtReport.monthlyInterest', { amount: money(report.monthlyInterest) })}
          </Text>
        </View>
      )}
    </RecordHead>
  );
}

/** The debt to pay off first leads to the calculator that says how. */
function Costliest({ line: { name, monthlyInterest, annualRate } }: { line: DebtLine }) {
  const t = useText();
  const router = useRouter();
  const { money } = useApp();
  const { numUpTo } = useNumberFormat();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => router.push('/tools/debt-payoff')}
      style={({ pressed }) => [styles.costliest, pressed && styles.pressed]}
    >
      <Icon name="Warning" size={22} color={colors.danger} />
      <View style={styles.texts}>
        <Text style={text.title}>{t('debtReport.costliest', { name })}</Text>
        <Text style={text.fine}>
          {t('debtReport.costliestSub', { amount: money(monthlyInterest), rate: numUpTo(annualRate, 3) })}
        </Text>
      </View>
      <Icon name="CaretRight" size={16} color={colors.danger} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.md },
  column: { gap: spacing.lg },
  insight: { width: 96, height: 96 },
  pill: {
    marginTop: spacing.xs,
    paddingVertical: 6,
    paddingHorizontal: 14,
    borderRadius: radius.lg,
    backgroundColor: colors.dangerSoft,
  },
  pillText: {
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.medium,
    color: colors.danger,
    textAlign: 'center',
  },
  costliest: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: colors.dangerSoft,
  },
  pressed: { opacity: 0.7 },
  texts: { flex: 1, gap: 2 },
  bars: { gap: spacing.sm },
  guess: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm },
});
