import { useRouter } from 'expo-router';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useErrorText } from '@/core/errors';
import { useRead } from '@/core/read';
import { fetchPendingInvites, revokeInvite } from '@/household/data';
import type { FamilyInvite } from '@/household/invitations';
import { PendingInviteRow } from '@/household/pending-invite-row';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { colors, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function PendingInvites() {
  return (
    <RightGate title="invites.title" need="owner">
      <InviteList />
    </RightGate>
  );
}

function InviteList() {
  const t = useText();
  const router = useRouter();
  const errorText = useErrorText();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { family } = useApp();
  const familyId = family?.id ?? '';
  const { data: invites, error, reload } = useRead(familyId, () => fetchPendingInvites(familyId));

  async function revoke({ id, email }: FamilyInvite) {
    const agreed = await confirm({
      title: t('invites.revokeTitle'),
      message: t('invites.revokeMsg', { email }),
      image: SYSTEM.warning,
      confirmLabel: t('invites.revokeCta'),
      danger: true,
    });
    if (agreed) await write(() => revokeInvite(id), { done: t('invites.revoked'), refresh: reload });
  }

  const inviteButton = (
    <Button title={t('invites.inviteCta')} onPress={() => router.push('/family/invite')} />
  );
  return (
    <>
      <PageScrollView contentContainerStyle={styles.page}>
        {error && <ErrorBanner message={errorText(error)} onRetry={() => void reload()} />}
        {!invites && !error && (
          <ActivityIndicator
            color={colors.green}
            accessibilityLabel={t('common.loading')}
            style={styles.wait}
          />
        )}
        {invites?.length === 0 && !error && (
          <EmptyState
            image={SYSTEM.listEmpty}
            title={t('invites.emptyTitle')}
            sub={t('invites.emptySub')}
            action={inviteButton}
          />
        )}
        {invites && invites.length > 0 && (
          <>
            <Text style={[text.muted, styles.lead]}>{t('invites.lead')}</Text>
            {invites.map((invite) => (
              <PendingInviteRow
                key={invite.id}
                invite={invite}
                disabled={busy}
                onRevoke={() => void revoke(invite)}
              />
            ))}
          </>
        )}
      </PageScrollView>
      {invites && invites.length > 0 && <View style={styles.footer}>{inviteButton}</View>}
    </>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: 12, padding: spacing.md },
  wait: { marginTop: spacing.xl },
  lead: { lineHeight: 20 },
  footer: { paddingHorizontal: spacing.md, paddingVertical: spacing.md },
});
