import { StyleSheet, Text, View } from 'react-native';

import type { FamilyMember } from '@/core/records';
import { useText } from '@/i18n/text';
import { ChoiceRow } from '@/ui/choice-row';
import { RadioGroup } from '@/ui/radio-group';
import { spacing, text } from '@/ui/theme';

import { ASSIGNABLE_ROLES, type AssignableRole, roleLabel } from './roles';

type RoleChoicesProps = { role: string | null; onChange: (role: AssignableRole) => void };

export function RoleChoices({ role, onChange }: RoleChoicesProps) {
  const t = useText();
  return (
    <RadioGroup label={t('members.roleSection')} style={styles.rows}>
      {ASSIGNABLE_ROLES.map(({ value, descriptionKey }) => (
        <ChoiceRow
          key={value}
          title={roleLabel(value, t)}
          sub={t(descriptionKey)}
          chosen={value === role}
          onPress={() => onChange(value)}
        />
      ))}
    </RadioGroup>
  );
}

type RoleSectionProps = {
  member: FamilyMember;
  role: string | null;
  /** Missing where the member has no role that could be changed. */
  onChange?: (role: AssignableRole) => void;
};

/** What the owner sees of a member's rights. */
export function RoleSection({ member, role, onChange }: RoleSectionProps) {
  const t = useText();
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} style={text.h4}>
        {t('members.roleSection')}
      </Text>
      {onChange ? (
        <RoleChoices role={role} onChange={onChange} />
      ) : (
        <Text style={[text.muted, styles.note]}>
          {t(member.family_role === 'owner' ? 'members.roleOwnerNote' : 'members.roleNoAccount')}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  rows: { gap: spacing.sm },
  note: { lineHeight: 20 },
});
