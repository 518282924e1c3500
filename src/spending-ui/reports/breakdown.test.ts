/*
 * Checks the sums behind the money reports on a few hand-made rows whose results can be worked out
 * by head. The shared rows, wallets and category sets go through breakdownOf by way of a small
 * helper, while the averages build rows of their own, since their results hang on the dates of the
 * entries, on today and on the day the books began. averageOf reads the last row as the earliest
 * one, so the order in which a test lists its rows can matter. Transfers and the choice of the
 * opening chart column are checked apart from these at the end.
 */
import { category, txn } from '@/spending/jest-rows';
import { parentMap } from '@/spending/category-tree';

import { averageOf, breakdownOf, transfersOf } from './breakdown';
import { presentColumn } from './report-columns';

const range = { start: '2025-03-01', end: '2025-03-14' };
const buckets = [
  { start: '2025-03-01', end: '2025-03-07' },
  { start: '2025-03-08', end: '2025-03-14' },
];
const wallets = new Set(['cash', 'bank']);
const categories = [
  category('food'),
  category('cafe', { parent_id: 'food' }),
  category('repay', { system_key: 'debt_repay', owner_id: null }),
  category('invest', { system_key: 'invest', owner_id: null }),
];
/**
 * An id in `otherOut` counts with its `debt_interest` alone, and the id in `invest` drops out of
 * the expenses, which is why 400 appears in none of the totals below.
 */
const system = { invest: new Set(['invest']), otherIn: new Set<string>(), otherOut: new Set(['repay']) };
/**
 * Only the first three rows can count: the fourth is an investment, the fifth lies in a wallet out
 * of view and the last is a day before the range.
 */
const rows = [
  txn('2025-03-02', 30, { category_id: 'food' }),
  txn('2025-03-09', 12.5, { category_id: 'cafe' }),
  txn('2025-03-09', 100, { category_id: 'repay', debt_interest: 7.5 }),
  txn('2025-03-09', 400, { category_id: 'invest' }),
  txn('2025-03-09', 50, { category_id: 'food', wallet_id: 'of somebody else' }),
  txn('2025-02-28', 60, { category_id: 'food' }),
];

/**
 * Boils a breakdown down to what the tests compare. The count is that of the selected category, or
 * of `food` when all are shown.
 */
const shown = (selected: string | null) => {
  const {
    shown: amount,
    columns,
    shares,
  } = breakdownOf(rows, {
    kind: 'expense',
    range,
    wallets,
    system,
    parentOf: parentMap(categories, 'me'),
    selected,
    buckets,
  });
  return {
    amount,
    total: shares.total,
    count: shares.lines.find(({ categoryId }) => categoryId === (selected ?? 'food'))?.count,
    columns: columns.map((column) => column.map(({ categoryId, amount: sum }) => [categoryId, sum])),
  };
};

test('a breakdown adds children to their parents and of a repaid loan only the interest', () => {
  // 30 + 12.5 + 7.5 = 50: the cafe entry rolls up into `food`, giving it two entries, and the
  // repayment of 100 adds just its interest. Within a column the larger amount comes first.
  expect(shown(null)).toEqual({
    amount: 50,
    total: 50,
    count: 2,
    columns: [
      [['food', 30]],
      [
        ['food', 12.5],
        ['repay', 7.5],
      ],
    ],
  });
});

test('one category shows its children’s entries, a child only its own', () => {
  expect(shown('food')).toMatchObject({ amount: 42.5, columns: [[['food', 30]], [['food', 12.5]]] });
  // For a selected child the parents are emptied, so `cafe` keeps its own line instead of
  // vanishing into `food`. The total stays at 50 as the shares still cover all categories, and a
  // week without entries stays as an empty column.
  expect(shown('cafe')).toMatchObject({ amount: 12.5, total: 50, count: 1, columns: [[], [['cafe', 12.5]]] });
});

// Weeks divide by days / 7, but never by less than one: 42.5 over 14 days gives 21.25, and 30 over
// three days stays 30. Months divide by whole ones that are over: (60 + 142.5) / 2 = 101.25, or
// 142.5 for March alone. In the last case no month is whole, so 15 February to 30 March counts as
// 14/28 + 30/31 = 1.468 months, and 202.5 / 1.468 gives 137.97.
test.each([
  ['a running period: what has passed', '2025-03-01', '2025-03-31', '2025-03-14', 'week', 21.25],
  ['its first days: as one week', '2025-03-01', '2025-03-31', '2025-03-03', 'week', 30],
  ['one that is over: all of it', '2025-03-01', '2025-03-28', '2025-05-01', 'week', 35.63],
  ['one that lies ahead: all of it', '2025-03-01', '2025-03-28', '2025-02-01', 'week', 35.63],
  ['months, all over', '2025-02-01', '2025-03-31', '2025-03-31', 'cycle', 101.25],
  ['months: those that are over', '2025-02-01', '2025-04-30', '2025-04-15', 'cycle', 101.25],
  ['months, the first one cut off', '2025-02-10', '2025-04-30', '2025-04-15', 'cycle', 142.5],
  ['months, the books begun in the sixth', '2024-09-01', '2025-04-30', '2025-04-15', 'cycle', 101.25],
  ['months, begun on the 7th', '2025-02-01', '2025-04-30', '2025-04-15', 'cycle', 101.25, '2025-02-07'],
  ['months, begun on the 15th', '2025-02-01', '2025-04-30', '2025-04-15', 'cycle', 142.5, '2025-02-15'],
  ['months, none of them whole yet', '2025-02-01', '2025-04-30', '2025-03-30', 'cycle', 137.97, '2025-02-15'],
] as const)('the average of %s', (_, start, end, today, unit, average, since: string = '2025-02-01') => {
  const spent = [...rows.slice(0, 2), txn('2025-03-20', 100, { category_id: 'food' })];
  const asked = {
    kind: 'expense',
    wallets,
    system,
    parentOf: parentMap(categories, 'me'),
    selected: null,
  } as const;
  // The February row goes last, as the earliest. It is not before any `since` in the table, so
  // averageOf keeps its first result and tries no earlier start.
  const all = unit === 'week' ? spent : [...spent, rows[5]!];
  const on = { unit, today, payday: 1, since };
  expect(averageOf(all, { ...asked, range: { start, end } }, on).amount).toBe(average);
});

