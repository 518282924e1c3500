/*
 * Checks the count of months, the standing of a fund and the two sums over transfers. Every date
 * is a fixed string and `today` is handed in, so no result depends on the clock.
 */
import { txn } from '@/spending/jest-rows';

import { fundContributions, fundProgress, monthsUntil, netTransfersOut } from './funds';

// Only whole months count: 15 January to 14 March is a day short of two and gives 1, and a span
// that runs backwards gives 0, not a negative number.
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

// With 60 missing, 10 June is three whole months off and asks for 20 a month; 9 June leaves only
// two and asks for 30.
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

test('money put into funds and money moved away are told apart', () => {
  const range = { start: '2025-03-01', end: '2025-03-31' };
  const scope = new Set(['cash', 'bank', 'trip']);
  // `car` is a fund outside `scope`: a transfer into it still counts as a contribution, but not as
  // money moved away.
  const funds = new Set(['trip', 'car']);
  const transfer = (from: string, to: string | null, amount: number, date = '2025-03-01') =>
    txn(date, amount, { kind: 'transfer', wallet_id: from, to_wallet_id: to });
  const counted = [
    transfer('cash', 'trip', 0.1),
    transfer('bank', 'car', 0.2, '2025-03-31'),
    transfer('cash', 'partner', 10),
    transfer('trip', 'partner', 5),
    transfer('partner', 'bank', 1),
  ];
  // Each of these must be left out of both sums; a single one let in would shift a result by 100.
  const others = [
    transfer('trip', 'car', 100),
    transfer('partner', 'trip', 100),
    transfer('car', 'cash', 100),
    transfer('cash', 'bank', 100),
    transfer('cash', null, 100),
    transfer('cash', 'trip', 100, '2025-04-01'),
    transfer('cash', 'partner', 100, '2025-02-28'),
    txn('2025-03-05', 100, { to_wallet_id: 'partner' }),
  ];
  const txns = [...counted, ...others];
  expect(fundContributions(txns, scope, funds, range)).toBe(0.3);
  // 10 and 5 went to the partner and 1 came back, so 14 is left.
  expect(netTransfersOut(txns, scope, funds, range)).toBe(14);
  // Only the 1 that came in remains here, and the net stops at 0 instead of going negative.
  expect(netTransfersOut(counted.slice(4), scope, funds, range)).toBe(0);
});
