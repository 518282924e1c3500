/*
 * Draws a placeholder block with a light band that sweeps across it without end, unless motion is
 * to be reduced. The block is first drawn bare and learns its width from its layout; only then is
 * the band mounted, since its path is counted from that width.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, View, type DimensionValue } from 'react-native';
import Animated from 'react-native-reanimated';

import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, radius as radii } from '@/ui/theme';

const SHINE = ['rgba(255,255,255,0)', 'rgba(255,255,255,0.7)', 'rgba(255,255,255,0)'] as const;

export type SkeletonProps = {
  width?: DimensionValue;
  height?: number;
  radius?: number;
};

/** A grey block with a shimmer, in place of something that still loads. */
export function Skeleton({ width = '100%', height = 14, radius = radii.sm }: SkeletonProps) {
  const still = useReduceMotion();
  // 0 until the first layout. The `width` prop will not do, as it can be a percentage; a new
  // measured width changes the band's key and so starts it afresh.
  const [drawn, setDrawn] = useState(0);
  return (
    <View
      style={[styles.block, { width, height, borderRadius: radius }]}
      onLayout={(event) => setDrawn(event.nativeEvent.layout.width)}
    >
      {drawn > 0 && !still && <Shimmer key={drawn} width={drawn} height={height} />}
    </View>
  );
}

function Shimmer({ width, height }: { width: number; height: number }) {
  // A block 200 wide gets a band of 120, one 40 wide gets 60 instead of 24.
  const band = Math.max(60, 0.6 * width);
  // Begins just left of the block and ends just right of it, from -120 to 200 for a width of 200,
  // so the jump back is out of sight.
  const sweep = {
    animationName: {
      from: { transform: [{ translateX: -band }] },
      to: { transform: [{ translateX: width }] },
    },
    animationDuration: 1200,
    animationTimingFunction: 'ease-in-out',
    animationIterationCount: 'infinite',
  } as const;
  return (
    <Animated.View pointerEvents="none" style={[{ width: band, height }, sweep]}>
      <LinearGradient colors={SHINE} start={{ x: 0, y: 0 }} end={{ x: 1, y: 0 }} style={styles.fill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  block: { overflow: 'hidden', backgroundColor: colors.neutral },
  fill: { flex: 1 },
});
