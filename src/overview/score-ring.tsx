import { useId } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';

import { colors, fontFamily, health } from '@/ui/theme';

/** Tells the gradients of several rings on one screen apart. */
function useScoreArcId(): string {
  return `scoreArc${useId().replaceAll(':', '')}`;
}

/** The colours of the score, from left to right; stands inside `Defs`. */
function ScoreArcGradient({ id }: { id: string }) {
  const [start, middle, end] = health.scoreGradient;
  return (
    <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
      <Stop offset="0" stopColor={start} />
      <Stop offset="0.55" stopColor={middle} />
      <Stop offset="1" stopColor={end} />
    </LinearGradient>
  );
}

/** Measures in the units of the drawing that holds the ring. */
export type Ring = { centre: number; radius: number; stroke: number };

/** Fits a drawing of 210 × 200. */
export const GAUGE: Ring = { centre: 105, radius: 95, stroke: 20 };

/** Degrees clockwise from straight up; the gap of the ring is at its bottom. */
const START = 216;
const SWEEP = 288;

/** A whole number from 0 to 100. */
export function shownScore(score: number | null): number {
  return Math.min(100, Math.max(0, Math.round(score ?? 0)));
}

/** Where a score stands on the ring. */
export function pointOnRing({ centre, radius }: Ring, score: number): { cx: number; cy: number } {
  const angle = ((START + (score / 100) * SWEEP) / 180) * Math.PI;
  return { cx: centre + radius * Math.sin(angle), cy: centre - radius * Math.cos(angle) };
}

/** The ring filled up to a score; stands inside `Svg`. */
export function ScoreArc({ ring, score }: { ring: Ring; score: number }) {
  const gradient = useScoreArcId();
  const { radius, stroke } = ring;
  const [start, end] = [pointOnRing(ring, 0), pointOnRing(ring, 100)];
  const length = (SWEEP / 180) * Math.PI * radius;
  const arc = {
    d: `M ${start.cx} ${start.cy} A ${radius} ${radius} 0 1 1 ${end.cx} ${end.cy}`,
    fill: 'none',
    strokeWidth: stroke,
    strokeLinecap: 'round',
  } as const;
  return (
    <>
      <Defs>
        <ScoreArcGradient id={gradient} />
      </Defs>
      <Path {...arc} stroke={health.neutral} strokeOpacity={0.1} />
      {score > 0 && (
        <Path {...arc} stroke={`url(#${gradient})`} strokeDasharray={[(score / 100) * length, length]} />
      )}
    </>
  );
}

/** A little less than its width, for the ring is open below. */
export const miniRingHeight = (size: number) => (size * 70) / 74;

/** The overall health score in small. */
export function MiniRing({ score, size = 74 }: { score: number | null; size?: number }) {
  const shown = shownScore(score);
  const height = miniRingHeight(size);
  return (
    <View style={[styles.ring, { width: size, height }]}>
      <Svg width={size} height={height} viewBox="0 0 210 200" style={styles.drawing} aria-hidden>
        <ScoreArc ring={GAUGE} score={shown} />
        <Circle {...pointOnRing(GAUGE, shown)} r={5} fill={colors.white} />
      </Svg>
      <Text allowFontScaling={false} style={[styles.score, { fontSize: Math.round((20 * size) / 74) }]}>
        {score === null ? '—' : shown}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
  drawing: { position: 'absolute', left: 0, top: 0 },
  score: { top: 2, fontFamily: fontFamily.bold, color: colors.ink },
});
