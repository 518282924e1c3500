import { foldForSearch } from '@/core/search';
import { type CategoryParents, topOf } from '@/spending/category-tree';
import type { Txn } from '@/spending/records';

/** What categories and wallets are called, by id. */
export type Names = { categories: ReadonlyMap<string, string>; wallets: ReadonlyMap<string, string> };

// Entries stay the same objects through every refresh, so each is folded once and typing stays quick.
const texts = new WeakMap<Txn, string>();

function textOf(txn: Txn): string {
  const known = texts.get(txn);
  if (known !== undefined) return known;
  const text = foldForSearch([txn.note, txn.location, ...txn.tags].filter(Boolean).join(' '));
  texts.set(txn, text);
  return text;
}

function folded(names: ReadonlyMap<string, string>): ReadonlyMap<string | null, string> {
  return new Map([...names].map(([id, name]) => [id, foldForSearch(name)]));
}

/** The entries in which every typed word stands somewhere: note, place, tags, category, the one above it, or wallets. */
export function searchTxns(
  rows: readonly Txn[],
  query: string,
  names: Names,
  parentOf: CategoryParents,
): readonly Txn[] {
  const words = foldForSearch(query).replaceAll('#', ' ').split(' ').filter(Boolean);
  if (words.length === 0) return rows;
  const [categories, wallets] = [folded(names.categories), folded(names.wallets)];
  return rows.filter((txn) => {
    const fields = [
      textOf(txn),
      categories.get(txn.category_id),
      categories.get(txn.category_id && topOf(txn.category_id, parentOf)),
      wallets.get(txn.wallet_id),
      wallets.get(txn.to_wallet_id),
    ];
    return words.every((word) => fields.some((field) => field?.includes(word)));
  });
}
