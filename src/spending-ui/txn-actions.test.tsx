/*
 * Checks what the actions of an entry say once its month is closed, and that the link to the
 * reports is there just while the books can still be opened again.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';

import type { Snapshot } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { txn, wallet } from '@/spending/jest-rows';

import { TxnActions } from './txn-actions';

const nothing = () => {};

// The same entry is seen nine days after the books were closed and again the year after, when
// there is no way back.
test.each([
  ['2025-04-09', true],
  ['2026-01-04', false],
])('a card purchase in closed books says on %s how it is put right', async (day, reopens) => {
  fixToday(day);
  // Dated before the snapshot of 31 March 2025, so it lies in closed books.
  const entry = txn('2025-03-09', 500, { debt_payment_id: 'charge', owner_id: '' });
  const ties = { waiting: false, asset: undefined, debt: undefined };
  await openTestScreen(
    <TxnActions txn={entry} ties={ties} onEdit={nothing} onDeleting={nothing} onDeleted={nothing} />,
    {
      app: { canWrite: true, canManage: true, snapshots: [{ as_of: '2025-03-31' } as Snapshot] },
      ledger: { wallets: [wallet('cash')] },
    },
  );
  const advice = [t('ledgerLock.deleteNote'), ...(reopens ? [t('ledgerLock.editWayOut', { count: 1 })] : [])];
  expect(screen.getByText(advice.join(' '))).toBeOnTheScreen();
  // The second case has no such button, so a missing one must not throw here.
  const reports = screen.queryByRole('button', { name: t('settings.monthlyReport') });
  if (reports) await fireEvent.press(reports);
  expect(jest.mocked(router.push).mock.calls).toEqual(reopens ? [['/reports']] : []);
  fixToday();
});
