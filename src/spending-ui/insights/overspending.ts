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

/** Whether the months of a period that are over prove that more is spent than earned. */
export function isOverspending(
  split: Split,
  { range, ...known }: Known & { range: DateSpan },
  splitOf: (span: DateSpan) => Split,
): boolean {
  if (!overspends(split)) return false;
  const ended = endedPart(range, known.today, known.payday);
  if (ended && livesOnIncome(splitOf(ended))) return false;
  // In the month in which the books began, a salary may be missing, or one may pay for days that are not recorded.
  const monthsIn = (span: DateSpan) => monthsOver(span, known).filter(({ start }) => start >= known.since);
  const months = monthsIn(range);
  const proof = wholeOf(months);
  const whole = proof && splitOf(proof);
  if (!whole || !overspends(whole)) return false;
  // A bonus, a tax refund or a month with one payday more pays for other months of its year.
  const yearAgo = shiftPayCycle(payCycleOf(proof.end, known.payday), -11, known.payday).start;
  const year = yearAgo < proof.start && wholeOf(monthsIn({ start: yearAgo, end: proof.end }));
  if (year && !overspends(splitOf(year))) return false;
  // Months without income prove nothing while most others bring more than a month costs: a salary came a day before the period,
  // or a project or harvest pays for several.
  const incomes = months.map((month) => splitOf(month).income).filter((income) => income > 0);
  const short = incomes.filter((income) => income * months.length < whole.spend);
  return short.length * 2 >= incomes.length;
}
