import { type DateSpan, payCycleOf, shiftPayCycle } from '@/core/calendar';
import { type Known, monthsOver, wholeOf } from '@/spending/buckets';
import { endedPart } from '@/spending/periods';

type Split = { income: number; spend: number };

/** Who has an income lives on it and on what others transfer to them, as a partner does for the household. */
export const withReceived = ({ income, spend, received }: Split & { received: number }): Split => ({
  income: income && income + received,
  spend,
});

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
  // In the month in which the books began, a salary may be missing, or one may pay for days that are not recorded.
  const monthsIn = (span: DateSpan) => monthsOver(span, known).filter(({ start }) => start >= known.since);
  const months = monthsIn(range);
  const proof = wholeOf(months);
  const whole = proof && splitOf(proof);
  if (!whole || !overspends(whole)) return null;
  // A bonus, a tax refund or a month with one payday more pays for other months of its year.
  const yearAgo = shiftPayCycle(payCycleOf(proof.end, known.payday), -11, known.payday).start;
  const year = yearAgo < proof.start && wholeOf(monthsIn({ start: yearAgo, end: proof.end }));
  if (year && !overspends(splitOf(year))) return null;
  // Months without income prove nothing while most others bring more than a month costs: a salary came a day before the period,
  // or a project or harvest pays for several.
  const incomes = months.map((month) => splitOf(month).income).filter((income) => income > 0);
  const short = incomes.filter((income) => income * months.length < whole.spend);
  return short.length * 2 >= incomes.length ? 'proven' : null;
}
