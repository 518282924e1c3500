import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Picture, type PictureSource } from '@/ui/picture';
import { said } from '@/ui/said';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

type EmptyStateProps = {
  image: PictureSource;
  title: string;
  sub?: string;
  action?: ReactNode;
  /** Nothing matches what somebody looks for. */
  searched?: boolean;
};

export function EmptyState({ image, title, sub, action, searched }: EmptyStateProps) {
  return (
    <View style={styles.empty}>
      <Picture source={image} style={styles.picture} />
      <Text {...(searched && said)} style={styles.title}>
        {title}
      </Text>
      {sub ? <Text style={styles.sub}>{sub}</Text> : null}
      {action ? <View style={styles.action}>{action}</View> : null}
    </View>
  );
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
});
