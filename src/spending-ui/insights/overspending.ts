import type { DateSpan } from '@/core/calendar';
import { type Known, monthsOver, wholeOf } from '@/spending/buckets';
import { endedPart } from '@/spending/periods';

type Split = { income: number; spend: number };

export const livesOnIncome = ({ income, spend }: Split) => income > 0 && spend <= income;
const overspends = ({ income, spend }: Split) => income > 0 && spend > income;

/**
 * What it means that more was spent in a period than earned: 'early' when only the running month makes it so, whose salary may
 * be still to come; 'proven' when the months that are over show it, too. Null when neither can be said, or nobody overspends.
 */
export function overspendingOf(
  split: Split,
  { range, ...known }: Known & { range: DateSpan },
  splitOf: (span: DateSpan) => Split,
): 'early' | 'proven' | null {
  if (!overspends(split)) return null;
  const ended = endedPart(range, known.today, known.payday);
  if (ended && livesOnIncome(splitOf(ended))) return 'early';
  // In the month in which the books began, a salary may be missing.
  const proof = wholeOf(monthsOver(range, known).filter(({ start }) => start >= known.since));
  return proof && overspends(splitOf(proof)) ? 'proven' : null;
}
