import { eligibleParents } from '@/spending/category-tree';
import type { Category } from '@/spending/records';

/** Where a category could be moved: under any of these. */
export function otherParents(categories: readonly Category[], category: Category): Category[] {
  return eligibleParents(categories, category).filter(({ id }) => id !== category.parent_id);
}
