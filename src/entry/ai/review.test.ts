import type { AiTxnRow } from '@/core/ai-rows';

import { tickedRows, touchCards, usualWallet } from './review';

const [cash, bank] = [{ id: 'cash' }, { id: 'bank' }];

it.each([
  [[cash, bank], 'bank', 'bank'],
  [[cash, bank], null, null],
  [[cash, bank], 'theirs', null],
  [[cash], 'theirs', 'cash'],
  [[], null, null],
])('of %p, with %p on view, takes %p', (writable, picked, usual) => {
  expect(usualWallet(writable, picked)).toBe(usual);
});

const row: AiTxnRow = {
  key: '0',
  keep: true,
  kind: 'expense',
  amount: 45_000,
  date: '2025-06-10',
  category_id: 'food',
  wallet_id: 'cash',
  to_wallet_id: null,
  note: 'Phở',
};
const transfer: AiTxnRow = { ...row, kind: 'transfer', category_id: null, to_wallet_id: 'card' };

it('saves ticked rows that lack nothing, and counts the others', () => {
  const { ready, lacking } = tickedRows([
    row,
    { ...row, keep: false },
    { ...row, category_id: null },
    { ...row, wallet_id: null },
    { ...row, keep: false, wallet_id: null },
    transfer,
    // The source was changed to what had been the target.
    { ...transfer, wallet_id: 'card' },
  ]);
  expect(lacking).toBe(3);
  expect(ready.map(({ input }) => input)).toEqual([
    {
      id: null,
      kind: 'expense',
      walletId: 'cash',
      toWalletId: null,
      amount: 45_000,
      categoryId: 'food',
      note: 'Phở',
      tags: [],
      occurredOn: '2025-06-10',
    },
    expect.objectContaining({ kind: 'transfer', walletId: 'cash', toWalletId: 'card', categoryId: null }),
  ]);
  const wallets = new Map([
    ['cash', { liability_id: null }],
    ['card', { liability_id: 'debt' }],
  ]);
  expect(ready.map(({ input }) => touchCards([input], wallets))).toEqual([false, true]);
});
