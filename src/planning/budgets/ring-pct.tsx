import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { FitText } from '@/ui/fit-text';
import { colors, fontFamily } from '@/ui/theme';

const SIZE = 42;
const LINE = 4;
const RADIUS = (SIZE - LINE) / 2;
const AROUND = 2 * Math.PI * RADIUS;
/** Less would be a dot. */
const SMALLEST = 0.005;

type RingPctProps = { ratio: number; color: string; text: string };

/** A share as a ring, with its text inside. */
export function RingPct({ ratio, color, text: label }: RingPctProps) {
  const filled = Math.min(1, Math.max(0, ratio));
  const ring = { cx: SIZE / 2, cy: SIZE / 2, r: RADIUS, strokeWidth: LINE, fill: 'none' };
  return (
    <View style={styles.box}>
      <Svg width={SIZE} height={SIZE} style={styles.ring}>
        <Circle {...ring} stroke={colors.neutral} />
        {filled > SMALLEST && (
          <Circle
            {...ring}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={[filled * AROUND, AROUND]}
          />
        )}
      </Svg>
      <FitText style={[styles.label, { color }]}>{label}</FitText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center', paddingHorizontal: LINE },
  // From twelve o'clock on.
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
  label: { fontSize: 11, fontFamily: fontFamily.semibold, textAlign: 'center' },
});
