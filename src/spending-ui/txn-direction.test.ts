/*
 * Checks from which side a transfer is seen, how a day adds up, and what taking away the last
 * weekday does.
 */
import { txn } from '@/spending/jest-rows';

import { dayTotal, transferDir } from './txn-direction';
import { withDayToggled } from './weekday-filter';

const mine = new Set(['cash', 'bank']);
const move = (wallet_id: string, to_wallet_id: string) =>
  txn('2025-03-01', 5, { kind: 'transfer', category_id: null, wallet_id, to_wallet_id });

// With both ends among the wallets, or neither, nothing comes or goes, and the transfer adds 0.
it.each([
  ['cash', 'card', 'out', -5],
  ['card', 'bank', 'in', 5],
  ['cash', 'bank', 'internal', 0],
  ['card', 'loan', 'internal', 0],
])('sees a transfer from %s to %s from the side of the wallets looked at', (from, to, direction, total) => {
  expect(transferDir(move(from, to), mine)).toBe(direction);
  expect(dayTotal([move(from, to)], mine)).toBe(total);
  expect(dayTotal([move(from, to)])).toBe(0);
});

it('adds up a day to the cent', () => {
  // Signed, 1 - 0.1 - 0.2 makes 0.7; the neutral sum adds all three to 1.3.
  const rows = [txn('2025-03-01', 0.1), txn('2025-03-01', 0.2), txn('2025-03-01', 1, { kind: 'income' })];
  expect([dayTotal(rows), dayTotal(rows, undefined, true)]).toEqual([0.7, 1.3]);
});

it('takes no weekday for every one', () => {
  // Taking away the only day gives all seven, never an empty week.
  expect([...withDayToggled(new Set([3]), 3)]).toHaveLength(7);
  expect([...withDayToggled(new Set([3]), 6)]).toEqual([3, 6]);
});
