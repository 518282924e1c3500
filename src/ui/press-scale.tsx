import type { ReactNode } from 'react';
import { Pressable, StyleSheet, type AccessibilityRole, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { motion } from '@/ui/theme';

const PRESSED_SCALE = 0.97;

type PressScaleProps = {
  children: ReactNode;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityRole?: AccessibilityRole;
  hitSlop?: number;
};

/** A tappable block that shrinks a little while it is pressed. */
export function PressScale({
  children,
  style,
  containerStyle,
  disabled = false,
  ...pressable
}: PressScaleProps) {
  const scale = useSharedValue(1);
  const scaled = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  const { borderRadius } = StyleSheet.flatten(style) ?? {};
  return (
    <Pressable
      {...pressable}
      disabled={disabled}
      style={[styles.area, { borderRadius }, containerStyle]}
      onPressIn={() => scale.set(withSpring(PRESSED_SCALE, motion.spring))}
      onPressOut={() => scale.set(withSpring(1, motion.spring))}
    >
      <Animated.View style={[style, scaled]}>{children}</Animated.View>
    </Pressable>
  );
}

// What scales is drawn over the ring that shows the focus, so the ring stands around it, in its shape.
const styles = StyleSheet.create({ area: { outlineOffset: 2 } });
