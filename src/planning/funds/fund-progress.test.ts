import { fundProgress, fundText, fundTotals, monthsUntil } from './fund-progress';

test.each([
  ['2025-01-15', '2025-03-15', 2],
  ['2025-01-15', '2025-03-14', 1],
  ['2024-01-31', '2024-02-29', 0],
  ['2024-12-01', '2026-01-01', 13],
  ['2025-03-15', '2025-01-15', 0],
])('from %s to %s it is %i months', (from, to, months) => {
  expect(monthsUntil(from, to)).toBe(months);
});

const today = '2025-03-10';

test.each([
  [100, null, 150, { missing: 0, ratio: 1, state: 'reached', monthsLeft: null }],
  [100, '2025-01-01', 100, { state: 'reached', monthsLeft: 1, perMonth: null }],
  [0.3, null, 0.1 + 0.2, { missing: 0, state: 'reached' }],
  [0, null, 5, { target: 0, missing: 0, ratio: 0, state: 'reached' }],
  [Number.NaN, null, -5, { target: 0, saved: -5, missing: 0, ratio: 0, state: 'reached' }],
  [100, null, -20, { saved: -20, missing: 120, ratio: 0, state: 'noDate', perMonth: null }],
  [100, null, Number.NaN, { saved: 0, missing: 100 }],
  [100, '2025-03-09', 40, { missing: 60, ratio: 0.4, state: 'due', monthsLeft: 0, perMonth: null }],
  [100, today, 40, { state: 'onTrack', monthsLeft: 1, perMonth: 60 }],
  [100, '2025-06-10', 40, { state: 'onTrack', monthsLeft: 3, perMonth: 20 }],
  [100, '2025-06-09', 40, { monthsLeft: 2, perMonth: 30 }],
])('a fund of %p due %p with %p saved', (target_amount, due_on, saved, progress) => {
  expect(fundProgress({ target_amount, due_on }, saved, today)).toMatchObject(progress);
});

test('what one fund has too much hides nothing that another lacks', () => {
  const funds = [10, 1, -3].map((saved) => fundProgress({ target_amount: 5, due_on: today }, saved, today));
  expect(fundTotals(funds)).toEqual({ saved: 6, target: 15, perMonth: 12 });
});

test.each([
  [null, 'missing'],
  ['2025-03-09', 'dueMissing'],
  [today, 'dueMissing'],
  ['2025-04-09', 'missing'],
  ['2025-04-10', 'perMonth'],
])('what a fund due %p is told to lack', (due_on, text) => {
  const progressOf = (saved: number) => fundProgress({ target_amount: 5, due_on }, saved, today);
  expect([fundText(progressOf(1), due_on, today), fundText(progressOf(5), due_on, today)]).toEqual([
    text,
    'reached',
  ]);
});
