import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Flag } from '@/ui/flag';
import { Icon } from '@/ui/icon';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type FlagRowProps = { flag: string; title: string; sub?: string; chosen: boolean; onPress: () => void };

/** One of the languages or currencies in a sheet, of which one is chosen. */
export function FlagRow({ flag, title, sub, chosen, onPress }: FlagRowProps) {
  const pictureRow = usePictureRow();
  return (
    <Pressable
      role="radio"
      aria-checked={chosen}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pictureRow, pressed && styles.pressed, chosen && styles.chosen]}
    >
      <RowPicture>
        <Flag flag={flag} size={28} />
      </RowPicture>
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
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
    outlineOffset: -2, // The list cuts off what stands out of it.
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { backgroundColor: colors.mint },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: font.body, fontFamily: fontFamily.medium, color: colors.ink },
});
