import { exact } from '@/core/exact';
import { tellingPct } from '@/core/pct-change';

export type IncomeExpenseBars = {
  /** Widths from 0 to 1: the larger bar is as wide as the card. */
  incomeW: number;
  expenseW: number;
  /** Income less spending. */
  diff: number;
  /** Whole percent; null with no income, or next to none. */
  spentPctOfIncome: number | null;
};

const amountOf = (value: number) => (Number.isFinite(value) && value > 0 ? value : 0);

export function incomeExpenseBars(income: number, expense: number): IncomeExpenseBars {
  const [earned, spent] = [amountOf(income), amountOf(expense)];
  const larger = Math.max(earned, spent);
  return {
    incomeW: larger && earned / larger,
    expenseW: larger && spent / larger,
    diff: exact(earned - spent),
    spentPctOfIncome: earned > 0 ? tellingPct(Math.round((spent / earned) * 100)) : null,
  };
}
