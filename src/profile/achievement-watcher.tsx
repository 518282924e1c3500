import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { useLanguage, useText } from '@/i18n/text';
import { useHealthScore } from '@/overview/health-score';
import { computeNetWorth } from '@/overview/net-worth';
import { houseRankIndexOf } from '@/overview/health';

import { checkAchievements } from './achievements';
import { loadNotifPrefs } from './notif-prefs';
import { useWealthReminders } from './wealth-reminders';

/** Keeps the reminders of the wealth space planned, and celebrates what the household has reached. */
export function AchievementWatcher() {
  const { demo, session, family, wealthVersion, dataLoading, error } = useApp();
  const userId = session?.user.id;
  if (!NOTIF_SUPPORTED || demo || !userId || !family || dataLoading || error !== null || wealthVersion === 0)
    return null;
  return (
    <>
      <Reminders userId={userId} />
      <Celebrations userId={userId} familyId={family.id} />
    </>
  );
}

function Reminders({ userId }: { userId: string }) {
  const language = useLanguage();
  const { wealthVersion, canManage, canWrite } = useApp();
  const plan = useWealthReminders();
  const keep = useEffectEvent(async () => {
    const prefs = await loadNotifPrefs(userId);
    if (prefs.enabled) await plan(prefs).catch(() => {}); // The next load tries again.
  });
  useEffect(() => {
    void keep();
  }, [userId, language, canManage, canWrite, wealthVersion]);
  return null;
}

function Celebrations({ userId, familyId }: { userId: string; familyId: string }) {
  const t = useText();
  const { liveAssets, liveLiabilities } = useApp();
  const { score, loading } = useHealthScore();
  const { totalLiabilities: totalDebt } = computeNetWorth(liveAssets, liveLiabilities);
  const points = score?.is_complete ? score.overall_score : null;
  const check = useEffectEvent(async () => {
    const { enabled, achievements } = await loadNotifPrefs(userId);
    await checkAchievements({
      enabled: enabled && achievements,
      familyId,
      tierIndex: points === null ? null : houseRankIndexOf(points),
      totalDebt,
      tierUpTitle: t('notifications.tierUpTitle'),
      tierUpBody: t('notifications.tierUpBody'),
      debtClearTitle: t('notifications.debtClearTitle'),
      debtClearBody: t('notifications.debtClearBody'),
    }).catch(() => {}); // What could not be remembered is looked at again.
  });
  const ready = score !== null && !loading;
  useEffect(() => {
    if (ready) void check();
  }, [ready, points, totalDebt, familyId, userId]);
  return null;
}
