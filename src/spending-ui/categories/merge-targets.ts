import { isCardSystemKey } from '@/spending/cards';
import type { Category } from '@/spending/records';
import { systemCatIds } from '@/spending/system-categories';
import { ADJUSTMENT_KEYS } from '@/spending/totals';

/** The categories that can take over the entries of another. What was only spent must not become an adjustment. */
export function mergeTargets(categories: readonly Category[], source: Category): Category[] {
  const adjustments = systemCatIds(categories, ADJUSTMENT_KEYS);
  return categories.filter(
    ({ id, kind, hidden, system_key: key }) =>
      kind === source.kind && id !== source.id && !hidden && !isCardSystemKey(key) && !adjustments.has(id),
  );
}
