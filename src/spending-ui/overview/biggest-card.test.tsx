/*
 * Renders the biggest expenses and the frequent strip from one overview, on a fixed day, and
 * counts which notes reach the screen.
 */
import { screen } from '@testing-library/react-native';

import { fixToday } from '@/core/today';
import { openTestScreen } from '@/shell/jest-screen';
import { category, txn, wallet } from '@/spending/jest-rows';

import { BiggestCard } from './biggest-card';
import { FrequentStrip } from './frequent-strip';
import { useOverview } from './use-overview';

/**
 * Both cards share one `useOverview` result. The empty `onChange` keeps the tab on the cycle.
 */
function Cards() {
  const overview = useOverview(null);
  return (
    <>
      <BiggestCard overview={overview} of="cycle" onChange={() => {}} />
      <FrequentStrip overview={overview} />
    </>
  );
}

test('money lent to a friend is no spending', async () => {
  fixToday('2025-03-20');
  // Makes four rows, a loan of 500 and a meal of 40 on each of two days. Counted as spending, the
  // loans would outrank the meals.
  const rows = ['2025-03-05', '2025-03-06'].flatMap((date) => [
    txn(date, 500, { category_id: 'lend', note: 'Hoa' }),
    txn(date, 40, { category_id: 'food', note: 'Phở' }),
  ]);
  const txnWindow = {
    from: '2024-01-01',
    to: '2026-01-01',
    readFrom: '2024-01-01',
    rows,
    truncated: false,
    error: null,
  };
  await openTestScreen(<Cards />, {
    ledger: {
      wallets: [wallet('cash')],
      categories: [category('food'), category('lend', { system_key: 'lend' })],
      txnWindow,
    },
  });
  // Only two food rows exist, so the 3 counts texts across both cards. `queryAllByText` gives an
  // empty list where `getAllByText` would throw, which lets the 0 be checked.
  expect([screen.queryAllByText('Phở').length, screen.queryAllByText('Hoa').length]).toEqual([3, 0]);
  fixToday();
});
