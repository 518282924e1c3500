import type { Budget, Category } from '@/spending/records';

/**
 * Whether a category's own budget goes when another category takes over its entries: each stands in one budget of the same
 * wallets, and what is invested in none.
 */
export function losesBudget(
  budgets: readonly Budget[],
  from: Pick<Category, 'id'>,
  into: Pick<Category, 'id' | 'system_key'>,
): boolean {
  return budgets.some(
    ({ wallet_id: wallet, category_ids: covered }) =>
      covered.length === 1 &&
      covered[0] === from.id &&
      (into.system_key === 'invest' ||
        budgets.some((other) => other.wallet_id === wallet && other.category_ids.includes(into.id))),
  );
}