// Two salaries in February and March give 40 / 2 = 20. A lone bonus in April finds nothing in the
// months over and is spread over 2 + 4/30 months: 9.38. Begun on 5 February, the income of 1 to 5
// March is compared with that of February: 20 is more than 5 × 0, or 5 × 1 with the gift, so
// February is dropped. Income on the 9th lies outside those days, so both months count: 20 / 2 =
// 10.
test.each([
  ['a salary counts in the months that are over', ['2025-02-01', '2025-03-01', '2025-04-01'], 20, true],
  ['a bonus of the running month counts by its share', ['2025-04-01'], 9.38, false],
  ['a month begun after its salary had come has none', ['2025-03-01', '2025-04-01'], 20, true, '2025-02-05'],
  ['nor with a small gift', ['2025-03-01', '2025-04-01'], 20, true, '2025-02-05', '2025-02-20'],
  ['one begun before the first income counts', ['2025-03-09'], 10, true, '2025-02-05'],
])('20 each time, on 4 April: %s', (_, days, amount, ofMonthsOver, since = '2025-01-01', gift?: string) => {
  const income = { kind: 'income', category_id: 'food' } as const;
  const paid = days.map((date) => txn(date, 20, income));
  if (gift) paid.push(txn(gift, 1, income));
  const parentOf = parentMap(categories, 'me');
  const range = { start: '2025-02-01', end: '2025-04-30' };
  const asked = { kind: 'income', range, wallets, system, parentOf, selected: null } as const;
  const on = { unit: 'cycle', today: '2025-04-04', payday: 1, since } as const;
  expect(averageOf(paid, asked, on)).toEqual({ amount: expect.closeTo(amount, 2), ofMonthsOver });
});

test('an average leaves out months away from the books', () => {
  const food = ['01', '08', '15', '22'].flatMap((date) => [
    txn(`2025-05-${date}`, 30, { category_id: 'food' }),
    txn(`2025-01-${date}`, 20, { category_id: 'food' }),
  ]);
  const asked = { kind: 'expense', wallets, system, parentOf: parentMap(categories, 'me') } as const;
  // The last row is of 22 January, not before `since`, so no second average from an earlier start
  // is tried.
  const on = { unit: 'cycle', today: '2025-06-10', payday: 1, since: '2025-01-01' } as const;
  const year = { start: '2025-01-01', end: '2025-12-31' };
  expect(averageOf(food, { ...asked, range: year, selected: null }, on).amount).toBe(80);
});

test.each([
  ['food', 'week', 35],
  ['cafe', 'week', 70],
  ['cafe', 'cycle', 200],
] as const)(
  'beside a bill from before the books began, %s has its own average a %s',
  (selected, unit, average) => {
    // The bill of 1 March precedes `since`, so averageOf works out both starts and keeps the
    // larger. For `food` that is 50 over the 10 days from the 11th, 35 a week, against 17.5 over
    // 20 days. For `cafe` nothing falls after the 11th, so 200 over 20 days gives 70 a week; as a
    // share of a month these days count as one whole, hence 200.
    const paid = [
      txn('2025-03-18', 50, { category_id: 'food' }),
      txn('2025-03-01', 200, { category_id: 'cafe' }),
    ];
    const parentOf = parentMap([category('food'), category('cafe')], 'me');
    const asked = {
      kind: 'expense',
      range: { start: '2025-03-01', end: '2025-03-31' },
      wallets,
      system,
      parentOf,
      selected,
    } as const;
    const on = { unit, today: '2025-03-20', payday: 1, since: '2025-03-11' } as const;
    expect(averageOf(paid, asked, on).amount).toBe(average);
  },
);

test('a transfer between two wallets in view came in and went out', () => {
  const transfer = (amount: number, wallet_id: string, to_wallet_id: string) =>
    txn('2025-03-09', amount, { kind: 'transfer', wallet_id, to_wallet_id });
  // The first counts on both sides, the second only as going out, the third not at all: in 10, out
  // 10 + 5 = 15.
  const moves = [transfer(10, 'cash', 'bank'), transfer(5, 'cash', 'away'), transfer(2, 'away', 'else')];
  expect(transfersOf(moves, wallets, range, buckets)).toMatchObject({
    rows: moves.slice(0, 2),
    in: 10,
    out: 15,
    columns: [
      { in: 0, out: 0 },
      { in: 10, out: 15 },
    ],
  });
});

test.each([
  ['2025-03-12', 1],
  ['2025-03-20', 2],
  ['2025-02-20', undefined],
])('on %s a chart opens on column %p, not on what is only planned', (today, place) => {
  const column = (key: string, value: number) => ({
    key,
    label: '',
    tip: '',
    up: [{ key: 'food', value, color: '' }],
  });
  // The last column is the largest and has an amount, yet on 12 March the one begun on the 8th is
  // expected. Before the first column there is no place to open on.
  const weeks = [column('2025-03-01', 5), column('2025-03-08', 5), column('2025-03-15', 9)];
  expect(presentColumn(weeks, today)).toBe(place);
});
