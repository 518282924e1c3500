import { useLayoutEffect, useRef, useState } from 'react';
import { Easing, Text, type StyleProp, type TextStyle } from 'react-native';

import { FitText } from '@/ui/fit-text';
import { useReduceMotion } from '@/ui/reduce-motion';
import { motion, text } from '@/ui/theme';

const ease = Easing.inOut((time) => Easing.ease(time));

type AnimatedNumberProps = {
  value: number;
  format: (value: number) => string;
  style?: StyleProp<TextStyle>;
  /** On one line that shrinks to its room. */
  fit?: boolean;
};

/** Counts up from 0 when it first shows, then from the former value at every change. */
export function AnimatedNumber({ value, format, style, fit = false }: AnimatedNumberProps) {
  const reduced = useReduceMotion();
  const [shown, setShown] = useState(value);
  const start = useRef(0);

  useLayoutEffect(() => {
    const from = start.current;
    if (reduced || from === value) {
      start.current = value;
      setShown(value);
      return;
    }
    setShown(from);
    const began = performance.now();
    let frame = requestAnimationFrame(step);
    function step() {
      const progress = Math.min(1, (performance.now() - began) / motion.slow);
      if (progress < 1) {
        setShown(from + (value - from) * ease(progress));
        frame = requestAnimationFrame(step);
      } else {
        start.current = value;
        setShown(value);
      }
    }
    return () => cancelAnimationFrame(frame);
  }, [value, reduced]);

  return fit ? (
    <FitText style={[text.num, style]}>{format(shown)}</FitText>
  ) : (
    <Text style={[text.num, style]}>{format(shown)}</Text>
  );
}
