import { cycleBuckets } from '@/spending/buckets';
import { parentMap } from '@/spending/category-tree';
import { budget, category, txn, wallet } from '@/spending/jest-rows';
import type { Budget, Txn } from '@/spending/records';

import { chartCycles, rangeOfColumn } from './budget-periods';
import {
  type BudgetBooks,
  budgetGroups,
  budgetHistory,
  comingIn,
  incomeIn,
  progressIn,
  usageOf,
} from './budget-progress';

const parentOf = parentMap([category('coffee', { parent_id: 'food' })], 'me');
const march = { start: '2025-03-01', end: '2025-03-31' };
const april = { start: '2025-04-01', end: '2025-04-30' };

const books = (budgets: readonly Budget[], rows: readonly Txn[]): BudgetBooks => ({
  rows,
  budgets,
  me: 'me',
  today: '2025-05-20',
  payday: 1,
  decimals: 0,
  excludeFromTotal: new Set(),
  parentOf,
});

test('one wallet shows its own budgets and those over all wallets that still say something about it', () => {
  const budgets = [
    budget('total', 1),
    budget('coffee', 1, ['coffee']),
    budget('daily', 1, ['coffee', 'fuel']),
    budget('cardFood', 1, ['food'], 'card'),
    budget('bankTotal', 1, [], 'bank'),
  ];
  const shown = (picked: string | null) =>
    budgetGroups(budgets, picked, (id) => (id === 'card' ? 'Ánh' : 'Bank'), parentOf).map((group) => [
      group.wallet,
      ...group.budgets.map(({ id }) => id),
    ]);
  expect(shown(null)).toEqual([
    [null, 'total', 'coffee', 'daily'],
    ['card', 'cardFood'],
    ['bank', 'bankTotal'],
  ]);
  expect(shown('card')).toEqual([
    ['card', 'cardFood'],
    [null, 'total', 'daily'],
  ]);
  expect(shown('bank')).toEqual([
    ['bank', 'bankTotal'],
    [null, 'coffee', 'daily'],
  ]);
});

test('a subcategory counts once beside its parent, and a budget of everything stands for all', () => {
  const budgets = [
    budget('food', 100, ['food']),
    budget('coffee', 30, ['coffee']),
    budget('fuel', 50, ['fuel']),
  ];
  const rows = [
    txn('2025-04-02', 20, { category_id: 'coffee' }),
    txn('2025-04-03', 45.5, { category_id: 'fuel' }),
    txn('2025-04-04', 500),
  ];
  const usage = (of: readonly Budget[]) => usageOf(progressIn(april, of, books(of, rows)), parentOf);
  expect(usage(budgets)).toMatchObject({ cap: 150, used: 65.5 });
  expect(usage([...budgets, budget('total', 400)])).toMatchObject({ cap: 400, used: 565.5 });
});

test('a coffee that two budgets count is spent once, and their limits add up as written', () => {
  const of = [budget('food', 100, ['food']), budget('outings', 50, ['coffee', 'fuel'])];
  const rows = [
    txn('2025-04-02', 20, { category_id: 'coffee' }),
    txn('2025-04-03', 3, { category_id: 'fuel' }),
  ];
  const { cap, used, parts } = usageOf(progressIn(april, of, books(of, rows)), parentOf);
  expect([cap, used]).toEqual([150, 23]);
  expect(parts.map(({ budget: { id }, spent }) => [id, spent])).toEqual([
    ['outings', 23],
    ['food', 0],
  ]);
});

test('entries ahead are told of where they count as spent', () => {
  const ofFood = [budget('food', 100, ['food'])];
  const rows = [
    txn('2025-05-20', 1, { category_id: 'coffee' }),
    txn('2025-05-25', 20, { category_id: 'coffee' }),
    txn('2025-05-26', 500),
  ];
  const coming = (budgets: readonly Budget[]) =>
    comingIn({ wallet: null, budgets }, books(budgets, rows)).map(({ amount }) => amount);
  expect(coming(ofFood)).toEqual([20]);
  expect(coming([...ofFood, budget('total', 400)])).toEqual([20, 500]);
});

test('limits follow the length of the period', () => {
  const of = [budget('b', 1000)];
  const amountIn = (start: string, end: string) => progressIn({ start, end }, of, books(of, []))[0]?.amount;
  expect(amountIn('2025-02-01', '2025-04-30')).toBe(3000);
  expect(amountIn('2025-04-01', '2025-04-15')).toBe(500);
  expect(amountIn('2025-03-01', '2025-03-10')).toBe(323);
});

