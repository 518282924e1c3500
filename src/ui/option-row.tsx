import type { ReactNode } from 'react';
import { Pressable, StyleSheet, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

import { usePictureRow } from '@/ui/row-picture';
import { colors, radius, spacing } from '@/ui/theme';

type OptionRowProps = Omit<PressableProps, 'children' | 'style'> & {
  /** It is drawn as the chosen one; its role and state tell readers of it. */
  selected?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A bordered row of its own in a list, to choose or to open. It may begin with a `RowPicture`. */
export function OptionRow({ selected = false, style, ...pressable }: OptionRowProps) {
  const pictureRow = usePictureRow();
  return (
    <Pressable
      {...pressable}
      style={({ pressed }) => [
        styles.row,
        pictureRow,
        selected && styles.selected,
        pressed && styles.pressed,
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: spacing.sm,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: colors.white,
  },
  selected: { borderColor: colors.green, backgroundColor: colors.mint },
  pressed: { backgroundColor: colors.cloud },
});
