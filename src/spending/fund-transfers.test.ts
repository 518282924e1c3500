/*
 * Checks the two sums that split transfers into money saved in funds and money that left the
 * wallets in view. Both take the same entries, scope, funds and date range, and neither goes below
 * zero.
 */
import { fundContributions, netTransfersOut } from './fund-transfers';
import { txn } from './jest-rows';

test('money put into funds and money moved away are told apart', () => {
  const range = { start: '2025-03-01', end: '2025-03-31' };
  const scope = new Set(['cash', 'bank', 'trip']);
  const funds = new Set(['trip', 'car']);
  const transfer = (from: string, to: string | null, amount: number, date = '2025-03-01') =>
    txn(date, amount, { kind: 'transfer', wallet_id: from, to_wallet_id: to });
  // In scope are two plain wallets and the fund 'trip'; 'car' is a fund outside it and 'partner' a
  // plain wallet outside it.
  const counted = [
    transfer('cash', 'trip', 0.1),
    transfer('bank', 'car', 0.2, '2025-03-31'),
    transfer('cash', 'partner', 10),
    transfer('trip', 'partner', 5),
    transfer('partner', 'bank', 1),
  ];
  // None of these adds to either sum, but 'car' to 'cash' takes 100 off the contributions.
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
  // 0.1 + 0.2 - 100 is below zero, so it gives 0.
  expect(fundContributions([...counted.slice(0, 3), ...others], scope, funds, range)).toBe(0);
  expect(fundContributions(counted.slice(0, 3), scope, funds, range)).toBe(0.3);
  // 10 + 5 - 1: money leaving a fund for an outside wallet counts as moved out, and what came in
  // is taken off.
  expect(netTransfersOut(txns, scope, funds, range)).toBe(14);
  expect(netTransfersOut(counted.slice(4), scope, funds, range)).toBe(0);
});

test('what a fund paid for or gave back is no longer saved in it', () => {
  const range = { start: '2025-03-01', end: '2025-03-31' };
  const funds = new Set(['trip']);
  const put = txn('2025-03-01', 13, { kind: 'transfer', to_wallet_id: 'trip' });
  const back = txn('2025-03-20', 1, { kind: 'transfer', wallet_id: 'trip', to_wallet_id: 'cash' });
  const spent = txn('2025-03-10', 11, { wallet_id: 'trip' });
  const rows = [put, back, spent, txn('2025-03-10', 5)];
  // 13 put in, less 1 given back and 11 spent from the fund.
  expect(fundContributions(rows, new Set(['cash', 'trip']), funds, range)).toBe(1);
  // Out of view, what it paid for counts nowhere else.
  expect(fundContributions(rows, new Set(['cash']), funds, range)).toBe(12);
  // Without the deposit the sum would be -12.
  expect(fundContributions(rows.slice(1), new Set(['cash', 'trip']), funds, range)).toBe(0);
});
