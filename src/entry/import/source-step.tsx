/*
 * Lists the apps whose files can be imported and, below them, a way to ask for one that is
 * missing. Pressing a source calls onChoose without saying which it was, so each leads to the same
 * next step. The missing one goes to the feedback screen instead.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Icon } from '@/ui/icon';
import { buttonColumn } from '@/ui/responsive';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { colors, spacing, text } from '@/ui/theme';

import { ImportHead } from './import-head';
import { IMPORT_SOURCES } from './import-plan';

/** Which app the file comes from. */
export function SourceStep({ onChoose }: { onChoose: () => void }) {
  const t = useText();
  const router = useRouter();
  // The id of a source serves as the React key and picks its subtitle, so a source added to the
  // list needs its own text under flow.import.sourceSub as well.
  return (
    <>
      <ImportHead title={t('flow.import.sourceHeading')} body={t('flow.import.sourceIntro')} />
      <SettingsSection>
        {IMPORT_SOURCES.map(({ id, name }) => (
          <SettingsRow
            key={id}
            left={<Icon name="FileText" size={22} color={colors.forest} />}
            title={name}
            sub={t(`flow.import.sourceSub.${id}`)}
            onPress={onChoose}
          />
        ))}
      </SettingsSection>
      <View style={styles.missing}>
        <Text style={[text.muted, styles.note]}>{t('flow.import.sourceMissing')}</Text>
        <Button
          variant="ghost"
          style={[buttonColumn, styles.button]}
          title={t('flow.import.sourceMissingBtn')}
          onPress={() => router.push('/feedback')}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  missing: { gap: spacing.md },
  button: { alignSelf: 'center' },
  note: { lineHeight: 20, textAlign: 'center' },
});
