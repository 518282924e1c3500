import type { Session } from '@supabase/supabase-js';
import { screen } from '@testing-library/react-native';

import FlowBudgetDetail from '@/app/flow/budget/[id]';
import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';
import { budget, txn, wallet } from '@/spending/jest-rows';

beforeAll(() => fixToday('2026-01-03'));
afterAll(() => fixToday());

test('over a calendar year a budget has twelve periods, also for somebody who is paid on the 25th', async () => {
  const span = { from: '2024-01-01', to: '9999-12-31', readFrom: '2024-01-01' };
  // The last one is no more than the limit of a month, but more than that of its last week.
  const rows = [txn('2025-12-28', 90), txn('2025-07-01', 150), txn('2024-11-20', 50)];
  await openTestScreen(<FlowBudgetDetail />, {
    params: { id: 'all', from: '2025-01-01', to: '2025-12-31' },
    app: { session: { user: { id: 'me' } } as Session },
    ledger: {
      currencyPending: null,
      wallets: [wallet('cash')],
      budgets: [budget('all', 100)],
      settings: { payday: 25, includeInWealth: false },
      txnWindow: { ...span, rows, truncated: false, error: null },
    },
  });
  expect(screen.getByText('1 / 12 periods')).toBeOnTheScreen();
  expect(screen.getByText('20\u00a0₫')).toBeOnTheScreen();
});
