import { useRef } from 'react';
import { ScrollView, type ScrollViewInstance, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { frequentExpenses } from '@/spending/breakdowns';
import { displayNote } from '@/spending/notes';
import { useSystemCatIds } from '@/spending/system-categories';
import { useDragScroll } from '@/ui/charts/drag-scroll';
import { FitText } from '@/ui/fit-text';
import { useFontScale } from '@/ui/large-text';
import { cardFrame, spacing, text } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { HfGlyph } from '../looks/look-glyph';
import type { Overview } from './use-overview';

const MOST = 6;

/** What the person pays for again and again. */
export function FrequentStrip({ overview: { report, inView, range } }: { overview: Overview }) {
  const t = useText();
  const { money } = useApp();
  const { num } = useNumberFormat();
  const categoryView = useCategoryView();
  const scroll = useRef<ScrollViewInstance>(null);
  useDragScroll(scroll);
  const width = 144 * useFontScale();
  // What wallets were found to lack has one note each time, and is nothing that the person pays for.
  const adjustments = useSystemCatIds('adjust_out');
  const paid = report.filter(({ category_id: category }) => !adjustments.has(category ?? ''));
  const groups = frequentExpenses(paid, inView, range, MOST);
  if (groups.length === 0) return null;
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} style={text.h3}>
        {t('flow.overview.frequent')}
      </Text>
      <ScrollView
        ref={scroll}
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.strip}
        contentContainerStyle={styles.cards}
      >
        {groups.map(({ key, note, categoryId, count, amount }) => {
          const { name, look } = categoryView(categoryId);
          return (
            <View key={key} accessible style={[styles.card, { width }]}>
              <HfGlyph look={look} />
              <Text numberOfLines={2} style={styles.name}>
                {displayNote(note) || name}
              </Text>
              <Text style={text.fine}>{t('flow.overview.times', { n: num(count, 0) })}</Text>
              <FitText style={text.title}>{money(amount)}</FitText>
            </View>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12 },
  // To the edges of the page, where cards come in and go out.
  strip: { marginHorizontal: -spacing.md },
  cards: { gap: 12, paddingHorizontal: spacing.md },
  card: {
    gap: 4,
    padding: spacing.md,
    ...cardFrame,
  },
  // The figures of neighbours stand on one line, however long their names are.
  name: { ...text.title, flexGrow: 1 },
});
