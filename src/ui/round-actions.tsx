import { Children, type ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { PressScale } from '@/ui/press-scale';
import { colors, font, fontFamily } from '@/ui/theme';

/** The row of circular actions on a detail page. */
export function RoundActions({ children }: { children: ReactNode }) {
  const many = Children.toArray(children).length > 3;
  return <View style={[styles.actions, many && styles.close]}>{children}</View>;
}

type RoundActionProps = {
  icon: ReactNode;
  label: string;
  onPress: () => void;
  danger?: boolean;
  disabled?: boolean;
};

export function RoundAction({ icon, label, onPress, danger = false, disabled = false }: RoundActionProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      disabled={disabled}
      containerStyle={{ width: LABEL_WIDTH * Math.max(1, fontScale), flexShrink: 1, minWidth: LEAST_WIDTH }}
      style={[styles.action, disabled && styles.disabled]}
    >
      <View style={[styles.circle, danger && styles.danger]}>{icon}</View>
      <View style={styles.labelBox}>
        <Text style={styles.label} numberOfLines={2}>
          {label}
        </Text>
      </View>
    </PressScale>
  );
}

const LABEL_WIDTH = 88;
/** Four stand in one row on the smallest phone. */
const LEAST_WIDTH = 68;

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 20 },
  close: { flexWrap: 'nowrap', gap: 4 },
  action: { alignItems: 'center', gap: 6 },
  circle: {
    width: 56,
    height: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.brightGreen,
  },
  danger: { backgroundColor: colors.danger },
  disabled: { opacity: 0.4 },
  // A long word reaches into the gaps rather than breaking.
  labelBox: { alignSelf: 'stretch', marginHorizontal: -10 },
  label: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest, textAlign: 'center' },
});
