import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addressIn } from '@/core/email';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { goesOnWithEnter } from '@/ui/enter-saves';
import { Field, Input } from '@/ui/field';
import { InfoBox } from '@/ui/info-box';
import { KeyboardScrollView } from '@/ui/keyboard';
import { buttonColumn } from '@/ui/responsive';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { createInvite, sendInviteEmail } from './data';
import type { InviteMailStatus } from './invitations';
import { ProfileChoice } from './profile-choice';
import { RoleChoices } from './role-section';
import type { AssignableRole } from './roles';

export type MadeInvite = {
  token: string;
  /** As it is compared and shown. */
  email: string;
  /** How its first mail went. */
  mailed: Promise<InviteMailStatus>;
};

export function InviteForm({ onCreated }: { onCreated: (invite: MadeInvite) => void }) {
  const t = useText();
  const { busy, write } = useWrite();
  const { members } = useApp();
  const [typedEmail, setTypedEmail] = useState('');
  const email = addressIn(typedEmail);
  const [role, setRole] = useState<AssignableRole>('basic');
  const [memberId, setMemberId] = useState<string | null>(null);
  const profiles = members.filter((member) => member.user_id === null);

  /** Who leaves the form meanwhile finds the person among those invited: the mail has to go out all the same. */
  async function createAndMail(): Promise<Outcome<MadeInvite>> {
    const { data: token, error } = await createInvite({ email, role, memberId });
    if (error) return failed(error);
    return succeeded({ token, email: email.toLowerCase(), mailed: sendInviteEmail(token) });
  }

  async function create() {
    if (email === '') return;
    await write(createAndMail, { then: onCreated, atOnce: true });
  }

  return (
    <KeyboardScrollView contentContainerStyle={styles.page}>
      {profiles.length > 0 && <ProfileChoice profiles={profiles} value={memberId} onChange={setMemberId} />}
      <Field label={t('invite.emailLabel')} hint={t('invite.emailHint')}>
        <Input
          value={typedEmail}
          onChangeText={setTypedEmail}
          placeholder="name@example.com"
          inputMode="email"
          autoCapitalize="none"
          autoCorrect={false}
          {...goesOnWithEnter}
        />
      </Field>
      <View style={styles.section}>
        <Text role="heading" aria-level={2} style={text.h4}>
          {t('invite.roleTitle')}
        </Text>
        <Text style={[text.muted, styles.note]}>{t('invite.seeNote')}</Text>
        <RoleChoices role={role} onChange={setRole} />
        {role !== 'viewer' && <Text style={[text.muted, styles.note]}>{t('invite.editTrustNote')}</Text>}
      </View>
      <InfoBox tone="mint">
        <Text style={styles.security}>{t('invite.securityNote')}</Text>
      </InfoBox>
      <Button
        style={buttonColumn}
        title={t(busy ? 'invite.creating' : 'invite.cta')}
        disabled={busy || email === ''}
        onPress={create}
      />
    </KeyboardScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  section: { gap: 12 },
  note: { lineHeight: 20 },
  security: { fontSize: font.small, lineHeight: 20, fontFamily: fontFamily.regular, color: colors.forest },
});
