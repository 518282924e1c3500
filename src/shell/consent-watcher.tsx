import { usePathname, useRouter, useUnstableGlobalHref } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';

import { mustConsentFirst } from './consent-paths';

/** Takes people who have not agreed to the terms from every other screen to the question, which leads them back. */
export function ConsentWatcher() {
  const router = useRouter();
  const path = usePathname();
  const { session, consentOk } = useApp();
  const away = mustConsentFirst({ userId: session?.user.id ?? null, consentOk, path });
  const href = useUnstableGlobalHref();
  const ask = useEffectEvent(() =>
    router.replace(path === '/dashboard' ? '/consent' : { pathname: '/consent', params: { from: href } }),
  );
  useEffect(() => {
    if (away) ask();
  }, [away, path]);
  return null;
}
