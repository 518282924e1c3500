import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { dotted } from '@/core/dotted';
import type { FamilyMember } from '@/core/records';
import { useText } from '@/i18n/text';
import { Avatar } from '@/ui/avatar';
import { ChoiceRow } from '@/ui/choice-row';
import { Icon } from '@/ui/icon';
import { RadioGroup } from '@/ui/radio-group';
import { RowPicture } from '@/ui/row-picture';
import { SelectBox } from '@/ui/select-box';
import { Sheet } from '@/ui/sheet';
import { colors, spacing, text } from '@/ui/theme';

import { relationLabel } from './roles';

type OwnerSelectFieldProps = {
  members: readonly FamilyMember[];
  /** A member's id; null for the household's. */
  value: string | null;
  onChange: (value: string | null) => void;
  label?: string;
  sharedLabel?: string;
  /** Empty for none, as is the next. */
  sharedSub?: string;
  memberSub?: string;
};

/** Asks whether something is the household's or one member's. */
export function OwnerSelectField({ members, value, onChange, ...texts }: OwnerSelectFieldProps) {
  const t = useText();
  const [open, setOpen] = useState(false);
  const label = texts.label ?? t('ownerSelect.label');
  const sharedSub = texts.sharedSub ?? t('ownerSelect.sharedSub');
  const memberSub = texts.memberSub ?? t('ownerSelect.memberSub');
  const shared = value === null;
  const owner = members.find(({ id }) => id === value);
  const title = shared ? t('dashboard.shared') : (owner?.name ?? '—');
  const sub = shared ? sharedSub : memberSub;

  function choose(picked: string | null) {
    onChange(picked);
    setOpen(false);
  }

  return (
    <>
      <SelectBox label={label} chosen={[title, sub].filter(Boolean).join(', ')} onPress={() => setOpen(true)}>
        <RowPicture>
          {shared ? <Everybody /> : <Face name={owner?.name ?? '?'} uri={owner?.avatar_url} />}
        </RowPicture>
        <View style={styles.texts}>
          <Text numberOfLines={2} style={text.title}>
            {title}
          </Text>
          {sub !== '' && <Text style={text.muted}>{sub}</Text>}
        </View>
      </SelectBox>
      <Sheet visible={open} onClose={() => setOpen(false)} title={label}>
        <RadioGroup ends label={label} style={styles.list}>
          <ChoiceRow
            left={<Everybody />}
            title={texts.sharedLabel ?? t('ownerSelect.sharedLabel')}
            sub={sharedSub}
            chosen={shared}
            onPress={() => choose(null)}
          />
          {members.map((member) => (
            <ChoiceRow
              key={member.id}
              left={<Face name={member.name} uri={member.avatar_url} />}
              title={member.name}
              sub={dotted(memberSub, relationLabel(member.relationship, t))}
              chosen={member.id === value}
              onPress={() => choose(member.id)}
            />
          ))}
        </RadioGroup>
      </Sheet>
    </>
  );
}

function RoundBox({ children }: { children: ReactNode }) {
  return <View style={styles.round}>{children}</View>;
}

function Everybody() {
  return (
    <RoundBox>
      <Icon name="UsersThree" size={22} color={colors.forest} />
    </RoundBox>
  );
}

function Face({ name, uri }: { name: string; uri?: string | null }) {
  return (
    <RoundBox>
      <Avatar size={36} name={name} uri={uri} />
    </RoundBox>
  );
}

const styles = StyleSheet.create({
  round: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  texts: { flex: 1, gap: 2 },
  list: { gap: spacing.sm },
});
