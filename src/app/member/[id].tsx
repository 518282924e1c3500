import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { changedFields } from '@/core/changed-fields';
import type { FamilyMember } from '@/core/records';
import { saveMemberPhoto, updateMember } from '@/household/data';
import { detailsOf, MemberFields, memberFormOf } from '@/household/member-fields';
import { MemberRemoval } from '@/household/member-removal';
import { RoleSection } from '@/household/role-section';
import type { AssignableRole } from '@/household/roles';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { ConfirmHost } from '@/ui/confirm';
import { DemoWall } from '@/ui/demo';
import { useFailedWrite } from '@/ui/failed-write';
import { ModalHeader } from '@/ui/headers';
import { avatarUrlOf } from '@/ui/image-choice';
import { KeyboardScrollView } from '@/ui/keyboard';
import { useLeaveScreen } from '@/ui/leave-screen';
import { ErrorBanner } from '@/ui/notices';
import { useRefusal } from '@/ui/refusal';
import { buttonGap, colors, spacing, text } from '@/ui/theme';
import { ToastHost, useToast } from '@/ui/toast';

export default function MemberEdit() {
  const t = useText();
  const leave = useLeaveScreen();
  const { id } = useLocalSearchParams<{ id: string }>();
  const { demo, members, householdKnown, error, refresh } = useApp();
  const member = members.find((candidate) => candidate.id === id);
  if (demo) return <DemoWall back />;
  // The form is filled once, when the member is there; later loads leave what was typed alone.
  if (member) return <MemberPage key={id} member={member} />;
  return (
    <View style={styles.page}>
      <ModalHeader title={t('members.member')} onClose={leave} />
      {householdKnown ? (
        <Text style={text.body}>{t('members.notFound')}</Text>
      ) : error !== null ? (
        <ErrorBanner message={error} onRetry={() => void refresh()} />
      ) : (
        <ActivityIndicator color={colors.green} accessibilityLabel={t('common.loading')} />
      )}
    </View>
  );
}

function MemberPage({ member }: { member: FamilyMember }) {
  const t = useText();
  const leave = useLeaveScreen();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const { isOwner, me, refresh } = useApp();
  const [opened] = useState(() => memberFormOf(member));
  const [form, setForm] = useState(opened);
  const [role, setRole] = useState<AssignableRole | null>(null);
  const [saving, setSaving] = useState(false);
  const editable = isOwner || member.id === me?.id;
  const roleEditable = isOwner && member.user_id !== null && member.family_role !== 'owner';

  async function save() {
    const details = detailsOf(form);
    if (details.name === '') return refuse('name', t('members.noName'));
    setSaving(true);
    const { error } = await updateMember(member, {
      ...changedFields(detailsOf(opened), details),
      ...(roleEditable && role && { family_role: role }),
      ...(form.image !== opened.image && { avatar_url: avatarUrlOf(form.image) }),
    });
    const photo =
      !error && form.image.kind === 'upload' ? await saveMemberPhoto(member, form.image.base64) : null;
    // The button goes on saying so until the screen closes.
    if (!error) await refresh();
    setSaving(false);
    if (error) return failedWrite(error);
    if (photo?.error) return showToast(t('members.avatarSaveErr'), 'error');
    showToast(t('common.saved'));
    leave();
  }

  return (
    <View style={styles.screen}>
      <KeyboardScrollView contentContainerStyle={styles.page}>
        <ModalHeader title={editable ? t('members.editTitle') : member.name} onClose={leave} />
        <MemberFields
          form={editable ? form : memberFormOf(member)}
          onChange={editable ? setForm : undefined}
          standInName={member.name}
          refusal={refusalOf('name')}
        />
        {isOwner && (
          <RoleSection
            member={member}
            role={role ?? member.family_role}
            onChange={roleEditable ? setRole : undefined}
          />
        )}
        {editable ? (
          <View style={styles.buttons}>
            <Button
              title={t(saving ? 'common.saving' : 'assetForm.saveEdits')}
              disabled={saving}
              onPress={save}
            />
            <Button variant="ghost" title={t('common.cancel')} onPress={leave} />
          </View>
        ) : (
          <View style={styles.buttons}>
            <Button variant="ghost" title={t('common.close')} onPress={leave} />
            <Text style={[text.muted, styles.note]}>{t('members.onlyOwnerEdits')}</Text>
          </View>
        )}
        {isOwner && <MemberRemoval member={member} onDeleted={leave} />}
      </KeyboardScrollView>
      <ToastHost />
      <ConfirmHost />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  buttons: { gap: buttonGap },
  note: { textAlign: 'center' },
});
