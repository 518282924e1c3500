import { useEffect } from 'react';

import { NOTIF_SUPPORTED } from '@/core/notices';

import { AchievementWatcher } from './achievement-watcher';
import { startInboxCapture } from './inbox';
import { MonthCloseWatcher } from './month-close-watcher';
import { NotificationRouter } from './notification-router';
import { followClock } from './reminders';

/** What watches the household's data and the device's notices; its code is loaded once the first screen stands. */
export default function LateWatchers() {
  useEffect(() => (NOTIF_SUPPORTED ? startInboxCapture() : undefined), []);
  useEffect(() => (NOTIF_SUPPORTED ? followClock() : undefined), []);
  return (
    <>
      <AchievementWatcher />
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
}
