import { startTransition, useEffect, useState } from 'react';

const FIRST = 8;
const STEP = 16;

/** The rows of the first screen at once and the others right after, so that a long list opens like a short one. */
export function useGradualRows<T>(rows: readonly T[]): readonly T[] {
  const [count, setCount] = useState(FIRST);
  const more = count < rows.length;
  // A list that was narrowed down for a while grows again step by step.
  const enough = Math.max(FIRST, rows.length + STEP);
  if (count > enough) setCount(enough);
  useEffect(() => {
    if (!more) return;
    // A frame is painted between two steps, and taps are answered.
    const timer = setTimeout(() => startTransition(() => setCount(count + STEP)), 32);
    return () => clearTimeout(timer);
  }, [more, count]);
  return more ? rows.slice(0, count) : rows;
}
