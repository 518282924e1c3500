/*
 * Checks the functions that fill the entry sheet's form and adjust it when a choice is made or the
 * books change. Some return a whole form, so their results are compared with complete forms;
 * others return only the fields to change, so an exact match also proves that nothing else is
 * touched. The tests share fixtures but no mutable state, and each passes its own variations as
 * spread copies.
 */
import { wallet } from '@/spending/jest-rows';

import {
  fromAsset,
  newEntry,
  payingCard,
  storedForm,
  withCategory,
  withKind,
  withoutLostCategory,
  withoutLostTies,
  withoutLostWallets,
  withWallet,
} from './entry-form';
import { books, lunch, stored } from './jest-books';

const start = (ids: readonly string[], pickedWallet: string | null = null) => ({
  today: '2025-03-09',
  writableWallets: ids.map((id) => wallet(id)),
  pickedWallet,
});
/**
 * The amount of 0 stands for "left open". The target wallet is missing here so that each row can
 * add its own.
 */
const fund = { kind: 'transfer', amount: 0, date: '2025-03-09', categoryId: null, note: 'Trip' } as const;
const price = { amount: 220.5, date: '2025-03-04', categoryId: 'films', note: 'Films' };

// Columns after the name: books, prefill, expected source, expected target. With 'b' picked and
// 'b' also the target, the usual source equals the target and is dropped, giving null and 'b'. A
// prefilled source of 'old' is not writable, so the picked 'a' is used instead.
test.each([
  ['the only wallet', start(['a']), null, 'a', null],
  ['none of several', start(['a', 'b', 'c']), null, null, null],
  ['the one looked at', start(['a', 'b', 'c'], 'b'), null, 'b', null],
  ['none when that one takes no entries', start(['a', 'b'], 'shared'), null, null, null],
  ['money for a fund', start(['a', 'b'], 'a'), { ...fund, toWalletId: 'b' }, 'a', 'b'],
  ['never the fund itself as the source', start(['a', 'b'], 'b'), { ...fund, toWalletId: 'b' }, null, 'b'],
  ['no other target for an archived fund', start(['a', 'b'], 'a'), { ...fund, toWalletId: 'old' }, 'a', null],
  ["a subscription's wallet", start(['a', 'b'], 'a'), { ...price, walletId: 'b' }, 'b', null],
  ['not an archived one', start(['a', 'b'], 'a'), { ...price, walletId: 'old' }, 'a', null],
])('a new entry begins with %s', (_name, ledger, prefill, walletId, toWalletId) => {
  expect(newEntry(ledger, prefill)).toMatchObject({ walletId, toWalletId });
});

test('a new entry takes over what it is opened with', () => {
  // `String` serves as a ready-made function from text to text; it has to arrive as the same
  // function. The kind is not prefilled, so it falls back to an expense.
  expect(newEntry(start(['a']), { ...price, pays: String })).toMatchObject({
    kind: 'expense',
    amount: '220.5',
    date: '2025-03-04',
    categoryId: 'films',
    note: 'Films',
    pays: String,
  });
  expect(newEntry(start(['a']), fund)).toMatchObject({ kind: 'transfer', amount: '' });
});

test('a wallet that takes no entries any more is no choice for a new one', () => {
  const left = { writableWallets: books.writableWallets.filter(({ id }) => id !== 'cash') };
  const move = { ...lunch, walletId: 'cash', toWalletId: 'bank' };
  // Source and target are checked separately: losing one must not clear the other.
  expect(withoutLostWallets(move, left)).toEqual({ ...move, walletId: null });
});

test('a category deleted since is no choice any more', () => {
  // `toBe` requires the very same object back when nothing was lost, not an equal copy.
  expect(withoutLostCategory(lunch, books)).toBe(lunch);
  expect(withoutLostCategory(lunch, { categories: [] })).toEqual({ ...lunch, categoryId: null });
});

test('nor is an asset or a loan', () => {
  const tied = { ...lunch, invest: { mode: 'existing', assetId: 'fund' }, debtId: 'loan' } as const;
  expect(withoutLostTies(tied, books)).toEqual(tied);
  expect(withoutLostTies(tied, { ...books, assets: [], liabilities: [] })).toEqual(lunch);
  // Without write access both ties go, although the books still hold the asset and the loan.
  expect(withoutLostTies(tied, { ...books, canWrite: false })).toEqual(lunch);
});

test('a stored entry shows what it is tied to, and whether it was left out of the household', () => {
  const entry = stored(
    { note: null, location: null, in_wealth: false },
    {
      asset: { assetId: 'fund' },
      debt: { debtId: 'loan', interest: '20', principal: 80 },
    },
  );
  // The amount is the transaction's own, not 20 and 80 added up; the principal has no field in the
  // form.
  expect(storedForm(entry)).toMatchObject({
    amount: '100',
    note: '',
    location: '',
    inWealth: false,
    invest: { mode: 'existing', assetId: 'fund' },
    debtId: 'loan',
    interest: '20',
  });
});

test('one choice changes the others that depend on it', () => {
  // With just two wallets, a transfer from one leaves a single possible target, which is filled
  // in. With more, the target stays open.
  const two = { ...books, writableWallets: books.writableWallets.slice(0, 2) };
  const move = { ...lunch, kind: 'transfer', categoryId: null, toWalletId: 'bank' } as const;
  expect(withKind(lunch, 'expense', books)).toEqual({});
  expect(withKind(lunch, 'income', books)).toEqual({ kind: 'income', categoryId: null });
  expect(withKind({ ...lunch, toWalletId: null }, 'transfer', two).toWalletId).toBe('bank');
  expect(withKind({ ...lunch, toWalletId: 'cash' }, 'transfer', books).toWalletId).toBeNull();
  // The new source was the target, so the target is sought again and only 'cash' remains.
  expect(withWallet(move, 'bank', two, false)).toEqual({ walletId: 'bank', toWalletId: 'cash' });
  expect(withWallet(move, 'bank', books, false)).toEqual({ walletId: 'bank', toWalletId: null });
  expect(withWallet(lunch, 'bank', books, false)).toEqual({ walletId: 'bank', categoryId: null });
  expect(withWallet(lunch, 'bank', books, true)).toEqual({ walletId: 'bank' });
  expect(withCategory('salary', books)).toEqual({ categoryId: 'salary', kind: 'income' });
  expect(payingCard('card')).toMatchObject({ kind: 'transfer', categoryId: null, toWalletId: 'card' });
});

test('what comes from an asset goes on to the wallet that was to receive it; if none can, one has to be chosen', () => {
  const moved = { ...lunch, kind: 'transfer', walletId: null, toWalletId: 'bank' } as const;
  expect(fromAsset(moved, books)).toMatchObject({ expr: '12.5', walletId: 'bank', date: '2025-03-09' });
  expect(fromAsset({ ...lunch, kind: 'income' }, books).walletId).toBe('cash');
  // An empty string means that wallets exist but one must be picked; null is kept for having none
  // at all.
  for (const toWalletId of ['Minh', 'card', null])
    expect(fromAsset({ ...moved, toWalletId }, books).walletId).toBe('');
});
