import { onLostWrite } from '@/core/lost-writes';

import { txn } from './jest-rows';
import { isMistyped, rebalancePreview, slipIn, undoes } from './rebalance';
import { rebalanceWallet } from './wallet-requests';

test('a reconciliation that does not say what it did has failed, and everything is read anew', async () => {
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ diff: 3 }));
  const reread = jest.fn();
  const stop = onLostWrite(reread);
  const { data, error } = await rebalanceWallet({ walletId: 'cash', actual: 5, on: '2025-03-01' });
  stop();
  expect([data, error?.code]).toEqual([null, undefined]);
  expect(error).not.toBeNull();
  expect(reread).toHaveBeenCalledTimes(1);
});

test.each([
  ['a card that owes more', -1000, -1200, 0, true, { mode: 'txn', diff: -200, kind: 'expense' }],
  ['a card that owes less', -1000, -800, 0, true, { mode: 'txn', diff: 200, kind: 'income' }],
  ['less than a cent', 10, 10.004, 2, true, { mode: 'none', diff: 0 }],
  ['sums of cents', 0.3, 0.1 + 0.2, 2, true, { mode: 'none', diff: 0 }],
  ['a cent', 10, 10.006, 2, true, { mode: 'txn', diff: 0.01, kind: 'income' }],
  ['whole units', 10, 12.4, 0, true, { mode: 'txn', diff: 2, kind: 'income' }],
  ['a wallet without entries', 0, 55, 2, false, { mode: 'opening', diff: 55 }],
] as const)('a reconciliation for %s', (_, balanceOnDay, actual, decimals, hasEarlier, expected) => {
  expect(rebalancePreview({ balanceOnDay, actual, decimals, hasEarlier })).toEqual(expected);
});

test.each([
  ['last month was already in the balance', -5000, 5000, true],
  ['a coffee was forgotten since', -5030, 5000, true],
  ['an old coffee explains no large gap', -5000, 30, false],
  ['the gap goes the other way', 5000, 5000, false],
])('%s: entries from before the wallet was made', (_, diff, older, expected) => {
  expect(undoes(diff, older)).toBe(expected);
});

test.each([
  ['none', 0, 1200, true],
  ['none, and something was spent since', 0, -30, false],
  ['a zero too many', 82_500, -74_250, true],
  ['a zero too many, and a coffee was forgotten since', 82_500, -74_300, true],
  ['three zeros too few', 8250, 8_241_750, true],
  ['an overdrawn account with a zero too few', -50, -450, true],
  ['a forgotten salary', 8250, 15_000, false],
  ['more spent than there was', 8250, -9000, false],
])('a wallet was given %s', (_, given, diff, expected) => {
  expect(isMistyped(given, diff)).toBe(expected);
});

test.each([
  ['a zero too many', 0, 11_955, -12_060, 11_955],
  ['a zero too many, seen some days later', 3, 11_955, -12_060, 11_955],
  ['too little taken off', 0, -1000, 500, -1000],
  ['another gap the same way', 0, -1000, -500, null],
  ['another gap some days later', 3, -1000, 300, null],
])('%s: the adjustment that goes', (_, daysAgo, change, diff, expected) => {
  const kind = change > 0 ? 'income' : 'expense';
  const adjusted = txn(`2025-03-0${9 - daysAgo}`, Math.abs(change), { kind, category_id: 'adjust' });
  const others = { ...adjusted, id: 'theirs', owner_id: 'partner' };
  const rows = [txn('2025-03-09', 30), others, adjusted, { ...adjusted, id: 'former' }];
  const slip = slipIn(rows, new Set(['adjust']), { diff, on: '2025-03-09', owner: 'me' });
  expect(slip && [slip.id, slip.change]).toEqual(expected && [adjusted.id, expected]);
});