test('income is the own one of own wallets, or all of one wallet', () => {
  const income = (amount: number, wallet_id: string, owner_id: string, date = '2025-04-05') =>
    txn(date, amount, { kind: 'income', wallet_id, owner_id });
  const of = books(
    [],
    [
      income(1, 'cash', 'me'),
      income(2, 'cash', 'bo'),
      income(4, 'theirs', 'me'),
      income(8, 'cash', 'me', '2025-05-01'),
      txn('2025-04-05', 16),
    ],
  );
  const wallets = new Map(
    [wallet('cash'), wallet('theirs', { owner_id: 'bo' })].map((each) => [each.id, each]),
  );
  expect(incomeIn(april, null, of, wallets)).toBe(1);
  expect(incomeIn(april, 'cash', of, wallets)).toBe(3);
});

test('the history tells how often and by how much a limit was passed', () => {
  const of = budget('b', 2000);
  const rows = [txn('2025-03-05', 2100), txn('2025-04-05', 2600), txn('2025-05-05', 2000)];
  const may = { start: '2025-05-01', end: '2025-05-31' };
  const before = { start: '2025-02-01', end: '2025-02-28' };
  expect(budgetHistory(of, [before, march, april, may], books([of], rows), '2025-03-05')).toEqual({
    cycles: [
      { ...before, spent: 0 },
      { ...march, spent: 2100 },
      { ...april, spent: 2600 },
      { ...may, spent: 2000 },
    ],
    over: 2,
    worst: 600,
    average: 2350, // May is still running.
  });
  const lastDay = { ...books([of], rows), today: may.end };
  expect(budgetHistory(of, [march, april, may], lastDay, '2025-03-05').average).toBeCloseTo(6700 / 3, 2);
  // Whoever has no wallet of their own spends from others'.
  expect(budgetHistory(of, [before, march, april, may], books([of], rows), '9999').average).toBe(2350);
  expect(budgetHistory(of, [may], books([of], rows), '2025-05-05').average).toBe(2000);
  // Begun late in a month, that one tells too little.
  expect(budgetHistory(of, [march, april, may], books([of], rows), '2025-03-25').average).toBe(2600);
  expect(budgetHistory(of, [april, may], books([of], rows), '2025-04-25').average).toBe(2300);
});

test('months away from the books are no time without expenses', () => {
  const of = budget('food', 1000, ['food']);
  const food = (month: string, ...amounts: number[]) =>
    amounts.map((amount, place) => txn(`2025-${month}-0${place + 1}`, amount, { category_id: 'food' }));
  const cycles = cycleBuckets({ start: '2025-01-01', end: '2025-05-31' }, 1);
  const averageOf = (...rows: Txn[][]) =>
    budgetHistory(of, cycles, books([of], rows.flat()), '2025-01-01').average;
  const january = food('01', 100, 200, 100, 200);
  expect(averageOf(january)).toBe(600);
  // What the wallets were found to lack after it is not that month's alone.
  expect(averageOf(january, food('03', 900, 100, 100, 100), food('04', 100, 100, 100, 100))).toBe(500);
  // Nothing for food, in months that were recorded, also before the first of it.
  const others = (...months: string[]) => months.map((month) => txn(`2025-${month}-02`, 5));
  expect(averageOf(january, others('02', '03', '04'))).toBe(150);
  expect(averageOf(others('01', '02', '03'), food('04', 100, 200, 100, 200))).toBe(150);
  // Who records little may have had nothing to record.
  expect(averageOf(food('01', 600), food('04', 90, 10, 10, 10, 10, 10, 10, 50))).toBe(200);
});

test('the chart shows six cycles for one of them, else those of the range; a column leads to its cycle', () => {
  const starts = (start: string, end: string) => chartCycles({ start, end }, 25).map((cycle) => cycle.start);
  const six = ['2024-10-25', '2024-11-25', '2024-12-25', '2025-01-25', '2025-02-25', '2025-03-25'];
  expect(starts('2025-03-25', '2025-04-24')).toEqual(six);
  expect(starts('2025-03-30', '2025-04-04')).toEqual(six);
  expect(starts('2025-02-10', '2025-04-24')).toEqual(['2025-02-10', '2025-02-25', '2025-03-25']);

  const column = (start: string, end: string) => rangeOfColumn({ start, end }, '2025-04-10', 25).preset;
  expect(column('2025-03-25', '2025-04-24')).toBe('cur');
  expect(column('2025-02-25', '2025-03-24')).toBe('prev');
  expect(column('2025-01-25', '2025-02-24')).toBe('custom');
});
