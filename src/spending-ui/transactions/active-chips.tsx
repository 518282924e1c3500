import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { areSomeDays } from '@/core/calendar';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { HF_COLORS } from '@/spending/look-tables';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { tagColor } from '../tags/tag-names';
import { dayNames } from '../weekday-filter';
import { NO_FILTER, type TxnFilter } from './txn-filter';

type ActiveChipsProps = { filter: TxnFilter; onChange: (filter: TxnFilter) => void };

/** The filters that are on; a tap takes one away. */
export function ActiveChips({ filter, onChange }: ActiveChipsProps) {
  const t = useText();
  const { tags } = useHf();
  const categoryView = useCategoryView();
  const { category, tag, kind, weekdays } = filter;
  const clear = (part: keyof TxnFilter) => () => onChange({ ...filter, [part]: NO_FILTER[part] });
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {category !== null && <ActiveChip label={categoryView(category).name} onClear={clear('category')} />}
      {tag !== null && (
        <ActiveChip label={tag} dot={HF_COLORS[tagColor(tag, tags)].fg} onClear={clear('tag')} />
      )}
      {kind !== null && <ActiveChip label={t(`flow.add.${kind}`)} onClear={clear('kind')} />}
      {areSomeDays(weekdays) && <ActiveChip label={dayNames(t, weekdays)} onClear={clear('weekdays')} />}
    </ScrollView>
  );
}

type ActiveChipProps = { label: string; dot?: string; onClear: () => void };

function ActiveChip({ label, dot, onClear }: ActiveChipProps) {
  return (
    <Pressable
      accessibilityRole="button"
      hitSlop={4}
      onPress={onClear}
      style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
    >
      {dot && <View style={[styles.dot, { backgroundColor: dot }]} />}
      <Text numberOfLines={1} style={styles.label}>
        {label}
      </Text>
      <Icon name="X" size={14} color={colors.forest} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, marginHorizontal: -spacing.md },
  chips: { gap: spacing.sm, paddingHorizontal: spacing.md },
  chip: {
    minHeight: 36,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: colors.green600,
    borderRadius: radius.pill,
    backgroundColor: colors.mint,
  },
  pressed: { opacity: 0.6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  // Six days of the week fit in, also enlarged.
  label: { maxWidth: 300, fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
