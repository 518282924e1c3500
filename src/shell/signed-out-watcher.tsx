import { usePathname, useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';

import { AUTH_PATHS } from './consent-paths';

const OPEN_PATHS = ['/', ...AUTH_PATHS, '/profile/terms', '/profile/privacy-policy', '/profile/privacy'];

/** Leads people without a session, who follow a link or reload the tour, to the way in. */
export function SignedOutWatcher() {
  const router = useRouter();
  const path = usePathname();
  const { session, loading, demo } = useApp();
  // Not when a session ends: whoever ends it chooses the next screen.
  const arrive = useEffectEvent((at: string) => {
    if (!session && !demo && !OPEN_PATHS.includes(at) && !at.startsWith('/join/')) router.replace('/');
  });
  useEffect(() => {
    if (!loading) arrive(path);
  }, [path, loading]);
  return null;
}
