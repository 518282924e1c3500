import { useState } from 'react';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { moneyInputToNumber, parsePercentOrZero } from '@/core/typed-numbers';
import { useText } from '@/i18n/text';
import { compareRentVsBuy, type RentVsBuyResult } from '@/tools/rent-vs-buy';
import { AmountField, PctInput, YearsField } from '@/tools/tool-inputs';
import { ToolDisclaimer, ToolPage, ToolResultPlaceholder, ToolSection } from '@/tools/tool-page';
import { cellStyles, ToolTable } from '@/tools/tool-table';
import { yearsFrom } from '@/tools/years';
import { FieldRow } from '@/ui/choice';
import { Disclosure } from '@/ui/disclosure';
import { Field } from '@/ui/field';
import { ToolResultHero } from '@/ui/hero';
import { Icon } from '@/ui/icon';
import { KnowledgeLink } from '@/ui/knowledge-link';
import { onForest } from '@/ui/theme';

/** As typed; an empty percentage counts as 0. */
const EMPTY = {
  price: '',
  down: '',
  rate: '10',
  loanYears: '20',
  rent: '',
  rentGrowth: '5',
  horizon: '10',
  appreciation: '6',
  invest: '7',
  buyCost: '2',
  sellCost: '2',
  ownCost: '1',
};
type Form = typeof EMPTY;

export default function RentVsBuyTool() {
  const t = useText();
  const { pctUpTo } = useNumberFormat();
  const [form, setForm] = useState(EMPTY);
  const [assuming, setAssuming] = useState(false);
  const change = (changes: Partial<Form>) => setForm({ ...form, ...changes });

  const housePrice = moneyInputToNumber(form.price);
  const monthlyRent = moneyInputToNumber(form.rent);
  const loanYears = yearsFrom(form.loanYears, 20, 50);
  const horizonYears = yearsFrom(form.horizon, 10, 50);
  const appreciationPct = parsePercentOrZero(form.appreciation);
  const investRatePct = parsePercentOrZero(form.invest);
  const result = compareRentVsBuy({
    decimals: useMoneyDecimals(),
    housePrice,
    downPayment: Math.min(moneyInputToNumber(form.down), housePrice),
    mortgageRate: parsePercentOrZero(form.rate),
    loanYears,
    buyCostPct: parsePercentOrZero(form.buyCost),
    sellCostPct: parsePercentOrZero(form.sellCost),
    ownCostPct: parsePercentOrZero(form.ownCost),
    appreciationPct,
    monthlyRent,
    rentGrowthPct: parsePercentOrZero(form.rentGrowth),
    investRatePct,
    horizonYears,
  });

  const percentage = (field: Exclude<keyof Form, 'price' | 'down' | 'rent' | 'loanYears' | 'horizon'>) => (
    <PctInput
      value={form[field]}
      onChange={(typed) => change({ [field]: typed })}
      placeholder={EMPTY[field]}
    />
  );

  return (
    <ToolPage
      inputs={
        <>
          <KnowledgeLink
            title={t('tools.rentVsBuy.knowledgeTitle')}
            sub={t('tools.rentVsBuy.knowledgeSub')}
            href="/tools/rent-vs-buy-guide"
          />
          <ToolSection label={t('tools.rentVsBuy.secBuyLabel')} title={t('tools.rentVsBuy.secBuyTitle')}>
            <AmountField
              label={t('tools.rentVsBuy.price')}
              value={form.price}
              onChange={(price) => change({ price })}
            />
            <AmountField
              label={t('tools.rentVsBuy.down')}
              value={form.down}
              onChange={(down) => change({ down })}
            />
            <FieldRow>
              <Field label={t('tools.rentVsBuy.rate')}>{percentage('rate')}</Field>
              <YearsField
                label={t('tools.rentVsBuy.loanYears')}
                value={form.loanYears}
                years={loanYears}
                onChange={(loanYears) => change({ loanYears })}
                placeholder="20"
              />
            </FieldRow>
          </ToolSection>
          <ToolSection label={t('tools.rentVsBuy.secRentLabel')} title={t('tools.rentVsBuy.secRentTitle')}>
            <AmountField
              label={t('tools.rentVsBuy.rent')}
              value={form.rent}
              onChange={(rent) => change({ rent })}
            />
            <FieldRow>
              <Field label={t('tools.rentVsBuy.rentGrowth')}>{percentage('rentGrowth')}</Field>
              <YearsField
                label={t('tools.rentVsBuy.horizon')}
                value={form.horizon}
                years={horizonYears}
                onChange={(horizon) => change({ horizon })}
                placeholder="10"
              />
            </FieldRow>
          </ToolSection>
          <Disclosure
            title={t('tools.rentVsBuy.assumeTitle')}
            open={assuming}
            onToggle={() => setAssuming(!assuming)}
          >
            <Field label={t('tools.rentVsBuy.appreciation')} hint={t('tools.rentVsBuy.appreciationHint')}>
              {percentage('appreciation')}
            </Field>
            <Field label={t('tools.rentVsBuy.invest')} hint={t('tools.rentVsBuy.investHint')}>
              {percentage('invest')}
            </Field>
            <FieldRow>
              <Field label={t('tools.rentVsBuy.buyCost')}>{percentage('buyCost')}</Field>
              <Field label={t('tools.rentVsBuy.sellCost')}>{percentage('sellCost')}</Field>
            </FieldRow>
            <Field label={t('tools.rentVsBuy.ownCost')} hint={t('tools.rentVsBuy.ownCostHint')}>
              {percentage('ownCost')}
            </Field>
          </Disclosure>
        </>
      }
      results={
        <>
          {housePrice > 0 && monthlyRent > 0 ? (
            <Outcome
              result={result}
              years={horizonYears}
              basis={t('tools.rentVsBuy.basis', {
                growth: pctUpTo(appreciationPct, 2),
                invest: pctUpTo(investRatePct, 2),
              })}
            />
          ) : (
            <ToolResultPlaceholder text={t('tools.rentVsBuy.fillHint')} />
          )}
          <ToolDisclaimer assumptions={t('tools.rentVsBuy.assumptions')} />
        </>
      }
    />
  );
}

