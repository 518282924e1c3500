import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { standingOf } from './txn-standing';

const theirs = { owner_id: 'bo', shared: true };
const wallets = [
  wallet('cash'),
  wallet('open to bo', { shared: true, recorders: ['bo'] }),
  wallet('old', { archived_at: '2025-01-01T00:00:00Z' }),
  wallet('viewed', { ...theirs, my_role: 'view' }),
  wallet('added', { ...theirs, my_role: 'add' }),
  wallet('full', { ...theirs, my_role: 'full' }),
  wallet('put away', { ...theirs, my_role: 'view', archived_at: '2025-03-05T00:00:00Z' }),
];
const ledgers = {
  walletById: new Map(wallets.map((one) => [one.id, one])),
  categories: [category('charge', { system_key: 'card_charge' })],
  me: 'me',
  canWrite: true,
  lastClosed: '2025-02-28',
  today: '2025-03-10',
};
const tied = { asset_cashflow_id: 'flow' };
const bos = { owner_id: 'bo' };

const standing = (more: Partial<Txn>, canWrite = true) => {
  const { edits, removes, why } = standingOf(txn('2025-03-01', 5, more), { ...ledgers, canWrite });
  return [edits, removes ? 'removes' : '', why?.replace(/^flow\.edit\.|^errors\.db\./, '')].join(' ').trim();
};

test.each<[string, Partial<Txn>]>([
  ['all removes', {}],
  ['all removes', tied],
  ['all removes', { wallet_id: 'added' }],
  ['all removes', { wallet_id: 'full', ...bos }],
  ['nothing  readOnly', { wallet_id: 'full', ...bos, debt_payment_id: 'payment' }],
  ['nothing  readOnly', { wallet_id: 'added', ...bos }],
  // The owner of a wallet changes what others recorded there only when they no longer can.
  ['nothing  readOnlyOwner', { wallet_id: 'open to bo', ...bos }],
  ['all removes', { wallet_id: 'cash', ...bos }],
  // From a wallet that only somebody else sees.
  ['nothing  readOnlyOwner', { kind: 'transfer', wallet_id: 'hidden', to_wallet_id: 'open to bo', ...bos }],
  ['nothing  badWallet', { wallet_id: 'unshared' }],
  // Of a transfer the person's own side stays theirs.
  ['nothing removes ownSide', { kind: 'transfer', to_wallet_id: 'unshared' }],
  ['nothing removes ownSide', { kind: 'transfer', to_wallet_id: 'viewed' }],
  ['nothing removes ownSide', { kind: 'transfer', wallet_id: 'hidden', to_wallet_id: 'cash', ...bos }],
  ['nothing  walletNoWrite', { wallet_id: 'viewed' }],
  ['nothing removes archivedWallet', { wallet_id: 'old' }],
  ['nothing removes archivedWallet', { kind: 'transfer', to_wallet_id: 'old' }],
  ['nothing  archivedElsewhere', { wallet_id: 'put away' }],
  // Only what they planned there themselves: it may never come.
  ['nothing removes archivedElsewhere', { wallet_id: 'put away', occurred_on: '2025-03-11' }],
  ['nothing  readOnly', { wallet_id: 'put away', occurred_on: '2025-03-11', ...bos }],
  ['note  closedBooks', { ...tied, occurred_on: '2025-02-28' }],
  ['nothing  walletArchived', { ...tied, wallet_id: 'old', occurred_on: '2025-02-28' }],
  ['nothing  badWallet', { ...tied, kind: 'transfer', to_wallet_id: 'unshared', occurred_on: '2025-02-28' }],
  ['nothing  fromWealth', { kind: 'income', ...tied }],
  ['nothing  readOnly', { kind: 'income', ...tied, ...bos, wallet_id: 'viewed' }],
  ['nothing  fromCard', { category_id: 'charge', debt_payment_id: 'payment' }],
])('%s: %j', (expected, more) => {
  expect(standing(more)).toBe(expected);
});

test('what a closed asset or debt holds keeps its figures', () => {
  const closed = { status: 'Closed' } as const;
  const of = (ties: object) => standingOf(txn('2025-03-01', 5, tied), ledgers, ties).why;
  expect([of({}), of({ asset: closed }), of({ debt: closed })]).toEqual([
    null,
    'errors.db.assetClosed',
    'errors.db.debtPaidOff',
  ]);
});

test('who only views the wealth ledger changes no figure there', () => {
  const charge = { category_id: 'charge', debt_payment_id: 'payment' };
  expect(
    [tied, { kind: 'income', ...tied } as const, charge, {}].map((more) => standing(more, false)),
  ).toEqual(['note  wealthViewer', 'nothing  fromWealthViewer', 'nothing  fromWealthViewer', 'all removes']);
});
