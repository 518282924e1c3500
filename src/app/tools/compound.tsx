import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { moneyInputToNumber, parsePercentOrZero } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { type Compounding, type CompoundResult, computeCompound } from '@/tools/compound-interest';
import { AmountField, PctInput, YearsField } from '@/tools/tool-inputs';
import { ToolDisclaimer, ToolPage, ToolResultPlaceholder, ToolSection } from '@/tools/tool-page';
import { cellStyles, ToolTable } from '@/tools/tool-table';
import { yearsFrom } from '@/tools/years';
import { Chip } from '@/ui/badge';
import { FieldRow } from '@/ui/choice';
import { Disclosure } from '@/ui/disclosure';
import { Field } from '@/ui/field';
import { ToolResultHero } from '@/ui/hero';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { SelectField } from '@/ui/select-field';
import { colors, font, fontFamily, onForest, radius, spacing, text } from '@/ui/theme';

type Form = {
  principal: string;
  monthly: string;
  years: string;
  rate: string;
  compounding: Compounding;
  inflation: string;
  timing: 'start' | 'end';
};

const EMPTY: Form = {
  principal: '',
  monthly: '',
  years: '10',
  rate: '8',
  compounding: 'yearly',
  inflation: '4',
  timing: 'end',
};

const FREQUENCIES = [
  { value: 'monthly', title: 'tools.compound.freqMonthly' },
  { value: 'quarterly', title: 'tools.compound.freqQuarterly' },
  { value: 'semiannual', title: 'tools.compound.freqSemiannual' },
  { value: 'yearly', title: 'tools.compound.freqYearly' },
] as const;

export default function CompoundTool() {
  const t = useText();
  const { num, pct } = useNumberFormat();
  const [form, setForm] = useState(EMPTY);
  const [assuming, setAssuming] = useState(false);
  const change = (changes: Partial<Form>) => setForm({ ...form, ...changes });

  const years = yearsFrom(form.years, 10, 100);
  const annualRatePct = parsePercentOrZero(form.rate);
  const input = {
    principal: moneyInputToNumber(form.principal),
    monthlyContribution: moneyInputToNumber(form.monthly),
    annualRatePct,
    years,
    compounding: form.compounding,
    timing: form.timing,
    inflationPct: parsePercentOrZero(form.inflation),
  };
  const result = computeCompound(input);
  const onceAYear = computeCompound({ ...input, compounding: 'yearly' });

  return (
    <ToolPage
      inputs={
        <>
          <KnowledgeLink
            title={t('tools.compound.knowledgeTitle')}
            sub={t('tools.compound.knowledgeSub')}
            href="/tools/compound-guide"
          />
          <ToolSection label={t('tools.compound.secMoneyLabel')} title={t('tools.compound.secMoneyTitle')}>
            <AmountField
              label={t('tools.compound.principal')}
              value={form.principal}
              onChange={(principal) => change({ principal })}
            />
            <FieldRow>
              <AmountField
                label={t('tools.compound.monthly')}
                value={form.monthly}
                onChange={(monthly) => change({ monthly })}
              />
              <YearsField
                label={t('tools.compound.years')}
                value={form.years}
                years={years}
                onChange={(typed) => change({ years: typed })}
                placeholder="10"
              />
            </FieldRow>
          </ToolSection>
          <ToolSection label={t('tools.compound.secRateLabel')} title={t('tools.compound.secRateTitle')}>
            <FieldRow>
              <Field label={t('tools.compound.rate')}>
                <PctInput value={form.rate} onChange={(rate) => change({ rate })} placeholder="8" />
              </Field>
              <SelectField
                label={t('tools.compound.freqShort')}
                sheetTitle={t('tools.compound.freq')}
                value={form.compounding}
                options={FREQUENCIES.map(({ value, title }) => ({ value, title: t(title) }))}
                onChange={(compounding) => change({ compounding })}
              />
            </FieldRow>
            <Text style={text.fine}>{t('tools.compound.freqHint')}</Text>
            <InfoBox tone="mint">
              <Text style={styles.label}>{t('tools.compound.effectiveLabel')}</Text>
              <Text style={styles.rate}>{pct(result.effectiveAnnualRatePct, 2)}</Text>
              <Text style={text.fine}>
                {form.compounding === 'yearly'
                  ? t('tools.compound.effectiveSameHint')
                  : t('tools.compound.effectiveHint', { nominal: num(annualRatePct, 2) })}
              </Text>
            </InfoBox>
          </ToolSection>
          <Disclosure
            title={t('tools.compound.assumeTitle')}
            open={assuming}
            onToggle={() => setAssuming(!assuming)}
          >
            <Field label={t('tools.compound.inflation')} hint={t('tools.compound.inflationHint')}>
              <PctInput
                value={form.inflation}
                onChange={(inflation) => change({ inflation })}
                placeholder="4"
              />
            </Field>
            <Field label={t('tools.compound.timing')} hint={t('tools.compound.timingHint')}>
              <View style={styles.chips}>
                <Chip
                  label={t('tools.compound.timingEnd')}
                  active={form.timing === 'end'}
                  onPress={() => change({ timing: 'end' })}
                />
                <Chip
                  label={t('tools.compound.timingStart')}
                  active={form.timing === 'start'}
                  onPress={() => change({ timing: 'start' })}
                />
              </View>
            </Field>
          </Disclosure>
        </>
      }
      results={
        <>
          {input.principal > 0 || input.monthlyContribution > 0 ? (
            <Growth
              result={result}
              years={years}
              frequencyGain={Math.round(result.finalBalance - onceAYear.finalBalance)}
            />
          ) : (
            <ToolResultPlaceholder text={t('tools.compound.empty')} />
          )}
          <ToolDisclaimer assumptions={t('tools.compound.assumptions')} />
        </>
      }
    />
  );
}

