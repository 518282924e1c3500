import { StyleSheet, View } from 'react-native';

import { useReduceMotion } from '@/ui/reduce-motion';
import type { SkeletonProps } from '@/ui/skeleton-block';
import { colors, radius as radii } from '@/ui/theme';

/** Drawn and moved by the browser alone: blocks that measure themselves cost a slow phone more than the screen they hold. */
export function Skeleton({ width = '100%', height = 14, radius = radii.sm }: SkeletonProps) {
  const still = useReduceMotion();
  return (
    <View style={[styles.block, { width, height, borderRadius: radius }]}>
      {!still && <View style={styles.shimmer} />}
    </View>
  );
}

const shimmer = {
  width: '60%',
  height: '100%',
  backgroundImage: 'linear-gradient(90deg, rgba(255,255,255,0), rgba(255,255,255,0.7), rgba(255,255,255,0))',
  animationKeyframes: { from: { transform: 'translateX(-100%)' }, to: { transform: 'translateX(167%)' } },
  animationDuration: '1.2s',
  animationTimingFunction: 'ease-in-out',
  animationIterationCount: 'infinite',
} as const;

const styles = StyleSheet.create({
  block: { overflow: 'hidden', backgroundColor: colors.neutral },
  shimmer,
});
