import { screen } from '@testing-library/react-native';

import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';
import { txn, wallet } from '@/spending/jest-rows';

import { CategoryBreakdown } from './category-breakdown';

beforeAll(() => fixToday('2025-06-20'));
afterAll(() => fixToday());

test('the days before the first entry of a month count in its average where older ones were imported', async () => {
  const spent = txn('2025-03-03', 620);
  const wallets = [wallet('cash', { created_at: '2025-06-01T08:00:00Z' })];
  const span = { from: '2023-04-12', to: '9999-12-31', readFrom: '2023-04-12' };
  const txnWindow = { ...span, rows: [spent, txn('2024-11-20', 50)], truncated: false, error: null };
  const range = { start: '2025-03-01', end: '2025-03-31', preset: 'custom' as const };
  await openTestScreen(
    <CategoryBreakdown
      rows={[spent]}
      range={range}
      note={null}
      kind="expense"
      weekdays={new Set()}
      selected={null}
      onSelect={() => {}}
    />,
    { ledger: { wallets, txnWindow } },
  );
  expect(screen.getByText('Average per week')).toBeOnTheScreen();
  expect(screen.getByText('140\u00a0₫')).toBeOnTheScreen();
});
