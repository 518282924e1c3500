import { asset, debt } from '@/core/jest-rows';
import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { type Books, type EntryTies, newEntry, type StoredEntry } from './entry-form';

const wallets = [
  wallet('cash', { kind: 'cash' }),
  wallet('bank'),
  wallet('card', { kind: 'credit_card', liability_id: 'card debt', balance: -900 }),
  wallet('second card', { kind: 'credit_card', liability_id: 'second card debt' }),
  wallet('Minh', { owner_id: 'minh', shared: true, my_role: 'full' }),
];

const liabilities = [
  debt('loan', 1000),
  debt('paid off', 0, { status: 'Closed' }),
  debt('card debt', 900, { category: 'CreditCard' }),
  debt("Minh's card", 70, { category: 'CreditCard' }),
];

/** Both ledgers of "me" on 9 March 2025, whose wealth is closed up to the end of February. */
export const books: Books = {
  wallets,
  writableWallets: wallets,
  walletById: new Map(wallets.map((entry) => [entry.id, entry])),
  categories: [],
  myCategories: [],
  categoryScopes: new Map([['lunch', ['cash']]]),
  tags: [{ id: 'family', name: 'gia đình', color: 'mint' }],
  txnWindow: null,
  pickedWallet: 'cash',
  includeInWealth: true,
  assets: [asset('fund', 5000)],
  liabilities,
  liveLiabilities: liabilities,
  canWrite: true,
  me: 'me',
  today: '2025-03-09',
  lastClosed: '2025-02-28',
  currency: 'USD',
  decimals: 2,
  dateOrder: 'dmy',
  cardDebts: new Set(['card debt', "Minh's card"]),
  unanswered: false,
};
books.categories = books.myCategories = [
  category('lunch'),
  category('coffee', { name: null, default_key: 'coffee' }),
  category('salary', { kind: 'income', system_key: 'salary' }),
  category('interest', { kind: 'income', system_key: 'interest' }),
  category('invest', { system_key: 'invest' }),
  category('withdraw', { kind: 'income', system_key: 'withdraw' }),
  category('refund', { kind: 'income', system_key: 'refund' }),
  category('collect', { kind: 'income', system_key: 'collect_debt' }),
  category('lend', { system_key: 'lend' }),
  category('moved', { system_key: 'other_transfer' }),
  category('repay', { system_key: 'debt_repay' }),
  category('borrow', { kind: 'income', system_key: 'borrow' }),
];

export const lunch = { ...newEntry(books), amount: '12.5', categoryId: 'lunch' };

export function stored(more: Partial<Txn>, ties: Partial<EntryTies> = {}): StoredEntry {
  return {
    txn: txn('2025-03-05', 100, { category_id: 'lunch', ...more }),
    ties: { asset: 'none', debt: 'none', ...ties },
  };
}
