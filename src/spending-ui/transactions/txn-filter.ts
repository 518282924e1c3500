import { areSomeDays, onWeekdays } from '@/core/calendar';
import { type CategoryParents, inCategory } from '@/spending/category-tree';
import type { Txn, TxnKind } from '@/spending/records';

import { hasTag } from '../tags/tag-names';

/** In place of a category's id: the entries without one. */
export const UNCATEGORISED = 'none';

/** Null lets everything through. */
export type TxnFilter = {
  kind: TxnKind | null;
  category: string | null;
  tag: string | null;
  /** None and all of them mean every day. */
  weekdays: ReadonlySet<number>;
};

export const NO_FILTER: TxnFilter = { kind: null, category: null, tag: null, weekdays: new Set() };

export function touches({ wallet_id: from, to_wallet_id: to }: Txn, wallets: ReadonlySet<string>): boolean {
  return wallets.has(from) || (to !== null && wallets.has(to));
}

export function activeFilters({ kind, category, tag, weekdays }: TxnFilter): number {
  return [kind, category, tag, areSomeDays(weekdays)].filter(Boolean).length;
}

/** The entries of these wallets that pass. */
export function filterTxns(
  rows: readonly Txn[],
  { kind, category, tag, weekdays }: TxnFilter,
  wallets: ReadonlySet<string>,
  parentOf: CategoryParents,
): readonly Txn[] {
  const inChosen = ({ kind: of, category_id: own }: Txn) => {
    if (category === null) return true;
    // Transfers have no category to lack.
    return category === UNCATEGORISED
      ? own === null && of !== 'transfer'
      : inCategory(own, category, parentOf);
  };
  return rows.filter(
    (row) =>
      touches(row, wallets) &&
      (kind === null || row.kind === kind) &&
      inChosen(row) &&
      (tag === null || hasTag(row.tags, tag)) &&
      onWeekdays(row.occurred_on, weekdays),
  );
}
