import { Pressable, StyleSheet, Text } from 'react-native';

import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

type FoldHeadProps = { title: string; open: boolean; onToggle: () => void };

/** Above what is over and done with, folded away until somebody looks for it. */
export function FoldHead({ title, open, onToggle }: FoldHeadProps) {
  return (
    <Pressable
      accessibilityRole="button"
      aria-expanded={open}
      onPress={onToggle}
      style={({ pressed }) => [styles.head, pressed && styles.pressed]}
    >
      <Icon name={open ? 'CaretDown' : 'CaretRight'} size={16} color={colors.slate} />
      <Text style={styles.title}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 44 },
  pressed: { opacity: 0.6 },
  title: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.slate },
});
