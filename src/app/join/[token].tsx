import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import type { Outcome } from '@/core/outcome';
import { resetTo } from '@/core/routes';
import { Invitation } from '@/household/invitation';
import { stashInvite } from '@/household/invite-stash';
import { type InvitePreview, previewInvite, refusalTexts } from '@/household/joining';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { buttonGap, colors } from '@/ui/theme';

/** Mail programs take a full stop or a bracket after the link for its end. */
const plainToken = (linked: string) => linked.replace(/[^0-9a-z]+$/i, '');

export default function JoinFamily() {
  const token = plainToken(useLocalSearchParams<{ token: string }>().token);
  const router = useRouter();
  const { session, loading, consentOk, demo, exitDemo } = useApp();
  const signedOut = !loading && session === null;
  const barred = signedOut || (session !== null && consentOk === false);

  // Kept until the person has signed in and agreed to the terms, which leads back here.
  useEffect(() => {
    if (!barred) return;
    let present = true;
    void stashInvite(token).then(() => {
      if (!present) return;
      if (!signedOut) router.replace('/consent');
      else if (demo) exitDemo();
      else resetTo('/(auth)/waiting');
    });
    return () => {
      present = false;
    };
  }, [barred, signedOut, token, demo, exitDemo, router]);

  if (!session || barred) return <Spinner />;
  return <Preview key={`${session.user.id} ${token}`} token={token} userId={session.user.id} />;
}

function Preview({ token, userId }: { token: string; userId: string }) {
  const t = useText();
  const errorText = useErrorText();
  const { session, signOut } = useApp();
  const [answer, setAnswer] = useState<Outcome<InvitePreview | null> | null>(null);
  const read = async () => setAnswer(await previewInvite(token));
  useEffect(() => {
    void previewInvite(token).then(setAnswer);
  }, [token]);
  const status = answer?.data?.status;
  const forOther = status === 'wrong_email';
  // Who shared the account of the person who invited them opens it here, too.
  const isMember = status === 'already_member';
  // Whoever signs in with the invited address is led back here.
  useEffect(() => {
    if (forOther) void stashInvite(token, userId);
  }, [forOther, token, userId]);

  if (!answer) return <Spinner />;
  const { data: invite, error } = answer;
  if (invite?.status === 'ok') return <Invitation invite={invite} token={token} onRefused={read} />;

  const [title, text] = refusalTexts(invite?.status);
  const reason = error ? errorText(error) : t(text);
  // Whoever mistyped their address while signing up sees it here.
  const used = t('join.signedInAs', { email: session?.user.email ?? '' });
  return (
    <View style={styles.middle}>
      <EmptyState
        image={SYSTEM.failed}
        title={t(error ? 'join.loadFailed' : title)}
        sub={forOther || isMember ? `${used}\n${reason}` : reason}
        action={
          <View style={styles.ways}>
            {error && <Button title={t('common.retry')} onPress={read} />}
            {forOther && <Button title={t('join.switchAccount')} onPress={() => void signOut()} />}
            {/* A phone that was started by the link has no screen to go back to. */}
            <Button
              title={t('join.backHome')}
              variant="secondary"
              onPress={() => resetTo('/(tabs)/dashboard')}
            />
            {isMember && (
              <Button title={t('join.switchAccount')} variant="ghost" onPress={() => void signOut()} />
            )}
          </View>
        }
      />
    </View>
  );
}

function Spinner() {
  return (
    <View style={styles.middle}>
      <ActivityIndicator color={colors.green} />
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, justifyContent: 'center', padding: 24 },
  ways: { gap: buttonGap },
});
