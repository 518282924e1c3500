import type { ReactNode, Ref } from 'react';
import { Pressable, StyleSheet, Text, View, type PressableInstance } from 'react-native';

import { fieldStyles, give, useField } from '@/ui/field';
import { Icon } from '@/ui/icon';
import { choiceMark } from '@/ui/panel-focus';
import { usePictureRow } from '@/ui/row-picture';
import { colors, spacing, text } from '@/ui/theme';

type SelectBoxProps = {
  /** The enclosing field's without it. */
  label?: string;
  /** What is chosen now, in words. */
  chosen?: string;
  /** What `chosen` says only asks for a choice. */
  empty?: boolean;
  left?: ReactNode;
  /** Shown in place of the words, where they are not enough; may begin with a `RowPicture`. */
  children?: ReactNode;
  /** Whether the choices show below the box; without it they open elsewhere. */
  open?: boolean;
  disabled?: boolean;
  onPress: () => void;
  ref?: Ref<PressableInstance>;
};

/** The closed form of every drop-down. */
export function SelectBox(props: SelectBoxProps) {
  const field = useField();
  const { label = field.label, chosen = '', empty = chosen === '', left, children } = props;
  const { open, disabled = false, onPress, ref } = props;
  const pictureRow = usePictureRow();
  return (
    <Pressable
      {...choiceMark(!empty)}
      ref={(box) => {
        field.hold(box);
        give(ref, box);
      }}
      accessibilityRole="button"
      accessibilityLabel={label === undefined ? chosen : `${label}: ${chosen}`}
      aria-expanded={open}
      aria-describedby={field.noteId}
      disabled={disabled}
      onPress={() => {
        field.amend();
        onPress();
      }}
      style={({ pressed }) => [
        fieldStyles.box,
        styles.box,
        children !== undefined && [styles.rich, pictureRow],
        open && fieldStyles.focused,
        field.refusal && fieldStyles.refused,
        pressed && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {left}
      {children ?? (
        <Text numberOfLines={3} style={[styles.chosen, empty && styles.asked]}>
          {chosen}
        </Text>
      )}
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
  rich: { minHeight: 56, gap: 12, paddingHorizontal: 12 },
  pressed: { backgroundColor: colors.cloud },
  disabled: { opacity: 0.5 },
  chosen: { ...text.title, flex: 1 },
  asked: { color: colors.tertiary },
  turned: { transform: [{ rotate: '180deg' }] },
});
