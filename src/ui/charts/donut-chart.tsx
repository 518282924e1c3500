import { View } from 'react-native';
import Svg, { Circle, G } from 'react-native-svg';

import { colors } from '@/ui/theme';

export type ChartSlice = { value: number; color: string };

/** Shares as a ring from 12 o'clock clockwise; its figures stand beside it or inside, so readers skip the ring. */
export function DonutChart({
  data,
  size = 168,
  stroke = 24,
}: {
  data: readonly ChartSlice[];
  size?: number;
  stroke?: number;
}) {
  const radius = (size - stroke) / 2;
  const around = 2 * Math.PI * radius;
  const total = data.reduce((sum, { value }) => sum + value, 0) || 1;
  const ring = { cx: size / 2, cy: size / 2, r: radius, strokeWidth: stroke, fill: 'none' };
  const arcs = data.map(({ value, color }, i) => ({
    color,
    length: (value / total) * around,
    start: (data.slice(0, i).reduce((sum, slice) => sum + slice.value, 0) / total) * around,
  }));
  return (
    <View style={{ width: size, height: size, pointerEvents: 'none' }} aria-hidden>
      <Svg width={size} height={size}>
        <Circle {...ring} stroke={colors.neutral} />
        <G transform={`rotate(-90 ${size / 2} ${size / 2})`}>
          {arcs.map(
            ({ color, length, start }, i) =>
              length > 0 && (
                <Circle
                  key={i}
                  {...ring}
                  stroke={color}
                  strokeDasharray={[length, around]}
                  strokeDashoffset={length + around - start} // iPhones draw a negative one elsewhere.
                  strokeLinecap="butt"
                />
              ),
          )}
        </G>
      </Svg>
    </View>
  );
}
