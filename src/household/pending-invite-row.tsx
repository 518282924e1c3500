import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { useText } from '@/i18n/text';
import { TextLink } from '@/ui/text-link';
import { colors, radius, spacing, text } from '@/ui/theme';

import type { FamilyInvite } from './invitations';
import { roleLabel } from './roles';

type PendingInviteRowProps = { invite: FamilyInvite; disabled: boolean; onRevoke: () => void };

export function PendingInviteRow({ invite, disabled, onRevoke }: PendingInviteRowProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { members } = useApp();
  const profile = members.find(({ id }) => id === invite.member_id)?.name ?? t('invites.unknownProfile');
  const role = roleLabel(invite.family_role, t);
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text style={text.title}>{invite.email}</Text>
        <Text style={styles.line}>{dotted(role, invite.member_id !== null && profile)}</Text>
        <Text style={styles.line}>{t('invites.expires', { date: dateText(invite.expires_at) })}</Text>
      </View>
      <TextLink
        danger
        title={t('invites.revokeCta')}
        of={invite.email}
        disabled={disabled}
        onPress={onRevoke}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
  texts: { flex: 1, gap: 2 },
  line: { ...text.muted, lineHeight: 19 },
});
