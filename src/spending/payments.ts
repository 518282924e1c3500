import { type Translate, useText } from '@/i18n/text';

import { type HfTxns, useHf, useHfTxns } from './hf-provider';
import { categoryLabelOf } from './labels';
import { type Payment, saysOnly } from './payment-due';
import type { Category, Txn } from './records';

/** Where the note says no more than the category, that tells what was paid. */
export function namedBills(rows: readonly Txn[], categories: readonly Category[], t: Translate): Payment[] {
  // Under these every kind of bill has a category of its own.
  const parents = categories.filter(({ default_key: key }) => key === 'bills' || key === 'housing');
  const bills = categories.filter(({ parent_id: parent }) => parents.some(({ id }) => id === parent));
  const names = new Map(bills.map((category) => [category.id, categoryLabelOf(t, category)]));
  return rows.map((row) => {
    const bill = row.category_id && names.get(row.category_id);
    return bill && saysOnly(row.note, bill) ? { ...row, bill } : row;
  });
}

/** The entries that may have paid a subscription. */
export function usePayments(from: string, to: string): HfTxns & { rows: readonly Payment[] } {
  const t = useText();
  const { categories } = useHf();
  const txns = useHfTxns(from, to);
  return { ...txns, rows: namedBills(txns.rows, categories, t) };
}
