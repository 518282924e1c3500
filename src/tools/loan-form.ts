import { formatRateInput, roundTo } from '@/core/number-format';
import type { NumberLocale } from '@/core/language';
import {
  moneyInputFromNumber,
  moneyInputToNumber,
  parseDecimalOrZero,
  parsePercentOrZero,
} from '@/core/typed-numbers';
import type { LoanPrefill } from '@/debts/loan-prefill';

import { type LoanMethod, type LoanTerms, swallowingPhaseIndex } from './loan-schedule';

/** A time with one rate, as typed. */
export type RateRow = { id: number; months: string; rate: string };

/** The loan calculator's inputs, as typed. */
export type LoanForm = {
  amount: string;
  /** In years. */
  term: string;
  method: LoanMethod;
  /** The last one runs to the end of the term. */
  rates: readonly RateRow[];
  gracePrincipal: string;
  graceInterest: string;
  /** A contract's flat rate, for which a higher one on today's balance was filled in. */
  quoted: { rate: string; contract: number } | null;
};

export const EMPTY_LOAN: LoanForm = {
  amount: '',
  term: '20',
  method: 'EqualPrincipal',
  rates: [{ id: 1, months: '', rate: '10' }],
  gracePrincipal: '',
  graceInterest: '',
  quoted: null,
};

type ReadLoan = {
  principal: number;
  terms: LoanTerms;
  /** What the contract says the interest is, in percent a year. */
  quotedRate: number;
  /** Whether a flat contract's rate still is the one on today's balance that was filled in. */
  filledIn: boolean;
  /** The row after which all others count for nothing, or −1. */
  swallowing: number;
};

export function readLoan(form: LoanForm): ReadLoan {
  const { rates, quoted } = form;
  const phases = rates.map(({ months, rate }, place) => ({
    months: place < rates.length - 1 ? Math.round(parseDecimalOrZero(months)) || null : null,
    annualRate: parsePercentOrZero(rate),
  }));
  const filledIn = quoted !== null && quoted.rate === rates[0]?.rate;
  return {
    principal: moneyInputToNumber(form.amount),
    terms: {
      termMonths: Math.round(parseDecimalOrZero(form.term) * 12),
      method: form.method,
      phases,
      gracePrincipalMonths: Math.round(parseDecimalOrZero(form.gracePrincipal)),
      graceInterestMonths: Math.round(parseDecimalOrZero(form.graceInterest)),
    },
    quotedRate: filledIn ? quoted.contract : (phases[0]?.annualRate ?? 0),
    filledIn,
    swallowing: swallowingPhaseIndex(phases),
  };
}

export function withRate(rates: readonly RateRow[]): RateRow[] {
  return [...rates, { id: Math.max(...rates.map(({ id }) => id)) + 1, months: '', rate: '' }];
}

/** How the amounts and rates of a form are written. */
type Writing = { decimals: number; locale: NumberLocale };

/** Without grouping, which an input for rates would take for a decimal point. */
export const typedNumber = (value: number, most: number, locale: NumberLocale) =>
  formatRateInput(roundTo(value, most), locale) || '0';

/** The form with all that is known of a debt. What is not begins anew: it may stem from the debt chosen before. */
export function fillLoan(form: LoanForm, debt: LoanPrefill, { decimals, locale }: Writing): LoanForm {
  const { balance, remainingMonths, annualRate, quotedRate, flat } = debt;
  const rate = annualRate === null ? null : typedNumber(annualRate, 3, locale);
  return {
    ...form,
    amount: moneyInputFromNumber(balance, decimals),
    term: remainingMonths === null ? EMPTY_LOAN.term : typedNumber(remainingMonths / 12, 2, locale),
    method: debt.method ?? EMPTY_LOAN.method,
    rates: rate === null ? EMPTY_LOAN.rates : [{ id: 1, months: '', rate }],
    quoted: flat && rate !== null && quotedRate !== null ? { rate, contract: quotedRate } : null,
  };
}
