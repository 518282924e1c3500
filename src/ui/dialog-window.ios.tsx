import { useEffect, useEffectEvent, useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { FullWindowOverlay } from 'react-native-screens';

import { useOpening } from '@/ui/covered';
import type { DialogWindowProps } from '@/ui/dialog-window';
import { useReduceMotion } from '@/ui/reduce-motion';

const FADE_MS = 200;

const fadeIn = {
  animationName: { from: { opacity: 0 }, to: { opacity: 1 } },
  animationDuration: FADE_MS,
  animationFillMode: 'both',
} as const;
const fadeOut = {
  animationName: { from: { opacity: 1 }, to: { opacity: 0 } },
  animationDuration: FADE_MS,
  animationFillMode: 'both',
} as const;

/**
 * Lies in the window itself and not in a modal: a sheet that closes while a modal stands or fades above it leaves an
 * invisible layer behind that takes every touch, and no modal comes up over a screen that is presented as one.
 */
export function DialogWindow({ visible: wanted, onGone, children }: DialogWindowProps) {
  const visible = useOpening(wanted);
  const still = useReduceMotion();
  const [present, setPresent] = useState(visible);
  if (visible && !present) setPresent(true);

  const leave = useEffectEvent(() => {
    setPresent(false);
    onGone?.();
  });
  useEffect(() => {
    if (visible) return Keyboard.dismiss();
    if (!present) return;
    const timer = setTimeout(() => leave(), still ? 0 : FADE_MS);
    return () => clearTimeout(timer);
  }, [visible, present, still]);

  if (!present) return null;
  return (
    <FullWindowOverlay unstable_accessibilityContainerViewIsModal={visible}>
      <Animated.View
        pointerEvents={visible ? 'auto' : 'none'}
        style={[StyleSheet.absoluteFill, !still && (visible ? fadeIn : fadeOut)]}
      >
        {children}
      </Animated.View>
    </FullWindowOverlay>
  );
}
