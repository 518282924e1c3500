import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { useRoomForTexts } from '@/ui/large-text';
import { spacing } from '@/ui/theme';

/** Of the room for texts: with less beside a picture and an arrow, long words break apart. */
const LEAST_WIDTH = 170;
/** The same of a window that a browser's zoom has made small: pictures grow with it. */
const LEAST_WINDOW = 260;

/** Whether a row has no room for a picture beside its words. */
export function useNarrowRow() {
  const { width } = useWindowDimensions();
  return useRoomForTexts().width < LEAST_WIDTH || width < LEAST_WINDOW;
}

/** For a row that begins with a `RowPicture`. */
export const usePictureRow = () => useNarrowRow() && styles.row;

/** The picture before the words of a row; above them where large text needs the whole width. */
export function RowPicture({ children }: { children: ReactNode }) {
  return useNarrowRow() && children ? <View style={styles.above}>{children}</View> : children;
}

const styles = StyleSheet.create({
  row: { flexWrap: 'wrap', gap: spacing.sm },
  above: { flexBasis: '100%', alignItems: 'flex-start' },
});
