import { onLostWrite } from '@/core/lost-writes';

import { txn, wallet } from './jest-rows';
import { isBackTo, rebalancePreview, reconciliation, startOf } from './rebalance';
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

type Known = Parameters<typeof reconciliation>[2];

const on = '2025-03-09';

/** What becomes of a gap in a wallet with older entries. */
function reconciled(
  actual: number,
  known: Partial<Known> = {},
  byOpening: boolean | null = null,
  of = wallet('cash'),
) {
  return reconciliation(
    of,
    { actual, on, byOpening },
    {
      balanceOnDay: 0,
      hasEarlier: true,
      decimals: 2,
      lately: [],
      adjustments: new Set(['adjust']),
      start: null,
      isBack: false,
      ...known,
    },
  );
}

test.each([
  ['last month was already in the balance', -5000, 5000, true],
  ['a coffee was forgotten since', -5030, 5000, true],
  ['an old coffee explains no large gap', -5000, 30, false],
  ['the gap goes the other way', 5000, 5000, false],
  ['the first salary came on top and was spent', -5000, 5000, false, 600],
])('%s: entries up to the day a wallet was made', (_, diff, older, expected, given = 1_000_000) => {
  const start = { given, older };
  expect(reconciled(diff, { start })).toMatchObject({ asks: true, byOpening: expected });
});

test.each([
  ['was never counted', undefined, [], { given: 90, older: -20 }],
  ['was counted since it was made', '2025-03-06', [], { given: 70, older: 0, reconciled: true }],
  ['was adjusted after that', '2025-03-06', [txn('2025-03-08', 1, { category_id: 'adjust' })], null],
  ['has a balance from before it was made', '2025-03-01', [], { given: 100, older: -30 }],
])('the start of a wallet that %s', (_, said, adjusted, expected) => {
  const purse = wallet('cash', { opening_balance: 90, balance: 65 });
  const elsewhere = txn('2025-03-08', 1, { wallet_id: 'bank', category_id: 'adjust' });
  const rows = [...adjusted, elsewhere, txn('2025-03-07', 5), txn('2025-03-05', 30)];
  const known = { said, rows, adjustments: new Set(['adjust']), today: on };
  expect(startOf(purse, '2025-03-05', known)).toEqual(expected);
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
  const start = { given, older: 0 };
  expect(reconciled(diff, { start })).toMatchObject({
    byOpening: expected,
    preview: { mode: expected ? 'opening' : 'txn', diff },
  });
  expect(reconciled(diff, { start }, !expected).byOpening).toBe(!expected);
  // What a card owes is below zero.
  const card = wallet('visa', { kind: 'credit_card' });
  expect(reconciled(-diff, { start: { given: -given, older: 0 } }, null, card).byOpening).toBe(expected);
});

test.each([
  ['more than was spent since was missing in the file', -25_000, true],
  ['also in one that told a starting balance', -25_000, true, 2000],
  ['less may have been forgotten since', -30, false],
  ['once it was counted, all has been spent since', -25_000, false, 0, '2025-03-04'],
])('a wallet that a file has filled: %s', (_, diff, expected, opening_balance = 0, said?: string) => {
  const rows = [txn('2025-03-07', 45), txn('2025-03-05', 30_000)];
  const known = { said, rows, adjustments: new Set<string>(), today: on, imported: true };
  const start = startOf(wallet('cash', { balance: 60_000, opening_balance }), '2025-03-05', known);
  expect(reconciled(diff, { start })).toMatchObject({ asks: true, byOpening: expected });
});

test.each([
  ['a zero too many', 334_000, -300_600, true],
  ['a zero too few', 3340, 30_060, true],
  ['what was there before much was spent', 2000, -1790, false],
  ['nothing', 0, 1200, false],
])('a new wallet was said to hold %s when it was reconciled', (_, given, diff, expected) => {
  const start = { given, older: 0, reconciled: true };
  expect(reconciled(diff, { start })).toMatchObject({ asks: expected, byOpening: expected });
});

test.each([
  ['nothing', [], true],
  ['only a coffee of this week', [txn('2025-03-08', 30)], true],
  ['a purchase of last month', [txn('2025-03-08', 30), txn('2025-02-20', 30)], false],
  ['an adjustment of this week', [txn('2025-03-08', 30, { category_id: 'adjust' })], false],
  ['nothing yet, being new,', [], false, '2025-02-20T03:00:00Z'],
])('a wallet with %s since early last month', (_, rows, expected, created_at = '2024-11-05T03:00:00Z') => {
  expect(isBackTo(wallet('cash', { created_at }), on, rows, new Set(['adjust']))).toBe(expected);
});

test('who comes back after months may leave what happened meanwhile out of income and spending', () => {
  const preview = { mode: 'txn', diff: -33_200, kind: 'expense' };
  expect(reconciled(-33_200)).toMatchObject({ asks: false, preview });
  expect(reconciled(-33_200, { isBack: true })).toMatchObject({ asks: true, byOpening: false, preview });
  expect(reconciled(-33_200, { isBack: true }, true).preview).toEqual({ mode: 'opening', diff: -33_200 });
});

test.each([
  ['a zero too many', 0, 11_955, -12_060, 11_955],
  ['a zero too many, seen some days later', 3, 11_955, -12_060, 11_955],
  ['too little taken off', 0, -1000, 500, -1000],
  ['another gap the same way', 0, -1000, -500, null],
  ['another gap some days later', 3, -1000, 300, null],
])('%s: the adjustment that goes', (_, daysAgo, change, diff, gone) => {
  const kind = change > 0 ? 'income' : 'expense';
  const adjusted = txn(`2025-03-0${9 - daysAgo}`, Math.abs(change), { kind, category_id: 'adjust' });
  const others = { ...adjusted, id: 'theirs', owner_id: 'partner' };
  const lately = [txn(on, 30), others, adjusted, { ...adjusted, id: 'former' }];
  const { slip, preview } = reconciled(diff, { lately });
  expect(slip && [slip.id, slip.change]).toEqual(gone && [adjusted.id, gone]);
  expect(preview.diff).toBe(diff + (gone ?? 0));
});
