import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { MenuRow } from '@/profile/menu';
import { Button } from '@/ui/button';
import { Card } from '@/ui/card';
import { Icon } from '@/ui/icon';
import { colors, spacing, text } from '@/ui/theme';

import { ImportHead } from './import-head';
import { IMPORT_SOURCES } from './import-plan';

/** Which app the file comes from. */
export function SourceStep({ onChoose }: { onChoose: () => void }) {
  const t = useText();
  const router = useRouter();
  return (
    <>
      <ImportHead title={t('flow.import.sourceHeading')} body={t('flow.import.sourceIntro')} />
      <Card style={styles.sources}>
        {IMPORT_SOURCES.map(({ id, name }, place) => (
          <MenuRow
            key={id}
            last={place === IMPORT_SOURCES.length - 1}
            icon={<Icon name="FileText" size={22} color={colors.forest} />}
            title={name}
            sub={t(`flow.import.sourceSub.${id}`)}
            onPress={onChoose}
          />
        ))}
      </Card>
      <View style={styles.missing}>
        <Text style={[text.muted, styles.note]}>{t('flow.import.sourceMissing')}</Text>
        <Button
          variant="ghost"
          title={t('flow.import.sourceMissingBtn')}
          onPress={() => router.push('/feedback')}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  sources: { paddingVertical: spacing.xs },
  missing: { gap: spacing.md },
  note: { lineHeight: 20, textAlign: 'center' },
});
