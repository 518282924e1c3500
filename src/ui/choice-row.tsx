/*
 * Draws one option of a single choice as a pressable row with an optional picture, a title, an
 * optional second line and a radio mark. It keeps no state: `chosen` comes from the parent and
 * sets the row's checked state, its selected look and the mark together.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Radio } from '@/ui/choice';
import { OptionRow } from '@/ui/option-row';
import { RowPicture } from '@/ui/row-picture';
import { spacing, text } from '@/ui/theme';

type ChoiceRowProps = {
  left?: ReactNode;
  title: string;
  /**
   * Missing or empty, it is left out of the row and of the spoken label alike.
   */
  sub?: string;
  chosen: boolean;
  onPress: () => void;
};

/** One of several things of which one is chosen. */
export function ChoiceRow({ left, title, sub, chosen, onPress }: ChoiceRowProps) {
  return (
    <OptionRow
      role="radio"
      aria-checked={chosen}
      aria-label={sub ? `${title}, ${sub}` : title}
      selected={chosen}
      onPress={onPress}
      style={styles.row}
    >
      {left && <RowPicture>{left}</RowPicture>}
      <View style={styles.texts}>
        <Text style={text.title}>{title}</Text>
        {sub ? <Text style={styles.sub}>{sub}</Text> : null}
      </View>
      <Radio checked={chosen} />
    </OptionRow>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: 12, paddingHorizontal: spacing.md },
  texts: { flex: 1, gap: 2 },
  sub: { ...text.muted, lineHeight: 19 },
});
