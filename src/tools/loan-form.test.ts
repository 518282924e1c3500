/*
 * Checks the way from a debt to the typed loan form and back to numbers: rounding must not change
 * the loan, and nothing of an earlier debt may linger.
 */
import type { LoanPrefill } from '@/debts/loan-prefill';

import { EMPTY_LOAN, fillLoan, readLoan } from './loan-form';

const writing = { decimals: 0, locale: 'vi' } as const;
const debt: LoanPrefill = {
  balance: 200_000_000,
  remainingMonths: 19,
  annualRate: 12,
  quotedRate: 12,
  method: null,
  flat: false,
};

test('a debt fills the form with numbers that the form reads back', () => {
  // 19 months are written as 1,58 years, and 1.58 × 12 = 18.96 rounds back to 19. The rate of 1200
  // shows that no grouping sign gets in.
  const dear = { ...debt, annualRate: 1200, quotedRate: 1200 };
  const form = fillLoan(EMPTY_LOAN, dear, writing);
  expect(form).toMatchObject({ amount: '200000000', term: '1,58', rates: [{ rate: '1200' }] });
  expect(readLoan(form)).toMatchObject({
    principal: 200_000_000,
    terms: { termMonths: 19, phases: [{ months: null, annualRate: 1200 }] },
  });
});

test('a flat debt is quoted at its contract’s rate until the rate is changed, and the next debt is not flat', () => {
  const flat: LoanPrefill = { ...debt, annualRate: 15, quotedRate: 10, method: 'FlatRate', flat: true };
  const form = fillLoan(EMPTY_LOAN, flat, writing);
  expect(readLoan(form)).toMatchObject({ quotedRate: 10, terms: { method: 'FlatRate' } });
  // The contract's 10 % holds only while the first row still reads as it was filled in; 14 differs
  // from 15, so the typed rate counts.
  expect(readLoan({ ...form, rates: [{ id: 1, months: '', rate: '14' }] }).quotedRate).toBe(14);
  expect(fillLoan(form, debt, writing)).toMatchObject({ method: 'EqualPrincipal', quoted: null });
});

test('what a debt does not tell begins anew, and no interest is 0', () => {
  const unknown: LoanPrefill = { ...debt, remainingMonths: null, annualRate: null, quotedRate: null };
  // Neither the 7 years nor the 9 % typed before may survive a debt that tells no term and no
  // rate.
  const held = { ...EMPTY_LOAN, term: '7', rates: [{ id: 4, months: '', rate: '9' }] };
  expect(fillLoan(held, unknown, writing)).toMatchObject({ term: '20', rates: EMPTY_LOAN.rates });
  const free = { ...debt, annualRate: 0, quotedRate: 0 };
  expect(fillLoan(held, free, writing).rates).toEqual([{ id: 1, months: '', rate: '0' }]);
});

test('only the last rate runs to the end by itself', () => {
  // An empty time in the middle takes all the remaining months, so row 1 swallows the last one.
  // The 12 typed in the last row is ignored.
  const rates = [
    { id: 1, months: '24', rate: '7,5' },
    { id: 2, months: '', rate: '9' },
    { id: 3, months: '12', rate: '11' },
  ];
  const { terms, swallowing } = readLoan({ ...EMPTY_LOAN, rates });
  expect(terms.phases).toEqual([
    { months: 24, annualRate: 7.5 },
    { months: null, annualRate: 9 },
    { months: null, annualRate: 11 },
  ]);
  expect(swallowing).toBe(1);
});
