import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';

import { FitText } from '@/ui/fit-text';
import { colors, fontFamily } from '@/ui/theme';

const LINE = 4;
/** Less would be a dot. */
const SMALLEST = 0.005;

type RingPctProps = { ratio: number; color: string; text: string; size?: number };

/** A share as a ring, with its text inside. */
export function RingPct({ ratio, color, text: label, size = 44 }: RingPctProps) {
  const radius = (size - LINE) / 2;
  const around = 2 * Math.PI * radius;
  const filled = Math.min(1, Math.max(0, ratio));
  const ring = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: LINE, fill: 'none' };
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      <Svg width={size} height={size} style={styles.ring}>
        <Circle {...ring} stroke={colors.neutral} />
        {filled > SMALLEST && (
          <Circle
            {...ring}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={[filled * around, around]}
          />
        )}
      </Svg>
      <FitText style={[styles.label, { color }]}>{label}</FitText>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: LINE },
  // From twelve o'clock on.
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
  label: { fontSize: 11, fontFamily: fontFamily.semibold, textAlign: 'center' },
});
