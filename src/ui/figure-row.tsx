import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { spacing } from '@/ui/theme';

type FigureRowProps = {
  /** An amount, with whatever stands above or below it. */
  figure: ReactNode;
  /** The texts. */
  children: ReactNode;
};

/** The texts of a row and its figure beside them, or below where there is no room for both. */
export function FigureRow({ figure, children }: FigureRowProps) {
  return (
    <View style={styles.row}>
      <View style={styles.texts}>{children}</View>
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
  // Room for a word or two: what is narrower tears them apart.
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 100, minWidth: 0, gap: 1 },
  figure: { maxWidth: '100%', marginLeft: 'auto', alignItems: 'flex-end' },
});
