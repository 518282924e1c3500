/*
 * Lays out a tag's chip with its number of uses as the figure beside it.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import type { Tag } from '@/spending/records';
import { FigureRow } from '@/ui/figure-row';
import { text } from '@/ui/theme';

import { TagChip } from './tag-chip';
import { type TagCounts, usesOf } from './tag-counts';
import { tagColor } from './tag-names';

/**
 * Null or absent counts mean unknown, and no figure is shown. A tag that is missing from known
 * counts shows 0.
 */
type CountedTagProps = { tag: Tag; counts?: TagCounts | null };

/** A tag in a row, with how often it was used where that is known. */
export function CountedTag({ tag, counts }: CountedTagProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const { name } = tag;
  return (
    <FigureRow
      figure={
        counts && (
          <Text style={text.fine}>{t('flow.cats.txnCount', { count: num(usesOf(tag, counts), 0) })}</Text>
        )
      }
    >
      <View style={styles.chip}>
        <TagChip name={name} color={tagColor(name, [tag])} />
      </View>
    </FigureRow>
  );
}

/**
 * In a row the chip keeps the width of its name; in a column it would stretch.
 */
const styles = StyleSheet.create({ chip: { flexDirection: 'row' } });
