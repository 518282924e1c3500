import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useRecordForm } from '@/core/record-form';
import type { Family } from '@/core/records';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { Field, Input } from '@/ui/field';
import { useRoomForWords } from '@/ui/large-text';
import { useRefusal } from '@/ui/refusal';
import { TextLink } from '@/ui/text-link';
import { spacing, text } from '@/ui/theme';
import { useWrite } from '@/ui/write';

import { renameFamily } from './data';

export function HouseholdNameCard({ family }: { family: Family }) {
  const t = useText();
  const { canManage } = useApp();
  const room = useRoomForWords();
  const [editing, setEditing] = useState(false);
  if (editing)
    return (
      <Card>
        <NameEditor family={family} onClose={() => setEditing(false)} />
      </Card>
    );
  return (
    <Card style={styles.card}>
      <View style={[styles.texts, room]}>
        <Text style={text.muted}>{t('settings.secFamily')}</Text>
        <Text role="heading" aria-level={2} style={text.h3}>
          {family.name}
        </Text>
      </View>
      {canManage && <TextLink title={t('members.editName')} onPress={() => setEditing(true)} />}
    </Card>
  );
}

function NameEditor({ family, onClose }: { family: Family; onClose: () => void }) {
  const t = useText();
  const { refuse, refusalOf } = useRefusal<'name'>();
  const { busy, write } = useWrite();
  const [{ name }, change] = useRecordForm({ name: family.name });

  async function save() {
    if (name.trim() === '') return refuse('name', t('familyInfo.noName'));
    if (name.trim() === family.name) return onClose();
    await write(() => renameFamily(family.id, name.trim()), { then: onClose });
  }

  return (
    <View style={styles.editor}>
      <Field label={t('settings.secFamily')} refusal={refusalOf('name')}>
        <Input
          autoFocus
          value={name}
          onChangeText={(typed) => change({ name: typed })}
          placeholder={t('members.famNamePh')}
          accessibilityLabel={t('members.famNamePh')}
          autoCapitalize="words"
          returnKeyType="done"
          onSubmitEditing={() => void save()}
        />
      </Field>
      <Button title={t(busy ? 'common.saving' : 'members.saveFamName')} disabled={busy} onPress={save} />
      <Button variant="ghost" title={t('common.cancel')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  texts: { gap: 2 },
  editor: { gap: spacing.md },
});
