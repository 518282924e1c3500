/*
 * Checks how a fund stands, the totals over several funds, and what counts as spent from one. The
 * first two tests hand fundProgress a spent sum of 0; the last one works it out with spentFrom
 * from entries and passes it on. Entries are listed newest first, because spentFrom walks back
 * from the present balance.
 */
import { txn } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { fundProgress, fundTotals, spentFrom } from './fund-progress';

const today = '2025-03-10';

// On 9 April no whole month is left, so the state is 'missing', yet the month count is raised to 1
// and the sum is still 60. The due day itself gives the same sum but 'dueMissing'.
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
  // Saved counts 0.1, 0.2, 5 and 0, since 10 is capped at the target and -3 counts as empty. The
  // sums a month are 4.9, 4.8, none and 8, together 17.7.
  const funds = [0.1, 0.2, 10, -3].map((saved) => fundProgress(due, saved, today, 2, 0));
  expect(fundTotals(funds)).toEqual({ saved: 5.3, target: 20, perMonth: 17.7 });
});

test('what a fund was used for it does not lack, until it fills up again', () => {
  const [paid, put] = [{ wallet_id: 'trip' }, { kind: 'transfer', to_wallet_id: 'trip' }] as const;
  const back = { kind: 'transfer', wallet_id: 'trip', to_wallet_id: 'cash' } as const;
  const full = txn('2025-01-05', 100, put);
  // The balance is given, not added up from the entries, so a case must choose the two to match.
  const of = (due_on: string | null, balance: number, ...entries: Txn[]) => {
    const fund = { wallet_id: 'trip', target_amount: 100, due_on };
    return fundProgress(fund, balance, today, 2, spentFrom(entries, fund, balance, today));
  };
  // From a balance of 0, undoing 30 and 70 brings it back to 100, the target, so the fund had been
  // full and 100 was spent. The 500 left another wallet and is skipped.
  const used = [txn('2025-03-02', 500), txn('2025-03-02', 30, paid), txn('2025-02-20', 70, back), full];
  for (const due of [null, '2025-03-01', '2025-04-20'])
    expect(of(due, 0, ...used)).toMatchObject({ state: 'spent', spent: 100, perMonth: null });
  expect(of('2025-03-01', 0, txn('2025-03-01', 60, paid))).toMatchObject({ state: 'spent', spent: 60 });
  // This lies more than 80 days before the due day, but still counts as that day has come and
  // nothing was put in since.
  expect(of('2025-03-01', 0, txn('2024-10-02', 100, paid))).toMatchObject({ state: 'spent', spent: 100 });
  // Here the 40 put in later shows that the fund was filling up again, so the walk stops before
  // last year's payment.
  const lastYear = [txn('2025-01-05', 40, put), txn('2024-03-02', 100, paid)];
  expect(of('2025-03-01', 40, ...lastYear)).toMatchObject({ state: 'dueMissing', missing: 60 });
  // What was paid in March is not for next year, and a deposit leaves a fund that was never full short.
  expect(of('2026-03-01', 0, ...used)).toMatchObject({ state: 'perMonth' });
  expect(of(null, 20, txn('2025-03-05', 20, put), ...used)).toMatchObject({ state: 'missing', missing: 80 });
  // Undoing the 10 gives 50 and undoing the 50 gives 0: the balance never stood at 100, so the 10
  // is not told as spent.
  const deposit = [txn('2025-03-05', 10, paid), txn('2025-02-01', 50, put)];
  expect(of(null, 40, ...deposit)).toMatchObject({ state: 'missing', missing: 60 });
});
