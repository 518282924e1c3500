import type { Category, Txn } from './records';

// The tree has one level: a category with children has no parent itself.

/** Parent by category id; null for a top-level category. */
export type CategoryParents = ReadonlyMap<string, string | null>;

export function parentMap(categories: readonly Category[]): CategoryParents {
  return new Map(categories.map((category) => [category.id, category.parent_id]));
}

export function topOf(category: string, parentOf: CategoryParents): string {
  return parentOf.get(category) ?? category;
}

/** The entries with child categories replaced by their parents, as breakdowns count them. */
export function rollUpCategories(rows: readonly Txn[], parentOf: CategoryParents): Txn[] {
  return rows.map((row) => {
    const parent = row.category_id && parentOf.get(row.category_id);
    return parent ? { ...row, category_id: parent } : row;
  });
}

/** Whether a category is the target or a child of it. */
export function inCategory(category: string | null, target: string, parentOf: CategoryParents): boolean {
  return category !== null && (category === target || parentOf.get(category) === target);
}

export function childrenOf(categories: readonly Category[], id: string): Category[] {
  return categories.filter((category) => category.parent_id === id);
}

/** The categories that one being made or edited may be moved under. */
export function eligibleParents(
  categories: readonly Category[],
  child: { id: string | null } & Pick<Category, 'kind' | 'owner_id'>,
): Category[] {
  if (child.id && childrenOf(categories, child.id).length > 0) return [];
  return categories.filter(
    (category) =>
      category.id !== child.id &&
      category.kind === child.kind &&
      category.owner_id !== null &&
      category.owner_id === child.owner_id &&
      !category.parent_id &&
      !category.hidden,
  );
}

export type TreeItem = { cat: Category; depth: 0 | 1 };

/** Each parent followed by its children; a child whose parent is not in the list stands alone. */
export function orderTree(categories: readonly Category[]): TreeItem[] {
  const listed = new Set(categories.map((category) => category.id));
  return categories
    .filter(({ parent_id: parent }) => !parent || !listed.has(parent))
    .flatMap((cat): TreeItem[] => [
      { cat, depth: 0 },
      ...childrenOf(categories, cat.id).map((child) => ({ cat: child, depth: 1 as const })),
    ]);
}
