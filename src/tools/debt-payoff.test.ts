/*
 * Checks payoff plans of a debt list against hand-worked figures: when one debt is cleared, in
 * which order several go, what one order saves over the other, and which budget is suggested. Each
 * debt comes from a small builder that leaves out interest unless told otherwise.
 */
import {
  comparePayoff,
  effectiveAnnualRate,
  type PayoffDebt,
  payoffOrder,
  simulatePayoff,
  suggestBudget,
  suggestStep,
} from './debt-payoff';

const debt = (id: string, balance: number, annualRate = 0, flatBase?: number): PayoffDebt => ({
  id,
  name: id,
  balance,
  annualRate,
  flatBase,
});

test.each([
  [debt('free', 1000), 300, { ok: true, months: 4, totalInterest: 0 }],
  [debt('free', 1000), 999.996, { ok: true, months: 1 }],
  [debt('free', 1000), 999.99, { ok: true, months: 2 }],
  [debt('long', 600_000), 1000, { ok: true, months: 600 }],
  [debt('long', 600_001), 1000, { ok: false, reason: 'tooLong' }],
  [debt('card', 1000, 12), 10, { ok: false, reason: 'budgetTooLow', monthlyInterest: 10 }],
  [debt('card', 150e6, 30), 3.75e6, { ok: false, reason: 'budgetTooLow' }],
  [debt('card', 1000, 12), 10.01, { ok: false, reason: 'tooLong' }],
  [debt('paid', 0, 12), 10, { ok: false, reason: 'noDebt' }],
  // A flat loan costs the same each month until it is gone.
  [debt('flat', 60e6, 10, 120e6), 6e6, { ok: true, months: 12, totalInterest: 12e6 }],
])('%j with %d a month', (owed, budget, plan) => {
  expect(simulatePayoff([owed], budget, 'avalanche', 2)).toMatchObject(plan);
});

test('the dearest or the smallest debt goes first', () => {
  const ids = (debts: PayoffDebt[]) => debts.map(({ id }) => id).join(' ');
  // Rates and balances tie on purpose, so that the second criterion decides: z and flat both stand
  // at 20 %, z and y both owe 50.
  const debts = [debt('x', 100, 10), debt('y', 50, 10), debt('z', 50, 20), debt('flat', 60, 10, 120)];
  expect(effectiveAnnualRate(debt('flat', 60, 10, 120))).toBe(20);
  expect(ids(payoffOrder(debts, 'avalanche'))).toBe('z flat y x');
  expect(ids(payoffOrder(debts, 'snowball'))).toBe('z y flat x');
});

test('the two orders compared', () => {
  // The card's interest is 3.75e6 a month, which leaves 8.25e6: the family debt of 30e6 is gone in
  // month 4 if it goes first.
  const debts = [debt('family', 30e6), debt('card', 150e6, 30)];
  const { avalanche, snowball, ...savings } = comparePayoff(debts, 12e6, 2);
  expect(avalanche).toMatchObject({
    months: 18,
    lines: [
      { id: 'card', clearedMonth: 16 },
      { id: 'family', clearedMonth: 18, interestPaid: 0 },
    ],
  });
  expect(snowball).toMatchObject({
    months: 19,
    lines: [
      { id: 'family', clearedMonth: 4 },
      { id: 'card', clearedMonth: 19 },
    ],
  });
  // Worked out apart from this code, in whole fractions.
  expect(savings).toEqual({ interestSaved: expect.closeTo(13_603_565.37, 1), monthsSaved: 1 });
});

test('a budget to be free in ten years', () => {
  expect(suggestBudget([debt('family', 30e6), debt('card', 150e6, 30)])).toBe(4_000_000);
  expect(suggestBudget([debt('free', 1_200_000)])).toBe(10_000);
  expect(suggestBudget([debt('paid', 0)])).toBeNull();
  // 99 would give a step of 0.5, but none is below 1.
  expect([99, 950, 1000, 12_345, 1e9, 0].map(suggestStep)).toEqual([1, 5, 50, 500, 50e6, 1]);
});
