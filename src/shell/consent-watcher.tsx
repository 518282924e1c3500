import { usePathname, useRouter } from 'expo-router';
import { useEffect } from 'react';

import { useApp } from '@/core/app-state';

import { mustConsentFirst } from './consent-paths';

/** Takes people who have not agreed to the terms from every other screen to the question. */
export function ConsentWatcher() {
  const router = useRouter();
  const path = usePathname();
  const { session, consentOk } = useApp();
  const away = mustConsentFirst({ userId: session?.user.id ?? null, consentOk, path });
  useEffect(() => {
    if (away) router.replace('/consent');
  }, [away, path, router]);
  return null;
}
