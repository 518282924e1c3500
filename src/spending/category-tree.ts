import { spokenName } from '@/core/search';

import { nameKey } from './name-key';
import type { Category, Txn } from './records';

// The tree has one level: a category with children has no parent itself.

/** As what categories count in sums, charts, filters and budgets; the entries keep their own. */
export type CategoryParents = {
  /** Parent by category id; null for a top-level category. */
  parents: ReadonlyMap<string, string | null>;
  /** The person's own categories that those of other members count as, by the others' ids. */
  counted: ReadonlyMap<string, string>;
};

/** What makes two people's categories the same: the key of a starter category, else the name, else that without a picture. */
function likenessesOf({ kind, default_key: key, name }: Category): string[] {
  const names = name ? [`${kind} name ${nameKey(name)}`, `${kind} called ${nameKey(spokenName(name))}`] : [];
  return [...(key ? [`${kind} key ${key}`] : []), ...names];
}

/** Nobody records in another person's category, so on a shared wallet "Food" would stand twice. */
function countedCategories(categories: readonly Category[], me: string): Map<string, string> {
  const own = new Map<string, string>();
  // Backwards: of several alike the first stands for them all.
  for (const category of categories.filter(({ owner_id: owner }) => owner === me).reverse())
    for (const likeness of likenessesOf(category)) own.set(likeness, category.id);
  return new Map(
    categories.flatMap((category) => {
      if (!category.owner_id || category.owner_id === me) return [];
      const alike = likenessesOf(category).flatMap((likeness) => own.get(likeness) ?? []);
      return alike.slice(0, 1).map((id) => [category.id, id] as const);
    }),
  );
}

export function parentMap(categories: readonly Category[], me: string): CategoryParents {
  const counted = countedCategories(categories, me);
  const parents = new Map(
    categories.map(({ id, parent_id: parent }) => [id, parent && (counted.get(parent) ?? parent)]),
  );
  return { parents, counted };
}

export function countedAs(category: string, { counted }: CategoryParents): string {
  return counted.get(category) ?? category;
}

export function topOf(category: string, parentOf: CategoryParents): string {
  const own = countedAs(category, parentOf);
  return parentOf.parents.get(own) ?? own;
}

function withCategories(rows: readonly Txn[], countAs: (category: string) => string): Txn[] {
  return rows.map((row) => {
    const category = row.category_id && countAs(row.category_id);
    return category === row.category_id ? row : { ...row, category_id: category };
  });
}

/** The entries in the categories that they count in. */
export function countCategories(rows: readonly Txn[], parentOf: CategoryParents): Txn[] {
  return withCategories(rows, (category) => countedAs(category, parentOf));
}

/** The same with child categories replaced by their parents, as breakdowns count them. */
export function rollUpCategories(rows: readonly Txn[], parentOf: CategoryParents): Txn[] {
  return withCategories(rows, (category) => topOf(category, parentOf));
}

/** Whether a category counts as the target or as a child of it. */
export function inCategory(category: string | null, target: string, parentOf: CategoryParents): boolean {
  if (category === null) return false;
  const [own, wanted] = [countedAs(category, parentOf), countedAs(target, parentOf)];
  return own === wanted || parentOf.parents.get(own) === wanted;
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
