/*
 * Checks what paying part of a loan early brings: the fee, the interest saved, the lower payment
 * or the sooner end, and whether investing the money would bring more. One base request is varied
 * per test by spreading changes over it.
 */
import { computeEarlyPayoff, type EarlyPayoffRequest } from './early-payoff';

const request: EarlyPayoffRequest = {
  balance: 500_000_000,
  remainingMonths: 60,
  annualRate: 12,
  method: 'Annuity',
  lumpSum: 100_000_000,
  strategy: 'keepTerm',
  feePct: 2,
  feeBase: 'prepaid',
};

// The expected figures come from the closed formulas for payments, balances and future values.
test('the end date stays, the payment falls', () => {
  // The fee is 2 % of the 100 million paid early. Net of it, 33,466,686 of saved interest leaves
  // 31,466,686.
  const result = computeEarlyPayoff({ ...request, opportunityRate: 6 });
  expect(result).toMatchObject({
    fee: 2_000_000,
    monthsSaved: 0,
    verdict: 'worth',
    betterChoice: 'payoff',
    assumesRecalculation: false,
    paysOffCompletely: false,
  });
  expect(result.paymentDrop).toBeCloseTo(11_122_223.84 - 8_897_779.07, 1);
  expect(result.netSaving).toBeCloseTo(31_466_686.11, 1);
  expect(result.payoffFutureValue).toBeCloseTo(151_890_842.3, 1);
  // 6 % a year compounds over the 60 months: 100 million × 1.06^5.
  expect(result.investFutureValue).toBeCloseTo(133_822_557.76, 1);
  expect(computeEarlyPayoff({ ...request, opportunityRate: 30 }).betterChoice).toBe('invest');
});

test('the payment stays, the end comes sooner', () => {
  // The 400 million left are repaid with the old payment, which takes 45 of the 60 months.
  const result = computeEarlyPayoff({ ...request, strategy: 'keepPayment' });
  expect(result).toMatchObject({ monthsSaved: 15, paymentDrop: 0, after: { months: 45 } });
  expect(result.interestSaved).toBeCloseTo(69_104_214.68, 1);
});

// More than is owed is cut to the balance, so the fee is 2 % of 500 million and not of 600. With
// nothing paid early there is no comparison, even with an opportunity rate. A loan without months
// left has no interest to save, and the fee alone remains as a loss.
test.each<[string, Partial<EarlyPayoffRequest>, object]>([
  ['a fee on the whole balance', { feeBase: 'balance' }, { fee: 10_000_000, verdict: 'worth' }],
  [
    'more than is owed',
    { lumpSum: 600_000_000 },
    { fee: 10_000_000, paysOffCompletely: true, after: { totalInterest: 0, months: 0, firstPayment: 0 } },
  ],
  ['nothing', { lumpSum: 0, opportunityRate: 6 }, { fee: 0, verdict: 'tie', betterChoice: null }],
  ['a loan without interest', { annualRate: 0, feePct: 0 }, { verdict: 'tie' }],
  ['a loan without interest, for a fee', { annualRate: 0 }, { verdict: 'notWorth' }],
  [
    'a loan that has run out',
    { remainingMonths: 0, strategy: 'keepPayment' },
    { netSaving: -2_000_000, monthsSaved: 0 },
  ],
  ['a flat-rate loan', { method: 'FlatRate' }, { assumesRecalculation: true, verdict: 'worth' }],
])('paying off %s', (_case, change, expected) => {
  expect(computeEarlyPayoff({ ...request, ...change })).toMatchObject(expected);
});
