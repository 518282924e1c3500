import { act, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { openTestScreen } from '@/shell/jest-screen';
import { txn } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { books, lunch } from './jest-books';
import { SameEntry } from './same-entry';

const today = (more: Partial<Txn> = {}) => txn(books.today, 12.5, { note: 'Phở', ...more });
const withRows = (rows: readonly Txn[]) => ({
  ...books,
  txnWindow: { from: '2025-01-01', to: books.today, readFrom: null, rows, truncated: false, error: null },
});
const fares = ['2025-03-06', '2025-03-07'].flatMap((date) => [txn(date, 12.5), txn(date, 12.5)]);

test.each([
  ['what was recorded this morning', [today()], true],
  ['what a partner recorded there', [today({ owner_id: 'minh' })], true],
  ['the same of each day', [txn('2025-03-07', 12.5), txn('2025-03-08', 12.5)], false],
  ['the same from another wallet', [today({ wallet_id: 'bank' })], false],
  ['money back of the same amount', [today({ kind: 'income' })], false],
  ['a fare that is paid there and back', [today(), ...fares], false],
  ['one red envelope of many', [today(), today()], false],
])('%s', async (_, rows, asks) => {
  await openTestScreen(<SameEntry form={lunch} amount={12.5} books={withRows(rows)} />);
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
