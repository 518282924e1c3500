import { useState } from 'react';

import { useToday } from '@/core/present-day';
import { today } from '@/core/today';
import { keep } from '@/core/unchanged';

import { type DateRange, movedOn, rangeMonthsAgo } from './date-range';

/**
 * The range that a screen shows, at first so many months up to today, or from then on. One that ends today goes on ending
 * today.
 */
export function useChosenRange(months: number, openEnd = false) {
  const now = useToday();
  const [{ range, day }, setChosen] = useState(() => ({ range: rangeMonthsAgo(months, openEnd), day: now }));
  if (day !== now) setChosen({ range: movedOn(range, day, now), day: now });
  const setRange = (chosen: DateRange) => setChosen((held) => keep(held, { range: chosen, day: today() }));
  return { range, setRange, resetRange: () => setRange(rangeMonthsAgo(months, openEnd)) };
}
