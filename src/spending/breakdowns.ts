import { type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { ratioOf, sumOf } from '@/core/money-sums';
import { compareCode } from '@/core/sorting';

import { noteKey } from './notes';
import type { CategoryKind, Txn } from './records';

type Ids = ReadonlySet<string>;

export function entriesOf(rows: readonly Txn[], wallets: Ids, span: DateSpan, kind: CategoryKind): Txn[] {
  return rows.filter(
    (row) => row.kind === kind && isWithin(span, row.occurred_on) && wallets.has(row.wallet_id),
  );
}

export type CategoryShare = {
  /** Null for entries without a category. */
  categoryId: string | null;
  amount: number;
  count: number;
  /** Of the whole, from 0 to 1. */
  share: number;
};

/** Where the money went or came from, the largest amount first. */
export function categoryBreakdown(
  rows: readonly Txn[],
  wallets: Ids,
  span: DateSpan,
  kind: CategoryKind,
): CategoryShare[] {
  const groups = new Map<string | null, { amount: number; count: number }>();
  for (const { category_id: category, amount } of entriesOf(rows, wallets, span, kind)) {
    const group = groups.get(category);
    if (group) {
      group.amount += amount;
      group.count += 1;
    } else groups.set(category, { amount, count: 1 });
  }
  const lines = [...groups].map(([categoryId, { amount, count }]) => ({
    categoryId,
    amount: exact(amount),
    count,
  }));
  const total = sumOf(lines, (line) => line.amount);
  return lines
    .map((line) => ({ ...line, share: ratioOf(line.amount, total) }))
    .sort((a, b) => b.amount - a.amount);
}

/** Of equal amounts the later one comes first. */
export function largestExpenses(rows: readonly Txn[], wallets: Ids, span: DateSpan, most = 5): Txn[] {
  return entriesOf(rows, wallets, span, 'expense')
    .sort((a, b) => b.amount - a.amount || compareCode(b.occurred_on, a.occurred_on))
    .slice(0, most);
}

export type FrequentNote = {
  /** What the notes have in common. */
  key: string;
  /** As written in the first entry, which is the newest in a list of entries. */
  note: string;
  categoryId: string | null;
  count: number;
  amount: number;
};

/** Expenses whose notes come back, the most frequent first. */
export function frequentExpenses(
  rows: readonly Txn[],
  wallets: Ids,
  span: DateSpan,
  most = 3,
): FrequentNote[] {
  const groups = new Map<string, FrequentNote>();
  for (const { note, amount, category_id: categoryId } of entriesOf(rows, wallets, span, 'expense')) {
    const key = noteKey(note);
    const group = groups.get(key);
    if (group) {
      group.count += 1;
      group.amount += amount;
    } else if (key) groups.set(key, { key, note: note?.trim() ?? '', categoryId, count: 1, amount });
  }
  return [...groups.values()]
    .filter((group) => group.count >= 2)
    .map((group) => ({ ...group, amount: exact(group.amount) }))
    .sort((a, b) => b.count - a.count || b.amount - a.amount)
    .slice(0, most);
}
