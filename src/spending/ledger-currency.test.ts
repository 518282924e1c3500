/*
 * Plays events through `step` and follows `currencyPending`: undefined while unknown, null when
 * nothing waits, a pair of currencies when amounts do. Each load keeps the state it began with as
 * its mark. An answer that set out under another currency leaves the question open.
 */
import { failed, succeeded } from '@/core/outcome';

import type { LedgerLists } from './ledger-load';
import { type LedgerEffect, type LedgerEvent, START, step } from './ledger-state';

const lost = failed({ message: 'Network request failed' });
const listsWith = (currencyPending: LedgerLists['currencyPending']): LedgerLists => ({
  wallets: lost,
  categories: lost,
  categoryScopes: lost,
  tags: lost,
  funds: lost,
  budgets: lost,
  settings: lost,
  currencyPending,
  version: null,
});

test('whether amounts wait for a conversion is unknown until it was read for the present currency', () => {
  let state = START;
  let effects: readonly LedgerEffect[] = [];
  const play = (event: LedgerEvent) => void ({ state, effects } = step(state, event));
  const load = () => {
    const mark = state;
    return (answer: LedgerLists['currencyPending']) =>
      play({ type: 'loaded', mark, lists: listsWith(answer) });
  };
  play({ type: 'activated', today: '2025-01-31' });
  play({ type: 'appChanged', userId: 'ann', wealthVersion: 0, pulse: null });
  const firstLoad = load();
  play({ type: 'currencySeen', currency: 'VND' });
  firstLoad(lost);
  expect(state).toMatchObject({ currencyPending: undefined, error: { message: 'Network request failed' } });
  load()(succeeded(null));
  expect(state.currencyPending).toBeNull();

  // The owner has converted the household while a load was on its way.
  const late = load();
  play({ type: 'currencySeen', currency: 'USD' });
  // `play` overwrites `effects` with each event, so this load comes from the new currency alone.
  expect(effects).toEqual(['load']);
  late(succeeded(null));
  expect(state.currencyPending).toBeUndefined();
  load()(succeeded({ from: 'VND', to: 'USD' }));
  // A failed load takes nothing back: the pair read just before it stays.
  load()(lost);
  expect(state.currencyPending).toEqual({ from: 'VND', to: 'USD' });
});
