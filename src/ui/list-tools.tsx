import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useText } from '@/i18n/text';
import { CountBadge } from '@/ui/count-badge';
import { useFilterLabel } from '@/ui/filters';
import { Icon } from '@/ui/icon';
import { Said } from '@/ui/said';
import { SEARCH_HEIGHT, SearchField } from '@/ui/search-field';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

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
  const narrowed = query.trim() !== '' || filterCount > 0;
  return (
    <View style={styles.tools}>
      <View style={styles.row}>
        <SearchField value={query} onChange={onQuery} placeholder={placeholder} />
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
          <Said style={[text.muted, styles.showing]}>
            {[t('listTools.showing', { shown, total }), note].filter(Boolean).join(' ')}
          </Said>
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

const styles = StyleSheet.create({
  tools: { gap: spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  pressed: { opacity: 0.6 },
  filter: {
    width: SEARCH_HEIGHT,
    height: SEARCH_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: SEARCH_HEIGHT / 2,
    backgroundColor: colors.white,
  },
  filtering: { borderColor: colors.green, backgroundColor: colors.mint },
  summary: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.xs },
  showing: { flex: 1 },
  reset: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
});
