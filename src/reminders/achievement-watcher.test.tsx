import type { Session } from '@supabase/supabase-js';
import { waitFor } from '@testing-library/react-native';

import { debt } from '@/core/jest-rows';
import { DEFAULT_PREFS } from '@/core/notice-records';
import { deviceKeys } from '@/core/storage';
import { makeDemo } from '@/demo/household';
import { openTestScreen } from '@/shell/jest-screen';

import { AchievementWatcher } from './achievement-watcher';
import { device } from './jest-device';
import { loadNotifPrefs, saveNotifPrefs } from './notif-prefs';
import { dropFlowReminders } from './reminders';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);
// An incomplete score gives no rank, so whatever is announced here stems from debts.
jest.mock('@/overview/health-score', () => ({
  useHealthScore: () => ({ score: { is_complete: false }, loading: false }),
}));

const { household } = makeDemo('2025-06-30');
const session = { user: { id: 'lan' } } as Session;
const planned = () => [...device.planned.keys()];

/** What the watcher has begun by now is done: this takes the same steps after it. */
async function caughtUp() {
  // The drop joins the same queue as the watcher's planning, so it ends only after what was queued
  // before it.
  await dropFlowReminders(await loadNotifPrefs('lan'));
  return planned();
}

it('reminds whoever has agreed and has a household, and nobody who was removed from it', async () => {
  await saveNotifPrefs('lan', { ...DEFAULT_PREFS, enabled: true });
  // A notice of the spending space, there to show that replanning the wealth space leaves it in
  // place.
  device.planned.set('hf-daily', null);
  const member = { ...household, session, canManage: false, canWrite: true };
  const { change } = await openTestScreen(<AchievementWatcher />, { app: { ...member, consentOk: false } });
  expect(await caughtUp()).toEqual(['hf-daily']);
  await change(member);
  await waitFor(() => expect(planned()).toEqual(['hf-daily', 'lorimel-addTxn']));
  // Nor does it remind of books in which nothing stands.
  const empty = { assets: [], liabilities: [], wealthVersion: 1 };
  await change({ ...member, ...empty });
  await waitFor(() => expect(planned()).toEqual(['hf-daily']));
  // Without a family everything is cancelled, the spending space's notice included.
  await change({ session });
  await waitFor(() => expect(planned()).toEqual([]));
});

it('celebrates a card paid off once, and a loan each time', async () => {
  await deviceKeys.achievements.remove();
  await saveNotifPrefs('lan', { ...DEFAULT_PREFS, enabled: true });
  const owing = (category: 'CreditCard' | 'Mortgage', owed: number) => ({
    ...household,
    session,
    liveLiabilities: [debt(category, owed, { category })],
  });
  const { change } = await openTestScreen(<AchievementWatcher />, { app: owing('CreditCard', 5) });
  // The first look is silent and only stores that a debt is open. The changes below need that
  // state to be compared with.
  await waitFor(async () =>
    expect(await deviceKeys.achievements.read()).toMatchObject({ debtCleared: false }),
  );
  // The first 0 is announced. Card 5 and 0 after it are silent, because the state stays cleared
  // while only cards are owed. Mortgage 9 sets it back to open and card 5 leaves it open, so the
  // last 0 is the second notice.
  const looks = [
    ['CreditCard', 0],
    ['CreditCard', 5],
    ['CreditCard', 0],
    ['Mortgage', 9],
    ['CreditCard', 5],
    ['CreditCard', 0],
  ] as const;
  for (const [category, owed] of looks) await change(owing(category, owed));
  await waitFor(() => expect(device.announced).toHaveLength(2));
  expect(await deviceKeys.achievements.read()).toMatchObject({ debtCleared: true });
});
