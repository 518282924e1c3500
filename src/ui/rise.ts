import { type RefObject, useEffect, useRef } from 'react';
import type { ViewInstance } from 'react-native';
import { useSharedValue, withSpring, withTiming } from 'react-native-reanimated';

import { motion } from '@/ui/theme';

export type Rising = {
  /** What the panel shows. */
  content: RefObject<ViewInstance | null>;
  /** How far below its place the panel begins. */
  hiddenOffset: number;
  wide: boolean;
};

/** Opens a sheet: `curtain` is how far its panel has yet to rise, `fade` how much of what fades in is there. */
export function useRise({ hiddenOffset, wide }: Rising) {
  const curtain = useSharedValue(hiddenOffset);
  const fade = useSharedValue(0);
  const latestHidden = useRef(hiddenOffset);

  useEffect(() => {
    latestHidden.current = hiddenOffset;
  });

  // Not on a change of the height alone: the sheet would rise anew whenever the window gets lower.
  useEffect(() => {
    curtain.set(latestHidden.current);
    curtain.set(withSpring(0, motion.sheet));
    fade.set(withTiming(1, { duration: 180 }));
  }, [wide, curtain, fade]);

  return { curtain, fade };
}
