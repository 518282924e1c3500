import { BlurView } from 'expo-blur';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedProps, useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { useLaterPress } from '@/ui/later-press';

const Blur = Animated.createAnimatedComponent(BlurView);

export type BackdropProps = {
  dim: string;
  blur: number;
  /** From 0 to 1; always full without it. */
  fade?: SharedValue<number>;
  /** Which of the overlay's pages is open. */
  page?: string;
  onPress?: () => void;
};

/**
 * What lies behind an overlay. It takes taps but is no control of its own: the focus and screen readers find the
 * overlay's close button, Escape or the back gesture instead.
 */
export function Backdrop({ dim, blur, fade, page, onPress }: BackdropProps) {
  const press = useLaterPress(onPress, page);
  const shade = useAnimatedStyle(() => ({ opacity: fade ? fade.get() : 1 }));
  // A blur inside a half-transparent view is not drawn on iOS, so its intensity fades instead.
  const strength = useAnimatedProps(() => ({ intensity: blur * (fade ? fade.get() : 1) }));
  return (
    <View
      testID="backdrop"
      style={StyleSheet.absoluteFill}
      onStartShouldSetResponder={() => true}
      onResponderRelease={press}
    >
      <Blur tint="dark" animatedProps={strength} pointerEvents="none" style={StyleSheet.absoluteFill} />
      <Animated.View
        pointerEvents="none"
        style={[StyleSheet.absoluteFill, { backgroundColor: dim }, shade]}
      />
    </View>
  );
}
