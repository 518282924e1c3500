import { type Translate, useText } from '@/i18n/text';

import { billKey, isPaying } from './bill-words';
import { countCategories } from './category-tree';
import { type HfTxns, useHf, useHfTxns } from './hf-provider';
import { categoryLabelOf, useCategoryParents } from './labels';
import type { Category, Txn } from './records';

/** An entry that may have paid a subscription. */
export type Payment = Txn & {
  /** The name of the category that tells what was paid. */
  bill?: string;
  /** Nothing tells what was paid, and it may have been a bill. */
  untold?: boolean;
};

/** Under these people keep what they pay again and again, beside other things. */
const BILLED = ['bills', 'housing', 'education', 'entertainment', 'health', 'debt_repay'];

/**
 * The entries that may have paid a bill. Where the note says no more than the category, the name of that also tells what
 * was paid: "điện" under "Tiền điện".
 */
export function paymentsAmong(
  rows: readonly Txn[],
  categories: readonly Category[],
  t: Translate,
): Payment[] {
  const byId = new Map(categories.map((category) => [category.id, category]));
  function isIn(id: string | null, families: readonly string[]): boolean {
    const category = byId.get(id ?? '');
    const top = byId.get(category?.parent_id ?? '') ?? category;
    return families.includes(top?.default_key ?? top?.system_key ?? '');
  }
  const keyOf = (category: Category, note = '') => billKey(`${categoryLabelOf(t, category)} ${note}`);
  // Under these every kind of bill has a category of its own.
  const bills = categories
    .filter(({ id, parent_id: parent }) => parent && isIn(id, ['bills', 'housing']))
    .map((category) => ({ category, key: keyOf(category) }));

  function billOf({ note, category_id: id }: Txn): Category | undefined {
    const said = billKey(note ?? '').replace(/^(?:da )?(?:tra|dong|nop|thanh toan|pay|paid) /, '');
    if (!said) return byId.get(id ?? '');
    const tells = ({ category, key }: (typeof bills)[number]) =>
      key.endsWith(said) || isPaying(said, key) || (category.id === id && keyOf(category, said) === key);
    return bills.find((bill) => [bill.category.id, bill.category.parent_id].includes(id) && tells(bill))
      ?.category;
  }

  /** There "nước" is a drink, "điện thoại" a phone, "gas" petrol and "tiền phòng" a hotel. */
  function isBought({ note, category_id: id, pays }: Txn): boolean {
    const said = billKey(note ?? '');
    if (pays || !said) return false;
    if (isIn(id, ['transport', 'travel'])) return ['gas', 'rent'].includes(said);
    return isIn(id, ['food', 'shopping']) && bills.some(({ key }) => key.endsWith(said));
  }

  /** "Bills" or "Health", and no more. */
  const isUntold = ({ note, category_id: id }: Txn) =>
    !billKey(note ?? '') && !byId.get(id ?? '')?.parent_id && isIn(id, BILLED);

  return rows.flatMap((row) => {
    if (isBought(row)) return [];
    const bill = billOf(row);
    return bill ? { ...row, bill: categoryLabelOf(t, bill), untold: isUntold(row) } : row;
  });
}

/** The entries that may have paid a subscription. */
export function usePayments(from: string, to: string): HfTxns & { rows: readonly Payment[] } {
  const t = useText();
  const { categories } = useHf();
  const txns = useHfTxns(from, to);
  const rows = countCategories(txns.rows, useCategoryParents());
  return { ...txns, rows: paymentsAmong(rows, categories, t) };
}
