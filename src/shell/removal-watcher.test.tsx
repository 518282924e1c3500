import type { Session } from '@supabase/supabase-js';
import { router } from 'expo-router';

import type { Family } from '@/core/records';

import { openTestScreen } from './jest-screen';
import { RemovalWatcher } from './removal-watcher';

const session = { user: { id: 'minh' } } as Session;
const family = { id: 'home' } as Family;

it.each([
  ['/flow/wallets', 1],
  ['/profile/delete-account', 0],
])('leaves an open screen of the household once its member was removed (%s)', async (path, times) => {
  const { change } = await openTestScreen(<RemovalWatcher />, { path, app: { session, family } });
  expect(router.replace).not.toHaveBeenCalled();
  await change({ session, family: null });
  await change({ session, family: null, wealthVersion: 2 });
  expect(router.replace).toHaveBeenCalledTimes(times);
});
