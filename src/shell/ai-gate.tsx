import { useRouter } from 'expo-router';
import { type ReactElement, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { readAiStatus, setAiConsent } from '@/core/ai';
import { useErrorText } from '@/core/errors';
import type { BackendError } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { ErrorBanner } from '@/ui/error-banner';
import { Sheet } from '@/ui/sheet';
import { colors, fontFamily, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

type Settle = (allowed: boolean) => void;

/** What could not be asked, and what the person wanted. */
type Failure = { error: BackendError; again: () => void };

/**
 * Stands before every use of the assistant: `ensure` tells whether it may go ahead and asks for consent where it is
 * missing. When nobody can tell, the error shows with a way to try `again`. The screen draws `sheet` once, at its top.
 */
export function useAiGate(): { ensure: (again: () => void) => Promise<boolean>; sheet: ReactElement } {
  const t = useText();
  const errorText = useErrorText();
  const showToast = useToast();
  const [open, setOpen] = useState(false);
  const [failure, setFailure] = useState<Failure | null>(null);
  const pending = useRef<Settle | null>(null);

  function settle(allowed: boolean) {
    const answer = pending.current;
    pending.current = null;
    setOpen(false);
    answer?.(allowed);
  }

  async function ensure(again: () => void) {
    const { data: status, error } = await readAiStatus();
    setFailure(error && { error, again });
    if (error) return false;
    const { enabled, consented } = status;
    if (!enabled) {
      showToast(t('ai.off'));
      return false;
    }
    if (consented) return true;
    settle(false);
    return new Promise<boolean>((resolve) => {
      pending.current = resolve;
      setOpen(true);
    });
  }

  async function agree(): Promise<{ message: string } | null> {
    const asked = pending.current;
    const { error } = await setAiConsent(true);
    // The sheet may have been closed, and opened for another question, while the answer was on its way.
    if (!error && pending.current === asked) settle(true);
    return error;
  }

  const sheet = (
    <>
      {failure && <ErrorBanner message={errorText(failure.error)} onRetry={failure.again} />}
      <ConsentSheet open={open} onAgree={agree} onDecline={() => settle(false)} />
    </>
  );
  return { ensure, sheet };
}

type ConsentSheetProps = {
  open: boolean;
  /** Gives the error when the consent could not be recorded. */
  onAgree: () => Promise<{ message: string } | null>;
  onDecline: () => void;
};

function ConsentSheet({ open, onAgree, onDecline }: ConsentSheetProps) {
  const t = useText();
  const errorText = useErrorText();
  const showToast = useToast();
  const router = useRouter();
  const [busy, setBusy] = useState(false);

  async function agree() {
    setBusy(true);
    const error = await onAgree();
    setBusy(false);
    if (error) showToast(errorText(error), 'error');
  }

  function readPolicy() {
    onDecline();
    router.push('/profile/privacy-policy');
  }

  return (
    <Sheet visible={open} onClose={onDecline} title={t('ai.consentTitle')}>
      <Text style={text.body}>{t('ai.consentBody')}</Text>
      <View style={styles.points}>
        {(['ai.point1', 'ai.point2', 'ai.point3', 'ai.point4'] as const).map((point) => (
          <Text key={point} style={text.body}>{`·  ${t(point)}`}</Text>
        ))}
      </View>
      <Text accessibilityRole="link" onPress={readPolicy} style={styles.link}>
        {t('ai.readPolicy')}
      </Text>
      <Button title={t('ai.agree')} onPress={agree} disabled={busy} />
      <Button title={t('ai.decline')} variant="ghost" onPress={onDecline} />
    </Sheet>
  );
}

const styles = StyleSheet.create({
  points: { gap: spacing.sm },
  link: {
    alignSelf: 'flex-start',
    paddingVertical: spacing.sm,
    fontSize: 16,
    fontFamily: fontFamily.semibold,
    color: colors.forest,
    textDecorationLine: 'underline',
  },
});
