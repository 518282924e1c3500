/*
 * Opens the watcher on a total budget that is overspent and on four subscriptions due the same
 * day, once without lock settings and once with the lock on. It checks the announced words, which
 * subscription keeps its reminder and how the inbox shows the notice with balances hidden and
 * shown. The day, the requests and the device are all set by the test.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';
import { screen, waitFor } from '@testing-library/react-native';

import NotificationsInbox from '@/app/notifications';
import { DEFAULT_PREFS } from '@/core/notice-records';
import { HIDDEN_AMOUNT } from '@/core/number-format';
import type { Family } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { type AppLock, AppLockContext } from '@/shell/app-lock';
import { openTestScreen } from '@/shell/jest-screen';
import { budget, category, subscription, txn, wallet } from '@/spending/jest-rows';

import { FlowReminderWatcher } from './flow-reminder-watcher';
import { device } from './jest-device';
import { saveNotifPrefs } from './notif-prefs';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);
jest.mock('@/spending/planning-requests', () => ({
  fetchSubscriptions: async () => ({ data: { subs: mockSubs, prices: [] }, error: null }),
  // Music is paid by name, and so loses its reminder without any entry.
  fetchMadePayments: async () => ({ data: ['Music 2030-03-20'], error: null }),
}));
/**
 * Jest lifts its mock factories above the imports and lets them refer to outer variables only when
 * their names begin with mock.
 */
const mockSubs = ['Music', 'Films', 'Gym', 'Power'].map((name) => subscription(name, 90, '2030-03-20'));

const overBy = (amount: string) => t('flow.remind.budgetOverBody', { name: t('flow.budget.total'), amount });

beforeEach(async () => {
  device.announced.length = 0;
  await AsyncStorage.clear();
});
// Called without a date, as the fixed day is not to outlast these tests.
afterAll(() => fixToday());

it.each([
  ['tells by how much a budget is over', null, '$40'],
  ['tells no amount on the lock screen of a phone whose app is locked', { enabled: true }, HIDDEN_AMOUNT],
])('%s', async (_, prefs, shown) => {
  fixToday('2030-03-10');
  await saveNotifPrefs('me', { ...DEFAULT_PREFS, enabled: true });
  const span = { from: '2029-01-01', readFrom: '2029-01-01', to: '9999-12-31' };
  // 90 and 50 make 140 against the total budget of 100, hence the $40. The two entries are also
  // what leaves Gym and Power without a reminder.
  const rows = [txn('2030-03-08', 90, { note: 'gym' }), txn('2030-03-08', 50, { category_id: 'Power' })];
  const watcher = (
    <AppLockContext value={{ prefs, covering: false } as AppLock}>
      <FlowReminderWatcher />
    </AppLockContext>
  );
  await openTestScreen(watcher, {
    app: { session: { user: { id: 'me' } } as Session, family: { id: 'f', base_currency: 'USD' } as Family },
    ledger: {
      wallets: [wallet('cash')],
      categories: [category('bills', { default_key: 'bills' }), category('Power', { parent_id: 'bills' })],
      // The second was made for the one payment that reaches it.
      budgets: [budget('all', 100), budget('Power', 50, ['Power'])],
      txnWindow: { ...span, rows, truncated: false, error: null },
    },
  });
  // The list must hold this one notice alone: the budget of 50 for Power is used up as well, but a
  // budget for a single payment is not told of.
  await waitFor(() => expect(device.announced).toEqual([overBy(shown)]));
  await waitFor(() => expect(JSON.stringify([...device.data])).toContain('Films'));
  // $90 is what each subscription costs. The amount is missing in the first case too, because
  // unknown lock settings count as locked for the planner.
  expect(JSON.stringify([...device.data])).not.toContain('$90');
  // The others were paid before they were due.
  const due = [...device.planned.keys()].filter((id) => id.endsWith('2030-03-20'));
  expect(due).toEqual(['hf-sub-Films-2030-03-20']);

  // What the inbox keeps is hidden along with the balances.
  const { change } = await openTestScreen(<NotificationsInbox />, { app: { hideBalances: true } });
  expect(await screen.findByText(overBy(HIDDEN_AMOUNT))).toBeVisible();
  // Even after the locked case the amount comes back: only the notice on the phone went without
  // it, and the inbox follows the switch for balances.
  await change({ hideBalances: false });
  expect(screen.getByText(overBy('$40'))).toBeVisible();
});
