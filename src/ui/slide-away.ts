import { useEffect, useRef } from 'react';
import { type SharedValue, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { motion } from '@/ui/theme';

type Sliding = {
  /** How far below its place the panel is out of sight. */
  hiddenOffset: number;
  wide: boolean;
  fade: SharedValue<number>;
  onClosed: () => void;
};

/** Closes a sheet: `offset` is how far its panel lies below its place, pulled by a finger or on its way out. */
export function useSlideAway({ hiddenOffset, wide, fade, onClosed }: Sliding) {
  const offset = useSharedValue(0);
  const closing = useRef(false);

  useEffect(() => {
    closing.current = false;
    offset.set(0);
  }, [wide, offset]);

  // Above what calls it, or the React compiler leaves the hook out, and with its functions the sheet is drawn at each key.
  function slideAway() {
    closing.current = true;
    fade.set(withTiming(0, { duration: 160 }));
    offset.set(
      withTiming(hiddenOffset, { duration: 200 }, (finished) => {
        if (finished) scheduleOnRN(onClosed);
      }),
    );
  }

  function close() {
    if (!closing.current) slideAway();
  }

  // A finger that catches the leaving sheet only delays it.
  function release(pulledDown: boolean) {
    if (pulledDown || closing.current) slideAway();
    else offset.set(withSpring(0, motion.sheet));
  }

  return { offset, close, release };
}
