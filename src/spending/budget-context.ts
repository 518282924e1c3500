/*
 * Collects from the session, the books and the category tree what `budgetIncludes` needs to judge
 * an entry.
 */
import { useApp } from '@/core/app-state';

import type { BudgetContext } from './budgets';
import { useHf } from './hf-provider';
import { useCategoryParents } from './labels';
import { useSystemCatIds } from './system-categories';

/** What decides which entries count toward the person's budgets. */
export function useBudgetContext(): BudgetContext {
  const { session } = useApp();
  const { budgets } = useHf();
  const excludeFromTotal = useSystemCatIds('invest');
  const parentOf = useCategoryParents();
  // Without a session `me` is still a string, as `BudgetContext` demands.
  return { me: session?.user.id ?? '', budgets, excludeFromTotal, parentOf };
}
