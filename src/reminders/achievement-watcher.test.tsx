import type { Session } from '@supabase/supabase-js';
import { waitFor } from '@testing-library/react-native';

import { DEFAULT_PREFS } from '@/core/notice-records';
import { makeDemo } from '@/demo/household';
import { openTestScreen } from '@/shell/jest-screen';

import { AchievementWatcher } from './achievement-watcher';
import { device } from './jest-device';
import { loadNotifPrefs, saveNotifPrefs } from './notif-prefs';
import { dropFlowReminders } from './reminders';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);
jest.mock('@/overview/health-score', () => ({ useHealthScore: () => ({ score: null, loading: false }) }));

const { household } = makeDemo('2025-06-30');
const session = { user: { id: 'lan' } } as Session;
const planned = () => [...device.planned.keys()];

/** What the watcher has begun by now is done: this takes the same steps after it. */
async function caughtUp() {
  await dropFlowReminders(await loadNotifPrefs('lan'));
  return planned();
}

it('reminds whoever has agreed and has a household, and nobody who was removed from it', async () => {
  await saveNotifPrefs('lan', { ...DEFAULT_PREFS, enabled: true });
  device.planned.set('hf-daily', null);
  const member = { ...household, session, canManage: false, canWrite: true };
  const { change } = await openTestScreen(<AchievementWatcher />, { app: { ...member, consentOk: false } });
  expect(await caughtUp()).toEqual(['hf-daily']);
  await change(member);
  await waitFor(() => expect(planned()).toEqual(['hf-daily', 'lorimel-addTxn']));
  await change({ session });
  await waitFor(() => expect(planned()).toEqual([]));
});
