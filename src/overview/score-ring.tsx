import { useId } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from 'react-native-svg';

import { colors, fontFamily, health, text } from '@/ui/theme';

/** Tells the gradients of several rings on one screen apart. */
export function useScoreArcId(): string {
  return `scoreArc${useId().replaceAll(':', '')}`;
}

/** The colours of the score, from left to right; stands inside `Defs`. */
export function ScoreArcGradient({ id }: { id: string }) {
  const [start, middle, end] = health.scoreGradient;
  return (
    <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
      <Stop offset="0" stopColor={start} />
      <Stop offset="0.55" stopColor={middle} />
      <Stop offset="1" stopColor={end} />
    </LinearGradient>
  );
}

const CENTRE = 105;
const RADIUS = 95;
/** Degrees clockwise from straight up; the gap of the ring is at its bottom. */
const START = 216;
const SWEEP = 288;
const LENGTH = (SWEEP / 180) * Math.PI * RADIUS;

function pointAt(degrees: number): [x: number, y: number] {
  const angle = (degrees / 180) * Math.PI;
  return [CENTRE + RADIUS * Math.sin(angle), CENTRE - RADIUS * Math.cos(angle)];
}

const arc = `M ${pointAt(START).join(' ')} A ${RADIUS} ${RADIUS} 0 1 1 ${pointAt(START + SWEEP).join(' ')}`;

/** The overall health score in small. */
export function MiniRing({ score, size = 74 }: { score: number | null; size?: number }) {
  const gradient = useScoreArcId();
  const shown = Math.min(100, Math.max(0, Math.round(score ?? 0)));
  const [x, y] = pointAt(START + (shown / 100) * SWEEP);
  const reached = (shown / 100) * LENGTH;
  const height = (size * 70) / 74;
  const stroke = { d: arc, fill: 'none', strokeWidth: 20, strokeLinecap: 'round' } as const;
  return (
    <View style={[styles.ring, { width: size, height }]}>
      <Svg width={size} height={height} viewBox="0 0 210 200" style={styles.drawing} aria-hidden>
        <Defs>
          <ScoreArcGradient id={gradient} />
        </Defs>
        <Path {...stroke} stroke={health.neutral} strokeOpacity={0.1} />
        {shown > 0 && <Path {...stroke} stroke={`url(#${gradient})`} strokeDasharray={[reached, LENGTH]} />}
        <Circle cx={x} cy={y} r={5} fill={colors.white} />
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
  score: { ...text.num, marginTop: 2, fontFamily: fontFamily.bold, color: colors.ink },
});
