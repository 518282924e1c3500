import { Children, type ReactNode, use } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { longestWordIn, useFontScale } from '@/ui/large-text';
import { PressScale } from '@/ui/press-scale';
import { ContainerWidthContext, PAGE_MAX_WIDTH } from '@/ui/responsive';
import { colors, edgeInHighContrast, font, fontFamily, spacing } from '@/ui/theme';

/** How wide the row can be: beside its details, a record has far less than the window. */
function useRoom() {
  const { width } = useWindowDimensions();
  const column = use(ContainerWidthContext);
  return { room: column ?? Math.min(width, PAGE_MAX_WIDTH) - 2 * spacing.md, fontScale: useFontScale() };
}

/** The row of circular actions on a detail page; larger texts make two of four. */
export function RoundActions({ children }: { children: ReactNode }) {
  const { room, fontScale } = useRoom();
  const close = Children.toArray(children).length > 3 && room / fontScale >= ROOM_FOR_FOUR;
  return <View style={[styles.actions, close && styles.close]}>{children}</View>;
}

type RoundActionProps = {
  icon: ReactNode;
  label: string;
  onPress: () => void;
  danger?: boolean;
  disabled?: boolean;
};

export function RoundAction({ icon, label, onPress, danger = false, disabled = false }: RoundActionProps) {
  const { room, fontScale } = useRoom();
  const half = (room - GAP) / 2;
  const tight = room / fontScale >= ROOM_FOR_FOUR && room / fontScale < ROOM_FOR_LABELS;
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={disabled}
      containerStyle={{
        width: Math.min(LABEL_WIDTH * Math.max(1, fontScale), half),
        flexShrink: 1,
        minWidth: LEAST_WIDTH,
      }}
      style={[styles.action, disabled && styles.disabled]}
    >
      <View style={[styles.circle, danger && styles.danger]}>{icon}</View>
      <View style={[styles.labelBox, (!tight || longestWordIn(label) >= LONG_WORD) && styles.overhanging]}>
        <Text
          maxFontSizeMultiplier={Math.max(1, (half + 2 * OVERHANG) / LONGEST_WORD)}
          style={[styles.label, tight && styles.smallLabel]}
        >
          {label}
        </Text>
      </View>
    </PressScale>
  );
}

const LABEL_WIDTH = 88;
/** "Subscription" at its usual size. */
const LONGEST_WORD = 96;
const OVERHANG = 10;
/** In letters: it may need more than the least width of an action. */
const LONG_WORD = 10;
/** Four stand in one row on the smallest phone. */
const ROOM_FOR_FOUR = 288;
/** In less, the labels of four read as one text at their usual size. */
const ROOM_FOR_LABELS = 340;
const LEAST_WIDTH = 68;
const GAP = 20;

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: GAP },
  close: { flexWrap: 'nowrap', gap: 4 },
  action: { alignItems: 'center', gap: 6 },
  circle: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
    ...edgeInHighContrast,
  },
  danger: { backgroundColor: colors.danger },
  disabled: { opacity: 0.4 },
  labelBox: { alignSelf: 'stretch' },
  // A long word reaches into the gaps rather than breaking.
  overhanging: { marginHorizontal: -OVERHANG },
  label: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest, textAlign: 'center' },
  smallLabel: { fontSize: font.tiny },
});
