import { StyleSheet, Text, View } from 'react-native';
import Animated, { cubicBezier } from 'react-native-reanimated';

import { SYSTEM } from '@/ui/illustrations';
import { Picture } from '@/ui/picture';
import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, radius, spacing, text } from '@/ui/theme';

const sizes = {
  full: { art: 104, lift: 14, shadow: { width: 56, height: 7 } },
  compact: { art: 44, lift: 7, shadow: { width: 26, height: 4 } },
} as const;

const easeOut = cubicBezier(1 / 3, 2 / 3, 2 / 3, 1);
const easeIn = cubicBezier(1 / 3, 0, 2 / 3, 1 / 3);

const bounce = { animationDuration: 1240, animationIterationCount: 'infinite' } as const;

function artBounce(lift: number) {
  const low = { transform: [{ translateY: 0 }, { rotate: '0deg' }] };
  const high = { transform: [{ translateY: -lift }, { rotate: '-5deg' }] };
  return {
    ...bounce,
    animationName: {
      from: { ...low, animationTimingFunction: easeOut },
      '50%': { ...high, animationTimingFunction: easeIn },
      to: low,
    },
  };
}

const shadowBounce = {
  ...bounce,
  animationName: {
    from: { opacity: 0.5, transform: [{ scaleX: 1 }], animationTimingFunction: easeOut },
    '50%': { opacity: 0.18, transform: [{ scaleX: 0.62 }], animationTimingFunction: easeIn },
    to: { opacity: 0.5, transform: [{ scaleX: 1 }] },
  },
};

const artBounces = { full: artBounce(sizes.full.lift), compact: artBounce(sizes.compact.lift) };

/** Bounces while something long is computed. */
export function Calculating({ label, compact = false }: { label: string; compact?: boolean }) {
  const still = useReduceMotion();
  const kind = compact ? 'compact' : 'full';
  const { art, lift, shadow } = sizes[kind];
  return (
    <View accessible role="progressbar" accessibilityLabel={label} style={!compact && styles.roomy}>
      <View style={[styles.box, { height: art + lift, minWidth: art }]}>
        <Animated.View style={[styles.shadow, shadow, !still && shadowBounce]} />
        <Animated.View style={!still && artBounces[kind]}>
          <Picture source={SYSTEM.calculating} style={{ width: art, height: art }} />
        </Animated.View>
      </View>
      {!compact && <Text style={styles.label}>{label}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  roomy: { alignItems: 'center', gap: spacing.md, paddingVertical: spacing.lg },
  box: { alignItems: 'center', justifyContent: 'flex-end' },
  shadow: {
    position: 'absolute',
    bottom: 0,
    opacity: 0.5,
    borderRadius: radius.pill,
    backgroundColor: colors.border,
  },
  label: { ...text.muted, textAlign: 'center' },
});
