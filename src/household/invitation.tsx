import { useLocalSearchParams, useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useErrorText } from '@/core/errors';
import { resetTo } from '@/core/routes';
import { useText } from '@/i18n/text';
import { authErrorMessage, isMailedAlready, isOtpComplete, OTP_LENGTH } from '@/shell/auth-rules';
import { mailSignInCode, verifySignInCode } from '@/shell/auth';
import { CodeInput } from '@/shell/code-input';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { InfoBox } from '@/ui/info-box';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useRefusal } from '@/ui/refusal';
import { formColumn } from '@/ui/responsive';
import { buttonGap, colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';
import { useToast } from '@/ui/toast';

import { clearInvite, stashInvite } from './invite-stash';
import { acceptInvite, hasRecentEmailOtp, type InvitePreview, isNeedsOtpError } from './joining';
import { ResendLink } from './resend-link';
import { roleLabel } from './roles';

type InvitationProps = {
  invite: InvitePreview;
  token: string;
  /** The invitation may have changed; reads it anew. */
  onRefused: () => Promise<void>;
};

const home = () => resetTo('/(tabs)/dashboard');

/** An invitation that can be accepted, after a mailed code where the person has not signed in by one lately. */
export function Invitation({ invite, token, onRefused }: InvitationProps) {
  const t = useText();
  const errorText = useErrorText();
  const formatDate = useDateFormat();
  const showToast = useToast();
  const navigation = useNavigation();
  const { session, isOwner, refresh } = useApp();
  const email = session?.user.email ?? '';
  const router = useRouter();
  // A phone may drop the page while its reader looks for the code; the address remembers that one was sent.
  const { code: mailed } = useLocalSearchParams<{ code?: string }>();
  const [phase, setPhase] = useState<'intro' | 'code' | 'ready'>(() => {
    if (session && hasRecentEmailOtp(session.access_token)) return 'ready';
    return mailed ? 'code' : 'intro';
  });
  const [code, setCode] = useState('');
  const [sentAt, setSentAt] = useState(0);
  const [busy, setBusy] = useState(false);

  const { refuse, refusalOf } = useRefusal<'code'>();

  async function sendCode() {
    setBusy(true);
    const { error } = await mailSignInCode(email);
    setBusy(false);
    if (error && !isMailedAlready(error)) return showToast(authErrorMessage(error.message, t), 'error');
    // Whoever looks for the code may find the app ended: its next start leads back here.
    void stashInvite(token);
    setCode('');
    setPhase('code');
    router.setParams({ code: 'mailed' });
    setSentAt(Date.now());
  }

  async function verifyAndJoin() {
    if (busy) return;
    if (!isOtpComplete(code)) return refuse('code', t('forgotPw.needCode', { n: OTP_LENGTH }));
    setBusy(true);
    const { error } = await verifySignInCode(email, code);
    setBusy(false);
    if (error) return showToast(authErrorMessage(error.message, t), 'error');
    setPhase('ready');
    await accept();
  }

  async function accept() {
    setBusy(true);
    const { error } = await acceptInvite(token);
    if (!error) {
      await clearInvite();
      await refresh();
      showToast(t('join.done'));
      if (navigation.isFocused()) home();
      return;
    }
    setBusy(false);
    if (isNeedsOtpError(error)) {
      setPhase('intro');
      return showToast(t('join.otpNeeded'), 'error');
    }
    showToast(errorText(error), 'error');
    await onRefused();
  }

  const blocked = invite.current_has_data;
  const currencies = { from: invite.pending_currency ?? '', to: invite.family_currency };
  const names = { who: invite.inviter_name ?? t('join.someone'), family: invite.family_name };
  const heading = t('join.heading', names);
  return (
    // A keyboard of digits has no key that goes on, so the button below the code stays in sight.
    <KeyboardScrollView bottomOffset={160} contentContainerStyle={styles.page}>
      <Text role="heading" style={[text.pageTitle, titleFace(heading)]}>
        {heading}
      </Text>
      <View style={styles.lines}>
        <Text style={styles.body}>{t('join.roleLine', { role: roleLabel(invite.family_role, t) })}</Text>
        {invite.expires_at && (
          <Text style={styles.body}>{t('join.expiresLine', { date: formatDate(invite.expires_at) })}</Text>
        )}
      </View>
      {invite.member_name && (
        <Card style={styles.card}>
          <Text style={text.title}>{t('join.attachTitle', { name: invite.member_name })}</Text>
          <Text style={styles.body}>{t('join.attachBody')}</Text>
        </Card>
      )}
      <View style={styles.card}>
        <Text style={text.title}>{t('join.seeTitle')}</Text>
        <Text style={styles.body}>{t('join.seeBody')}</Text>
      </View>
      {invite.pending_currency && (
        <InfoBox tone="warning">
          <Text style={text.title}>{t('join.currencyTitle', currencies)}</Text>
          <Text style={styles.body}>{t('join.currencyBody', currencies)}</Text>
        </InfoBox>
      )}

      {blocked ? (
        <>
          <InfoBox tone="danger">
            <Text style={text.title}>{t('join.blockedTitle')}</Text>
            <Text style={styles.body}>
              {t(isOwner ? 'join.blockedBodyOwner' : 'join.blockedBodyMember', names)}
            </Text>
          </InfoBox>
          <Button title={t('join.backHome')} variant="secondary" onPress={home} />
        </>
      ) : (
        <>
          {phase !== 'ready' && (
            <Card style={styles.card}>
              <Text style={text.title}>{t('join.verifyTitle')}</Text>
              <Text style={styles.body}>
                {t(phase === 'code' ? 'join.codeSent' : 'join.verifyBody', { email, n: OTP_LENGTH })}
              </Text>
              {phase === 'code' && (
                <CodeInput
                  value={code}
                  onChange={setCode}
                  onSubmit={verifyAndJoin}
                  refusal={refusalOf('code')}
                />
              )}
            </Card>
          )}
          <View style={styles.buttons}>
            {phase === 'ready' && (
              <Button title={t(busy ? 'join.joining' : 'join.cta')} onPress={accept} disabled={busy} />
            )}
            {phase === 'intro' && (
              <Button
                title={t(busy ? 'auth.processing' : 'join.sendCode')}
                onPress={sendCode}
                disabled={busy || !email}
              />
            )}
            {phase === 'code' && (
              <>
                <Button
                  title={t(busy ? 'join.verifying' : 'join.verifyCta')}
                  onPress={verifyAndJoin}
                  disabled={busy || !isOtpComplete(code)}
                />
                <ResendLink key={sentAt} sentAt={sentAt} onPress={sendCode} disabled={busy} />
              </>
            )}
            <Button title={t('join.later')} variant="ghost" onPress={() => void clearInvite().then(home)} />
          </View>
        </>
      )}
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  page: { ...formColumn, gap: spacing.lg, padding: spacing.lg },
  lines: { gap: spacing.xs },
  card: { gap: spacing.sm },
  body: { fontSize: font.body, lineHeight: 23, fontFamily: fontFamily.regular, color: colors.slate },
  buttons: { gap: buttonGap },
});
