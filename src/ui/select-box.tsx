import type { ReactNode, Ref } from 'react';
import { Pressable, StyleSheet, Text, View, type PressableInstance } from 'react-native';

import { fieldStyles, give, useField } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

type SelectBoxProps = {
  label?: string;
  /** What is chosen now. */
  chosen?: string;
  left?: ReactNode;
  /** Whether the choices show below the box; without it they open elsewhere. */
  open?: boolean;
  onPress: () => void;
  ref?: Ref<PressableInstance>;
};

/** The closed form of every drop-down. */
export function SelectBox({ label, chosen = '', left, open, onPress, ref }: SelectBoxProps) {
  const { refusal, amend, hold } = useField();
  return (
    <Pressable
      ref={(box) => {
        hold(box);
        give(ref, box);
      }}
      accessibilityRole="button"
      accessibilityLabel={label === undefined ? chosen : `${label}: ${chosen}`}
      aria-expanded={open}
      onPress={() => {
        amend();
        onPress();
      }}
      style={({ pressed }) => [
        fieldStyles.box,
        styles.box,
        open && fieldStyles.focused,
        refusal && fieldStyles.refused,
        pressed && styles.pressed,
      ]}
    >
      {left}
      <Text numberOfLines={3} style={styles.chosen}>
        {chosen}
      </Text>
      <View style={open && styles.turned}>
        <Icon name="CaretDown" size={16} color={colors.tertiary} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  pressed: { backgroundColor: colors.cloud },
  chosen: { flex: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  turned: { transform: [{ rotate: '180deg' }] },
});
