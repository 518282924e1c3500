import { debt } from '@/core/jest-rows';

import { buildDebtReport } from './debt-report';

test('a home loan and a card', () => {
  const report = buildDebtReport([
    debt('card', 10e6, {
      category: 'CreditCard',
      interest_rate: 30,
      interest_type: 'Flat',
      original_amount: 50e6,
    }),
    debt('home', 1e9, { category: 'Mortgage', interest_rate: 8 }),
    debt('closed', 5, { status: 'Closed' }),
    debt('paid', 0),
  ]);
  // 80 million and 3 million a year.
  expect(report.lines.map(({ id, monthlyInterest }) => [id, Math.round(monthlyInterest * 12)])).toEqual([
    ['home', 80e6],
    ['card', 3e6],
  ]);
  expect(report).toMatchObject({ totalDebt: 1.01e9, costliest: { id: 'home' }, securedGuessCount: 2 });
  const small = { pct: 1, count: 1, total: 10e6, avgRate: expect.closeTo(30, 9) };
  const large = { pct: 99, count: 1, total: 1e9, avgRate: expect.closeTo(8, 9) };
  expect([report.good, report.bad, report.secured, report.unsecured]).toMatchObject([
    large,
    small,
    large,
    small,
  ]);
});

test('flat loans cost more than they quote; debts without a rate weigh on no average', () => {
  const flat = debt('flat', 60, { original_amount: 120, interest_rate: 10, interest_type: 'Flat' });
  const { bad } = buildDebtReport([flat, debt('friend', 40)]);
  expect(bad).toMatchObject({ total: 100, count: 2, monthlyInterest: 1, avgRate: 20 });
  // Half and half at 20 and 5 percent.
  const mixed = buildDebtReport([flat, debt('other', 60, { interest_rate: 5 })]);
  expect(mixed.bad.avgRate).toBeCloseTo(12.5, 9);
  expect(buildDebtReport([{ ...flat, original_amount: null }]).bad.avgRate).toBeCloseTo(10, 9);
  expect(buildDebtReport([debt('free', 5, { interest_rate: 0 })]).bad.avgRate).toBe(0);
});

test('a single loan has its own rate on average, to the last digit', () => {
  const rate = 6.35;
  const averages = [116_197_530_865, 117_794.08, 17_083_500].map(
    (balance) => buildDebtReport([debt('home', balance, { interest_rate: rate })]).bad.avgRate,
  );
  expect(averages).toEqual([rate, rate, rate]);
});

test.each([
  [30.5, 69.5, 31, 69],
  [69.5, 30.5, 69, 31],
  [50, 50, 50, 50],
  [100, 0, 100, 0],
  [0, 100, 0, 100],
  [0, 0, 0, 0],
])('good debt of %d and bad debt of %d are %d and %d percent', (good, bad, goodPct, badPct) => {
  const report = buildDebtReport([debt('good', good, { category: 'Education' }), debt('bad', bad)]);
  expect([report.good.pct, report.bad.pct]).toEqual([goodPct, badPct]);
});

test('what a debt says of its collateral holds over its type', () => {
  const report = buildDebtReport([
    debt('a', 5, { category: 'Mortgage', is_secured: false }),
    debt('b', 9, { is_secured: true }),
    debt('c', 7),
  ]);
  expect(report.lines.map(({ id, secured }) => [id, secured])).toEqual([
    ['b', true],
    ['c', false],
    ['a', false],
  ]);
  expect(report).toMatchObject({ securedGuessCount: 1, costliest: null, bad: { avgRate: null } });
});
