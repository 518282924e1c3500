import { act, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { openTestScreen } from '@/shell/jest-screen';
import { category, txn } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { books, lunch } from './jest-books';
import { SameEntry } from './same-entry';

const meal = (date: string, more: Partial<Txn> = {}) => txn(date, 12.5, { category_id: 'lunch', ...more });
const today = (more: Partial<Txn> = {}) => meal(books.today, { note: 'Phở', ...more });
const withRows = (rows: readonly Txn[]) => ({
  ...books,
  categories: [...books.categories, category('of Minh', { owner_id: 'minh', name: 'lunch' })],
  txnWindow: { from: '2025-01-01', to: books.today, readFrom: null, rows, truncated: false, error: null },
});
const fares = [meal('2025-03-07'), meal('2025-03-07')];

test.each([
  ['what was recorded this morning', [today()], true],
  ['what a partner recorded there', [today({ owner_id: 'minh', category_id: 'of Minh' })], true],
  ['the same of each day', [meal('2025-03-07'), meal('2025-03-08')], false],
  ['the same from another wallet', [today({ wallet_id: 'bank' })], false],
  ['a coffee that cost the same', [today({ category_id: 'coffee' })], false],
  ['money back of the same amount', [today({ kind: 'income' })], false],
  ['a fare that is paid there and back', [today(), ...fares], false],
  ['one red envelope of many', [today(), today()], false],
])('%s', async (_, rows, asks) => {
  await openTestScreen(<SameEntry form={lunch} amount={12.5} books={withRows(rows)} />);
  expect(screen.queryAllByText(/“Phở”/)).toHaveLength(asks ? 1 : 0);
});

test.each([
  ['the same words', 'pho', 'me', true],
  ['other words', 'Phở for Hoa', 'me', false],
  ['other words than a partner', 'Lunch', 'minh', true],
])('a meal with %s', async (_, note, owner_id, asks) => {
  await openTestScreen(
    <SameEntry form={{ ...lunch, note }} amount={12.5} books={withRows([today({ owner_id })])} />,
  );
  expect(screen.queryAllByText(/“Phở”/)).toHaveLength(asks ? 1 : 0);
});

test.each([
  ['the same wallet', 'bank', true],
  ['another one', 'Minh', false],
])('money that was sent to %s', async (_, to_wallet_id, asks) => {
  const sent = withRows([today({ kind: 'transfer', category_id: null, to_wallet_id })]);
  const form = { ...lunch, kind: 'transfer', categoryId: null, toWalletId: 'bank' } as const;
  await openTestScreen(<SameEntry form={form} amount={12.5} books={sent} />);
  expect(screen.queryAllByText(/“Phở”/)).toHaveLength(asks ? 1 : 0);
});

test('what is just being saved is not taken for another entry', async () => {
  let save = () => {};
  function Form() {
    const [rows, setRows] = useState<readonly Txn[]>([]);
    save = () => setRows([today()]);
    return <SameEntry form={lunch} amount={12.5} books={withRows(rows)} />;
  }
  await openTestScreen(<Form />);
  await act(() => save());
  expect(screen.queryByText(/“Phở”/)).toBeNull();
});
