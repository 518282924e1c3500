import { fireEvent, screen } from '@testing-library/react-native';

import FlowTransactionsScreen from '@/app/(flow)/transactions';
import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';
import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';
import { type TxnWindow, WINDOW_END } from '@/spending/txn-window';

beforeAll(() => fixToday('2025-03-28'));
afterAll(() => fixToday());

const openWith = (rows: Txn[], more: Partial<TxnWindow> = {}) =>
  openTestScreen(<FlowTransactionsScreen />, {
    app: { householdKnown: true },
    ledger: {
      currencyPending: null,
      wallets: [wallet('cash')],
      categories: [category('food')],
      txnWindow: {
        from: '2000-01-01',
        to: WINDOW_END,
        readFrom: '2000-01-01',
        rows,
        truncated: false,
        error: null,
        ...more,
      },
    },
  });

test('rent scheduled for next month can be found, and by a search, but not from a month that is over', async () => {
  await openWith([
    txn('2025-05-12', 280, { note: 'Flight' }),
    txn('2025-04-01', 900, { note: 'Rent' }),
    txn('2025-03-30', 80, { note: 'Dinner' }),
    txn('2025-02-01', 70, { note: 'Shoes' }),
  ]);
  const shown = () => ['Flight', 'Rent', 'Dinner', 'Shoes'].filter((note) => screen.queryByText(note));
  expect(shown()).toEqual(['Dinner']);
  expect(screen.getByText('2 more scheduled after this period')).toBeOnTheScreen();

  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), 'rent');
  await fireEvent.press(screen.getByText('1 more scheduled after this period'));
  expect(shown()).toEqual(['Rent']);

  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), '');
  await fireEvent.press(screen.getByText('Last month'));
  expect(shown()).toEqual(['Shoes']);
  expect(screen.queryByText(/more scheduled/)).toBeNull();
});

test('a purchase of years ago, whose bill the warranty asks for, is found with one tap', async () => {
  await openWith([txn('2022-09-14', 900, { note: 'Fridge' })]);
  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), 'fridge');
  await fireEvent.press(screen.getByText('Show all dates'));
  expect(screen.getByText('Fridge')).toBeOnTheScreen();
  // The chosen period and the sums below it begin with that entry.
  expect(screen.getAllByText('14 Sep 2022 – 31 Mar 2025')).toHaveLength(2);

  // Now there are no others that a longer period could show.
  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), 'oven');
  expect(screen.getByText('No transactions match the current filters')).toBeOnTheScreen();
  expect(screen.queryByText('Show all dates')).toBeNull();
});

test('who finds one visit to the dentist this month is led to the earlier ones, and keeps the one to come', async () => {
  await openWith([
    txn('2025-03-30', 80, { note: 'Dentist, control' }),
    txn('2024-06-02', 300, { note: 'Dentist, crown' }),
  ]);
  expect(screen.queryByText('Show all dates')).toBeNull();

  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), 'dentist');
  expect(screen.queryByText('Dentist, crown')).toBeNull();
  await fireEvent.press(screen.getByText('Show all dates'));
  for (const note of ['Dentist, control', 'Dentist, crown']) expect(screen.getByText(note)).toBeOnTheScreen();
  expect(screen.queryByText('Show all dates')).toBeNull();

  // Who has found it is back in this month.
  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), '');
  expect(screen.getByText('Dentist, control')).toBeOnTheScreen();
  expect(screen.queryByText('Dentist, crown')).toBeNull();
});

test('without a connection all dates cannot be shown, and what was found stays', async () => {
  await openWith([txn('2025-03-20', 80, { note: 'Dentist' })], {
    readFrom: '2023-01-01',
    error: { message: 'Failed to fetch' },
  });
  await fireEvent.changeText(screen.getByPlaceholderText(/^Search notes/), 'dentist');
  await fireEvent.press(screen.getByText('Show all dates'));
  expect(screen.getByText('Dentist')).toBeOnTheScreen();
  expect(screen.getAllByText('1 Mar 2025 – 31 Mar 2025').length).toBeGreaterThan(0);
});
