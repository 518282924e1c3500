import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { moneyInputToNumber } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { DebtPrefillButton } from '@/tools/debt-prefill-button';
import { EMPTY_LOAN, fillLoan, type LoanForm, readLoan } from '@/tools/loan-form';
import {
  buildLoanSchedule,
  DTI_SAFE,
  LOAN_METHODS,
  type LoanSchedule,
  type LoanTerms,
  maxLoanForPayment,
} from '@/tools/loan-schedule';
import { NoticeBox } from '@/tools/notice-box';
import { RateRows } from '@/tools/rate-rows';
import { ScheduleSection } from '@/tools/schedule-section';
import { AmountField, UnitInput } from '@/tools/tool-inputs';
import { ToolDisclaimer, ToolPage, ToolResultPlaceholder, ToolSection } from '@/tools/tool-page';
import { Disclosure } from '@/ui/disclosure';
import { Field } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { ToolResultHero } from '@/ui/hero';
import { InfoBox } from '@/ui/info-box';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { SelectField } from '@/ui/select-field';
import { colors, font, fontFamily, text } from '@/ui/theme';

/** A flat rate that comes to so much more than it says is worth a warning. */
const TRAP_FROM = 1.2;

export default function LoanTool() {
  const t = useText();
  const { locale } = useNumberFormat();
  const decimals = useMoneyDecimals();
  const [form, setForm] = useState(EMPTY_LOAN);
  /** Grows with every change after which the schedule begins at its first page again. */
  const [turn, setTurn] = useState(0);
  const change = (changes: Partial<LoanForm>) => setForm({ ...form, ...changes });
  const begin = (next: LoanForm) => {
    setForm(next);
    setTurn(turn + 1);
  };

  const { principal, terms, quotedRate, filledIn, swallowing } = readLoan(form);
  // Its interest stays on what was first borrowed, so what is left of it would come out too cheap.
  const wantsOriginal = form.method === 'FlatRate' && !filledIn;
  const schedule = buildLoanSchedule({ ...terms, principal, decimals });

  return (
    <ToolPage
      inputs={
        <>
          <KnowledgeLink
            title={t('tools.loan.knowledgeTitle')}
            sub={t('tools.loan.knowledgeSub')}
            href="/tools/loan-guide"
          />
          <ToolSection label={t('tools.loan.secLoanLabel')} title={t('tools.loan.secLoanTitle')}>
            <DebtPrefillButton onPick={(debt) => begin(fillLoan(form, debt, { decimals, locale }))} />
            <AmountField
              label={t('tools.loan.amount')}
              hint={t(wantsOriginal ? 'tools.loan.amountHintFlat' : 'tools.loan.amountHint')}
              value={form.amount}
              onChange={(amount) => change({ amount })}
            />
            <Field label={t(wantsOriginal ? 'tools.rentVsBuy.loanYears' : 'tools.loan.term')}>
              <UnitInput
                value={form.term}
                onChange={(term) => change({ term })}
                placeholder="20"
                unit={t('tools.loan.years', { n: terms.termMonths })}
                decimal
              />
            </Field>
            <SelectField
              label={t('tools.loan.method')}
              value={form.method}
              options={LOAN_METHODS.map((method) => ({
                value: method,
                title: t(`tools.loan.m.${method}.title`),
                sub: t(`tools.loan.m.${method}.sub`),
              }))}
              onChange={(method) => begin({ ...form, method })}
            />
          </ToolSection>
          <ToolSection label={t('tools.loan.secRateLabel')} title={t('tools.loan.secRateTitle')}>
            <RateRows rows={form.rates} swallowing={swallowing} onChange={(rates) => change({ rates })} />
          </ToolSection>
          <Grace form={form} schedule={schedule} onChange={(changes) => begin({ ...form, ...changes })} />
        </>
      }
      results={
        <>
          {schedule.periods.length > 0 ? (
            <>
              <Payments schedule={schedule} />
              <RealRate
                schedule={schedule}
                quotedRate={quotedRate}
                trap={
                  form.method === 'FlatRate' &&
                  schedule.effectiveRate > TRAP_FROM * (terms.phases[0]?.annualRate ?? 0)
                }
              />
              <ScheduleSection key={turn} periods={schedule.periods} />
            </>
          ) : (
            <ToolResultPlaceholder text={t('tools.loan.needInput')} />
          )}
          <Affordable terms={terms} />
          <ToolDisclaimer assumptions={t('tools.loan.assumptions')} />
        </>
      }
    />
  );
}

