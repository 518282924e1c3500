import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { longestWordIn, useLargeText, useRoomForName, useRoomForWords } from '@/ui/large-text';
import { spacing } from '@/ui/theme';

type FigureRowProps = {
  /** An amount, with whatever stands above or below it. */
  figure: ReactNode;
  /** Stands among the texts. */
  name?: string;
  /** The texts. */
  children: ReactNode;
};

/** The texts of a row and its figure beside them, or below where there is no room for both. */
export function FigureRow({ figure, name = '', children }: FigureRowProps) {
  return (
    <View style={styles.row}>
      <View style={[styles.texts, useRoomForName(name)]}>{children}</View>
      <View style={styles.figure}>{figure}</View>
    </View>
  );
}

type FigureLineProps = {
  label: string;
  labelStyle: StyleProp<TextStyle>;
  figure: string;
  figureStyle: StyleProp<TextStyle>;
  gap?: number;
};

/** Of a label's average letter, at its usual font size. */
const LETTER_WIDTH = 9;

/**
 * A label and its figure on one line: the label wraps before the figure shrinks. In large text, and where a word of the
 * label would be torn, the figure goes below.
 */
export function FigureLine({ label, labelStyle, figure, figureStyle, gap = spacing.md }: FigureLineProps) {
  const room = useRoomForWords(useLargeText() ? undefined : longestWordIn(label) * LETTER_WIDTH);
  return (
    <View style={[styles.line, { columnGap: gap }]}>
      <Text style={[room, styles.label, labelStyle]}>{label}</Text>
      <View style={styles.figure}>
        <FitText style={figureStyle}>{figure}</FitText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.sm,
    rowGap: 2,
  },
  texts: { minWidth: 0, gap: 1 },
  figure: { maxWidth: '100%', marginLeft: 'auto', alignItems: 'flex-end' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  label: { minWidth: 0 },
});
