import { Pressable, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, edgeInHighContrast, motion } from '@/ui/theme';

type SwitchProps = {
  /** What it turns on and off; the visible text stands beside it. */
  label: string;
  value: boolean;
  onChange: (on: boolean) => void;
  disabled?: boolean;
};

export function Switch({ label, value, onChange, disabled = false }: SwitchProps) {
  return (
    <Pressable
      role="switch"
      aria-label={label}
      aria-checked={value}
      disabled={disabled}
      hitSlop={6}
      onPress={() => onChange(!value)}
      style={[styles.area, disabled && styles.disabled]}
    >
      <SwitchPicture on={value} />
    </Pressable>
  );
}

/** For a row that is a switch as a whole: without a control of its own, which the keyboard would reach as well. */
export function SwitchPicture({ on }: { on: boolean }) {
  const still = useReduceMotion();
  const glide = { transitionProperty: 'all', transitionDuration: still ? 0 : motion.fast } as const;
  return (
    <Animated.View style={[styles.track, on && styles.trackOn, glide]}>
      <Animated.View style={[styles.thumb, on && styles.thumbOn, glide]} />
    </Animated.View>
  );
}

const GAP = 4;
const THUMB = 24;
const WIDTH = 52;

const styles = StyleSheet.create({
  area: { borderRadius: THUMB, outlineOffset: 2 },
  disabled: { opacity: 0.4 },
  track: {
    width: WIDTH,
    padding: GAP,
    borderRadius: THUMB / 2 + GAP,
    backgroundColor: colors.grey200,
    ...edgeInHighContrast,
  },
  trackOn: { backgroundColor: colors.brightGreen },
  thumb: {
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    backgroundColor: colors.white,
    transform: [{ translateX: 0 }],
    boxShadow: '0px 1px 3px rgba(0,0,0,0.25)',
    ...edgeInHighContrast,
  },
  thumbOn: {
    backgroundColor: colors.forest,
    transform: [{ translateX: WIDTH - THUMB - 2 * GAP }],
  },
});
