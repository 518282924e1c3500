import { usePathname, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useApp } from '@/core/app-state';

import { joinRoute, putInviteBack, takeInvite } from './invite-stash';
import { type InviteEvent, inviteStep, WATCH_START } from './invite-watch';
import { followStepsBack, stepsBackDone } from './steps-back';

/** Leads people back to the invitation they had opened before they signed in. */
export function InviteWatcher() {
  const router = useRouter();
  const path = usePathname();
  const { session, consentOk } = useApp();
  const userId = session?.user.id ?? null;
  const watch = useRef(WATCH_START);

  async function report(event: InviteEvent): Promise<void> {
    const { watch: next, action } = inviteStep(watch.current, event);
    watch.current = next;
    if (action?.type === 'take') {
      await stepsBackDone();
      return report({ type: 'taken', token: await takeInvite(action.userId) });
    }
    if (action?.type === 'open') return router.push(joinRoute(action.token));
    if (action?.type !== 'putBack') return;
    await putInviteBack(action.token);
    return report({ type: 'putBack' });
  }

  useEffect(followStepsBack, []);
  const placed = useEffectEvent(report);
  useEffect(() => {
    void placed({ type: 'placed', place: { userId, consentOk, path } });
  }, [userId, consentOk, path]);
  return null;
}
