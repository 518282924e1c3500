import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type FlagRowProps = { flag: string; title: string; sub?: string; chosen: boolean; onPress: () => void };

/** One of the languages or currencies in a sheet, of which one is chosen. */
export function FlagRow({ flag, title, sub, chosen, onPress }: FlagRowProps) {
  return (
    <Pressable
      role="radio"
      aria-checked={chosen}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, chosen && styles.chosen]}
    >
      <Flag flag={flag} size={28} />
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {sub ? <Text style={text.muted}>{sub}</Text> : null}
      </View>
      {chosen && <Icon name="Check" weight="bold" size={18} color={colors.forest} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { backgroundColor: colors.mint },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
});
