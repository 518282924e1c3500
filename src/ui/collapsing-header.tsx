import { useState, type ReactNode } from 'react';
import {
  Pressable,
  StyleSheet,
  View,
  type LayoutChangeEvent,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
} from 'react-native-reanimated';

import { HeaderCollapseContext } from '@/ui/header-collapse';
import { Icon } from '@/ui/icon';
import { useFontScale } from '@/ui/large-text';
import { LedgerRefresh } from '@/ui/ledger-refresh';
import {
  ContainerWidthContext,
  pageColumn,
  useResponsive,
  WIDE_GUTTER,
  widePageColumn,
} from '@/ui/responsive';
import { colors, spacing } from '@/ui/theme';
import { titleFace } from '@/ui/title-face';
import { titleSizeFor } from '@/ui/title-size';
import { useTopInset } from '@/ui/top-inset';

/** Scrolled this far, the header has its small form. */
const COLLAPSED_AT = 72;
const ROW_HEIGHT = 44;
const ROOMY = 32;
/** Around the row in the small form. */
const SLIM = { above: 8, below: 10 };
/** The open header leaves free what the focus ring of the first control below it takes. */
const RING = 4;
/** What the floating tabs of a narrow window take at its lower end. */
const TABS_HEIGHT = 70;
const CHIP = 28;
const CHIP_GAP = 6;
/** The title is large already; beyond this it would push the buttons out. */
const TITLE_MAX_SCALE = 1.3;

type Clear = ViewStyle & { scrollPaddingTop: number; scrollPaddingBottom: number };

type CollapsingHeaderProps = {
  title: string;
  right?: ReactNode;
  children: ReactNode;
  contentContainerStyle?: StyleProp<ViewStyle>;
  onTitlePress?: () => void;
  /** What a press on the title does. */
  titlePressLabel?: string;
};

/** The frame of the tab screens: a large title that shrinks into a bar while the page scrolls under it. */
export function CollapsingHeader({
  title,
  right,
  children,
  contentContainerStyle,
  onTitlePress,
  titlePressLabel,
}: CollapsingHeaderProps) {
  const top = useTopInset();
  const { wide, tabContentWidth } = useResponsive();
  const offset = useSharedValue(0);
  const follow = useAnimatedScrollHandler((event) => offset.set(event.contentOffset.y));
  const collapse = useDerivedValue(() => between(offset.get(), 0, 1));

  const rowPadding = useAnimatedStyle(() => ({
    paddingTop: between(offset.get(), ROOMY, SLIM.above),
    paddingBottom: between(offset.get(), ROOMY - RING, SLIM.below),
  }));
  const sideGap = useAnimatedStyle(() => ({ gap: between(offset.get(), 8, 0) }));
  // Beside three buttons on a small phone a long title is smaller from the start.
  const [room, setRoom] = useState(Infinity);
  const titleScale = useFontScale(TITLE_MAX_SCALE);
  const openSize = titleSizeFor(title, room, titleScale);
  const collapsedSize = Math.min(openSize, 20 * titleScale);
  const titleSize = useAnimatedStyle(() => ({ fontSize: between(offset.get(), openSize, collapsedSize) }));
  // A tab that is put away reports no width at all; its title would grow anew each time it comes back.
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    layout.width > 0 && setRoom(layout.width - (onTitlePress ? CHIP + CHIP_GAP : 0));

  // Also the line height of the title, so that the row stays as high while the title shrinks.
  const rowHeight = ROW_HEIGHT * Math.max(1, titleScale);
  const headerHeight = top + 2 * ROOMY + rowHeight;
  // A browser scrolls to what the keyboard reaches, and would take it to be seen under header and tabs.
  const clear: Clear = {
    scrollPaddingTop: top + SLIM.above + rowHeight + SLIM.below + RING,
    scrollPaddingBottom: wide ? RING : TABS_HEIGHT + RING,
  };
  const column = wide ? [widePageColumn, styles.wideColumn] : pageColumn;

  const heading = (
    <Animated.Text
      role={onTitlePress ? undefined : 'heading'}
      numberOfLines={1}
      allowFontScaling={false} // Scaled here: Android enlarges a line's height beyond any limit of its letters.
      onLayout={onTitlePress ? undefined : measure}
      style={[
        styles.title,
        titleFace(title),
        { lineHeight: rowHeight },
        !onTitlePress && styles.grow,
        titleSize,
      ]}
    >
      {title}
    </Animated.Text>
  );

  return (
    <HeaderCollapseContext value={collapse}>
      <View style={styles.page}>
        <View style={[styles.bar, { paddingTop: top }]}>
          <Animated.View style={[styles.row, column, rowPadding]}>
            {onTitlePress ? (
              <View role="heading" aria-label={title} onLayout={measure} style={styles.grow}>
                <Pressable
                  accessibilityRole="button"
                  accessibilityLabel={[title, titlePressLabel].filter(Boolean).join(', ')} // Phones say nothing else of it.
                  hitSlop={8}
                  onPress={onTitlePress}
                  style={({ pressed }) => [styles.switcher, wide && styles.apart, pressed && styles.pressed]}
                >
                  {heading}
                  <View style={styles.chip}>
                    <Icon name="CaretUpDown" size={16} color={colors.forest} weight="bold" />
                  </View>
                </Pressable>
              </View>
            ) : (
              heading
            )}
            <Animated.View style={[styles.side, sideGap]}>{right}</Animated.View>
          </Animated.View>
        </View>

        <Animated.ScrollView
          onScroll={follow}
          scrollEventThrottle={16}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          refreshControl={<LedgerRefresh progressViewOffset={headerHeight} />}
          style={[styles.grow, clear]}
          contentContainerStyle={styles.content}
        >
          <View style={{ height: headerHeight }} />
          <View style={[contentContainerStyle, column, wide && styles.widePage]}>
            <ContainerWidthContext value={tabContentWidth}>{children}</ContainerWidthContext>
          </View>
        </Animated.ScrollView>
      </View>
    </HeaderCollapseContext>
  );
}

function between(offset: number, open: number, collapsed: number): number {
  'worklet';
  return interpolate(offset, [0, COLLAPSED_AT], [open, collapsed], Extrapolation.CLAMP);
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  page: { flex: 1, backgroundColor: colors.white },
  bar: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1, backgroundColor: colors.white },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: spacing.md,
  },
  wideColumn: { paddingHorizontal: WIDE_GUTTER },
  side: { flexDirection: 'row', alignItems: 'center', minHeight: ROW_HEIGHT },
  title: { flexShrink: 1, color: colors.ink },
  switcher: { flexDirection: 'row', alignItems: 'center', gap: CHIP_GAP, minHeight: ROW_HEIGHT },
  // As wide as the window it would light up from end to end under the mouse.
  apart: { alignSelf: 'flex-start' },
  pressed: { opacity: 0.6 },
  chip: {
    width: CHIP,
    height: CHIP,
    borderRadius: CHIP / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral,
  },
  content: { flexGrow: 1 },
  widePage: { paddingBottom: 48 },
});
