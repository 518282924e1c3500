import { holdingDuration } from '@/core/dates';
import { asset } from '@/core/jest-rows';
import { t } from '@/i18n/text';

import { averageAnnualReturn, investedSince, isStartKnown } from './average-return';
import { holdingText } from './holding-text';

test.each([
  [50, '2022-06-01', '2024-05-31', { pct: 25, years: 2 }],
  [-10, '2023-01-01', '2024-01-01', { pct: -10, years: 1 }],
  [36.6, '2023-03-01', '2024-03-01', { pct: expect.closeTo(36.5, 9), years: 366 / 365 }],
  [0, '2023-01-01', '2024-01-01', { pct: 0, years: 1 }],
  [50, '2023-01-02', '2024-01-01', null],
  [50, '2025-01-02', '2024-01-01', null],
  [null, '2020-01-01', '2024-01-01', null],
  [50, '', '2024-01-01', null],
  [50, '2020-02-30', '2024-01-01', null],
])('%p percent gained from %s to %s', (gain, start, asOf, average) => {
  expect(averageAnnualReturn(gain, start, asOf)).toEqual(average);
});

test.each([
  ['one purchase, recorded after a closing', 300, [['2022-02-01', 300, true]], '2022-01-01'],
  [
    'as much again after a hundred days',
    200,
    [
      ['2022-01-01', 100, true],
      ['2022-04-11', 100],
    ],
    '2022-02-20',
  ],
  [
    'half of both sold, which changes nothing',
    100,
    [
      ['2022-01-01', 100, true],
      ['2022-04-11', 100],
      ['2022-05-01', -100],
    ],
    '2022-02-20',
  ],
  [
    'all sold and bought anew',
    50,
    [
      ['2022-01-01', 100, true],
      ['2022-03-01', -100],
      ['2022-04-11', 50],
    ],
    '2022-04-11',
  ],
  [
    'a cost put right without an entry',
    300,
    [
      ['2022-01-01', 0, true],
      ['2022-04-11', 100],
    ],
    '2022-02-03',
  ],
] as const)('%s', (_name, principal, entries, since) => {
  const rows = entries.map(([date, cost_basis_delta, is_opening = false]) => ({
    date,
    cost_basis_delta,
    is_opening,
  }));
  expect(investedSince('2022-01-01', principal, rows.reverse())).toBe(since);
});

test.each([
  ['recorded with the day’s own date, its cost said later', 100, '2022-01-03', false],
  ['its true date given, too', 100, '2015-06-01', true],
  ['bought on that day', 180, '2022-01-03', true],
])('gold %s: the start is known', (_case, principal, start_date, known) => {
  const gold = asset('gold', 200, {
    category: 'Gold',
    principal,
    start_date,
    created_at: '2022-01-03T12:00:00+00:00',
  });
  expect(isStartKnown(gold, [{ cost_basis_delta: 180 }])).toBe(known);
});

test.each([
  ['what its entries paid in', 180, true],
  ['less, as its interest was recorded with it', 170, true],
  ['more, which a new balance said', 300, false],
])('an account that has had %s: the time of its money is known', (_case, principal, known) => {
  const account = asset('account', 310, { category: 'Savings', principal, start_date: '2020-01-03' });
  expect(isStartKnown(account, [{ cost_basis_delta: 180 }])).toBe(known);
});

test.each([
  ['2024-03-10', '2024-03-09', 'holding.notStarted', {}],
  ['2024-03-10', '2024-03-11', 'holding.today', {}],
  ['2023-01-31', '2023-02-28', 'holding.days', { count: 28 }],
  ['2024-01-31', '2024-03-01', 'holding.months', { count: 1 }],
  ['2023-04-10', '2024-04-09', 'holding.months', { count: 11 }],
  ['2023-04-10', '2024-04-10', 'holding.years', { count: 1 }],
  ['2023-04-10', '2024-06-10', 'holding.yearsMonths', { years: 1, months: 2 }],
  ['2022-04-10', '2024-04-10', 'holding.years', { count: 2 }],
] as const)('held from %s to %s: %s', (start, end, key, values) => {
  expect(holdingText(holdingDuration(start, end), (...asked) => JSON.stringify(asked))).toBe(
    JSON.stringify([key, ...(Object.keys(values).length > 0 ? [values] : [])]),
  );
});

test('a start that is no date has no duration', () => {
  expect(holdingText(holdingDuration('soon', '2024-01-01'), t)).toBe('—');
});
