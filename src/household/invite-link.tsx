import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { type TextKey, useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Picture } from '@/ui/picture';
import { buttonGap, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

import { sendInviteEmail } from './data';
import { type InviteMailStatus, inviteWebLink } from './invitations';
import type { MadeInvite } from './invite-form';
import { shareOrCopy } from './share-text';

type Status = InviteMailStatus | 'sending';

const failureKeys: Readonly<Record<Exclude<InviteMailStatus, 'sent'>, TextKey>> = {
  not_configured: 'invite.mailFail_not_configured',
  limit: 'invite.mailFail_limit',
  too_soon: 'invite.mailFail_too_soon',
  error: 'invite.mailFail_error',
};

const titleKeys = (status: Status): TextKey => {
  if (status === 'sending') return 'invite.sendingTitle';
  return status === 'sent' ? 'invite.sentTitle' : 'invite.mailFailTitle';
};

/** Tells how mailing a new invitation went, and shows its link for the only time. */
export function InviteLink({ token, email, mailed }: MadeInvite) {
  const t = useText();
  const showToast = useToast();
  const [status, setStatus] = useState<Status>('sending');
  const failure = status === 'sending' || status === 'sent' ? null : t(failureKeys[status]);

  useEffect(() => {
    void mailed.then(setStatus);
  }, [mailed]);

  async function mailAgain() {
    const before = status;
    setStatus('sending');
    const result = await sendInviteEmail(token);
    // The first mail is still on its way when a second one was refused.
    setStatus(before === 'sent' ? 'sent' : result);
    if (result === 'sent') showToast(t('invite.resent'));
    else showToast(t(failureKeys[result]), 'error');
  }

  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <View style={styles.head}>
        {status === 'sending' ? (
          <ActivityIndicator color={colors.green} style={styles.wait} />
        ) : (
          <Picture source={status === 'sent' ? SYSTEM.inviteMember : SYSTEM.warning} style={styles.picture} />
        )}
        <Text role="heading" aria-live="polite" style={[text.pageTitle, styles.centred]}>
          {t(titleKeys(status))}
        </Text>
        {status !== 'sending' && (
          <Text style={[styles.body, styles.centred]}>
            {t(status === 'sent' ? 'invite.sentBody' : 'invite.mailFailBody', { email })}
          </Text>
        )}
      </View>
      {failure !== null && (
        <InfoBox tone="warning">
          <Text style={styles.failure}>{failure}</Text>
          <Text style={text.note}>{t('invite.onceWarn')}</Text>
        </InfoBox>
      )}
      <View style={styles.linkBox}>
        <Text style={text.muted}>{t('invite.linkLabel')}</Text>
        <Text selectable style={styles.link}>
          {inviteWebLink(token)}
        </Text>
      </View>
      <Actions status={status} token={token} email={email} onMailAgain={mailAgain} />
    </PageScrollView>
  );
}

type ActionsProps = Pick<MadeInvite, 'token' | 'email'> & {
  status: Status;
  onMailAgain: () => Promise<void>;
};

function Actions({ status, token, email, onMailAgain }: ActionsProps) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const [copied, setCopied] = useState(false);
  const sending = status === 'sending';

  async function share() {
    const outcome = await shareOrCopy(t('invite.shareMessage', { link: inviteWebLink(token), email }));
    if (outcome === 'copied') {
      setCopied(true);
      showToast(t('invite.copied'));
    }
    if (outcome === 'failed') showToast(t('invite.shareFailed'), 'error');
  }

  // The keys hold each button to its meaning while their order changes, so that no press lands on another one.
  const buttons =
    status === 'sent'
      ? [
          <Button key="done" title={t('invite.done')} onPress={leave} />,
          <Button key="share" variant="secondary" title={t('invite.shareAlso')} onPress={share} />,
          <Button key="mail" variant="ghost" title={t('invite.resend')} onPress={onMailAgain} />,
        ]
      : [
          <Button
            key="share"
            title={t(copied ? 'invite.copyAgain' : 'invite.share')}
            disabled={sending}
            onPress={share}
          />,
          (status === 'error' || status === 'too_soon') && (
            <Button key="mail" variant="secondary" title={t('invite.retryMail')} onPress={onMailAgain} />
          ),
          <Button key="done" variant="ghost" title={t('invite.done')} disabled={sending} onPress={leave} />,
        ];
  return <View style={styles.buttons}>{buttons}</View>;
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xl },
  head: { alignItems: 'center', gap: 12 },
  picture: { width: 120, height: 120 },
  wait: { height: 120 },
  centred: { textAlign: 'center' },
  body: { fontSize: font.body, lineHeight: 24, fontFamily: fontFamily.regular, color: colors.slate },
  failure: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.semibold, color: colors.warning },
  linkBox: { gap: 6, padding: spacing.md, borderRadius: radius.md, backgroundColor: colors.cloud },
  link: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.medium, color: colors.link },
  buttons: { gap: buttonGap },
});
