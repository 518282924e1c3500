import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useResponsive } from '@/ui/responsive';
import { Split } from '@/ui/split';
import { spacing } from '@/ui/theme';

/** The cards of a page one below the other; a wide window deals them out to two columns. */
export function CardColumns({ children }: { children: ReactNode }) {
  const { twoCol } = useResponsive();
  const cards = Children.toArray(children);
  if (!twoCol) return <View style={styles.stack}>{cards}</View>;
  const column = (first: number) => (
    <View style={styles.stack}>{cards.filter((_, place) => place % 2 === first)}</View>
  );
  return <Split left={column(0)} right={column(1)} />;
}

const styles = StyleSheet.create({ stack: { gap: spacing.lg } });