type GrowthProps = {
  result: CompoundResult;
  years: number;
  /** What the interest that is added more often than yearly is worth. */
  frequencyGain: number;
};

function Growth({ result, years, frequencyGain }: GrowthProps) {
  const t = useText();
  const { money } = useApp();
  const { num } = useNumberFormat();
  // Beyond all numbers interest is everything.
  const share = Number.isFinite(result.finalBalance) ? result.interestShareOfFinalPct : 100;
  return (
    <>
      <ToolResultHero
        icon={<Icon name="TrendUp" size={28} color={onForest.text} />}
        eyebrow={t('tools.compound.afterYears', { years })}
        value={money(result.finalBalance)}
        sub={t('tools.compound.realValue', { value: money(result.realFinalBalance) })}
        stats={[
          { key: 'own', label: t('tools.compound.yourMoney'), value: money(result.totalContributed) },
          {
            key: 'interest',
            label: t('tools.compound.interestEarned'),
            value: `+${money(result.totalInterest)}`,
            tone: 'good',
          },
        ]}
      />
      <ToolSection label={t('tools.compound.secResultLabel')} title={t('tools.compound.secResultTitle')}>
        <View style={styles.bar}>
          <View style={[styles.own, { flexGrow: Math.max(0.02, 100 - share) }]} />
          <View style={[styles.interest, { flexGrow: Math.max(0.02, share) }]} />
        </View>
        <Text style={text.note}>{t('tools.compound.interestShare', { pct: num(share, 0) })}</Text>
        {result.doublingYears !== null && (
          <Text style={text.note}>{t('tools.compound.doubling', { years: num(result.doublingYears) })}</Text>
        )}
        {frequencyGain > 0 && (
          <Text style={text.note}>{t('tools.compound.freqGain', { amount: money(frequencyGain) })}</Text>
        )}
      </ToolSection>
      <ToolSection label={t('tools.compound.secTableLabel')} title={t('tools.compound.secTableTitle')}>
        <ToolTable
          columns={[
            { title: t('tools.compound.colYear'), text: ({ year }) => String(year) },
            { title: t('tools.compound.colContributed'), text: ({ contributed }) => money(contributed) },
            {
              title: t('tools.compound.colInterest'),
              text: ({ interest }) => money(interest),
              style: cellStyles.gain,
            },
            {
              title: t('tools.compound.colBalance'),
              text: ({ balance }) => money(balance),
              style: cellStyles.strong,
            },
          ]}
          rows={result.yearly}
        />
      </ToolSection>
    </>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: font.tiny, fontFamily: fontFamily.semibold, color: colors.slate },
  rate: { fontSize: font.h2, fontFamily: fontFamily.bold, color: colors.forest },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  bar: { flexDirection: 'row', gap: 2, height: 10 },
  own: { flexBasis: 0, borderRadius: radius.pill, backgroundColor: colors.slate },
  interest: { flexBasis: 0, borderRadius: radius.pill, backgroundColor: colors.positive },
});
