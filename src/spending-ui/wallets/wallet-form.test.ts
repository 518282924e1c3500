/*
 * Pins down how a wallet's form turns into what is written: the sign of the opening amount, the
 * stored value for whatever was left alone, and the kinds a wallet may change to. Tests of an edit
 * open a form from a row, alter a copy and pass both to `walletDetails` with the row as stored.
 */
import { wallet } from '@/spending/jest-rows';

import { NEW_WALLET, newWalletDetails, walletDetails, walletFormOf, withKind } from './wallet-form';
import { allowedWalletKinds, walletHasTxns } from './wallet-kinds';

test.each([
  ['an overdrawn wallet', { kind: 'bank', opening_balance: -500 }],
  ['a card in credit', { kind: 'credit_card', opening_balance: 50 }],
] as const)('renaming %s leaves its opening balance alone', (_, more) => {
  const row = wallet('w', more);
  const opened = walletFormOf(row, 2);
  // Neither the opening text nor the side of the cards changed, so -500 and 50 come straight from
  // the row and not from the form's text.
  expect(walletDetails(opened, { ...opened, name: ' New ' }, row)).toMatchObject({
    name: 'New',
    openingBalance: more.opening_balance,
  });
});

test('what an overdrawn account is short of is not money in it', () => {
  const overdrawn = { ...NEW_WALLET, kind: 'bank', opening: '-250.75' } as const;
  expect(newWalletDetails(overdrawn).openingBalance).toBe(-250.75);
});

test('a new name does not share a wallet again that has become private meanwhile', () => {
  const opened = walletFormOf(wallet('w', { shared: true }), 2);
  // `shared` is true in both forms and so counts as untouched; the newer false of the row wins.
  const details = walletDetails(opened, { ...opened, name: 'New' }, wallet('w', { shared: false }));
  expect(details).toMatchObject({ name: 'New', shared: false });
});

test('an amount held never becomes an amount owed', () => {
  const bank = { ...NEW_WALLET, opening: '70' };
  expect(withKind(bank, 'ewallet').opening).toBe('70');
  expect(withKind(bank, 'credit_card').opening).toBe('');
  const row = wallet('w', { kind: 'cash', opening_balance: 70 });
  const opened = walletFormOf(row, 0);
  // The text is 70 again, as when opened, so only the crossing to a card makes it count as typed
  // and turn into -70.
  const card = { ...withKind(opened, 'credit_card'), opening: '70' };
  expect(walletDetails(opened, card, row)).toMatchObject({ kind: 'credit_card', openingBalance: -70 });
});

test('a wallet in use stays on its side of the credit cards', () => {
  expect(allowedWalletKinds('credit_card', true)).toEqual(['credit_card']);
  expect(allowedWalletKinds('cash', true)).toEqual(['cash', 'bank', 'ewallet']);
  expect(allowedWalletKinds('cash', false)).toHaveLength(4);
  // New, still unknown, could not be read, none, one.
  expect([
    walletHasTxns(true, undefined),
    walletHasTxns(false, undefined),
    walletHasTxns(false, null),
    walletHasTxns(false, 0),
    walletHasTxns(false, 1),
  ]).toEqual([false, true, false, false, true]);
});
