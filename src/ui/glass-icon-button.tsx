import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { useHeaderCollapse } from '@/ui/header-collapse';
import { colors } from '@/ui/theme';

type GlassIconButtonProps = {
  children: ReactNode;
  onPress?: () => void;
  accessibilityLabel?: string;
  /** The colour of a dot at its corner. */
  mark?: string | false;
};

/** A round header button whose backdrop fades as the header collapses. */
export function GlassIconButton({
  children,
  onPress,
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
      hitSlop={8}
      style={({ pressed }) => [styles.circle, pressed && styles.pressed]}
    >
      <Animated.View style={[styles.backdrop, backdrop]} />
      <View style={styles.glyph}>{children}</View>
      {mark && <View style={[styles.mark, { backgroundColor: mark }]} />}
    </Pressable>
  );
}

const SIZE = 44;

const styles = StyleSheet.create({
  circle: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    outlineOffset: 2,
  },
  pressed: { opacity: 0.96, transform: [{ scale: 0.96 }] },
  backdrop: {
    position: 'absolute',
    inset: 0,
    borderRadius: SIZE / 2,
    backgroundColor: colors.neutral,
    pointerEvents: 'none',
  },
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
