/*
 * Draws a tag's name as a pill with a dot, both in the foreground of the given colour key, on its
 * matching background.
 */
import { StyleSheet, Text, View } from 'react-native';

import { type ColorKey, HF_COLORS } from '@/spending/look-tables';
import { font, fontFamily, radius } from '@/ui/theme';

export function TagChip({ name, color }: { name: string; color: ColorKey }) {
  const { bg, fg } = HF_COLORS[color];
  return (
    <View style={[styles.chip, { backgroundColor: bg }]}>
      <View style={[styles.dot, { backgroundColor: fg }]} />
      <Text numberOfLines={1} style={[styles.name, { color: fg }]}>
        {name}
      </Text>
    </View>
  );
}

/**
 * A long name is cut to one line within 220, while the dot keeps its size.
 */
const styles = StyleSheet.create({
  chip: {
    maxWidth: 220,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 5,
    paddingHorizontal: 10,
    borderRadius: radius.pill,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  name: { flexShrink: 1, fontSize: font.small, fontFamily: fontFamily.semibold },
});
