import { createContext, type PropsWithChildren, use, useEffect, useReducer } from 'react';
import { AppState, StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { BioCapability, BioPlatform, UnlockResult } from '@/core/biometric-kinds';
import { authenticateBio, BIO_PLATFORM, readBioCapability } from '@/core/biometrics';
import { deviceKeys, type LockPrefs } from '@/core/storage';
import { useText } from '@/i18n/text';
import { CoveredContext } from '@/ui/covered';
import { colors } from '@/ui/theme';

import { LockScreen } from './lock-screen';
import { effectiveLockPrefs, LOCK_START, lockCovering, lockStep, sessionIdOf } from './lock-state';
import { useHiddenInSwitcher } from './switcher-picture';

export type AppLock = {
  capability: BioCapability | null;
  platform: BioPlatform;
  /** As they hold for this sign-in; null until read and without one. */
  prefs: LockPrefs | null;
  /**
   * Keeps them for this sign-in; false when there is none that they could be bound to. Rejects when they could not be
   * stored; they hold until the app ends all the same.
   */
  setPrefs: (next: LockPrefs) => Promise<boolean>;
  /** Has the device check who holds it. */
  authenticate: () => Promise<UnlockResult>;
  /** The content must stay hidden. */
  covering: boolean;
};

export const AppLockContext = createContext<AppLock>({
  capability: null,
  platform: BIO_PLATFORM,
  prefs: null,
  setPrefs: async () => false,
  authenticate: async () => ({ ok: false, problem: 'failed' }),
  covering: false,
});

export const useAppLock = (): AppLock => use(AppLockContext);

/** Hides the app behind the device's biometric check; `ready` once the lock screen may show. */
export function AppLockProvider({ ready, children }: PropsWithChildren<{ ready: boolean }>) {
  const t = useText();
  const { session, loading, signOut } = useApp();
  const [state, dispatch] = useReducer(lockStep, LOCK_START);
  const userId = session?.user.id ?? null;
  const sessionId = sessionIdOf(session?.access_token);
  // While drawing, not after it: the first picture with a person's figures must already be covered.
  if (state.userId !== userId || state.sessionId !== sessionId || (state.bootUser === undefined && !loading))
    dispatch({ type: 'personKnown', userId, sessionId, restoring: loading });

  useEffect(() => {
    const readCapability = () =>
      void readBioCapability().then((capability) => dispatch({ type: 'capabilityRead', capability }));
    readCapability();
    const listener = AppState.addEventListener('change', (to) => {
      dispatch({ type: 'appMoved', to, at: Date.now() });
      if (to === 'active') readCapability();
    });
    return () => listener.remove();
  }, []);

  useEffect(() => {
    if (userId === null) return;
    const read = deviceKeys.lockPrefs(userId).read();
    void read.then((prefs) => dispatch({ type: 'prefsKnown', userId, prefs }));
  }, [userId]);

  const { prefs, adopt } = effectiveLockPrefs(state);
  useEffect(() => {
    if (!adopt || userId === null || !prefs) return;
    dispatch({ type: 'prefsKnown', userId, prefs });
    deviceKeys
      .lockPrefs(userId)
      .write(prefs)
      .catch(() => {}); // The next start tries again.
  }, [adopt, userId, prefs]);

  async function setPrefs(next: LockPrefs) {
    if (userId === null || sessionId === null) return false;
    const bound = { ...next, sessionId };
    dispatch({ type: 'prefsKnown', userId, prefs: bound });
    await deviceKeys.lockPrefs(userId).write(bound);
    return true;
  }

  async function authenticate() {
    dispatch({ type: 'promptStarted' });
    const result = await authenticateBio({ prompt: t('appLock.prompt'), cancel: t('common.cancel') });
    dispatch({ type: 'promptEnded', at: Date.now() });
    return result;
  }

  useHiddenInSwitcher(prefs?.enabled === true);
  const { capability, locked, awayCover } = state;
  const covering = lockCovering(state);
  return (
    <AppLockContext value={{ capability, platform: BIO_PLATFORM, prefs, setPrefs, authenticate, covering }}>
      <View aria-hidden={covering} style={styles.app}>
        <CoveredContext value={covering}>{children}</CoveredContext>
      </View>
      {ready && covering && (locked || awayCover) && (
        <LockScreen
          armed={locked}
          capability={capability}
          authenticate={authenticate}
          onUnlocked={() => dispatch({ type: 'unlocked' })}
          onSignOut={() => signOut()}
        />
      )}
    </AppLockContext>
  );
}

/** Lies over everything the app draws while that must stay hidden. */
export function LockCover() {
  return useAppLock().covering ? <View style={styles.cover} /> : null;
}

const styles = StyleSheet.create({
  app: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, backgroundColor: colors.white },
});
