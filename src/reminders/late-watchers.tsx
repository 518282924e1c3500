import { useEffect } from 'react';

import { NOTIF_SUPPORTED } from '@/core/notices';
import { useAppLock } from '@/shell/app-lock';

import { AchievementWatcher } from './achievement-watcher';
import { startInboxCapture } from './inbox';
import { MonthCloseWatcher } from './month-close-watcher';
import { NotificationRouter } from './notification-router';
import { followClock, hidePlannedAmounts } from './reminders';

/** What watches the household's data and the device's notices; its code is loaded once the first screen stands. */
export default function LateWatchers() {
  const locks = useAppLock().prefs?.enabled;
  useEffect(() => (NOTIF_SUPPORTED ? startInboxCapture() : undefined), []);
  useEffect(() => (NOTIF_SUPPORTED ? followClock() : undefined), []);
  useEffect(() => {
    if (locks) hidePlannedAmounts().catch(() => {}); // The next start tries again.
  }, [locks]);
  return (
    <>
      <AchievementWatcher />
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
}
