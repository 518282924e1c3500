import { useEffect } from 'react';

import { MonthCloseWatcher } from '@/assets/month-close-watcher';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { AchievementWatcher } from '@/profile/achievement-watcher';
import { startInboxCapture } from '@/profile/inbox';
import { NotificationRouter } from '@/profile/notification-router';
import { followClock } from '@/profile/reminders';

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
