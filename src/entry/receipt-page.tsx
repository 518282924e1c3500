import { StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { Icon } from '@/ui/icon';
import { colors, spacing, text } from '@/ui/theme';

/** Hands a photographed receipt over to the assistant. */
export function ReceiptPage({ onPhoto }: { onPhoto: (from: 'camera' | 'library') => void }) {
  const t = useText();
  return (
    <View style={styles.page}>
      <View style={styles.disc}>
        <Icon name="Receipt" size={32} color={colors.forest} />
      </View>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('flow.quick.photoTitle')}
      </Text>
      <Text style={[text.muted, styles.body]}>{t('flow.quick.photoBody')}</Text>
      <View style={styles.buttons}>
        <Button title={t('flow.quick.photoCamera')} onPress={() => onPhoto('camera')} />
        <Button variant="secondary" title={t('flow.quick.photoLibrary')} onPress={() => onPhoto('library')} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: spacing.md, paddingTop: spacing.md },
  disc: {
    width: 72,
    height: 72,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mint,
  },
  body: { lineHeight: 20, textAlign: 'center' },
  buttons: { alignSelf: 'stretch', gap: spacing.md, marginTop: spacing.sm },
});
