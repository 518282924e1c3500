import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Family } from '@/core/records';
import { AddMemberSheet } from '@/household/add-member-sheet';
import { HouseholdNameCard } from '@/household/household-name-card';
import { MemberRow } from '@/household/member-row';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { DemoWall } from '@/ui/demo';
import { EmptyState } from '@/ui/empty-state';
import { ErrorBanner } from '@/ui/error-banner';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Picture } from '@/ui/picture';
import { Primer, PRIMER_LEAVES_MS } from '@/ui/primer';
import { buttonColumn } from '@/ui/responsive';
import { SkeletonScreen } from '@/ui/skeleton';
import { colors, radius, spacing, text } from '@/ui/theme';

export default function Members() {
  const t = useText();
  const { demo, family, members, me, isOwner, householdKnown, error, refresh } = useApp();
  if (demo) return <DemoWall />;
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      {error !== null && <ErrorBanner message={error} onRetry={() => void refresh()} />}
      {family && members.length > 0 && (
        <>
          <HouseholdNameCard family={family} />
          {isOwner ? (
            <AddingPeople family={family} />
          ) : (
            <Text style={styles.note}>{t('members.onlyOwnerAdds')}</Text>
          )}
          <View>
            {members.map((member, place) => (
              <View key={member.id} style={place > 0 && styles.ruled}>
                <MemberRow member={member} editable={isOwner || member.id === me?.id} />
              </View>
            ))}
          </View>
        </>
      )}
      {members.length === 0 &&
        error === null &&
        (householdKnown ? (
          <EmptyState
            image={SYSTEM.folderEmpty}
            title={t('members.emptyTitle')}
            sub={t('members.emptySub')}
          />
        ) : (
          <SkeletonScreen parts={['list']} />
        ))}
    </PageScrollView>
  );
}

function AddingPeople({ family }: { family: Family }) {
  const t = useText();
  const router = useRouter();
  const [open, setOpen] = useState<'ways' | 'profile' | null>(null);
  const close = () => setOpen(null);

  function openProfileForm() {
    close();
    setTimeout(() => setOpen('profile'), PRIMER_LEAVES_MS);
  }

  return (
    <>
      <Button style={buttonColumn} title={t('members.addMember')} onPress={() => setOpen('ways')} />
      <Pressable
        accessibilityRole="button"
        onPress={() => router.push('/family/invites')}
        style={({ pressed }) => [styles.invites, pressed && styles.pressed]}
      >
        <Picture source={SYSTEM.inviteMember} style={styles.picture} />
        <View style={styles.texts}>
          <Text style={text.title}>{t('members.pendingInvites')}</Text>
          <Text style={text.muted}>{t('members.pendingInvitesSub')}</Text>
        </View>
        <Icon name="CaretRight" size={18} color={colors.slate} />
      </Pressable>
      <Primer
        visible={open === 'ways'}
        art={SYSTEM.inviteMember}
        title={t('memberPrimer.title')}
        body={[t('memberPrimer.body1'), t('memberPrimer.body2')]}
        // The names of these two texts are swapped; the texts say what each button does.
        confirmLabel={t('memberPrimer.hasAccount')}
        onConfirm={openProfileForm}
        secondaryLabel={t('memberPrimer.noAccount')}
        onSecondary={() => {
          close();
          router.push('/family/invite');
        }}
        cancelAsIcon
        onCancel={close}
      />
      <AddMemberSheet family={family} visible={open === 'profile'} onClose={close} />
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md, padding: spacing.md, paddingBottom: spacing.xxl },
  note: { ...text.muted, textAlign: 'center' },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  invites: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
  },
  pressed: { opacity: 0.6 },
  picture: { width: 48, height: 48 },
  texts: { flex: 1, gap: 2 },
});
