import { Children, isValidElement, type ReactNode, use } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { KeyboardScrollView } from '@/ui/keyboard';
import {
  cardCellWidth,
  ContainerWidthContext,
  pageColumn,
  splitColumnWidth,
  TWO_COL_GAP,
  useDetailColumns,
  useResponsive,
  WIDE_GUTTER,
  widePageColumn,
  type DetailLayout,
} from '@/ui/responsive';
import { colors, radius, spacing } from '@/ui/theme';

/** Two equal columns on a tab page with room for them; one after the other without. */
export function Split({ left, right }: { left: ReactNode; right: ReactNode }) {
  const { twoCol, tabContentWidth } = useResponsive();
  if (!twoCol) {
    return (
      <>
        {left}
        {right}
      </>
    );
  }
  return (
    <ContainerWidthContext value={splitColumnWidth(tabContentWidth)}>
      <View style={[styles.row, { gap: TWO_COL_GAP }]}>
        <View style={styles.share}>{left}</View>
        <View style={styles.share}>{right}</View>
      </View>
    </ContainerWidthContext>
  );
}

type CardGridProps = { children: ReactNode; gap?: number };

export function CardGrid({ children, gap = TWO_COL_GAP }: CardGridProps) {
  const { twoCol, tabContentWidth } = useResponsive();
  if (!twoCol) return <View style={styles.cards}>{children}</View>;
  const width = cardCellWidth(tabContentWidth, gap);
  return (
    <ContainerWidthContext value={width}>
      <View style={[styles.grid, { gap }]}>
        {Children.toArray(children).map((child, index) => (
          <View key={isValidElement(child) ? child.key : index} style={{ width }}>
            {child}
          </View>
        ))}
      </View>
    </ContainerWidthContext>
  );
}

type DetailSplitProps = {
  left: ReactNode;
  right: ReactNode;
  contentContainerStyle?: StyleProp<ViewStyle>;
  layout?: DetailLayout;
  leftFramed?: boolean;
  gap?: number;
};

/** The scrolling body of a detail page: one column, or a summary beside its details. */
export function DetailSplit({
  left,
  right,
  contentContainerStyle,
  layout = 'summary',
  leftFramed = false,
  gap = TWO_COL_GAP,
}: DetailSplitProps) {
  const { twoCol, leftWidth, rightWidth } = useDetailColumns(layout, gap);
  const around = use(ContainerWidthContext);
  const framedWidth = leftFramed ? leftWidth - 2 * (FRAME_PADDING + FRAME_LINE) : leftWidth;
  /** One below the other; the same elements in both, so that a turn of the phone keeps what was typed. */
  const stack = { gap: StyleSheet.flatten(contentContainerStyle)?.gap };
  return (
    <KeyboardScrollView
      style={styles.fill}
      contentContainerStyle={
        twoCol ? [styles.wideContent, widePageColumn] : [styles.content, contentContainerStyle, pageColumn]
      }
    >
      <View style={twoCol ? [styles.row, { gap }] : stack}>
        <ContainerWidthContext value={twoCol ? framedWidth : around}>
          <View style={twoCol ? [styles.column, contentContainerStyle, { width: leftWidth }] : stack}>
            <View style={twoCol && leftFramed ? [styles.frame, contentContainerStyle] : stack}>{left}</View>
          </View>
        </ContainerWidthContext>
        <ContainerWidthContext value={twoCol ? rightWidth : around}>
          <View style={twoCol ? [styles.column, contentContainerStyle, { width: rightWidth }] : stack}>
            {right}
          </View>
        </ContainerWidthContext>
      </View>
    </KeyboardScrollView>
  );
}

const FRAME_PADDING = spacing.lg;
const FRAME_LINE = 1;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'flex-start' },
  share: { flex: 1, minWidth: 0 },
  cards: { gap: spacing.md },
  // A zoomed browser's window is up to half a point narrower than it says; the last card must not wrap for that.
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginRight: -1 },
  content: { padding: spacing.md, paddingBottom: spacing.xl },
  wideContent: { paddingHorizontal: WIDE_GUTTER },
  column: { paddingTop: spacing.lg, paddingBottom: spacing.xxl },
  frame: {
    borderWidth: FRAME_LINE,
    borderColor: colors.border,
    borderRadius: radius.lg,
    padding: FRAME_PADDING,
    backgroundColor: colors.white,
  },
});
