import { shiftYm } from '@/core/months';
import type { Cashflow } from '@/core/records';
import { fixToday } from '@/core/today';

import { defaultRange, movedOn, presetOf, presetOrder, rangeMonthsAgo } from './date-range';
import { countsBesideFirst, groupByMonth, monthlyFlowBars } from './monthly-flows';

afterEach(() => fixToday());

it('recognises the range of a preset, on every day of the year', () => {
  for (const day of ['2023-03-31', '2024-02-29', '2025-12-31']) {
    fixToday(day);
    expect([1, 3, 6, 12].map((months) => presetOf(rangeMonthsAgo(months)))).toEqual([
      '1m',
      '3m',
      '6m',
      '12m',
    ]);
  }
  expect(defaultRange()).toEqual({ from: '2024-12-31', to: '2025-12-31' });
  expect(presetOf(rangeMonthsAgo(3, true))).toBe('3m');
  const others = [
    { from: '2021-01-05', to: '2021-04-05' },
    { from: '2025-12-30', to: '2025-12-31' },
    { from: null, to: '2025-12-31' },
  ];
  expect(others.map((range) => presetOf(range))).toEqual([null, null, null]);
  expect(presetOrder('12m').map(({ key }) => key)).toEqual(['12m', '6m', '3m', '1m']);
  expect(presetOrder('1m').map(({ key }) => key)).toEqual(['1m', '3m', '6m', '12m']);
});

it('lets a preset end today again on the next day, and leaves chosen dates alone', () => {
  const moved = (from: string, to: string | null) => movedOn({ from, to }, '2025-12-31', '2026-01-01');
  expect(moved('2024-12-31', '2025-12-31')).toEqual({ from: '2025-01-01', to: '2026-01-01' });
  expect(moved('2024-12-31', null)).toEqual({ from: '2025-01-01', to: null });
  expect(moved('2025-12-05', '2025-12-31')).toEqual({ from: '2025-12-05', to: '2025-12-31' });
  expect(moved('2024-06-30', '2025-06-30')).toEqual({ from: '2024-06-30', to: '2025-06-30' });
  expect(moved('2025-09-30', null)).toEqual({ from: '2025-09-30', to: null });
  expect(moved('2025-10-01', null)).toEqual({ from: '2025-10-01', to: null });
});

it('counts months over the turn of the year', () => {
  expect([shiftYm('2024-01', 1), shiftYm('2023-12', -1), shiftYm('2024-03', 27)]).toEqual([
    '2023-12',
    '2024-01',
    '2021-12',
  ]);
  const rows = ['2024-03-02', '2024-02-28', '2024-02-01'].map((date) => ({ date }));
  expect(groupByMonth(rows).map(({ ym, items }) => [ym, items.length])).toEqual([
    ['2024-03', 1],
    ['2024-02', 2],
  ]);
});

const flow = (date: string, amount: number, more: Partial<Cashflow> = {}) => ({
  date,
  amount,
  happened: false,
  type: 'In' as const,
  kind: 'Normal' as const,
  asset_id: 'fund',
  contributor_id: 'ann',
  is_opening: false,
  ...more,
});

it('shows money in and out by month, with the months in which nothing moved', () => {
  const flows = [
    flow('2024-02-20', 0.1),
    flow('2024-02-03', 0.2),
    flow('2024-02-02', 0.3, { type: 'Out', kind: 'DebtPayment', contributor_id: 'ben' }),
    flow('2024-01-09', 500),
    flow('2024-02-01', 500, { kind: 'Transfer' }),
    flow('2024-02-01', 500, { is_opening: true }),
    flow('2024-02-01', 500, { began: '2024-01-01' }),
    flow('2024-05-01', 500, { asset_id: 'gold' }),
  ];
  const range = { from: '2024-01-10', to: '2024-04-20' };
  expect(monthlyFlowBars(flows, { range })).toEqual([
    { ym: '2024-01', inSum: 0, outSum: 0, net: 0 },
    { ym: '2024-02', inSum: 0.3, outSum: 0.3, net: 0 },
    { ym: '2024-03', inSum: 0, outSum: 0, net: 0 },
    { ym: '2024-04', inSum: 0, outSum: 0, net: 0 },
  ]);
  const open = { range: { from: null, to: null }, today: '2024-05-31' };
  expect(monthlyFlowBars(flows, { ...open, assetId: 'gold' })).toEqual([
    { ym: '2024-05', inSum: 500, outSum: 0, net: 500 },
  ]);
  expect(monthlyFlowBars(flows, { ...open, memberId: 'ben' })).toHaveLength(4);
  expect(monthlyFlowBars(flows.slice(4, 7), open)).toEqual([]);
});

it('counts what was recorded where the next day has begun, in ranges up to today', () => {
  const flows = [flow('2024-05-01', 3, { happened: true }), flow('2024-05-01', 500)];
  const sums = (to: string | null) =>
    monthlyFlowBars(flows, { range: { from: '2024-04-20', to }, today: '2024-04-30' }).map(
      ({ ym, inSum }) => [ym, inSum],
    );
  expect(sums('2024-04-30')).toEqual([
    ['2024-04', 0],
    ['2024-05', 3],
  ]);
  expect(sums('2024-04-29')).toEqual([]);
});

it('counts what an asset began with once, though an older purchase was tied to it later', () => {
  const entry = (date: string, created_at: string, more: Partial<Cashflow> = {}) =>
    ({ ...flow(date, 500), created_at, ...more }) as Cashflow;
  const month = [
    entry('2024-05-09', '2024-05-03'), // For a later day.
    entry('2024-05-04', '2024-05-08', { is_opening: true }),
    entry('2024-05-04', '2024-05-09'),
    entry('2024-05-03', '2024-05-03', { asset_id: 'gold' }),
    entry('2024-05-03', '2024-05-03'),
  ];
  expect(month.map(countsBesideFirst)).toEqual([true, true, true, true, false]);
});
