/*
 * Pins down the figures told about a range of spending. Small lists of entries go through the
 * breakdowns of one month and through the comparison of April with March, and the tests look at
 * sums, order, thresholds and what is left out.
 */
import { categoryBreakdown, frequentExpenses, largestExpenses } from './breakdowns';
import { categoryChanges, changeRatio, rangeInsights, tellingChanges } from './changes';
import { txn } from './jest-rows';
import { displayNote, noteKey } from './notes';

const cash = new Set(['cash']);
const [march, april] = [
  { start: '2025-03-01', end: '2025-03-31' },
  { start: '2025-04-01', end: '2025-04-30' },
];

test('a breakdown adds up each category, those without one together', () => {
  const rows = [
    txn('2025-03-04', 0.1, { category_id: 'food' }),
    txn('2025-03-03', 0.2, { category_id: 'food' }),
    txn('2025-03-02', 0.1),
    txn('2025-03-02', 0.6),
    txn('2025-03-02', 9, { kind: 'income' }),
    txn('2025-03-02', 9, { kind: 'transfer' }),
    txn('2025-04-02', 9),
  ];
  // The income, the transfer and the April entry drop out, so the whole is 1 and the shares equal
  // the amounts. In binary 0.1 + 0.2 is slightly more than 0.3, which `exact` has to mend.
  expect(categoryBreakdown(rows, cash, march, 'expense')).toEqual([
    { categoryId: null, amount: 0.7, count: 2, share: 0.7 },
    { categoryId: 'food', amount: 0.3, count: 2, share: 0.3 },
  ]);
  expect(categoryBreakdown(rows, new Set(), march, 'expense')).toEqual([]);
  expect(
    largestExpenses([txn('2025-03-02', 5), txn('2025-03-09', 5), ...rows], cash, march, 2),
  ).toMatchObject([{ occurred_on: '2025-03-09' }, { occurred_on: '2025-03-02' }]);
});

test('notes that mean the same count together', () => {
  expect(['Cà phê  #work', ' ca phe ', 'CÀ PHÊ', '#work', null].map(noteKey)).toEqual([
    'ca phe',
    'ca phe',
    'ca phe',
    '',
    '',
  ]);
  expect(displayNote('  Cà phê #work  với Đạt ')).toBe('Cà phê với Đạt');
  // Dates run backwards from 29 March, as the newest entry comes first: "Lunch #work" at index 0
  // therefore lends its spelling to the group.
  const rows = ['Lunch #work', 'taxi', '#work', 'lunch', '#work', 'Taxi ', 'LUNCH', 'once'].map(
    (note, index) => txn(`2025-03-2${9 - index}`, index === 1 ? 50 : 5, { note, category_id: `c${index}` }),
  );
  // "#work" comes twice but has an empty key, and "once" comes a single time: neither is listed.
  // Lunch leads with 3 entries although taxi cost 50 + 5 = 55, since the count goes before the
  // amount.
  expect(frequentExpenses(rows, cash, march)).toEqual([
    { key: 'lunch', note: 'Lunch #work', categoryId: 'c0', count: 3, amount: 15 },
    { key: 'taxi', note: 'taxi', categoryId: 'c1', count: 2, amount: 55 },
  ]);
});

// A rise of 15 % is told and one of 14 % is not. From 2 to 2.3 is 15 % too, though binary
// fractions put it just below. From 0 there is no ratio to tell.
test.each([
  [100, 115, ['spentUp']],
  [100, 114, []],
  [2, 2.3, ['spentUp']],
  [100, 80, ['spentDown']],
  [0, 50, []],
])('spending that goes from %d to %d gives %p', (before, now, kinds) => {
  const rows = [txn('2025-03-05', before), txn('2025-04-05', now)];
  const insights = rangeInsights(rows, cash, april, march);
  expect(insights.flatMap(({ kind }) => (kind.startsWith('cat') ? [] : [kind]))).toEqual(kinds);
});

test('insights name the saving and the categories that moved most, without investments', () => {
  const both = (category_id: string, before: number, now: number) => [
    txn('2025-03-05', before, { category_id }),
    txn('2025-04-05', now, { category_id }),
  ];
  const rows = [
    ...both('food', 100, 150),
    ...both('fuel', 200, 250),
    ...both('gone', 200, 0),
    ...both('new', 0, 500),
    ...both('invest', 10, 9000),
    txn('2025-03-01', 600, { kind: 'income' }),
    txn('2025-04-01', 1000, { kind: 'income' }),
  ];
  // Without investing, spending goes from 100 + 200 + 200 = 500 to 150 + 250 + 500 = 900. "new"
  // rises most but had nothing before, so "fuel" is named instead.
  expect(rangeInsights(rows, cash, april, march, new Set(['invest']))).toEqual([
    { kind: 'spentUp', now: 900, before: 500 },
    // Saved 100 both times: no change to tell. Of two equal rises the larger category is named.
    { kind: 'catUp', categoryId: 'fuel', now: 250, before: 200 },
    { kind: 'catDown', categoryId: 'gone', now: 0, before: 200 },
  ]);
  // Nothing is excluded here, so investing leads. The order goes by the size of the change
  // whatever its sign: −200 stands before 50.
  expect(categoryChanges(rows, cash, april, march).map(({ categoryId, diff }) => [categoryId, diff])).toEqual(
    [
      ['invest', 8990],
      ['new', 500],
      ['gone', -200],
      ['food', 50],
      ['fuel', 50],
    ],
  );
  // 500 spent on something new is told, beside 510 spent on all before; 60 on something new would not be.
  const rare = txn('2025-04-06', 60, { category_id: 'rare' });
  const telling = tellingChanges(categoryChanges([...rows, rare], cash, april, march));
  expect(telling.map(({ categoryId }) => categoryId)).toEqual(['invest', 'new', 'gone', 'food', 'fuel']);
  // After a month without any spending all of it is new.
  expect(tellingChanges(categoryChanges([rare], cash, april, march))).toHaveLength(1);
  // A ratio needs a positive amount to start from; otherwise it is null.
  expect([changeRatio(50, 0), changeRatio(150, 100), changeRatio(1, -50)]).toEqual([null, 0.5, null]);
});
