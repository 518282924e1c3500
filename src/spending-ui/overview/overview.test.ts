import { parentMap } from '@/spending/category-tree';
import { category, txn, wallet } from '@/spending/jest-rows';
import { customRange, rangeForPreset } from '@/spending/periods';
import { chartCategorical, chartOther } from '@/ui/theme';

import { comparedLines, flowLines } from '../flow-lines';
import { busiestWallets } from './busiest-wallets';
import { categoryShares } from './category-shares';
import { incomeExpenseBars } from './income-expense-bars';
import { overviewPeriods } from './overview-periods';

const wallets = new Set(['cash']);
const april = { start: '2025-04-01', end: '2025-04-30' };

describe('periods', () => {
  test.each([
    ['the first day', '2025-03-25', '2025-02-25'],
    ['further in than the last cycle was long', '2025-04-23', '2025-03-24'],
    ['the last day', '2025-04-24', '2025-03-24'],
  ])('the balance is compared with the same day of the last pay cycle: %s', (_, today, day) => {
    expect(overviewPeriods(rangeForPreset('cur', today, 25), today, 25).balanceDay).toBe(day);
  });

  test('one span holds the range, the one before, the cycle and the week', () => {
    const old = overviewPeriods(customRange('2025-01-10', '2025-01-01'), '2025-04-01', 1);
    expect(old.before).toEqual({ start: '2024-12-22', end: '2024-12-31' });
    expect(old.whole).toEqual({ start: '2024-12-22', end: '2025-04-30' });
    const week = overviewPeriods(rangeForPreset('cur', '2025-04-30', 1), '2025-04-30', 1);
    expect(week.whole).toEqual({ start: '2025-03-01', end: '2025-05-04' });
  });
});

describe('lines', () => {
  const rows = [
    txn('2025-04-03', 5),
    txn('2025-04-02', 100, { kind: 'income' }),
    txn('2025-04-01', 2.5),
    txn('2025-03-02', 7),
  ];
  const linesOf = (today: string) => {
    const { range, before } = overviewPeriods(rangeForPreset('cur', today, 1), today, 1);
    const periods = { range, before, today, payday: 1 };
    return comparedLines(flowLines(range, 1, wallets, rows, rows), periods, wallets, rows);
  };

  test('run up to today, beside the spending of the period before', () => {
    expect(linesOf('2025-04-03')).toEqual({
      dates: ['2025-04-01', '2025-04-02', '2025-04-03'],
      income: [0, 100, 100],
      expense: [2.5, 2.5, 7.5],
      before: [0, 7, 7],
      daily: true,
    });
    expect(linesOf('2025-04-01').dates).toHaveLength(2);
  });

  test('long periods have a sum for each pay cycle', () => {
    const { range } = overviewPeriods(rangeForPreset('c3', '2025-04-03', 1), '2025-04-03', 1);
    expect(flowLines(range, 1, wallets, rows, rows)).toEqual({
      dates: ['2025-02-01', '2025-03-01', '2025-04-01'],
      income: [0, 0, 100],
      expense: [0, 7, 7.5],
      daily: false,
    });
  });
});

describe('categories', () => {
  const parentOf = parentMap([category('food'), category('coffee', { parent_id: 'food' })], 'me');
  const system = { invest: new Set(['invest']), otherIn: new Set(['borrow']), otherOut: new Set(['repay']) };
  const sharesOf = (kind: 'expense' | 'income', ...rows: ReturnType<typeof txn>[]) =>
    categoryShares(rows, kind, april, wallets, system, parentOf);
  const spent = (amount: number, category_id: string | null, more = {}) =>
    txn('2025-04-02', amount, { category_id, ...more });

  test('count what was spent, children with their parents, and name what they leave out', () => {
    const shares = sharesOf(
      'expense',
      spent(60, 'food'),
      spent(40, 'coffee'),
      spent(50, null),
      spent(500, 'invest'),
      spent(1000, 'repay', { debt_interest: 100 }),
      spent(9, 'food', { wallet_id: 'theirs' }),
    );
    expect(shares).toMatchObject({ total: 250, invested: 500, otherOut: 900, otherIn: 0 });
    expect(shares.lines.map(({ categoryId, amount, percent }) => [categoryId, amount, percent])).toEqual([
      ['food', 100, 40],
      ['repay', 100, 40],
      [null, 50, 20],
    ]);
  });

  test('of income leave out borrowed money', () => {
    const shares = sharesOf(
      'income',
      spent(30, 'wage', { kind: 'income' }),
      spent(70, 'borrow', { kind: 'income' }),
      spent(5, 'invest'),
    );
    expect(shares).toMatchObject({ total: 30, otherIn: 70, invested: 0, otherOut: 0 });
  });

  test('beyond the colours there are share one slice, and all percents make 100', () => {
    const { lines, slices } = sharesOf(
      'expense',
      ...Array.from({ length: 12 }, (_, place) => spent(7, `c${place}`)),
    );
    expect(slices.map(({ color }) => color)).toEqual([...chartCategorical.slice(0, 8), chartOther]);
    expect(slices.at(-1)?.value).toBe(28);
    expect(lines.at(-1)?.color).toBe(chartOther);
    expect(lines.reduce((sum, { percent }) => sum + percent, 0)).toBe(100);
  });
});

test.each([
  [1000, 333, 1, 0.333, 667, 33],
  [1000, 1500, 2 / 3, 1, -500, 150],
  [0, 500, 0, 1, -500, null],
  [50, 500, 0.1, 1, -450, null],
  [0, 0, 0, 0, 0, null],
  [-5, Number.NaN, 0, 0, 0, null],
])('income %d and spending %d', (income, expense, incomeW, expenseW, diff, spentPctOfIncome) => {
  expect(incomeExpenseBars(income, expense)).toEqual({ incomeW, expenseW, diff, spentPctOfIncome });
});

test('the busiest wallets come first, of equals the older one', () => {
  const all = ['old', 'newer', 'cash'].map((id) => wallet(id));
  const rows = [txn('2025-04-02', 1), txn('2025-04-02', 1, { kind: 'transfer', to_wallet_id: 'newer' })];
  expect(busiestWallets(all, rows, 2).map(({ id }) => id)).toEqual(['cash', 'old']);
});
