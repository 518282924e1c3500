import { View } from 'react-native';
import Svg, { Polyline } from 'react-native-svg';

import { colors } from '@/ui/theme';

const WIDTH = 72;
const HEIGHT = 28;
const INSET = 2;
/** A share of the price; what moved less stood still, and is not blown up to the whole height. */
const STILL = 1e-6;

/** A price's last weeks as a small line. */
export function Spark({ values }: { values: readonly number[] }) {
  if (values.length < 2) return <View style={{ width: WIDTH, height: HEIGHT }} />;
  const low = Math.min(...values);
  const span = Math.max(Math.max(...values) - low, low * STILL);
  const points = values.map((value, place) => {
    const x = (place / (values.length - 1)) * WIDTH;
    const y = HEIGHT - INSET - ((value - low) / span) * (HEIGHT - 2 * INSET);
    return `${x.toFixed(2)},${y.toFixed(2)}`;
  });
  return (
    <Svg width={WIDTH} height={HEIGHT}>
      <Polyline points={points.join(' ')} fill="none" stroke={colors.forest} strokeWidth={1.5} />
    </Svg>
  );
}
