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
};

/** A round header button whose backdrop fades as the header collapses. */
export function GlassIconButton({
  children,
  onPress,
  size = 44,
  hitSlop = 8,
  style,
  accessibilityLabel,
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
      <Animated.View style={[styles.backdrop, backdrop]} />
      <View style={styles.glyph}>{children}</View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden', outlineOffset: 2 },
  pressed: { opacity: 0.96, transform: [{ scale: 0.96 }] },
  backdrop: { position: 'absolute', inset: 0, backgroundColor: colors.neutral, pointerEvents: 'none' },
  glyph: { pointerEvents: 'none' },
});
