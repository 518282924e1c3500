import { useEffect } from 'react';

import { MonthCloseWatcher } from '@/assets/month-close-watcher';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { AchievementWatcher } from '@/profile/achievement-watcher';
import { startInboxCapture } from '@/profile/inbox';
import { NotificationRouter } from '@/profile/notification-router';

/** What watches the household's data and the device's notices; its code is loaded once the first screen stands. */
export default function LateWatchers() {
  useEffect(() => (NOTIF_SUPPORTED ? startInboxCapture() : undefined), []);
  return (
    <>
      <AchievementWatcher />
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
}
