import { usePathname } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useApp } from '@/core/app-state';
import { resetTo } from '@/core/routes';

import { SPACE_HOME } from './last-space';

/** Screens that stand for themselves. An account that is being deleted signs out from there. */
const STAYS = /^\/(dashboard$|join\/|profile\/delete-account$)/;

/** Leads whoever is no longer in the household from its open screens, which are empty now, to the one that says so. */
export function RemovalWatcher() {
  const path = usePathname();
  const { session, demo, family, householdKnown } = useApp();
  const userId = session?.user.id;
  const member = useRef<string>(undefined);
  const leave = useEffectEvent(() => {
    if (!STAYS.test(path)) resetTo(SPACE_HOME.assets);
  });
  const isInside = !demo && family !== null;
  useEffect(() => {
    if (isInside) member.current = userId;
    else if (householdKnown && userId && member.current === userId) {
      member.current = undefined;
      leave();
    }
  }, [isInside, householdKnown, userId]);
  return null;
}
