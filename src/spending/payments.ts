import { type Translate, useText } from '@/i18n/text';

import { type HfTxns, useHf, useHfTxns } from './hf-provider';
import { categoryLabelOf } from './labels';
import { billKey } from './payment-due';
import type { Category, Txn } from './records';

/**
 * Where the note says no more than the category, the name of that also tells what was paid: "điện" under "Tiền điện". Such an
 * entry is listed under both names.
 */
export function namedBills(rows: readonly Txn[], categories: readonly Category[], t: Translate): Txn[] {
  // Under these every kind of bill has a category of its own.
  const parents = categories.filter(({ default_key: key }) => key === 'bills' || key === 'housing');
  const bills = categories.filter(({ parent_id: parent }) => parents.some(({ id }) => id === parent));
  const names = new Map(bills.map((category) => [category.id, categoryLabelOf(t, category)]));
  return rows.flatMap((row) => {
    const name = row.category_id && names.get(row.category_id);
    return name && billKey(name).endsWith(billKey(row.note)) ? [row, { ...row, note: name }] : row;
  });
}

/** The entries that may have paid a subscription. */
export function usePayments(from: string, to: string): HfTxns {
  const t = useText();
  const { categories } = useHf();
  const txns = useHfTxns(from, to);
  return { ...txns, rows: namedBills(txns.rows, categories, t) };
}
