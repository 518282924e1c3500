/*
 * Checks the plain functions behind the fund form, from filling it in to the values sent on
 * saving. `fund` builds a stored record and `newForm` a form for a fund not made yet, both with
 * overrides. The last tests keep three versions of a fund apart: the form as it was opened, the
 * form as typed, and the record as it is stored by now.
 */
import { wallet } from '@/spending/jest-rows';
import type { Fund } from '@/spending/records';

import {
  canSaveFund,
  fundFormOf,
  fundInputOf,
  type FundForm,
  isExcluded,
  newFundForm,
  newWalletOf,
  walletsForFund,
  withWallet,
} from './fund-form';

/**
 * Serves as today, so it is the date a form holds while its fund has none.
 */
const day = '2025-03-10';
const fund = (more: Partial<Fund> = {}): Fund => ({
  id: 'trip',
  wallet_id: 'bank',
  name: 'Trip',
  target_amount: 900,
  due_on: null,
  icon: null,
  color: null,
  ...more,
});
/**
 * newFundForm starts at a target of 0, which cannot be saved. With 900 the form is valid, so a row
 * that spoils one field tests that field alone.
 */
const newForm = (more: Partial<FundForm> = {}): FundForm => ({
  ...newFundForm({ name: 'Trip', art: null }, day),
  target: 900,
  ...more,
});

test.each<[saved: boolean, Partial<FundForm>]>([
  [true, {}],
  [false, { name: '  ' }],
  [false, { target: 0 }],
  [false, { target: 1e15 }],
])('saved: %s, %j', (saved, more) => {
  expect(canSaveFund(newForm(more))).toBe(saved);
});

test('a new wallet takes the first free name and stays out of totals unless that is switched off', () => {
  // Names are compared without regard to case or outer spaces, so ' TRIP ' already takes "Trip";
  // "Trip 2" is taken as well, which leaves 3.
  const taken = [wallet('a', { name: ' TRIP ' }), wallet('b', { name: 'Trip 2' })];
  expect(newWalletOf(newForm({ name: ' Trip ' }), taken)).toEqual({
    id: null,
    name: 'Trip 3',
    kind: 'bank',
    openingBalance: 0,
    excludeFromTotal: true,
  });
  expect(newWalletOf(newForm({ excluded: false }), [])).toMatchObject({
    name: 'Trip',
    excludeFromTotal: false,
  });
  // The number has to fit into the 60 characters too, so sixty x lose two for " 2". In the second
  // name the island takes two code units, and a cut at 58 would split it; it is dropped whole and
  // 57 x remain.
  for (const [name, free] of [
    ['x'.repeat(60), `${'x'.repeat(58)} 2`],
    [`${'x'.repeat(57)}🏝!`, `${'x'.repeat(57)} 2`],
  ] as const)
    expect(newWalletOf(newForm({ name }), [wallet('a', { name })]).name).toBe(free);
});

test('the switch follows the chosen wallet until it is set', () => {
  const wallets = new Map([['bank', wallet('bank')]]);
  const inBank = withWallet(newForm(), 'bank', wallets);
  expect(isExcluded(inBank, wallets)).toBe(false);
  // Undefined, not false: an untouched switch sends no setting for the wallet.
  expect(fundInputOf(inBank, 'bank', null, null).excludeFromTotal).toBeUndefined();
  expect(isExcluded({ ...inBank, excluded: true }, wallets)).toBe(true);
  // Going back to a new wallet keeps what the switch last showed, here false from the bank, rather
  // than the true that a new form begins with.
  expect(isExcluded(withWallet(inBank, null, wallets), wallets)).toBe(false);
});

test('cards and the wallets of other funds are not offered, the edited fund keeps its own', () => {
  const [bank, cash, card] = [wallet('bank'), wallet('cash'), wallet('card', { kind: 'credit_card' })];
  const old = wallet('old', { archived_at: day });
  const offered = (own?: typeof bank) =>
    walletsForFund([bank, cash, card], [fund()], own).map(({ id }) => id);
  // The fund from `fund()` sits in the bank and the card cannot hold one, which leaves cash.
  expect(offered()).toEqual(['cash']);
  expect(offered(bank)).toEqual(['bank', 'cash']);
  // An archived wallet is not in the list handed in, so the fund's own is added at the end.
  expect(offered(old)).toEqual(['cash', 'old']);
});

test('a new fund is saved as it stands in the form', () => {
  const form = { ...newFundForm({ name: ' Holiday ', art: 'plane' }, day), target: 50, due: '2025-08-01' };
  const input = { id: null, name: 'Holiday', walletId: 'made', target: 50, icon: 'i:plane', color: 'stone' };
  expect(fundInputOf(form, 'made', null, null)).toMatchObject({ ...input, dueOn: null });
  // Its first save was stored without an answer; a date was taken out since.
  const stored = fund({ id: 'lost', name: 'Holiday', due_on: '2025-08-01' });
  // Without an opened form there is nothing to compare with: the typed values go out whole, and
  // the stored row gives the id to update.
  expect(fundInputOf(form, 'made', stored, null)).toMatchObject({ ...input, id: 'lost', dueOn: null });
});

test('an edit sends what was changed, and the rest as it is stored by now', () => {
  const opened = fundFormOf(fund(), day);
  const stored = fund({
    name: 'Japan',
    wallet_id: 'cash',
    target_amount: 1200,
    due_on: '2025-12-01',
    icon: 'g:car',
    color: 'sky',
  });
  const now = { id: 'trip', name: 'Japan', target: 1200, icon: 'g:car', color: 'sky' };
  // Only the date differs from the opened form, so name, target and wallet come from the record,
  // although the form still says Trip, 900 and bank.
  expect(fundInputOf({ ...opened, hasDue: true, due: '2025-09-01' }, 'bank', stored, opened)).toEqual({
    ...now,
    walletId: 'cash',
    dueOn: '2025-09-01',
    excludeFromTotal: undefined,
  });
  // 'made' differs from the wallet the form was opened with, so it counts as a change and wins
  // over the stored 'cash'.
  expect(fundInputOf(opened, 'made', stored, opened)).toMatchObject({
    ...now,
    walletId: 'made',
    dueOn: '2025-12-01',
  });
});
