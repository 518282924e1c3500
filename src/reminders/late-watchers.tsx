import { useEffect } from 'react';

import { useApp } from '@/core/app-state';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useAppLock } from '@/shell/app-lock';

import { AchievementWatcher } from './achievement-watcher';
import { FlowPlanner } from './flow-planner';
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
      <MissingFlowReminders />
      <NotificationRouter />
      <MonthCloseWatcher />
    </>
  );
}

/** Whoever signs in again need not open the spending space first to be reminded of what they asked for. */
function MissingFlowReminders() {
  const { demo, session, consentOk, family } = useApp();
  const { prefs: lock } = useAppLock();
  const userId = session?.user.id;
  // Before the lock is known nobody may be told amounts.
  if (!NOTIF_SUPPORTED || demo || !userId || !consentOk || !family || !lock) return null;
  return <FlowPlanner userId={userId} onlyMissing />;
}
