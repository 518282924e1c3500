import { matchesSearch } from '@/core/search';
import { orderTree, type TreeItem } from '@/spending/category-tree';
import type { Category, CategoryKind } from '@/spending/records';

export type CategoryCounts = ReadonlyMap<string, number>;

export type CategoryLists = {
  own: readonly TreeItem[];
  hidden: readonly TreeItem[];
  /** Those that everybody has, which nobody can change. */
  app: readonly TreeItem[];
};

type Wanted = {
  kind: CategoryKind;
  query: string;
  /** Null while it is not known how often each is used. */
  counts: CategoryCounts | null;
  labelOf: (category: Category) => string;
};

/** A category is found by the name that the person sees, and by the one that the app gave it. */
export const isCategoryFound = (category: Category, { query, labelOf }: Pick<Wanted, 'query' | 'labelOf'>) =>
  matchesSearch([labelOf(category), category.default_key, category.system_key], query);

/** The categories of one kind, those used most first; while something is searched for without their tree. */
export function categoryLists(
  categories: readonly Category[],
  { kind, query, counts, labelOf }: Wanted,
): CategoryLists {
  const used = ({ id }: Category) => counts?.get(id) ?? 0;
  const found = categories
    .filter((category) => category.kind === kind && isCategoryFound(category, { query, labelOf }))
    .sort((a, b) => used(b) - used(a) || a.sort - b.sort);
  const laidOut = (rows: readonly Category[]) =>
    query.trim() === '' ? orderTree(rows) : rows.map((cat) => ({ cat, depth: 0 as const }));
  return {
    own: laidOut(found.filter(({ owner_id: owner, hidden }) => owner !== null && !hidden)),
    hidden: laidOut(found.filter(({ owner_id: owner, hidden }) => owner !== null && hidden)),
    app: laidOut(found.filter(({ owner_id: owner }) => owner === null)),
  };
}
