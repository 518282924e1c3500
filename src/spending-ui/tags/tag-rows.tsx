import { StyleSheet, View } from 'react-native';

import { useHf } from '@/spending/hf-provider';
import { useGradualRows } from '@/ui/gradual-rows';
import { OptionRow } from '@/ui/option-row';
import { SelectedMark } from '@/ui/selected-mark';
import { colors } from '@/ui/theme';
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
      <OptionRow
        key={name}
        {...toggled(selected)}
        accessibilityLabel={name}
        onPress={() => onPress(name)}
        style={tagRow.row}
      >
        <View style={tagRow.name}>
          <TagChip name={name} color={tagColor(name, tags)} />
        </View>
        <ChoiceMark selected={selected} />
      </OptionRow>
    );
  });
}

export function ChoiceMark({ selected }: { selected: boolean }) {
  return selected ? <SelectedMark /> : <View style={styles.ring} />;
}

/** How all rows of the tag lists look. */
export const tagRow = StyleSheet.create({
  row: { minHeight: 52 },
  name: { flex: 1, minWidth: 0, flexDirection: 'row' },
});

const styles = StyleSheet.create({
  ring: { width: 24, height: 24, borderRadius: 12, borderWidth: 1.5, borderColor: colors.border },
});
