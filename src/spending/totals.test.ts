/*
 * Checks balances, period totals and the small figures of the cards with short lists of entries. A
 * `txn` is an expense from the wallet 'cash' unless its last argument says otherwise. The wallet
 * set, the period and today are passed in, and many rows are there to be left out because they
 * miss one of these. Amounts such as 0.1 and 0.2 have to add up to exactly 0.3, which plain
 * floating-point addition does not give.
 */
import { txn, wallet } from './jest-rows';
import {
  balanceAt,
  balanceChange,
  existedOn,
  heldOn,
  lentAndRepaid,
  otherInTotal,
  otherOutTotal,
  realizedRows,
  reportRows,
  scheduledByWallet,
  scheduledSummary,
  totalsFor,
  usedSplit,
  walletsTotal,
  withoutInvestments,
} from './totals';

const today = '2025-03-10';
const march = { start: '2025-03-01', end: '2025-03-31' };
const cash = new Set(['cash']);

test('what is dated tomorrow waits outside the balance', () => {
  const rows = [
    txn('2025-03-11', 100, { kind: 'transfer', to_wallet_id: 'bank' }),
    txn('2025-03-11', 0.1),
    txn('2025-03-12', 0.2),
    txn('2025-03-12', 30, { kind: 'income', wallet_id: 'bank' }),
    txn(today, 7),
    txn('2025-04-02', 50),
  ];
  // 'cash' loses 100 + 0.1 + 0.2 + 50 and 'bank' gains 100 + 30. The 7 of today is not waiting any
  // more.
  expect(scheduledByWallet(rows, today)).toEqual(
    new Map([
      ['cash', -150.3],
      ['bank', 130],
    ]),
  );
  expect(realizedRows(rows, today)).toEqual([rows[4]]);
  // The summary keeps to March and to income and expenses, so neither the 50 of April nor the
  // transfer is in it.
  expect(scheduledSummary(rows, cash, march, today)).toEqual({ count: 2, spent: 0.3, earned: 0 });
  expect(scheduledSummary(rows, new Set(['bank']), march, today)).toEqual({ count: 1, spent: 0, earned: 30 });
});

test('what has happened where it was recorded is in the balance, and in none of a day before', () => {
  const rows = [txn('2025-03-11', 5, { happened: true }), txn('2025-03-11', 7)];
  expect(realizedRows(rows, today)).toEqual([rows[0]]);
  expect(balanceAt(100, rows, cash, today, today)).toBe(100);
  // The balance of 100 already has the 5 taken off, though it is dated tomorrow; going back a day
  // returns it. The 7 was never taken off and so is not returned.
  expect(balanceAt(100, rows, cash, '2025-03-09', today)).toBe(105);
});

test('totals leave out transfers, other wallets and kinds from newer versions', () => {
  // The first three rows count, with the first and last day of the period included. `JSON.parse`
  // yields `any`, which lets a kind that the type does not know past the checker.
  const rows = [
    txn('2025-03-01', 0.1),
    txn('2025-03-31', 0.2, { category_id: 'invest' }),
    txn('2025-03-05', 10, { kind: 'income' }),
    txn('2025-03-05', 99, { kind: 'transfer', wallet_id: 'bank', to_wallet_id: 'cash' }),
    txn('2025-03-05', 99, { wallet_id: 'bank' }),
    txn('2025-04-01', 99),
    txn('2025-03-05', 99, { kind: JSON.parse('"gift"') }),
  ];
  expect(totalsFor(rows, cash, march, new Set(['invest']))).toEqual({
    spent: 0.3,
    earned: 10,
    invested: 0.2,
    living: 0.1,
    net: 9.7,
    count: 3,
  });
  expect(withoutInvestments(rows.slice(0, 3), new Set(['invest']))).toEqual([rows[0], rows[2]]);
});

// The interest, what reports count of it, and the rest of the 1000. Interest above the payment is
// capped at 1000, and NaN is treated like none.
test.each([
  [120, 120, 880],
  [1500, 1000, 0],
  [0, null, 1000],
  [Number.NaN, null, 1000],
])('a repayment of 1000 with %d interest counts as %p', (debt_interest, counted, other) => {
  const repayment = txn('2025-03-05', 1000, { category_id: 'repay', debt_interest });
  const rows = [repayment, txn('2025-03-05', 20, { kind: 'income', category_id: 'borrow' })];
  const [otherIn, otherOut] = [new Set(['borrow']), new Set(['repay'])];
  const lunch = txn('2025-03-05', 7);
  // The repayment shrinks to its interest, or vanishes without any; the borrowed 20 is left out
  // either way.
  expect(reportRows([lunch, ...rows], otherIn, otherOut)).toEqual(
    counted === null ? [lunch] : [lunch, { ...repayment, amount: counted }],
  );
  const elsewhere = [{ wallet_id: 'bank' }, { occurred_on: '2025-04-01' }];
  // Both rows three times: as they are, in another wallet and in another month. Only the first
  // pair may reach the totals.
  const all = [{}, ...elsewhere].flatMap((place) => rows.map((row) => ({ ...row, ...place })));
  expect(otherOutTotal(all, cash, march, otherOut)).toBe(other);
  expect(otherInTotal(all, cash, march, otherIn)).toBe(20);
});

