import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { FamilyMember } from '@/core/records';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { memberLine } from './roles';

/** Leads to the member's own screen, which `editable` says what it is for. */
export function MemberRow({ member, editable }: { member: FamilyMember; editable: boolean }) {
  const t = useText();
  const router = useRouter();
  const line = memberLine(member, t);
  const action = t(editable ? 'common.edit' : 'common.view');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${member.name}, ${line}, ${action}`}
      onPress={() => router.push({ pathname: '/member/[id]', params: { id: member.id } })}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <Avatar size={44} name={member.name} uri={member.avatar_url} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={text.title}>
          {member.name}
        </Text>
        <Text style={text.muted}>{line}</Text>
      </View>
      <Text style={styles.action}>{action}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 68, flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: 12 },
  pressed: { opacity: 0.6 },
  texts: { flex: 1, gap: 2 },
  action: {
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.link,
    textDecorationLine: 'underline',
  },
});
