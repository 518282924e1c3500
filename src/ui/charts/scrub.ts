import { useState } from 'react';
import type { GestureResponderEvent, PointerEvent, ViewProps, ViewStyle } from 'react-native';

const area: ViewStyle & { touchAction: 'pan-y' } = { touchAction: 'pan-y' };

const STEPS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };

/** For the chart under the finger: a browser would take a sideways move for a step back in its history. */
export const scrubArea: ViewStyle = area;

/** The place on a chart that a resting finger or a mouse over it points at, or that the arrow keys have reached. */
export function useScrub(
  indexAt: (x: number) => number,
  count: number,
): {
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
      tabIndex: 0,
      onBlur: leave,
      onKeyDown: (event) => {
        const step = STEPS[event.nativeEvent.key];
        if (step === undefined || count === 0) return;
        event.preventDefault(); // The page would scroll.
        const from = index ?? (step > 0 ? -1 : count);
        setIndex(Math.min(count - 1, Math.max(0, from + step)));
      },
    },
  };
}
