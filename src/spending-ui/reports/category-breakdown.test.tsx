/*
 * Renders the breakdown in a test screen with a fixed today and reads the texts and buttons that a
 * user would see. These tests cover what the component adds to the plain sums: the start of the
 * books taken from the ledger, the column that is selected at first, and the months used for a
 * calendar year.
 */
import { screen } from '@testing-library/react-native';

import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';
import { txn, wallet } from '@/spending/jest-rows';
import type { PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';

import { CategoryBreakdown } from './category-breakdown';

// 20 June lies after March and within June, so one test averages a finished month while another
// still has an entry ahead.
beforeAll(() => fixToday('2025-06-20'));
afterAll(() => fixToday());

const march = { start: '2025-03-01', end: '2025-03-31', preset: 'custom' } as const;
const june = { start: '2025-06-01', end: '2025-06-30', preset: 'cur' } as const;

/**
 * `older` goes into the ledger's window but not into the `rows` prop, so it can move the start of
 * the books without adding to any amount.
 */
async function openBreakdown(
  rows: readonly Txn[],
  range: PeriodRange,
  older: readonly Txn[] = [],
  payday = 1,
) {
  const wallets = [wallet('cash', { created_at: '2025-06-01T08:00:00Z' })];
  const span = { from: '2023-04-12', to: '9999-12-31', readFrom: '2023-04-12' };
  const txnWindow = { ...span, rows: [...rows, ...older], truncated: false, error: null };
  await openTestScreen(
    <CategoryBreakdown
      rows={rows}
      range={range}
      note={null}
      kind="expense"
      weekdays={new Set()}
      selected={null}
      onSelect={() => {}}
    />,
    { ledger: { wallets, txnWindow, settings: { payday, includeInWealth: false } } },
  );
}

test('the days before the first entry of a month count in its average where older ones were imported', async () => {
  await openBreakdown([txn('2025-03-03', 620)], march, [txn('2024-11-20', 50)]);
  expect(screen.getByText('Average per week')).toBeOnTheScreen();
  // All 31 days count: 620 / (31 / 7) = 140. Counted from the entry on the 3rd it would be about
  // 150.
  expect(screen.getByText('140\u00a0₫')).toBeOnTheScreen();
});

test('the chart opens on the present week, not on the one of a rent still to come', async () => {
  await openBreakdown([txn('2025-06-28', 900), txn('2025-06-17', 50)], june);
  expect(screen.getByRole('button', { name: /15 Jun/, selected: true })).toBeOnTheScreen();
});

test('a calendar year has its own twelve months, also for somebody who is paid on the 25th', async () => {
  const year = { start: '2024-01-01', end: '2024-12-31', preset: 'custom' } as const;
  const spent = [txn('2024-12-28', 1300), txn('2024-03-05', 1100)];
  await openBreakdown(spent, year, [txn('2023-11-20', 50)], 25);
  expect(screen.getByRole('button', { name: /^1\sDec 2024 – 31\sDec 2024/ })).toBeOnTheScreen();
  // (1300 + 1100) / 12 = 200, so the months without entries count too.
  expect(screen.getByText('200\u00a0₫')).toBeOnTheScreen();
});
