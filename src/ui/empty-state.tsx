import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Picture, type PictureSource } from '@/ui/picture';
import { Said } from '@/ui/said';
import { spacing, text } from '@/ui/theme';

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
      <Said answers={searched === true} style={styles.title}>
        {title}
      </Said>
      {sub ? <Text style={styles.sub}>{sub}</Text> : null}
      {action ? <View style={styles.action}>{action}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { alignItems: 'center', gap: spacing.sm, paddingVertical: 32 },
  picture: { width: 124, height: 124 },
  title: { ...text.title, textAlign: 'center' },
  sub: { ...text.paragraph, maxWidth: 280, textAlign: 'center' },
  action: { marginTop: 8 },
});
