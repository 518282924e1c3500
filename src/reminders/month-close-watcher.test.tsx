import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { useState } from 'react';
import { Text } from 'react-native';

import { useApp } from '@/core/app-state';
import { asset, debt } from '@/core/jest-rows';
import type { Family, Snapshot } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { QuestionWatcher } from '@/ui/confirm';
import { Sheet } from '@/ui/sheet';

import { MonthCloseWatcher } from './month-close-watcher';
import { NotificationRouter } from './notification-router';

const mockTapped = jest.fn(async (): Promise<unknown> => null);
jest.mock('@/core/notices', () => ({ lastTappedNotice: () => mockTapped(), onNoticeTap: () => () => {} }));

const home = {
  session: { user: { id: 'lan' } } as Session,
  family: { id: 'home' } as Family,
  canManage: true,
  assets: [asset('gold', 5, { created_at: '2026-05-01T00:00:00Z' })],
};
const asked = () => act(() => new Promise((passed) => setTimeout(passed, 50)));

beforeEach(async () => {
  fixToday('2027-01-02');
  await AsyncStorage.clear();
});
afterEach(() => fixToday());

it('asks to close a month until somebody has, but not at once when its closing is deleted to correct something', async () => {
  const closed = { ...home, snapshots: [{ id: 's', as_of: '2026-12-31' } as Snapshot] };
  const { change } = await openTestScreen(<MonthCloseWatcher />, { app: closed });
  await asked();
  await change({ ...home, wealthVersion: 1 });
  await asked();
  expect(screen.queryByText(t('closeMonth.promptTitle'))).toBeNull();

  await change({ ...home, family: { id: 'other' } as Family, wealthVersion: 2 });
  await screen.findByText(t('closeMonth.promptTitle'));

  // Somebody else closes it meanwhile: nothing is left to ask or to warn of.
  await change({ ...closed, family: { id: 'other' } as Family, wealthVersion: 3 });
  await waitFor(() => expect(screen.queryByRole('button')).toBeNull());
});

it('waits for the next month where somebody may still buy by card on the last day', async () => {
  fixToday('2026-12-31');
  const card = debt('Visa', 0, { category: 'CreditCard' });
  const { change } = await openTestScreen(<MonthCloseWatcher />, { app: { ...home, liabilities: [card] } });
  await asked();
  expect(screen.queryByText(t('closeMonth.promptTitle'))).toBeNull();
  await change({ ...home, liabilities: [{ ...card, status: 'Closed' }], wealthVersion: 1 });
  await screen.findByText(t('closeMonth.promptTitle'));
});

it('waits until the sheet has closed that was open when the day turned', async () => {
  function Recording() {
    const [open, setOpen] = useState(true);
    return (
      <>
        <MonthCloseWatcher />
        <Sheet visible={open} onClose={() => setOpen(false)} title="Entry">
          <Text>45,000</Text>
        </Sheet>
      </>
    );
  }
  const { change } = await openTestScreen(<Recording />, { app: home });
  await asked();
  await change({ ...home, wealthVersion: 1 });
  await asked();
  expect(screen.queryByText(t('closeMonth.promptTitle'))).toBeNull();

  await fireEvent.press(screen.getByRole('button', { name: t('common.close') }));
  await screen.findByText(t('closeMonth.promptTitle'), {}, { timeout: 5000 });
});

it('asks nobody again who was signed out with the question open, as by an hour without activity', async () => {
  function Watchers() {
    const { session } = useApp();
    return (
      <>
        {session && <MonthCloseWatcher />}
        <QuestionWatcher />
      </>
    );
  }
  const { change } = await openTestScreen(<Watchers />, { app: home });
  await screen.findByText(t('closeMonth.promptTitle'));
  await change({});
  await asked();
  await waitFor(() => expect(screen.queryByRole('button')).toBeNull());
});

it('asks nothing when the app was started by the reminder of it', async () => {
  mockTapped.mockResolvedValueOnce({ id: 'closing', time: 1, data: { route: 'monthClose' } });
  const watchers = (
    <>
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
  await openTestScreen(watchers, { app: { ...home, consentOk: true } });
  await asked();
  expect(router.push).toHaveBeenCalledTimes(1);
  expect(screen.queryByText(t('closeMonth.promptTitle'))).toBeNull();
});
