import { txn } from '@/spending/jest-rows';

import { fundProgress, fundTotals, spentFrom } from './fund-progress';

const today = '2025-03-10';

test.each([
  [100, null, 150, { missing: 0, ratio: 1, state: 'reached', monthsLeft: null }],
  [100, '2025-01-01', 100, { state: 'reached', monthsLeft: 1, perMonth: null }],
  [0.3, null, 0.1 + 0.2, { missing: 0, state: 'reached' }],
  [0, null, 5, { target: 0, missing: 0, ratio: 0, state: 'reached' }],
  [Number.NaN, null, -5, { target: 0, saved: -5, missing: 0, ratio: 0, state: 'reached' }],
  [100, null, -20, { saved: -20, missing: 120, ratio: 0, state: 'missing', perMonth: null }],
  [100, null, Number.NaN, { saved: 0, missing: 100 }],
  [100, '2025-03-09', 40, { missing: 60, ratio: 0.4, state: 'dueMissing', monthsLeft: 0, perMonth: null }],
  [100, today, 40, { state: 'dueMissing', monthsLeft: 1, perMonth: 60 }],
  [100, '2025-04-09', 40, { state: 'missing', monthsLeft: 1, perMonth: 60 }],
  [100, '2025-06-10', 40, { state: 'perMonth', monthsLeft: 3, perMonth: 20 }],
  [100, '2025-06-09', 40, { monthsLeft: 2, perMonth: 30 }],
  // Three times 33.33 would leave a cent missing.
  [100, '2025-06-10', 0, { monthsLeft: 3, perMonth: 33.34 }],
])('a fund of %p due %p with %p saved', (target_amount, due_on, saved, progress) => {
  expect(fundProgress({ target_amount, due_on }, saved, today, 2, 0)).toMatchObject(progress);
});

test('what one fund has too much, or another less than nothing, hides nothing that the rest have or lack', () => {
  const due = { target_amount: 5, due_on: today };
  const funds = [0.1, 0.2, 10, -3].map((saved) => fundProgress(due, saved, today, 2, 0));
  expect(fundTotals(funds)).toEqual({ saved: 5.3, target: 20, perMonth: 17.7 });
});

test('a fund that was spent for its day, or some weeks before, lacks nothing', () => {
  const entries = [
    txn('2025-01-20', 60, { wallet_id: 'trip' }),
    txn('2025-03-02', 30, { wallet_id: 'trip' }),
    txn('2025-03-02', 500),
    txn('2024-03-02', 500, { wallet_id: 'trip' }),
  ];
  const of = (due_on: string, wallet_id = 'trip') => {
    const spent = spentFrom(entries, { wallet_id, due_on }, today);
    return fundProgress({ target_amount: 100, due_on }, 0, today, 2, spent);
  };
  expect(of('2025-03-01')).toMatchObject({ state: 'spent', spent: 90 });
  expect(of('2025-03-01', 'car')).toMatchObject({ state: 'dueMissing', missing: 100 });
  expect(of('2025-03-20')).toMatchObject({ state: 'missing', missing: 100 });
});
