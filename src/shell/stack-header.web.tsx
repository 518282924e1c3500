import { StyleSheet, Text, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { BackButton } from '@/ui/headers';
import { FORM_MAX_WIDTH, PAGE_MAX_WIDTH, WIDE_GUTTER, WIDE_PAGE_MAX_WIDTH } from '@/ui/responsive';
import { spacing, text } from '@/ui/theme';

import type { ScreenOptions } from './screens';

/**
 * Known to a browser's header alone: buttons keep their room and stand at the edges of the content below, which begins
 * `side` from those of the window; a title between them shrinks.
 */
const above = (side: string) => ({
  headerLeftContainerStyle: { minWidth: 'min-content', marginLeft: `max(0px, ${side})` },
  headerRightContainerStyle: {
    minWidth: 'min-content',
    marginRight: `calc(max(0px, ${side}) + ${spacing.sm}px)`,
  },
  // The two sides differ by the room that buttons have on the right.
  headerTitleContainerStyle: { flexShrink: 1, minWidth: 0, left: spacing.sm / 2 },
});
const besides = (column: number) => `(100vw - ${column}px) / 2`;

const DETAIL_WIDTH = WIDE_PAGE_MAX_WIDTH - 2 * WIDE_GUTTER + 2 * spacing.md;

/** By what the screen's content is as wide as. */
export const headerAbove: Record<'page' | 'form' | 'full', object> = {
  page: above(besides(PAGE_MAX_WIDTH)),
  form: above(besides(FORM_MAX_WIDTH)),
  // Between a single column and the widest two there are always the same gutters.
  full: above(`min(${WIDE_GUTTER - spacing.md}px, 100vw - 768px), ${besides(DETAIL_WIDTH)}`),
};

/** The letters of a record's name that one line of a phone no longer holds. */
const LONG = 32;

/** A browser opens any screen by its address: the kit's button leads home where there is nothing to go back to. */
export const stackHeader: ScreenOptions = {
  ...headerAbove.page,
  headerTitleAlign: 'center',
  headerLeft: () => <BackButton />,
  headerTitle: ({ children }) => (
    <View role="heading" aria-level={1} style={styles.titleBox}>
      {children.length > LONG ? (
        <Text numberOfLines={2} style={[text.title, styles.long]}>
          {children}
        </Text>
      ) : (
        <FitText minimumFontScale={0.65} style={text.h4}>
          {children}
        </FitText>
      )}
    </View>
  ),
};

const styles = StyleSheet.create({
  // A long title would begin right at the arrow.
  titleBox: { marginHorizontal: spacing.md },
  long: { textAlign: 'center' },
});