type GraceProps = {
  form: LoanForm;
  schedule: LoanSchedule;
  onChange: (changes: Partial<LoanForm>) => void;
};

function Grace({ form, schedule, onChange }: GraceProps) {
  const t = useText();
  const { money } = useApp();
  const [open, setOpen] = useState(false);
  const { capitalisedInterest, owedAfterGrace } = schedule;
  return (
    <Disclosure
      title={t('tools.loan.graceTitle')}
      icon="question"
      open={open}
      onToggle={() => setOpen(!open)}
    >
      <Field label={t('tools.loan.gracePrincipal')} hint={t('tools.loan.gracePrincipalHint')}>
        <UnitInput
          value={form.gracePrincipal}
          onChange={(gracePrincipal) => onChange({ gracePrincipal })}
          placeholder="0"
          maxLength={3}
          unit={t('tools.loan.graceUnit')}
        />
      </Field>
      <Field label={t('tools.loan.graceInterest')} hint={t('tools.loan.graceInterestHint')}>
        <UnitInput
          value={form.graceInterest}
          onChange={(graceInterest) => onChange({ graceInterest })}
          placeholder="0"
          maxLength={3}
          unit={t('tools.loan.graceUnit')}
        />
      </Field>
      {capitalisedInterest > 0 && (
        <NoticeBox
          tone="danger"
          text={t('tools.loan.graceWarn', {
            amount: money(capitalisedInterest),
            total: money(owedAfterGrace),
          })}
        />
      )}
    </Disclosure>
  );
}

function Payments({ schedule }: { schedule: LoanSchedule }) {
  const t = useText();
  const { money } = useApp();
  return (
    <ToolResultHero
      eyebrow={t('tools.loan.kpiFirst')}
      value={money(schedule.firstPayment)}
      stats={[
        { key: 'max', label: t('tools.loan.kpiMax'), value: money(schedule.maxPayment) },
        { key: 'interest', label: t('tools.loan.kpiInterest'), value: money(schedule.totalInterest) },
        { key: 'total', label: t('tools.loan.kpiTotal'), value: money(schedule.totalPaid) },
      ]}
    />
  );
}

type RealRateProps = { schedule: LoanSchedule; quotedRate: number; trap: boolean };

function RealRate({ schedule, quotedRate, trap }: RealRateProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const real = num(schedule.effectiveRate);
  return (
    <NoticeBox
      tone={trap ? 'warning' : 'mint'}
      title={t('tools.loan.effective', { rate: real })}
      text={
        trap ? t('tools.loan.flatTrap', { quoted: num(quotedRate), real }) : t('tools.loan.effectiveNote')
      }
    />
  );
}

/** How much one could borrow on these terms. */
function Affordable({ terms }: { terms: LoanTerms }) {
  const t = useText();
  const { money } = useApp();
  const [open, setOpen] = useState(false);
  const [income, setIncome] = useState('');
  const most = maxLoanForPayment((moneyInputToNumber(income) * DTI_SAFE) / 100, terms);
  return (
    <Disclosure title={t('tools.loan.affordTitle')} icon="book" open={open} onToggle={() => setOpen(!open)}>
      <AmountField label={t('tools.loan.income')} value={income} onChange={setIncome} />
      {most > 0 && (
        <InfoBox tone="mint">
          <FitText style={styles.most}>{money(most)}</FitText>
          <Text style={text.fine}>{t('tools.loan.affordMsg', { safe: DTI_SAFE })}</Text>
        </InfoBox>
      )}
    </Disclosure>
  );
}

const styles = StyleSheet.create({
  most: { fontSize: font.h2, fontFamily: fontFamily.bold, color: colors.forest },
});
