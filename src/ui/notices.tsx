import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { Icon } from '@/ui/icon';
import { Picture, type PictureSource } from '@/ui/picture';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

type EmptyStateProps = { image: PictureSource; title: string; sub?: string; action?: ReactNode };

export function EmptyState({ image, title, sub, action }: EmptyStateProps) {
  return (
    <View style={styles.empty}>
      <Picture source={image} style={styles.picture} />
      <Text style={styles.title}>{title}</Text>
      {sub ? <Text style={styles.sub}>{sub}</Text> : null}
      {action ? <View style={styles.action}>{action}</View> : null}
    </View>
  );
}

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

export function Disclaimer({ text }: { text: string }) {
  return <Text style={styles.fine}>{text}</Text>;
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: spacing.sm, paddingVertical: 32 },
  picture: { width: 124, height: 124 },
  title: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink, textAlign: 'center' },
  sub: {
    maxWidth: 280,
    fontSize: font.small,
    lineHeight: 20,
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  action: { marginTop: 8 },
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
  fine: { fontSize: font.tiny, lineHeight: 17, fontFamily: fontFamily.regular, color: colors.tertiary },
});
