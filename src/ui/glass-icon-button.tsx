import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useHeaderCollapse } from '@/ui/header-collapse';
import { colors } from '@/ui/theme';

type GlassIconButtonProps = {
  children: ReactNode;
  onPress?: () => void;
  size?: number;
  hitSlop?: number;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  /** The colour of a dot at its corner. */
  mark?: string | false;
};

/** A round header button whose backdrop fades as the header collapses. */
export function GlassIconButton({
  children,
  onPress,
  size = 44,
  hitSlop = 8,
  style,
  accessibilityLabel,
  mark = false,
}: GlassIconButtonProps) {
  const collapse = useHeaderCollapse();
  const backdrop = useAnimatedStyle(() => ({ opacity: 1 - (collapse ? collapse.get() : 0) }));
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      hitSlop={hitSlop}
      style={({ pressed }) => [
        styles.circle,
        { width: size, height: size, borderRadius: size / 2 },
        style,
        pressed && styles.pressed,
      ]}
    >
      <Animated.View style={[styles.backdrop, { borderRadius: size / 2 }, backdrop]} />
      <View style={styles.glyph}>{children}</View>
      {mark && <View style={[styles.mark, { backgroundColor: mark }]} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', outlineOffset: 2 },
  pressed: { opacity: 0.96, transform: [{ scale: 0.96 }] },
  backdrop: { position: 'absolute', inset: 0, backgroundColor: colors.neutral, pointerEvents: 'none' },
  glyph: { pointerEvents: 'none' },
  mark: {
    position: 'absolute',
    top: 2,
    right: 2,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: colors.white,
    pointerEvents: 'none',
  },
});
