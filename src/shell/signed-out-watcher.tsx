import { usePathname, useRouter } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';
import { onSessionLost } from '@/core/departure';
import { useText } from '@/i18n/text';
import { useToast } from '@/ui/toast';

import { AUTH_PATHS } from './consent-paths';

const OPEN_PATHS = [
  ...['/', ...AUTH_PATHS, '/profile/terms', '/profile/privacy-policy', '/profile/privacy'],
  '/profile/delete-account', // Tells how it is done.
];

/** Leads people without a session, who follow a link or reload the tour, to the way in, and tells whose session ended. */
export function SignedOutWatcher() {
  const t = useText();
  const showToast = useToast();
  const router = useRouter();
  const path = usePathname();
  const { session, loading, demo, error } = useApp();
  // Not when a session ends: whoever ends it chooses the next screen.
  const arrive = useEffectEvent((at: string) => {
    if (!session && !demo && !OPEN_PATHS.includes(at) && !at.startsWith('/join/')) router.replace('/');
  });
  useEffect(() => {
    if (!loading) arrive(path);
  }, [path, loading]);
  // Without it a session that could not be renewed at the start would look like a forgotten one.
  const lockedOut = !loading && !session && !demo && error !== null;
  const explain = useEffectEvent(() => error !== null && showToast(error, 'error'));
  useEffect(() => {
    if (lockedOut) explain();
  }, [lockedOut]);
  useEffect(
    () =>
      onSessionLost((loss) =>
        loss === 'deleted'
          ? showToast(t('settings.deleted'))
          : showToast(t('errors.sessionExpired'), 'error'),
      ),
    [showToast, t],
  );
  return null;
}
