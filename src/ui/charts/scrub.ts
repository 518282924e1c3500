import { useState } from 'react';
import type {
  AccessibilityActionEvent,
  GestureResponderEvent,
  PointerEvent,
  ViewProps,
  ViewStyle,
} from 'react-native';

import { adjustable } from '@/ui/charts/adjustable';
import { isShortcut } from '@/ui/shortcut';

const area: ViewStyle & { touchAction: 'pan-y' } = { touchAction: 'pan-y' };

const STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -1,
  ArrowRight: 1,
  Home: -Infinity,
  End: Infinity,
  decrement: -1,
  increment: 1,
};

type Spoken = {
  /** What the chart shows. */
  name: string;
  /** What it tells as a whole, and at one of its places. */
  whole: string;
  at: (index: number) => string;
};

/** For the chart under the finger: a browser would take a sideways move for a step back in its history. */
export const scrubArea: ViewStyle = area;

/**
 * The place on a chart that a resting finger or a mouse over it points at, or that arrow keys or a screen reader's
 * gestures have reached. Readers know it as a slider: they say where it stands each time it moves.
 */
export function useScrub(
  indexAt: (x: number) => number,
  count: number,
  spoken: Spoken,
): {
  index: number | null;
  handlers: ViewProps;
} {
  const [index, setIndex] = useState<number | null>(null);
  const touch = (event: GestureResponderEvent) => setIndex(indexAt(event.nativeEvent.locationX));
  const leave = () => setIndex(null);
  /** Whether the key or gesture is one that moves. */
  function move(by: string): boolean {
    const step = STEPS[by];
    if (step === undefined || count === 0) return false;
    const from = index ?? (step > 0 ? -1 : count);
    setIndex(Math.min(count - 1, Math.max(0, from + step)));
    return true;
  }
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
        const { nativeEvent } = event;
        if (!isShortcut(nativeEvent) && move(nativeEvent.key)) event.preventDefault(); // The page would scroll.
      },
      accessible: true,
      ...adjustable,
      'aria-label': spoken.name,
      'aria-valuemin': 1,
      'aria-valuemax': count,
      'aria-valuenow': index === null ? count : index + 1,
      'aria-valuetext': index === null ? spoken.whole : spoken.at(index),
      onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) => {
        move(nativeEvent.actionName);
      },
    },
  };
}
