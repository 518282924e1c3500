import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, type ViewInstance } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import type { BackdropProps } from '@/ui/backdrop';
import { useLaterPress } from '@/ui/later-press';

import { elementIn } from './controls.web';
import { FADE, moveIn } from './rise.web';

/** Blur and dim in one layer: a browser draws no blur inside a half-transparent parent. */
export function Backdrop({ dim, blur, fade, page, onPress }: BackdropProps) {
  const press = useLaterPress(onPress, page);
  const shade = useAnimatedStyle(() => ({ opacity: fade ? fade.get() : 1 }));
  const filter = `blur(${blur / 5}px)`;
  const layer = { backgroundColor: dim, backdropFilter: filter, WebkitBackdropFilter: filter };
  const ref = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    const element = elementIn(ref);
    if (fade && element) moveIn(element, { opacity: [0, 1] }, FADE);
  }, [fade]);
  return (
    <Animated.View
      ref={ref}
      testID="backdrop"
      style={[StyleSheet.absoluteFill, layer, shade]}
      onStartShouldSetResponder={() => true}
      onResponderRelease={press}
    />
  );
}
