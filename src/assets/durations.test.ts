import { holdingDuration } from '@/core/dates';
import { t } from '@/i18n/text';

import { averageAnnualReturn } from './average-return';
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
