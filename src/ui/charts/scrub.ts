import { useState } from 'react';
import type { GestureResponderEvent, PointerEvent, ViewProps, ViewStyle } from 'react-native';

const area: ViewStyle & { touchAction: 'pan-y' } = { touchAction: 'pan-y' };

/** For the chart under the finger: a browser would take a sideways move for a step back in its history. */
export const scrubArea: ViewStyle = area;

/** The place on a chart that a resting finger or a mouse over it points at. */
export function useScrub(indexAt: (x: number) => number): {
  index: number | null;
  handlers: ViewProps;
} {
  const [index, setIndex] = useState<number | null>(null);
  const touch = (event: GestureResponderEvent) => setIndex(indexAt(event.nativeEvent.locationX));
  const leave = () => setIndex(null);
  return {
    index,
    handlers: {
      onStartShouldSetResponder: () => true,
      onMoveShouldSetResponder: () => true,
      onResponderGrant: touch,
      onResponderMove: touch,
      onResponderRelease: leave,
      onResponderTerminate: leave,
      onPointerMove: ({ nativeEvent }: PointerEvent) => {
        if (nativeEvent.pointerType === 'mouse') setIndex(indexAt(nativeEvent.offsetX));
      },
      onPointerLeave: leave,
    },
  };
}
