import { useApp, useMoneyDecimals } from '@/core/app-state';
import type { DateSpan } from '@/core/calendar';
import { useHf } from '@/spending/hf-provider';
import { useCategoryParents } from '@/spending/labels';
import { monthStartIn } from '@/spending/periods';
import type { Budget, Txn } from '@/spending/records';
import { useReportRows, useSystemCatIds } from '@/spending/system-categories';

import type { BudgetBooks } from './budget-progress';

export function useBudgetBooks(
  rows: readonly Txn[],
  budgets: readonly Budget[],
  today: string,
  range: DateSpan,
): BudgetBooks {
  const { session } = useApp();
  const { payday } = useHf();
  return {
    rows: useReportRows(rows),
    budgets,
    me: session?.user.id ?? '',
    today,
    payday: monthStartIn(range, payday),
    decimals: useMoneyDecimals(),
    excludeFromTotal: useSystemCatIds('invest'),
    parentOf: useCategoryParents(),
  };
}
