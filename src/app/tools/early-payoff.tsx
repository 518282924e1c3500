import { useState } from 'react';
import { Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { roundTo, useNumberFormat } from '@/core/number-format';
import {
  moneyInputFromNumber,
  moneyInputToNumber,
  parseDecimalOrZero,
  parsePercentOrZero,
} from '@/core/typed-numbers';
import type { LoanPrefill } from '@/debts/loan-prefill';
import { useText } from '@/i18n/text';
import { DebtPrefillButton } from '@/tools/debt-prefill-button';
import { computeEarlyPayoff, type EarlyPayoff, type EarlyPayoffStrategy } from '@/tools/early-payoff';
import { typedNumber } from '@/tools/loan-form';
import { LOAN_METHODS, type LoanMethod } from '@/tools/loan-schedule';
import { NoticeBox } from '@/tools/notice-box';
import { AmountField, PctInput, UnitInput } from '@/tools/tool-inputs';
import { ToolDisclaimer, ToolPage, ToolResultPlaceholder, ToolSection } from '@/tools/tool-page';
import { FieldRow } from '@/ui/choice';
import { Disclosure } from '@/ui/disclosure';
import { Field } from '@/ui/field';
import { type HeroStat, ToolResultHero } from '@/ui/hero';
import { InfoBox } from '@/ui/info-box';
import { InfoRows } from '@/ui/info-rows';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { SelectField } from '@/ui/select-field';
import { text } from '@/ui/theme';

type Form = {
  balance: string;
  /** In months. */
  remaining: string;
  rate: string;
  method: LoanMethod;
  lump: string;
  strategy: EarlyPayoffStrategy;
  fee: string;
  feeBase: 'prepaid' | 'balance';
  /** What the money would earn elsewhere; compared while its panel is open. */
  expected: string;
  comparing: boolean;
};

const EMPTY: Form = {
  balance: '',
  remaining: '',
  rate: '12',
  method: 'Annuity',
  lump: '',
  strategy: 'keepTerm',
  fee: '2',
  feeBase: 'prepaid',
  expected: '',
  comparing: false,
};

export default function EarlyPayoffTool() {
  const t = useText();
  const { locale } = useNumberFormat();
  const decimals = useMoneyDecimals();
  const [form, setForm] = useState(EMPTY);
  const change = (changes: Partial<Form>) => setForm({ ...form, ...changes });

  const balance = moneyInputToNumber(form.balance);
  const remainingMonths = Math.round(parseDecimalOrZero(form.remaining));
  const lumpSum = moneyInputToNumber(form.lump);
  const result = computeEarlyPayoff({
    balance,
    remainingMonths,
    annualRate: parsePercentOrZero(form.rate),
    method: form.method,
    lumpSum,
    strategy: form.strategy,
    feePct: parsePercentOrZero(form.fee),
    feeBase: form.feeBase,
    opportunityRate: form.comparing ? parsePercentOrZero(form.expected) : 0,
    decimals,
  });

  const fill = (debt: LoanPrefill) =>
    change({
      balance: moneyInputFromNumber(debt.balance, decimals),
      method: debt.method ?? EMPTY.method,
      remaining: debt.remainingMonths === null ? EMPTY.remaining : String(debt.remainingMonths),
      rate: debt.annualRate === null ? EMPTY.rate : typedNumber(debt.annualRate, 3, locale),
    });

  return (
    <ToolPage
      inputs={
        <>
          <KnowledgeLink
            title={t('tools.earlyPayoff.knowledgeTitle')}
            sub={t('tools.earlyPayoff.knowledgeSub')}
            href="/tools/early-payoff-guide"
          />
          <ToolSection
            label={t('tools.earlyPayoff.secDebtLabel')}
            title={t('tools.earlyPayoff.secDebtTitle')}
          >
            <DebtPrefillButton onPick={fill} />
            <AmountField
              label={t('tools.earlyPayoff.balance')}
              hint={t('tools.earlyPayoff.balanceHint')}
              value={form.balance}
              onChange={(typed) => change({ balance: typed })}
            />
            <FieldRow>
              <Field label={t('tools.earlyPayoff.remaining')}>
                <UnitInput
                  value={form.remaining}
                  onChange={(remaining) => change({ remaining })}
                  placeholder="60"
                  maxLength={3}
                  unit={t('tools.earlyPayoff.monthsUnit')}
                />
              </Field>
              <Field label={t('tools.earlyPayoff.rate')}>
                <PctInput value={form.rate} onChange={(rate) => change({ rate })} placeholder="12" />
              </Field>
            </FieldRow>
            <SelectField
              label={t('tools.earlyPayoff.method')}
              value={form.method}
              options={LOAN_METHODS.map((method) => ({
                value: method,
                title: t(`tools.earlyPayoff.method${method}`),
                sub: t(`tools.earlyPayoff.method${method}Sub`),
              }))}
              onChange={(method) => change({ method })}
            />
          </ToolSection>
          <ToolSection label={t('tools.earlyPayoff.secPayLabel')} title={t('tools.earlyPayoff.secPayTitle')}>
            <AmountField
              label={t('tools.earlyPayoff.lump')}
              value={form.lump}
              onChange={(lump) => change({ lump })}
            />
            <SelectField
              label={t('tools.earlyPayoff.strategy')}
              value={form.strategy}
              options={(['keepTerm', 'keepPayment'] as const).map((strategy) => ({
                value: strategy,
                title: t(`tools.earlyPayoff.${strategy}`),
                sub: t(`tools.earlyPayoff.${strategy}Sub`),
              }))}
              onChange={(strategy) => change({ strategy })}
            />
            <Field label={t('tools.earlyPayoff.fee')}>
              <PctInput value={form.fee} onChange={(fee) => change({ fee })} placeholder="2" />
            </Field>
            <SelectField
              label={t('tools.earlyPayoff.feeBase')}
              value={form.feeBase}
              options={[
                {
                  value: 'prepaid',
                  title: t('tools.earlyPayoff.feeOnPrepaid'),
                  sub: t('tools.earlyPayoff.feeOnPrepaidSub'),
                },
                {
                  value: 'balance',
                  title: t('tools.earlyPayoff.feeOnBalance'),
                  sub: t('tools.earlyPayoff.feeOnBalanceSub'),
                },
              ]}
              onChange={(feeBase) => change({ feeBase })}
            />
          </ToolSection>
        </>
      }
      results={
        <>
          {balance > 0 && remainingMonths > 0 && lumpSum > 0 ? (
            <>
              <Saving result={result} strategy={form.strategy} />
              {result.assumesRecalculation && (
                <NoticeBox tone="warning" text={t('tools.earlyPayoff.flatWarning')} />
              )}
              <Disclosure
                title={t('tools.earlyPayoff.oppTitle')}
                icon="question"
                open={form.comparing}
                onToggle={() => change({ comparing: !form.comparing })}
              >
                <Field label={t('tools.earlyPayoff.oppRate')} hint={t('tools.earlyPayoff.oppHint')}>
                  <PctInput
                    value={form.expected}
                    onChange={(expected) => change({ expected })}
                    placeholder="6"
                  />
                </Field>
                <Comparison result={result} />
              </Disclosure>
            </>
          ) : (
            <ToolResultPlaceholder text={t('tools.earlyPayoff.fillHint')} />
          )}
          <ToolDisclaimer assumptions={t('tools.earlyPayoff.assumptions')} />
        </>
      }
    />
  );
}

const verdicts = {
  worth: 'tools.earlyPayoff.verdictWorth',
  notWorth: 'tools.earlyPayoff.verdictNotWorth',
  tie: 'tools.earlyPayoff.verdictTie',
} as const;

function Saving({ result, strategy }: { result: EarlyPayoff; strategy: EarlyPayoffStrategy }) {
  const t = useText();
  const { money } = useApp();
  const { baseline, after, netSaving, verdict } = result;
  // Next to nothing lost is shown as nothing, which has no minus.
  const gained = roundTo(netSaving, useMoneyDecimals()) >= 0;
  const change: HeroStat =
    strategy === 'keepPayment'
      ? {
          key: 'sooner',
          label: t('tools.earlyPayoff.monthsSaved'),
          value: t('tools.earlyPayoff.monthsValue', { n: result.monthsSaved }),
        }
      : { key: 'lighter', label: t('tools.earlyPayoff.paymentDrop'), value: money(result.paymentDrop) };
  return (
    <ToolResultHero
      eyebrow={t(result.paysOffCompletely ? 'tools.earlyPayoff.verdictPaidOff' : verdicts[verdict])}
      value={`${gained ? '+' : '−'}${money(Math.abs(netSaving))}`}
      valueTone={verdict === 'worth' ? 'good' : 'bad'}
      valueTrend={gained ? 'up' : 'down'}
      sub={t('tools.earlyPayoff.netSavingLabel')}
      stats={[
        { key: 'saved', label: t('tools.earlyPayoff.interestSaved'), value: money(result.interestSaved) },
        { key: 'fee', label: t('tools.earlyPayoff.feePaid'), value: money(result.fee) },
        {
          key: 'before',
          label: t('tools.earlyPayoff.interestBefore'),
          value: money(baseline.totalInterest),
        },
        { key: 'after', label: t('tools.earlyPayoff.interestAfter'), value: money(after.totalInterest) },
        change,
        { key: 'payment', label: t('tools.earlyPayoff.paymentAfter'), value: money(after.firstPayment) },
      ]}
    />
  );
}

const choices = {
  payoff: 'tools.earlyPayoff.oppPayoff',
  invest: 'tools.earlyPayoff.oppInvest',
  tie: 'tools.earlyPayoff.oppTie',
} as const;

/** Paying early beside investing the same money, when the loan would have ended. */
function Comparison({ result }: { result: EarlyPayoff }) {
  const t = useText();
  const { money } = useApp();
  const { payoffFutureValue, investFutureValue, betterChoice } = result;
  if (payoffFutureValue === null || investFutureValue === null || betterChoice === null) return null;
  return (
    <InfoBox style={{ gap: 12 }}>
      <InfoRows
        rows={[
          { label: t('tools.earlyPayoff.oppSidePayoff'), value: money(payoffFutureValue), figure: true },
          { label: t('tools.earlyPayoff.oppSideInvest'), value: money(investFutureValue), figure: true },
        ]}
      />
      <Text style={text.title}>{t(choices[betterChoice])}</Text>
      <Text style={text.fine}>{t('tools.earlyPayoff.oppRisk')}</Text>
    </InfoBox>
  );
}
