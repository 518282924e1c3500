import { supabase } from '@/core/backend';
import { exact } from '@/core/exact';
import { textIn } from '@/core/field-of';
import { addTo } from '@/core/money-sums';
import { isMissingFn, withKnownColumns } from '@/core/older-databases';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { fetchAllRows, inParts } from '@/core/paging';
import { ask, expected, order, send, sendUnwatched } from '@/core/server-functions';

import type { Category, CategoryKind, CategoryScopes } from './records';
import { scopeMapOf } from './wallets';

const always = 'id, kind, name, default_key, system_key, icon, sort, hidden, owner_id';
const columnLists = [`${always}, color, parent_id`, `${always}, color`, always] as const;

type CategoryRow = Omit<Category, 'color' | 'parent_id'> & Partial<Pick<Category, 'color' | 'parent_id'>>;

/** Every category that the person sees, also those of others on entries of shared wallets. */
export async function fetchCategories(): Promise<Outcome<Category[]>> {
  const { answer } = await withKnownColumns(columnLists, (columns) =>
    supabase
      .from('hf_categories')
      .select(columns)
      .order('sort')
      .order('id')
      .overrideTypes<CategoryRow[], { merge: false }>(),
  );
  if (answer.error) return failed(answer.error);
  return succeeded(
    answer.data.map((row) => ({ ...row, color: row.color ?? null, parent_id: row.parent_id ?? null })),
  );
}

/** Makes the starter categories of a new person and gives how many it made. */
export async function ensureDefaultCategories(): Promise<Outcome<number>> {
  return sendUnwatched('hf_ensure_default_categories', {});
}

export async function fetchCategoryWallets(): Promise<Outcome<CategoryScopes>> {
  const { data, error } = await supabase
    .from('hf_category_wallets')
    .select('category_id, wallet_id')
    .order('category_id')
    .order('wallet_id');
  return error ? failed(error) : succeeded(scopeMapOf(data));
}

/** How many entries carry each category; a category without any is missing. */
export async function fetchCategoryCounts(): Promise<Outcome<ReadonlyMap<string, number>>> {
  const { data, error } = await ask('hf_category_counts', {});
  return error ? failed(error) : succeeded(new Map(data.map((row) => [row.category_id, Number(row.n)])));
}

type CategorizedRow = { id: string; category_id: string; amount: number };

/** What a person has recorded in each of these categories, over all time. */
export async function fetchCategoryTotals(
  ownerId: string,
  categoryIds: readonly string[],
): Promise<Outcome<ReadonlyMap<string, number>>> {
  const totals = new Map<string, number>();
  const answers = await Promise.all(
    inParts(categoryIds).map((part) =>
      fetchAllRows<CategorizedRow>((first, last) =>
        supabase
          .from('hf_transactions')
          .select('id, category_id, amount')
          .eq('owner_id', ownerId)
          .in('category_id', part)
          .order('id')
          .range(first, last)
          .overrideTypes<CategorizedRow[], { merge: false }>(),
      ),
    ),
  );
  for (const { rows, error } of answers) {
    if (error) return failed(error);
    for (const { category_id, amount } of rows) addTo(totals, category_id, Number(amount));
  }
  for (const [id, total] of totals) totals.set(id, exact(total));
  return succeeded(totals);
}

/** Only own categories are offered for a change: one that is nobody's by now has just been deleted. */
function orGone<T>(outcome: Outcome<T>): Outcome<T> {
  const { error } = outcome;
  return error?.hint === 'not_category_owner'
    ? failed({ code: 'PGRST116', message: 'The category is gone.' })
    : outcome;
}

/** Gives the category's id. */
export async function saveCategory(input: {
  /** Null for a new category. */
  id: string | null;
  kind: CategoryKind;
  /** An empty text keeps the stored name. */
  name: string;
  /** Of this and the colour null or absent keeps what is stored; an empty text clears it. */
  icon?: string | null;
  color?: string | null;
  /** Absent keeps what is stored. */
  hidden?: boolean;
  /** Null makes it a top-level category; absent leaves it where it is. */
  parentId?: string | null;
}): Promise<Outcome<string>> {
  const args = {
    p_id: input.id,
    p_kind: input.kind,
    p_name: input.name,
    p_icon: input.icon ?? null,
    p_hidden: input.hidden,
  };
  const moves = input.parentId !== undefined;
  const saved = await send('hf_save_category', {
    ...args,
    p_color: input.color,
    ...(moves && { p_parent_id: input.parentId, p_parent_set: true }),
  });
  const answer = isMissingFn(saved.error) && !moves ? await send('hf_save_category', args) : saved;
  return orGone(expected(answer, (category) => textIn(category, 'id')));
}

/** Gives how many entries moved. */
export async function mergeCategory(fromId: string, intoId: string): Promise<Outcome<number>> {
  return orGone(await send('hf_merge_category', { p_from: fromId, p_into: intoId }));
}

export async function deleteCategory(id: string): Promise<Outcome> {
  return orGone(await order('hf_delete_category', { p_id: id }));
}

/** Limits a category to these wallets; with none it can be used in all. */
export async function setCategoryWallets(id: string, walletIds: readonly string[]): Promise<Outcome> {
  return orGone(await order('hf_set_category_wallets', { p_category: id, p_wallets: [...walletIds] }));
}
