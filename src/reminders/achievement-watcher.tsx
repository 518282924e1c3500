/*
 * Chooses from the app state whether to plan the wealth reminders, to cancel them or to leave them
 * alone. Reminders loads the settings and plans first; only when its run gives true is
 * Celebrations mounted, which asks for the score and hands rank and debts to checkAchievements.
 * Neither draws anything of its own.
 */
import { useEffect, useEffectEvent, useState } from 'react';

import { useApp } from '@/core/app-state';
import { houseRankIndexOf } from '@/core/health';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { isActive } from '@/core/records';
import { useLanguage, useText } from '@/i18n/text';
import { useHealthScore } from '@/overview/health-score';
import { computeNetWorth } from '@/overview/net-worth';
import { useAppLock } from '@/shell/app-lock';

import { checkAchievements } from './achievements';
import { loadNotifPrefs } from './notif-prefs';
import { cancelReminders, untilReset } from './reminders';
import { useWealthReminders } from './wealth-reminders';

/** Keeps the reminders of the wealth space planned, and celebrates what the household has reached. */
export function AchievementWatcher() {
  const { demo, session, consentOk, family, householdKnown, dataLoading, error } = useApp();
  const userId = session?.user.id;
  // A missing family proves nothing while data is loading or after an error. Going on to
  // NoReminders then would cancel the notices of somebody who still has a household.
  if (!NOTIF_SUPPORTED || demo || !userId || !consentOk || !householdKnown || dataLoading || error !== null)
    return null;
  return family ? <Reminders userId={userId} familyId={family.id} /> : <NoReminders />;
}

type WatchedProps = { userId: string; familyId: string };

function Reminders({ userId, familyId }: WatchedProps) {
  const language = useLanguage();
  const { wealthVersion, canManage, canWrite } = useApp();
  const plan = useWealthReminders();
  const [celebrates, setCelebrates] = useState(false);
  /** Gives whether the person wants to hear of achievements. */
  const keep = useEffectEvent(async () => {
    // Taken before the load, so that a departure during the load is noticed. Taken after it, it
    // would miss that departure.
    const isPresent = untilReset();
    const prefs = await loadNotifPrefs(userId);
    if (!isPresent() || !prefs.enabled) return false;
    await plan(prefs).catch(() => {}); // The next load tries again.
    return prefs.achievements;
  });
  // Texts and rights are fixed when a notice is planned, so a change of language, rights or books
  // has to plan anew.
  useEffect(() => {
    void keep().then(setCelebrates);
  }, [userId, language, canManage, canWrite, wealthVersion]);
  // Its score is asked for only where somebody wants to hear of it.
  return celebrates && <Celebrations userId={userId} familyId={familyId} />;
}

/** Whoever was removed from the household is not to close its books. */
function NoReminders() {
  // The cancelling waits its turn behind any planning already queued, so what that still plans is
  // taken back as well.
  useEffect(() => {
    cancelReminders().catch(() => {});
  }, []);
  return null;
}

function Celebrations({ userId, familyId }: WatchedProps) {
  const t = useText();
  const { liveAssets, liveLiabilities } = useApp();
  const { score, loading } = useHealthScore();
  const { covering } = useAppLock();
  const { totalLiabilities } = computeNetWorth(liveAssets, liveLiabilities);
  // Null and 0 differ: a fall from 100 to 0 is celebrated as paid off, while a fall from 100 to
  // null, where the last debt was deleted, is silent.
  const totalDebt = liveLiabilities.length > 0 ? totalLiabilities : null;
  // With nothing owed this list is empty, and `every` below then gives true for `onlyCards`.
  const owed = liveLiabilities.filter((debt) => isActive(debt) && debt.current_balance > 0);
  const points = score?.is_complete ? score.overall_score : null;
  const check = useEffectEvent(async () => {
    const isPresent = untilReset();
    const { enabled, achievements } = await loadNotifPrefs(userId);
    if (!isPresent()) return;
    await checkAchievements({
      enabled: enabled && achievements,
      familyId,
      tierIndex: points === null ? null : houseRankIndexOf(points),
      totalDebt,
      onlyCards: owed.every(({ category }) => category === 'CreditCard'),
      tierUpTitle: t('notifications.tierUpTitle'),
      tierUpBody: t('notifications.tierUpBody'),
      debtClearTitle: t('notifications.debtClearTitle'),
      debtClearBody: t('notifications.debtClearBody'),
    }).catch(() => {}); // What could not be remembered is looked at again.
  });
  // A null score holds the check back, but an incomplete one does not: `points` is then null and
  // only debts can be celebrated. When the lock no longer covers the app, `ready` turns true and
  // the effect runs.
  const ready = score !== null && !loading && !covering;
  useEffect(() => {
    if (ready) void check();
  }, [ready, points, totalDebt, familyId, userId]);
  return null;
}
