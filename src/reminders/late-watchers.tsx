import { useEffect } from 'react';

import { useApp } from '@/core/app-state';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useAppLock } from '@/shell/app-lock';

import { AchievementWatcher } from './achievement-watcher';
import { startInboxCapture } from './inbox';
import { MonthCloseWatcher } from './month-close-watcher';
import { NotificationRouter } from './notification-router';
import { keepPlanned, hidePlannedAmounts } from './reminders';

/** What watches the household's data and the device's notices; its code is loaded once the first screen stands. */
export default function LateWatchers() {
  const { hideBalances } = useApp();
  const hides = useAppLock().prefs?.enabled || hideBalances;
  useEffect(() => (NOTIF_SUPPORTED ? startInboxCapture() : undefined), []);
  useEffect(() => (NOTIF_SUPPORTED ? keepPlanned() : undefined), []);
  useEffect(() => {
    if (hides) hidePlannedAmounts().catch(() => {}); // The next start tries again.
  }, [hides]);
  return (
    <>
      <AchievementWatcher />
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
}
