import { useState } from 'react';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';

import { useText } from '@/i18n/text';
import { CountBadge } from '@/ui/count-badge';
import { useFilterLabel } from '@/ui/filters';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

type ListToolsProps = {
  query: string;
  onQuery: (query: string) => void;
  placeholder: string;
  filterCount: number;
  /** Without it there is no filter button. */
  onOpenFilter?: () => void;
  /** Rows that search and filters leave, of all rows. */
  shown: number;
  total: number;
  /** The caller clears query and filters. */
  onReset: () => void;
  note?: string;
};

/** Search and filters over a list, with what they leave of it. */
export function ListTools({
  query,
  onQuery,
  placeholder,
  filterCount,
  onOpenFilter,
  shown,
  total,
  onReset,
  note,
}: ListToolsProps) {
  const t = useText();
  const filterLabel = useFilterLabel(filterCount);
  const [focused, setFocused] = useState(false);
  const narrowed = query.trim() !== '' || filterCount > 0;
  return (
    <View style={styles.tools}>
      <View style={styles.row}>
        <View style={[styles.search, focused && styles.focused]}>
          <Icon name="MagnifyingGlass" size={20} color={colors.tertiary} />
          <TextInput
            value={query}
            onChangeText={onQuery}
            placeholder={placeholder}
            placeholderTextColor={colors.tertiary}
            selectionColor={colors.green600}
            accessibilityLabel={placeholder}
            autoCorrect={false}
            autoCapitalize="none"
            returnKeyType="search"
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            style={styles.input}
          />
          {query !== '' && (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={t('listTools.clearQuery')}
              onPress={() => onQuery('')}
              style={({ pressed }) => [styles.clear, pressed && styles.pressed]}
            >
              <Icon name="X" size={18} color={colors.slate} />
            </Pressable>
          )}
        </View>
        {onOpenFilter && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={filterLabel}
            onPress={onOpenFilter}
            style={({ pressed }) => [
              styles.filter,
              filterCount > 0 && styles.filtering,
              pressed && styles.pressed,
            ]}
          >
            <Icon name="FunnelSimple" size={20} color={colors.forest} />
            <CountBadge count={filterCount} />
          </Pressable>
        )}
      </View>
      {narrowed && (
        <View style={styles.summary}>
          <Text style={[text.muted, text.num, styles.showing]} aria-live="polite">
            {[t('listTools.showing', { shown, total }), note].filter(Boolean).join(' ')}
          </Text>
          <Pressable
            accessibilityRole="button"
            onPress={onReset}
            hitSlop={12}
            style={({ pressed }) => pressed && styles.pressed}
          >
            <Text style={styles.reset}>{t('listTools.reset')}</Text>
          </Pressable>
        </View>
      )}
    </View>
  );
}

const SIZE = 48;

const styles = StyleSheet.create({
  tools: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  search: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: SIZE,
    paddingLeft: spacing.md,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.pill,
    backgroundColor: colors.white,
  },
  focused: { borderColor: colors.forest, boxShadow: `0px 0px 0px 1px ${colors.forest}` },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingVertical: 0,
    paddingHorizontal: spacing.sm,
    fontSize: font.body,
    fontFamily: fontFamily.regular,
    color: colors.ink,
    outlineStyle: 'solid', // The browser's own ring ignores a width of 0.
    outlineWidth: 0,
  },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  pressed: { opacity: 0.6 },
  filter: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: SIZE / 2,
    backgroundColor: colors.white,
  },
  filtering: { borderColor: colors.green, backgroundColor: colors.mint },
  summary: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.xs },
  showing: { flex: 1 },
  reset: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