test('newly borrowed money does not make up for what was lent', () => {
  const of = (category_id: string, amount: number, kind: 'expense' | 'income' = 'expense') =>
    txn('2025-03-05', amount, { category_id, kind });
  const rows = [of('lend', 100), of('collect', 30, 'income'), of('repay', 50), of('borrow', 80, 'income')];
  const only = (id: string) => new Set([id]);
  const loans = {
    lent: only('lend'),
    collected: only('collect'),
    repaid: only('repay'),
    borrowed: only('borrow'),
  };
  // Each pair is netted by itself and not below zero: 100 - 30 = 70 lent, and 50 - 80 counts as 0.
  // With a second repayment it is 70 + (100 - 80) = 90.
  expect(lentAndRepaid(rows, cash, march, loans)).toBe(70);
  expect(lentAndRepaid([...rows, of('repay', 50)], cash, march, loans)).toBe(90);
});

test('an earlier balance takes back what came since, with one side of a transfer hidden', () => {
  const rows = [
    txn('2025-03-20', 500),
    txn(today, 50, { kind: 'income' }),
    txn('2025-03-08', 30, { kind: 'transfer', to_wallet_id: 'hidden' }),
    txn('2025-03-07', 20, { kind: 'transfer', wallet_id: 'hidden', to_wallet_id: 'cash' }),
    txn('2025-03-05', 5),
  ];
  // 100 - 50 + 30 - 20 = 60: the income and both transfers are undone. The 5 of that very day
  // stays in, and the 500 still to come was never part of the balance.
  expect(balanceAt(100, rows, cash, '2025-03-05', today)).toBe(60);
  expect(balanceAt(100, rows, cash, today, today)).toBe(100);
  // With both wallets in view the transfers cancel out, which leaves 100 - 50.
  expect(balanceAt(100, rows, new Set(['cash', 'hidden']), '2025-03-05', today)).toBe(50);
});

test('archiving a wallet leaves what there was before as it was, unless it was made after that', () => {
  const rows = [txn('2025-03-08', 30, { kind: 'transfer', wallet_id: 'old', to_wallet_id: 'cash' })];
  const old = wallet('old', { balance: 5, archived_at: new Date(2025, 2, 9, 12).toISOString() });
  const held = (date: string) => heldOn([wallet('cash', { balance: 100 }), old], rows, date, today);
  // Before the transfer 'cash' had 70 and 'old' 35, after it 100 and 5: 105 both times. From the
  // day of archiving 'old' is no longer counted.
  expect(['2025-03-07', '2025-03-08', '2025-03-09', today].map(held)).toEqual([105, 105, 100, 100]);
  // Made an hour before it was archived, so on the 8th it did not exist and its 5 must not appear.
  const mistake = { ...old, created_at: new Date(2025, 2, 9, 11).toISOString() };
  expect(heldOn([wallet('cash', { balance: 100 }), mistake], [], '2025-03-08', today)).toBe(100);
});

test('small figures of the cards', () => {
  const wallets = [0.1, 0.2, 50].map((balance) =>
    wallet('w', { balance, exclude_from_total: balance === 50 }),
  );
  expect(walletsTotal(wallets)).toBe(0.3);
  expect([balanceChange(0.3, 0.1), balanceChange(Number.NaN, 1)]).toEqual([0.2, null]);
  // The share is the first figure in the sum of both: 1 of 3 gives 33. Nothing at all gives null,
  // and a negative second figure ends at 100.
  expect([usedSplit(0, 0), usedSplit(0, 10), usedSplit(1, 2), usedSplit(5, -3)]).toEqual([
    null,
    { usedPct: 0 },
    { usedPct: 33 },
    { usedPct: 100 },
  ]);
  // Built from local time, since the UTC date of a late evening can already be the next day; the
  // local day is the one that counts.
  const lateEvening = new Date(2025, 2, 9, 23, 30).toISOString();
  expect([existedOn(lateEvening, '2025-03-09'), existedOn(lateEvening, '2025-03-08')]).toEqual([true, false]);
  // A missing or unreadable creation date counts as having existed all along.
  expect([existedOn(undefined, '2000-01-01'), existedOn('soon', '2000-01-01')]).toEqual([true, true]);
});
