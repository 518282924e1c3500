import { useNavigation, useRouter } from 'expo-router';
import { useLayoutEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useText } from '@/i18n/text';
import { ModalHeader } from '@/ui/headers';
import { colors, spacing } from '@/ui/theme';

/** What an edit form shows until its record is there. */
export function FormLoading({ title, modal = false }: { title: string; modal?: boolean }) {
  const t = useText();
  const router = useRouter();
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  return (
    <View style={styles.screen}>
      {modal && (
        <View style={styles.head}>
          <ModalHeader title={title} onClose={() => router.back()} />
        </View>
      )}
      <ActivityIndicator
        size="small"
        color={colors.green}
        accessibilityLabel={t('common.loading')}
        style={styles.wait}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.white },
  head: { padding: spacing.md },
  wait: { marginTop: 32 },
});
