import type { ReactNode } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';

import { spacing } from '@/ui/theme';

type FigureRowProps = {
  /** An amount, with whatever stands above or below it. */
  figure: ReactNode;
  /** The texts. */
  children: ReactNode;
};

/** For a word or two beside a figure: what is narrower tears them apart. */
export const roomForWords = () => 100 * PixelRatio.getFontScale();

/** The texts of a row and its figure beside them, or below where there is no room for both. */
export function FigureRow({ figure, children }: FigureRowProps) {
  return (
    <View style={styles.row}>
      <View style={[styles.texts, { flexBasis: roomForWords() }]}>{children}</View>
      <View style={styles.figure}>{figure}</View>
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
  texts: { flexGrow: 1, flexShrink: 1, minWidth: 0, gap: 1 },
  figure: { maxWidth: '100%', marginLeft: 'auto', alignItems: 'flex-end' },
});
