import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

export type PullDownProps = {
  enabled: boolean;
  /** Follows the finger, in points; the caller brings it back or takes the panel away. */
  offset: SharedValue<number>;
  onRelease: (pulledDown: boolean) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** Far enough, in points, or fast enough, in points a second, to mean "away with it". */
export function isPulledDown(distance: number, speed: number): boolean {
  'worklet';
  return distance > 96 || speed > 800;
}
