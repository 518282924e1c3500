import { type Href, useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { useApp } from '@/core/app-state';
import { canSubmit, type ConsentRow, EMPTY_CHOICES, fetchConsentRows, recordConsents } from '@/core/consent';
import { useErrorText } from '@/core/errors';
import { POLICY_VERSION } from '@/core/settings';
import { joinRoute, takeInvite } from '@/household/invite-stash';
import { useText } from '@/i18n/text';
import { ConsentChecklist } from '@/shell/consent-checklist';
import { Button } from '@/ui/button';
import { DemoWall } from '@/ui/demo';
import { PageScrollView } from '@/ui/page-scroll-view';
import { formColumn } from '@/ui/responsive';
import { useStillOpen } from '@/ui/still-open';
import { buttonGap, colors, spacing, text } from '@/ui/theme';
import { ToastHost, useToast } from '@/ui/toast';

export default function ConsentGate() {
  const t = useText();
  const errorText = useErrorText();
  const showToast = useToast();
  const router = useRouter();
  const stillOpen = useStillOpen();
  const { demo, session, refreshConsent, signOut } = useApp();
  const { from } = useLocalSearchParams<{ from?: string }>();
  const askedAgain = useAskedAgain();
  const [choices, setChoices] = useState(EMPTY_CHOICES);
  const [busy, setBusy] = useState(false);

  async function agree() {
    setBusy(true);
    const { error } = await recordConsents(choices);
    // Nobody is let past this screen before the consent has been confirmed, and the invitation waits until then.
    const confirmed = !error && (await refreshConsent());
    if (!stillOpen()) return; // They signed out instead.
    setBusy(false);
    if (error) return showToast(errorText(error), 'error');
    if (!confirmed) return showToast(t('errors.loadFailed'), 'error');
    const token = session && (await takeInvite(session.user.id));
    router.replace(token ? joinRoute(token) : wayOn(from));
  }

  if (demo) return <DemoWall back />;
  return (
    <SafeAreaView edges={['top', 'bottom']} style={styles.screen}>
      <PageScrollView contentContainerStyle={styles.content}>
        <View style={[styles.head, askedAgain === null && styles.unknown]}>
          <Text role="heading" style={text.pageTitle}>
            {t(askedAgain ? 'consent.changedTitle' : 'consent.title')}
          </Text>
          <Text style={[text.muted, styles.lead]}>
            {t(askedAgain ? 'consent.changedLead' : 'consent.lead')}
          </Text>
        </View>
        <ConsentChecklist value={choices} onChange={setChoices} />
        <View style={styles.ways}>
          <Button
            title={t(busy ? 'auth.processing' : 'consent.agree')}
            onPress={agree}
            disabled={busy || !canSubmit(choices)}
          />
          <Button title={t('settings.signOut')} variant="ghost" onPress={() => signOut()} />
          <Pressable role="link" hitSlop={8} onPress={() => router.push('/profile/delete-account')}>
            <Text style={styles.delete}>{t('consent.deleteInstead')}</Text>
          </Pressable>
        </View>
      </PageScrollView>
      <ToastHost />
    </SafeAreaView>
  );
}

/** Whether the person had agreed to earlier terms; null until it is known. */
function useAskedAgain(): boolean | null {
  const [again, setAgain] = useState<boolean | null>(null);
  useEffect(() => {
    const isOlder = (row: ConsentRow) => row.granted && row.policy_version < POLICY_VERSION;
    void fetchConsentRows().then(({ data }) => setAgain(data?.some(isOlder) ?? false));
  }, []);
  return again;
}

/** The page that the person had opened; an address from elsewhere may hold anything. */
const wayOn = (from: unknown): Href =>
  typeof from === 'string' && /^\/[^/]/.test(from) ? (from as Href) : '/(tabs)/dashboard';

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  content: { ...formColumn, gap: spacing.lg, padding: spacing.lg },
  head: { gap: spacing.lg },
  unknown: { opacity: 0 },
  lead: { lineHeight: 20 },
  ways: { gap: buttonGap, marginTop: spacing.md },
  delete: {
    ...text.muted,
    paddingVertical: spacing.sm,
    textAlign: 'center',
    textDecorationLine: 'underline',
  },
});
