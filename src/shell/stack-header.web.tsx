import { StyleSheet, View } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { BackButton } from '@/ui/headers';
import { colors, font, fontFamily, spacing } from '@/ui/theme';

import type { ScreenOptions } from './screens';

/** Known to a browser's header alone: buttons keep their room, and a title between them shrinks. */
const rooms = {
  headerLeftContainerStyle: { minWidth: 'min-content' },
  headerRightContainerStyle: { minWidth: 'min-content' },
  headerTitleContainerStyle: { flexShrink: 1, minWidth: 0 },
};

/** A browser opens any screen by its address: the kit's button leads home where there is nothing to go back to. */
export const stackHeader: ScreenOptions = {
  ...rooms,
  headerTitleAlign: 'center',
  headerLeft: () => <BackButton style={styles.back} />,
  headerTitle: ({ children }) => (
    <View role="heading" aria-level={1} style={styles.titleBox}>
      <FitText minimumFontScale={0.65} style={styles.title}>
        {children}
      </FitText>
    </View>
  ),
};

const styles = StyleSheet.create({
  back: { marginLeft: spacing.sm },
  // A long title would begin right at the arrow.
  titleBox: { marginHorizontal: spacing.md },
  title: { fontSize: font.h4, fontFamily: fontFamily.semibold, color: colors.ink },
});
