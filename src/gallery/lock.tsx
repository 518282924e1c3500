/*
 * Runs the biometric settings and the lock screen against a made-up device held in component
 * state. The context and the lock screen get the same capability and the same check function, so a
 * changed status reaches both. Locking sets one flag that draws the lock screen and reports the
 * app as covered; unlocking or signing out clears it.
 */
import { useState } from 'react';
import { View } from 'react-native';

import BiometricSettings from '@/app/profile/biometric';
import { AppStandIn } from '@/core/app-stand-in';
import type { BioCapability, UnlockResult } from '@/core/biometric-kinds';
import type { LockPrefs } from '@/core/storage';
import { AppLockContext } from '@/shell/app-lock';
import { LockScreen } from '@/shell/lock-screen';
import { Button } from '@/ui/button';
import { ToastProvider } from '@/ui/toast';

const off: LockPrefs = { enabled: false, lockAfterMs: 60_000, sessionId: 's' };
const statuses = ['ready', 'notEnrolled', 'notAllowed'] as const;
const problems = ['lockout', 'unavailable', 'failed', 'cancel'] as const;

/** The app lock with a device that answers as chosen: each check goes on to the next answer. */
export default function LockPage() {
  const [prefs, setPrefs] = useState(off);
  const [locked, setLocked] = useState(false);
  const [checks, setChecks] = useState(0);
  const [status, setStatus] = useState<BioCapability['status']>('ready');
  const capability: BioCapability = { status, kinds: ['fingerprint'], secured: true };

  async function authenticate(): Promise<UnlockResult> {
    setChecks(checks + 1);
    // The remainder runs from 0 to 4 but the list has four problems, so index 4 gives undefined
    // and the check passes. Counts 0 to 3 answer lockout, unavailable, failed and cancel. While
    // nothing is locked a check passes at any count, yet it still moves the count on.
    const problem = locked ? problems[checks % 5] : undefined;
    return problem ? { ok: false, problem } : { ok: true };
  }

  return (
    <AppStandIn>
      <ToastProvider>
        <AppLockContext
          value={{
            capability,
            platform: 'android',
            prefs,
            // Answers true at once, as the preferences are kept in this page's state alone.
            setPrefs: async (next) => {
              setPrefs(next);
              return true;
            },
            authenticate,
            covering: locked,
          }}
        >
          <View style={{ flex: 1 }}>
            <BiometricSettings />
          </View>
          <Button title="Lock" onPress={() => setLocked(true)} />
          <Button
            title={`Fingerprint: ${status}`}
            variant="secondary"
            onPress={() => setStatus((now) => statuses[(statuses.findIndex((one) => one === now) + 1) % 3]!)}
          />
          {locked && (
            <LockScreen
              armed
              capability={capability}
              authenticate={authenticate}
              onUnlocked={() => setLocked(false)}
              onSignOut={() => setLocked(false)}
            />
          )}
        </AppLockContext>
      </ToastProvider>
    </AppStandIn>
  );
}
