import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

export function ErrorBanner({ message, onRetry }: { message: string; onRetry?: () => void }) {
  const t = useText();
  return (
    <View role="alert" style={styles.banner}>
      <Icon name="Warning" size={18} color={colors.danger} />
      <Text style={styles.message}>{message}</Text>
      {onRetry && (
        <Pressable
          accessibilityRole="button"
          hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
          onPress={onRetry}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <Text style={styles.retry}>{t('common.retry')}</Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    marginBottom: 16,
    padding: 12,
    borderRadius: radius.md,
    backgroundColor: colors.dangerSoft,
  },
  message: { flex: 1, fontSize: font.small, fontFamily: fontFamily.regular, color: colors.danger },
  retry: { fontSize: font.small, fontFamily: fontFamily.bold, color: colors.danger },
  pressed: { opacity: 0.6 },
});
