/*
 * Gathers the inputs for budget progress into one object: the budget context first, then report
 * rows, today, the payday worked out for `range` and the money decimals, which therefore win over
 * any context field of the same name.
 */
import { useMoneyDecimals } from '@/core/app-state';
import type { DateSpan } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useBudgetContext } from '@/spending/budget-context';
import { useHf } from '@/spending/hf-provider';
import { monthStartIn } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { useReportRows } from '@/spending/system-categories';

import type { BudgetBooks } from './budget-progress';

export function useBudgetBooks(rows: readonly Txn[], range: DateSpan): BudgetBooks {
  const { payday } = useHf();
  return {
    ...useBudgetContext(),
    rows: useReportRows(rows),
    today: useToday(),
    payday: monthStartIn(range, payday),
    decimals: useMoneyDecimals(),
  };
}
