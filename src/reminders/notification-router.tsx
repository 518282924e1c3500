import { useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { closingPrompt } from '@/closings/closing-prompt';
import { useApp } from '@/core/app-state';
import type { Notice } from '@/core/notice-kinds';
import { lastTappedNotice, onNoticeTap } from '@/core/notices';
import { today } from '@/core/today';
import { closeUntouchedForms } from '@/ui/open-forms';

import { markReminded } from './closing-reminder';
import { deliveredSourceId } from './inbox-rules';
import { clearPendingNotifRoute, notifRouteKeyOf, pendingNotifRoute, takeNotifTap } from './notice-taps';

/** Leads from a tapped notice to its screen, as soon as the household is there. */
export function NotificationRouter() {
  const router = useRouter();
  const { session, demo, consentOk, family, dataLoading, canManage, snapshots } = useApp();
  const [route, setRoute] = useState(pendingNotifRoute);
  const following = useRef(false);

  useEffect(() => {
    let watching = true;
    const take = (notice: Notice | null) => {
      const tapped = notice && notifRouteKeyOf(notice.data);
      if (!watching || !tapped || !takeNotifTap(deliveredSourceId(notice.id, notice.time), tapped)) return;
      setRoute(tapped);
    };
    void lastTappedNotice().then(take, () => {});
    const stop = onNoticeTap(take);
    return () => {
      watching = false;
      stop();
    };
  }, []);

  const follow = useEffectEvent(async () => {
    if (route === 'addTxn') {
      // From tabs that lie above a form nothing leads back to it.
      if (closeUntouchedForms()) router.navigate('/(tabs)/cashflow');
      return;
    }
    if (!canManage) return;
    const closedPeriods = snapshots.map(({ as_of }) => as_of);
    const due = closingPrompt({ today: today(), closedPeriods, reminded: [] });
    if (!due) return;
    await markReminded(due.key);
    closeUntouchedForms();
    router.push({ pathname: '/close-month', params: { periodEnd: due.periodEnd } });
  });

  const ready = session !== null && !demo && consentOk === true && family !== null && !dataLoading;
  useEffect(() => {
    if (!route || !ready || following.current) return;
    following.current = true;
    // The question at a month's end stands back for this tap, so the tap is forgotten only now.
    void follow().finally(() => {
      following.current = false;
      clearPendingNotifRoute();
      setRoute(null);
    });
  }, [route, ready]);
  return null;
}
