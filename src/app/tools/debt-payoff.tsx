import { useRouter } from 'expo-router';
import { useMemo, useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { exact } from '@/core/exact';
import { useNumberFormat } from '@/core/number-format';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import {
  comparePayoff,
  effectiveAnnualRate,
  type PayoffDebt,
  type PayoffPlan,
  type PayoffStrategy,
  SUGGEST_TARGET_MONTHS,
  suggestBudget,
} from '@/tools/debt-payoff';
import { payoffDebtOf, useOpenDebts } from '@/tools/open-debts';
import { PayoffPlanView } from '@/tools/payoff-plan';
import { StrategyChoice } from '@/tools/strategies';
import { AmountField } from '@/tools/tool-inputs';
import { ToolDisclaimer, ToolPage, ToolResultPlaceholder } from '@/tools/tool-page';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, spacing, text } from '@/ui/theme';

export default function DebtPayoffTool() {
  const t = useText();
  const router = useRouter();
  const { householdKnown, error, refresh, canWrite } = useApp();
  const decimals = useMoneyDecimals();
  const liabilities = useOpenDebts();
  // A suggestion takes dozens of plans: not anew for every digit typed.
  const debts = useMemo(() => liabilities.map(payoffDebtOf), [liabilities]);
  const suggestion = useMemo(() => suggestBudget(debts), [debts]);
  const [typed, setTyped] = useState('');
  const [strategy, setStrategy] = useState<PayoffStrategy>('avalanche');

  const budget = moneyInputToNumber(typed);
  const comparison = useMemo(() => comparePayoff(debts, budget, decimals), [debts, budget, decimals]);
  const plan = comparison[strategy];
  const owing = debts.length > 0;
  const reading = !householdKnown && error === null;
  const unrated = liabilities.filter(({ interest_rate }) => interest_rate === null).length;

  function result() {
    if (!owing) return null;
    if (budget <= 0)
      return (
        <ToolResultPlaceholder
          text={t('tools.debtPayoff.enterBudgetMsg')}
          fallback={
            <Card style={styles.card}>
              <Text style={text.title}>{t('tools.debtPayoff.enterBudgetTitle')}</Text>
              <Text style={text.muted}>{t('tools.debtPayoff.enterBudgetMsg')}</Text>
            </Card>
          }
        />
      );
    if (plan.ok) return <PayoffPlanView plan={plan} comparison={comparison} budget={budget} />;
    return (
      <NoPlan
        plan={plan}
        suggestion={suggestion}
        onSuggested={(amount) => setTyped(moneyInputFromNumber(amount, decimals))}
      />
    );
  }

  return (
    <ToolPage
      inputs={
        <>
          <KnowledgeLink
            title={t('tools.debtPayoff.guideLink')}
            sub={t('tools.debtPayoff.guideLinkSub')}
            href="/tools/debt-payoff-guide"
          />
          {error !== null && <ErrorBanner message={error} onRetry={() => void refresh()} />}
          {!householdKnown ? (
            reading && <SkeletonScreen parts={['summary']} />
          ) : !owing ? (
            <EmptyState
              image={SYSTEM.debtClear}
              title={t('tools.debtPayoff.noDebtTitle')}
              sub={t('tools.debtPayoff.noDebtMsg')}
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
          ) : (
            <>
              <Card>
                <Text style={styles.intro}>{t('tools.debtPayoff.intro')}</Text>
              </Card>
              <AmountField
                label={t('tools.debtPayoff.budgetLabel')}
                hint={t('tools.debtPayoff.budgetHint')}
                value={typed}
                onChange={setTyped}
              />
              {unrated > 0 && (
                <Text style={styles.warning}>
                  {unrated === debts.length
                    ? t('tools.debtPayoff.noRateWarn')
                    : t('tools.debtPayoff.someZeroRateWarn', { n: unrated })}
                </Text>
              )}
              <FlatRates debts={debts} />
              <StrategyChoice value={strategy} onChange={setStrategy} />
            </>
          )}
        </>
      }
      results={
        !reading && (
          <>
            {result()}
            <ToolDisclaimer />
          </>
        )
      }
    />
  );
}

/** What flat rates come to on what is still owed. */
function FlatRates({ debts }: { debts: readonly PayoffDebt[] }) {
  const t = useText();
  const { pct, pctUpTo } = useNumberFormat();
  const flat = debts.filter(({ flatBase, annualRate }) => flatBase && flatBase > 0 && annualRate > 0);
  if (flat.length === 0) return null;
  return (
    <InfoBox>
      <Text style={text.title}>{t('tools.debtPayoff.flatTitle')}</Text>
      {flat.map((debt) => (
        <Text key={debt.id} style={text.muted}>
          {t('tools.debtPayoff.flatRow', {
            name: debt.name,
            flat: pctUpTo(debt.annualRate),
            real: pct(effectiveAnnualRate(debt)),
          })}
        </Text>
      ))}
      <Text style={text.fine}>{t('tools.debtPayoff.flatNote')}</Text>
    </InfoBox>
  );
}

type NoPlanProps = {
  plan: Extract<PayoffPlan, { ok: false }>;
  suggestion: number | null;
  onSuggested: (amount: number) => void;
};

function NoPlan({ plan, suggestion, onSuggested }: NoPlanProps) {
  const t = useText();
  const { money } = useApp();
  return (
    <Card style={styles.card}>
      {plan.reason === 'budgetTooLow' ? (
        <>
          <Text style={text.title}>{t('tools.debtPayoff.tooLowTitle')}</Text>
          <Text style={text.muted}>
            {t('tools.debtPayoff.tooLowMsg', { amount: money(Math.ceil(exact(plan.monthlyInterest))) })}
          </Text>
        </>
      ) : (
        <>
          <Text style={text.title}>{t('tools.debtPayoff.tooLongTitle')}</Text>
          <Text style={text.muted}>{t('tools.debtPayoff.tooLongMsg')}</Text>
        </>
      )}
      {suggestion !== null && (
        <>
          <Text style={text.muted}>
            {t('tools.debtPayoff.suggestMsg', {
              amount: money(suggestion),
              years: SUGGEST_TARGET_MONTHS / 12,
            })}
          </Text>
          <Button
            variant="secondary"
            title={t('tools.debtPayoff.suggestBtn', { amount: money(suggestion) })}
            onPress={() => onSuggested(suggestion)}
          />
        </>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  intro: { ...text.muted, lineHeight: 21 },
  warning: { ...text.fine, color: colors.danger },
  card: { gap: spacing.sm },
});
