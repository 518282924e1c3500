import { StyleSheet, Text, View } from 'react-native';

import type { FamilyMember } from '@/core/records';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { ChoiceRow } from '@/ui/choice-row';
import { Icon } from '@/ui/icon';
import { InfoBox } from '@/ui/info-box';
import { RadioGroup } from '@/ui/radio-group';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { relationLabel } from './roles';

type MemberChoiceProps = { member: FamilyMember; chosen: boolean; onPress: () => void };

export function MemberChoice({ member, chosen, onPress }: MemberChoiceProps) {
  const t = useText();
  return (
    <ChoiceRow
      left={<Avatar size={40} name={member.name} uri={member.avatar_url} />}
      title={member.name}
      sub={relationLabel(member.relationship, t) ?? t('members.member')}
      chosen={chosen}
      onPress={onPress}
    />
  );
}

type ProfileChoiceProps = {
  /** Those without an account. */
  profiles: readonly FamilyMember[];
  /** Null for somebody new. */
  value: string | null;
  onChange: (memberId: string | null) => void;
};

/** Asks whether the invited person already has a profile, whose history they then take over. */
export function ProfileChoice({ profiles, value, onChange }: ProfileChoiceProps) {
  const t = useText();
  const chosen = profiles.find(({ id }) => id === value);
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} style={text.h4}>
        {t('invite.whoTitle')}
      </Text>
      <Text style={[text.muted, styles.body]}>{t('invite.whoBody')}</Text>
      <RadioGroup label={t('invite.whoTitle')} style={styles.rows}>
        {profiles.map((member) => (
          <MemberChoice
            key={member.id}
            member={member}
            chosen={member === chosen}
            onPress={() => onChange(member === chosen ? null : member.id)}
          />
        ))}
        <ChoiceRow
          left={
            <View style={styles.plus}>
              <Icon name="UserPlus" size={20} color={colors.forest} />
            </View>
          }
          title={t('invite.newPerson')}
          sub={t('invite.newPersonSub')}
          chosen={!chosen}
          onPress={() => onChange(null)}
        />
      </RadioGroup>
      {chosen?.type === 'Child' && (
        <InfoBox tone="warning">
          <Text style={styles.warning}>{t('invite.childAgeNote')}</Text>
        </InfoBox>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  body: { lineHeight: 20 },
  rows: { gap: spacing.sm },
  plus: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  warning: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.medium, color: colors.warning },
});
