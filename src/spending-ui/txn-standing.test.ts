import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { standingOf } from './txn-standing';

const theirs = { owner_id: 'bo', shared: true };
const wallets = [
  wallet('cash'),
  wallet('old', { archived_at: '2025-01-01T00:00:00Z' }),
  wallet('added', { ...theirs, my_role: 'add' }),
  wallet('full', { ...theirs, my_role: 'full' }),
];
const ledger = {
  walletById: new Map(wallets.map((one) => [one.id, one])),
  categories: [category('charge', { system_key: 'card_charge' })],
};

test.each<[string, Partial<Txn>]>([
  ['open', {}],
  ['open', { asset_cashflow_id: 'flow' }],
  ['open', { wallet_id: 'added' }],
  ['open', { wallet_id: 'full', owner_id: 'bo' }],
  ['readOnly', { wallet_id: 'full', owner_id: 'bo', debt_payment_id: 'payment' }],
  ['readOnly', { wallet_id: 'added', owner_id: 'bo' }],
  // The owner of a shared wallet does not change what others recorded there.
  ['readOnly', { owner_id: 'bo' }],
  ['archived', { wallet_id: 'old' }],
  ['archived', { kind: 'transfer', to_wallet_id: 'old' }],
  ['walletGone', { wallet_id: 'unshared' }],
  ['fromAsset', { kind: 'income', asset_cashflow_id: 'flow' }],
  ['onCardDebt', { category_id: 'charge', debt_payment_id: 'payment' }],
])('%s: %j', (standing, more) => {
  expect(standingOf(txn('2025-03-01', 5, more), ledger, 'me')).toBe(standing);
});