const verdicts = {
  buy: 'tools.rentVsBuy.verdictBuy',
  rent: 'tools.rentVsBuy.verdictRent',
  tie: 'tools.rentVsBuy.verdictTie',
} as const;

type OutcomeProps = {
  result: RentVsBuyResult;
  years: number;
  /** What was assumed that decides most, and stands in a closed panel. */
  basis: string;
};

function Outcome({ result, years, basis }: OutcomeProps) {
  const t = useText();
  const { money } = useApp();
  const { verdict, breakEvenYear } = result;
  return (
    <>
      <ToolResultHero
        icon={<Icon name={verdict === 'buy' ? 'House' : 'Key'} size={28} color={onForest.text} />}
        eyebrow={t(verdicts[verdict], { years })}
        value={money(Math.abs(result.difference))}
        sub={t('tools.rentVsBuy.differenceLabel', { years })}
        note={[
          breakEvenYear === null
            ? t('tools.rentVsBuy.noBreakEven', { years })
            : t('tools.rentVsBuy.breakEven', { n: breakEvenYear }),
          basis,
        ].join('\n')}
        stats={[
          { key: 'buy', label: t('tools.rentVsBuy.netIfBuy'), value: money(result.buyNetWorth) },
          { key: 'rent', label: t('tools.rentVsBuy.netIfRent'), value: money(result.rentNetWorth) },
          { key: 'upfront', label: t('tools.rentVsBuy.upfront'), value: money(result.upfrontCash) },
          {
            key: 'payment',
            label: t('tools.rentVsBuy.monthlyPayment'),
            value: money(result.monthlyPayment),
          },
          {
            key: 'rents',
            label: t('tools.rentVsBuy.totalRent', { years }),
            value: money(result.totalRentPaid),
          },
          {
            key: 'interest',
            label: t('tools.rentVsBuy.totalInterest', { years }),
            value: money(result.totalInterestPaid),
          },
        ]}
      />
      <ToolSection label={t('tools.rentVsBuy.secResultLabel')} title={t('tools.rentVsBuy.secResultTitle')}>
        <ToolTable
          columns={[
            { title: t('tools.rentVsBuy.colYear'), text: ({ year }) => String(year) },
            {
              title: t('tools.rentVsBuy.colBuy'),
              text: ({ buyNetWorth }) => money(buyNetWorth),
              style: ({ buyNetWorth, rentNetWorth }) =>
                buyNetWorth >= rentNetWorth ? cellStyles.strong : undefined,
            },
            {
              title: t('tools.rentVsBuy.colRent'),
              text: ({ rentNetWorth }) => money(rentNetWorth),
              style: ({ buyNetWorth, rentNetWorth }) =>
                buyNetWorth < rentNetWorth ? cellStyles.strong : undefined,
            },
          ]}
          rows={result.years}
        />
      </ToolSection>
    </>
  );
}
