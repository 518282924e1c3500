import { Pressable, StyleSheet, Text, View } from 'react-native';

import { fieldStyles } from '@/ui/field';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type EntryAmountProps = {
  label: string;
  amount: string;
  color?: string;
  refused?: boolean;
  /** Says to screen readers, before the amount, what a press does. */
  a11y: string;
  /** Without it the amount can't be changed. */
  onPress?: () => void;
};

/** The amount over the details of an entry; a tap leads back to the keypad. */
export function EntryAmount({
  label,
  amount,
  color = colors.ink,
  refused = false,
  a11y,
  onPress,
}: EntryAmountProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${a11y}: ${amount}`}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.box, refused && fieldStyles.refused, pressed && styles.pressed]}
    >
      <View style={styles.texts}>
        <Text style={text.fine}>{label}</Text>
        <FitText style={[styles.amount, { color }]}>{amount}</FitText>
      </View>
      {onPress && <Icon name="PencilSimple" size={20} color={colors.forest} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  pressed: { backgroundColor: colors.neutral },
  texts: { flex: 1, minWidth: 0 },
  amount: { fontSize: font.h1, lineHeight: 40, fontFamily: fontFamily.extrabold },
});
