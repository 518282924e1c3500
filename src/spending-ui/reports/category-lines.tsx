/*
 * Draws one row per category line with its icon, name, amount, share and number of entries.
 * Amounts, percentages and colours arrive worked out, so this only formats them and looks up the
 * name and icon by id. A tap hands the id to the caller, which decides where it leads.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import type { CategoryKind } from '@/spending/records';
import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { sectionRow, SettingsSection } from '@/ui/settings';
import { colors, font, fontFamily, text } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { HfGlyph } from '../looks/look-glyph';
import type { CategoryLine } from '../overview/category-shares';

type CategoryLinesProps = {
  /**
   * They show in the order given. The category id is the key of its row, so each category, and
   * likewise null, may occur only once.
   */
  lines: readonly CategoryLine[];
  kind: CategoryKind;
  /**
   * Null is the row of entries without a category.
   */
  onPress: (category: string | null) => void;
};

/** Every category of a breakdown with its share. */
export function CategoryLines({ lines, kind, onPress }: CategoryLinesProps) {
  const t = useText();
  const { money } = useApp();
  const { num } = useNumberFormat();
  const viewOf = useCategoryView();
  // Income gets a plus sign and its own colour; expenses show the bare amount, without a minus.
  const isIncome = kind === 'income';
  return (
    <SettingsSection>
      {lines.map(({ categoryId, amount, count, percent, color }) => {
        const { name, look } = viewOf(categoryId);
        // The row without a category differs from the rest: it has a caret and no spoken hint, as
        // CategoryBreakdown opens another screen for it, while the others change the list in
        // place.
        return (
          <Pressable
            key={categoryId}
            accessibilityRole="button"
            accessibilityHint={categoryId === null ? undefined : t('flow.breakdown.rowHint')}
            onPress={() => onPress(categoryId)}
            style={({ pressed }) => [sectionRow.row, styles.row, pressed && sectionRow.pressed]}
          >
            <HfGlyph look={look} size={36} />
            <FigureRow
              figure={
                <FitText style={[styles.amount, isIncome && styles.income]}>
                  {(isIncome ? '+' : '') + money(amount)}
                </FitText>
              }
            >
              <Text numberOfLines={2} style={text.title}>
                {name}
              </Text>
              <View style={styles.share}>
                <View style={[styles.dot, { backgroundColor: color }]} />
                <Text style={[text.fine, styles.shrinking]}>
                  {t('flow.overview.shareCount', { pct: percent, n: num(count, 0) })}
                </Text>
              </View>
            </FigureRow>
            {categoryId === null && <Icon name="CaretRight" size={18} color={colors.slate} />}
          </Pressable>
        );
      })}
    </SettingsSection>
  );
}

/**
 * `income` comes after `amount` in the style list, so its colour wins over the ink set here.
 */
const styles = StyleSheet.create({
  row: { minHeight: 64 },
  share: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  shrinking: { flexShrink: 1 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  amount: {
    ...text.num,
    fontSize: font.body,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
  income: { color: colors.positive },
});
