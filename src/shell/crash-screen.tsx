import { useEffect } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { SYSTEM } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { formColumn } from '@/ui/responsive';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

import { removeLaunchPicture } from './launch-picture';

export function CrashScreen({ onRetry }: { onRetry: () => void }) {
  const t = useText();
  const { top, bottom } = useSafeAreaInsets();
  useEffect(removeLaunchPicture, []); // An app that broke at its start has not done so yet.
  return (
    <View style={[styles.page, { paddingTop: top, paddingBottom: bottom }]}>
      <ScrollView contentContainerStyle={styles.column}>
        <Picture source={SYSTEM.errorBoundary} style={styles.picture} />
        <Text role="heading" style={styles.title}>
          {t('crash.title')}
        </Text>
        <Text style={styles.body}>{t('crash.body1')}</Text>
        <Text style={styles.body}>{t('crash.body2')}</Text>
      </ScrollView>
      <View style={styles.foot}>
        <Button title={t('crash.retry')} onPress={onRetry} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.white },
  column: {
    ...formColumn,
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.lg,
  },
  picture: { width: 200, height: 200 },
  title: {
    fontSize: font.h2,
    lineHeight: 34,
    fontFamily: fontFamily.displaySemibold,
    color: colors.ink,
    textAlign: 'center',
  },
  body: {
    fontSize: font.body,
    lineHeight: 24,
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  foot: { ...formColumn, padding: spacing.md },
});
