import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { transferOwnership } from '@/household/data';
import { MemberChoice } from '@/household/profile-choice';
import { RightGate } from '@/household/record-gate';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { useConfirm } from '@/ui/confirm';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { InfoBox } from '@/ui/info-box';
import { useLeaveScreen } from '@/ui/leave-screen';
import { PageScrollView } from '@/ui/page-scroll-view';
import { RadioGroup } from '@/ui/radio-group';
import { buttonColumn } from '@/ui/responsive';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

export default function TransferOwner() {
  const { requestRightsData } = useApp();
  // Who wants to leave may first hand the household over, without agreeing to new terms.
  useEffect(requestRightsData, [requestRightsData]);
  return (
    <RightGate title="transferOwner.title" need="owner">
      <Successors />
    </RightGate>
  );
}

function Successors() {
  const t = useText();
  const router = useRouter();
  const leave = useLeaveScreen();
  const confirm = useConfirm();
  const { busy, write } = useWrite();
  const { members, me } = useApp();
  const [chosenId, setChosenId] = useState<string | null>(null);
  const candidates = members.filter((member) => member.user_id !== null && member.id !== me?.id);
  const chosen = candidates.find(({ id }) => id === chosenId);

  async function transfer() {
    if (!chosen) return;
    const { id, name } = chosen;
    const agreed = await confirm({
      title: t('transferOwner.confirmTitle', { name }),
      message: t('transferOwner.confirmMsg', { name }),
      image: SYSTEM.warning,
      confirmLabel: t('transferOwner.confirmCta'),
      danger: true,
    });
    if (!agreed) return;
    // Leaves first: afterwards this person is no owner any more, and the screen would say so.
    await write(() => transferOwnership(id), {
      done: t('transferOwner.done', { name }),
      then: leave,
      atOnce: true,
    });
  }

  if (candidates.length === 0)
    return (
      <View style={styles.empty}>
        <EmptyState
          image={SYSTEM.listEmpty}
          title={t('transferOwner.emptyTitle')}
          sub={t('transferOwner.emptySub')}
          action={<Button title={t('invites.inviteCta')} onPress={() => router.push('/family/invite')} />}
        />
      </View>
    );
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <Text style={styles.lead}>{t('transferOwner.lead')}</Text>
      <RadioGroup label={t('transferOwner.title')} style={styles.rows}>
        {candidates.map((member) => (
          <MemberChoice
            key={member.id}
            member={member}
            chosen={member === chosen}
            onPress={() => setChosenId(member.id)}
          />
        ))}
      </RadioGroup>
      <InfoBox tone="warning">
        <Text style={text.note}>{t('transferOwner.warn')}</Text>
      </InfoBox>
      <Button
        style={buttonColumn}
        variant="negative"
        title={t(busy ? 'transferOwner.working' : 'transferOwner.cta')}
        disabled={!chosen || busy}
        onPress={transfer}
      />
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md },
  empty: { flex: 1, justifyContent: 'center', paddingBottom: 80 },
  lead: { fontSize: font.body, lineHeight: 23, fontFamily: fontFamily.regular, color: colors.slate },
  rows: { gap: spacing.sm },
});
