import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { onReturn } from '@/core/app-return';
import type { BioCapability, UnlockProblem, UnlockResult } from '@/core/biometric-kinds';
import { BIO_PLATFORM } from '@/core/biometrics';
import { type Translate, useText } from '@/i18n/text';
import { LogoHalcyra } from '@/ui/brand';
import { Button } from '@/ui/button';
import { Picture } from '@/ui/picture';
import { buttonGap, colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';

import { lockArt, unlockMethodNow } from './lock-texts';
import { TopWindow } from './top-window';

type LockScreenProps = {
  /** Without it the app is only covered, for as long as it is not in front. */
  armed: boolean;
  capability: BioCapability | null;
  authenticate: () => Promise<UnlockResult>;
  onUnlocked: () => void;
  onSignOut: () => unknown;
};

function explain(problem: UnlockProblem | null, method: string, t: Translate): string {
  if (problem === 'lockout') return t('appLock.lockout');
  if (problem === 'unavailable') return t('appLock.unavailable', { method });
  return problem === 'failed' ? t('appLock.failed') : t('appLock.body', { method });
}

/** Stands in front of the locked app and asks for the check by itself once. */
export function LockScreen({ armed, capability, authenticate, onUnlocked, onSignOut }: LockScreenProps) {
  const t = useText();
  const { top, bottom } = useSafeAreaInsets();
  const [shown, setShown] = useState(false);
  const [busy, setBusy] = useState(false);
  const [problem, setProblem] = useState<UnlockProblem | null>(null);
  const prompted = useRef(false);
  const title = t('appLock.title');
  const method = unlockMethodNow(capability, BIO_PLATFORM, t);

  async function unlock() {
    setBusy(true);
    setProblem(null);
    const result = await authenticate();
    setBusy(false);
    if (result.ok) onUnlocked();
    else setProblem(result.problem);
  }

  const prompt = useEffectEvent(unlock);
  useEffect(() => {
    if (!shown || !armed || prompted.current) return;
    prompted.current = true;
    Keyboard.dismiss();
    void prompt();
  }, [shown, armed]);

  // A check that the person left behind may never be answered; on their return they can ask for another.
  useEffect(() => onReturn(() => setBusy(false)), []);

  const page = [styles.page, { paddingTop: top, paddingBottom: bottom }];
  if (!armed)
    return (
      <TopWindow onShow={() => setShown(true)}>
        <View style={[page, styles.middle]}>
          <LogoHalcyra height={34} />
        </View>
      </TopWindow>
    );
  return (
    <TopWindow onShow={() => setShown(true)}>
      <View style={page}>
        <View style={styles.middle}>
          <Picture source={lockArt(capability)} style={styles.art} />
          <Text role="heading" style={[text.pageTitle, titleFace(title), styles.centred]}>
            {title}
          </Text>
          <Text
            aria-live="polite"
            style={[styles.body, styles.centred, problem && problem !== 'cancel' && styles.problem]}
          >
            {explain(problem, method, t)}
          </Text>
        </View>
        <View style={styles.buttons}>
          <Button title={t('appLock.unlock', { method })} onPress={unlock} disabled={busy} />
          <Button title={t('appLock.signOut')} variant="ghost" onPress={onSignOut} disabled={busy} />
        </View>
      </View>
    </TopWindow>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  middle: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg,
  },
  art: { width: 180, height: 180 },
  centred: { textAlign: 'center' },
  body: {
    maxWidth: 420,
    fontSize: font.body,
    lineHeight: 23,
    fontFamily: fontFamily.regular,
    color: colors.slate,
  },
  problem: { color: colors.ink },
  buttons: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: 480,
    gap: buttonGap,
    padding: spacing.md,
  },
});
