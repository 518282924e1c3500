import type { Category, TxnKind } from '@/spending/records';

import { type MlOp, nameKey } from './import-plan';

export function categoryKey(kind: TxnKind, name: string): string {
  return `${kind} ${nameKey(name)}`;
}

/** The ids of the person's categories: system ones by their key, own ones by `categoryKey` of their label. */
export function categoryIdsByKey(
  myCategories: readonly Category[],
  labelOf: (category: Category) => string,
): Map<string, string> {
  const ids = new Map<string, string>();
  for (const category of myCategories) {
    const key = category.system_key ?? categoryKey(category.kind, labelOf(category));
    if (!ids.has(key)) ids.set(key, category.id);
  }
  return ids;
}

/** The category of an entry to save; transfers have none. */
export function categoryIdFor(op: MlOp, ids: ReadonlyMap<string, string>): string | null {
  return ids.get(op.system ?? categoryKey(op.kind, op.category ?? '')) ?? null;
}
