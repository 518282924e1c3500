import type { NotifPrefs } from '@/core/notice-records';
import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';

import { rescheduleReminders } from './reminders';

/** Plans the reminders of the wealth space as the person wants them and their role allows. */
export function useWealthReminders(): (prefs: NotifPrefs) => Promise<void> {
  const t = useText();
  const { canManage, canWrite, assets, liabilities, snapshots } = useApp();
  // Many keep only their spending here, and have no books to close.
  const hasBooks = assets.length > 0 || liabilities.length > 0;
  return (prefs) =>
    rescheduleReminders(
      prefs,
      {
        monthCloseTitle: t('notifications.reminderTitle'),
        monthCloseBody: t('notifications.reminderBody'),
        addTxnTitle: t('notifications.addTxnReminderTitle'),
        addTxnBody: t('notifications.addTxnReminderBody'),
        channelName: t('notifications.channelName'),
      },
      {
        canClose: canManage && hasBooks,
        canWrite: canWrite && hasBooks,
        closedPeriods: snapshots.map(({ as_of }) => as_of),
      },
    );
}
