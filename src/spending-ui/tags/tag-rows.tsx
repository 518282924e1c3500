import { Pressable, StyleSheet, View } from 'react-native';

import { useHf } from '@/spending/hf-provider';
import { useGradualRows } from '@/ui/gradual-rows';
import { SelectedMark } from '@/ui/selected-mark';
import { colors, radius, spacing } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { TagChip } from './tag-chip';
import { hasTag, tagColor } from './tag-names';

type TagRowsProps = {
  names: readonly string[];
  chosen: readonly string[];
  onPress: (name: string) => void;
};

/** Tags to choose from. */
export function TagRows({ names, chosen, onPress }: TagRowsProps) {
  const { tags } = useHf();
  return useGradualRows(names).map((name) => {
    const selected = hasTag(chosen, name);
    return (
      <Pressable
        key={name}
        {...toggled(selected)}
        accessibilityLabel={name}
        onPress={() => onPress(name)}
        style={({ pressed }) => [tagRow.row, pressed && tagRow.pressed]}
      >
        <View style={tagRow.name}>
          <TagChip name={name} color={tagColor(name, tags)} />
        </View>
        <ChoiceMark selected={selected} />
      </Pressable>
    );
  });
}

export function ChoiceMark({ selected }: { selected: boolean }) {
  return selected ? <SelectedMark /> : <View style={styles.ring} />;
}

/** How all rows of the tag lists look. */
export const tagRow = StyleSheet.create({
  row: {
    minHeight: 52,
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
  pressed: { backgroundColor: colors.cloud },
  name: { flex: 1, minWidth: 0, flexDirection: 'row' },
});

const styles = StyleSheet.create({
  ring: { width: 24, height: 24, borderRadius: 12, borderWidth: 1.5, borderColor: colors.border },
});
