import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import type { Family } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { useFailedWrite } from '@/ui/failed-write';
import { Field, Input } from '@/ui/field';
import { useRefusal } from '@/ui/refusal';
import { useStillOpen } from '@/ui/still-open';
import { TextLink } from '@/ui/text-link';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

import { renameFamily } from './data';

export function HouseholdNameCard({ family }: { family: Family }) {
  const t = useText();
  const { canManage } = useApp();
  const [editing, setEditing] = useState(false);
  if (editing)
    return (
      <Card>
        <NameEditor family={family} onClose={() => setEditing(false)} />
      </Card>
    );
  return (
    <Card style={styles.card}>
      <View style={styles.texts}>
        <Text style={styles.caption}>{t('settings.secFamily')}</Text>
        <Text role="heading" style={styles.name}>
          {family.name}
        </Text>
      </View>
      {canManage && <TextLink title={t('members.editName')} onPress={() => setEditing(true)} />}
    </Card>
  );
}

function NameEditor({ family, onClose }: { family: Family; onClose: () => void }) {
  const t = useText();
  const { refresh } = useApp();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const failedWrite = useFailedWrite();
  const stillOpen = useStillOpen();
  const [opened] = useState(family.name);
  const [name, setName] = useState(opened);
  const [saving, setSaving] = useState(false);

  async function save() {
    if (saving) return;
    if (name.trim() === '') return refuse('name', t('familyInfo.noName'));
    // The name as it stood when the editor opened may have been changed since.
    if (name.trim() === opened) return onClose();
    setSaving(true);
    const { error } = await renameFamily(family.id, name.trim());
    setSaving(false);
    if (error) return failedWrite(error);
    if (stillOpen()) onClose();
    await refresh();
  }

  return (
    <View style={styles.editor}>
      <Field label={t('settings.secFamily')} refusal={refusalOf('name')}>
        <Input
          autoFocus
          value={name}
          onChangeText={setName}
          placeholder={t('members.famNamePh')}
          accessibilityLabel={t('members.famNamePh')}
          autoCapitalize="words"
          autoComplete="off"
          returnKeyType="done"
          onSubmitEditing={() => void save()}
        />
      </Field>
      <Button title={t(saving ? 'common.saving' : 'members.saveFamName')} disabled={saving} onPress={save} />
      <Button variant="ghost" title={t('common.cancel')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: 2 },
  caption: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.slate },
  name: { fontSize: font.h3, fontFamily: fontFamily.semibold, color: colors.ink },
  editor: { gap: spacing.md },
});
