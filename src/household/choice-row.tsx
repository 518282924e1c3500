import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Radio } from '@/ui/choice';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

type ChoiceRowProps = {
  left?: ReactNode;
  title: string;
  sub?: string;
  chosen: boolean;
  onPress: () => void;
};

/** One of several things of which one is chosen. */
export function ChoiceRow({ left, title, sub, chosen, onPress }: ChoiceRowProps) {
  return (
    <Pressable
      role="radio"
      aria-checked={chosen}
      aria-label={sub ? `${title}, ${sub}` : title}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, chosen && styles.chosen]}
    >
      {left}
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {sub ? <Text style={styles.sub}>{sub}</Text> : null}
      </View>
      <Radio checked={chosen} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { borderColor: colors.green, backgroundColor: colors.mint },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  sub: { fontSize: font.small, lineHeight: 19, fontFamily: fontFamily.regular, color: colors.slate },
});
