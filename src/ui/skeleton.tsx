import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { StyleSheet, View, type DimensionValue } from 'react-native';
import Animated from 'react-native-reanimated';

import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, radius as radii, spacing } from '@/ui/theme';

const SHINE = ['rgba(255,255,255,0)', 'rgba(255,255,255,0.7)', 'rgba(255,255,255,0)'] as const;

type SkeletonProps = {
  width?: DimensionValue;
  height?: number;
  radius?: number;
};

/** A grey block with a shimmer, in place of something that still loads. */
export function Skeleton({ width = '100%', height = 14, radius = radii.sm }: SkeletonProps) {
  const still = useReduceMotion();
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
  const band = Math.max(60, 0.6 * width);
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

export type SkeletonPart = 'summary' | 'chart' | 'cards' | 'list';

type SkeletonScreenProps = { parts?: readonly SkeletonPart[]; count?: number };

/** Stands for a whole screen while its data loads. */
export function SkeletonScreen({ parts = ['summary', 'cards'], count = 3 }: SkeletonScreenProps) {
  const t = useText();
  return (
    <View
      accessible
      role="progressbar"
      aria-busy
      accessibilityLabel={t('common.loading')}
      style={styles.screen}
    >
      {parts.map((part) => (
        <Part key={part} part={part} count={count} />
      ))}
    </View>
  );
}

function Part({ part, count }: { part: SkeletonPart; count: number }) {
  const places = Array.from({ length: count }, (_, place) => place);
  switch (part) {
    case 'summary':
      return (
        <Card style={styles.stack}>
          <Skeleton width="40%" height={12} />
          <Skeleton width="65%" height={30} radius={radii.md} />
          <Skeleton width="50%" height={12} />
        </Card>
      );
    case 'chart':
      return <Skeleton height={180} radius={radii.lg} />;
    case 'cards':
      return (
        <View style={styles.stack}>
          {places.map((place) => (
            <SkeletonCard key={place} />
          ))}
        </View>
      );
    case 'list':
      return (
        <Card style={styles.stack}>
          {places.map((place) => (
            <View key={place} style={[styles.row, place > 0 && styles.ruled]}>
              <Skeleton width={40} height={40} radius={20} />
              <View style={styles.texts}>
                <Skeleton width="55%" height={13} />
                <Skeleton width="35%" height={11} />
              </View>
              <Skeleton width={72} height={13} />
            </View>
          ))}
        </Card>
      );
  }
}

function SkeletonCard() {
  return (
    <Card style={styles.stack}>
      <View style={styles.row}>
        <Skeleton width={48} height={48} radius={24} />
        <View style={styles.texts}>
          <Skeleton width="70%" height={14} />
          <Skeleton width="45%" height={12} />
        </View>
      </View>
      <View style={[styles.figures, styles.ruled]}>
        <View style={styles.ends}>
          <Skeleton width="30%" height={12} />
          <Skeleton width="28%" height={12} />
        </View>
        <View style={styles.ends}>
          <Skeleton width="25%" height={12} />
          <Skeleton width="22%" height={12} />
        </View>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  block: { overflow: 'hidden', backgroundColor: colors.neutral },
  fill: { flex: 1 },
  screen: { gap: spacing.lg },
  stack: { gap: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1, gap: spacing.sm },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border, paddingTop: spacing.md },
  figures: { gap: 10 },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
});
