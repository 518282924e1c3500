import { countCategories } from './category-tree';
import { useHf } from './hf-provider';
import { useCategoryParents } from './labels';
import type { Category, Txn } from './records';
import { type LoanIds, OTHER_IN_KEYS, OTHER_OUT_KEYS, reportRows, type SystemIds } from './totals';

/** The categories with one of these system keys. */
export function systemCatIds(categories: readonly Category[], keys: readonly string[]): ReadonlySet<string> {
  return new Set(
    categories.filter(({ system_key: key }) => key !== null && keys.includes(key)).map(({ id }) => id),
  );
}

/** "invest", "debt_repay", "borrow", "lend", "collect_debt" … */
export function useSystemCatIds(key: string): ReadonlySet<string> {
  return systemCatIds(useHf().categories, [key]);
}

export function useSystemIds(): SystemIds {
  const { categories } = useHf();
  return {
    invest: systemCatIds(categories, ['invest']),
    otherIn: systemCatIds(categories, OTHER_IN_KEYS),
    otherOut: systemCatIds(categories, OTHER_OUT_KEYS),
  };
}

export function useLoanIds(): LoanIds {
  const { categories } = useHf();
  return {
    lent: systemCatIds(categories, ['lend']),
    collected: systemCatIds(categories, ['collect_debt']),
    repaid: systemCatIds(categories, ['debt_repay']),
    borrowed: systemCatIds(categories, ['borrow']),
  };
}

/** The entries as reports count them. */
export function useReportRows(rows: readonly Txn[]): readonly Txn[] {
  const { otherIn, otherOut } = useSystemIds();
  // Not among the arguments below: the compiler remembers no call that waits for a hook.
  const parentOf = useCategoryParents();
  return countCategories(reportRows(rows, otherIn, otherOut), parentOf);
}
