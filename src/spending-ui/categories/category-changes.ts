import { useNumberFormat } from '@/core/number-format';
import type { Outcome } from '@/core/outcome';
import { useText } from '@/i18n/text';
import {
  deleteCategory,
  fetchCategoryCounts,
  mergeCategory,
  saveCategory,
} from '@/spending/category-requests';
import { childrenOf } from '@/spending/category-tree';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import { fetchBudgets } from '@/spending/planning-requests';
import type { Category } from '@/spending/records';
import { useSystemIds } from '@/spending/system-categories';
import { useAfterSheet } from '@/ui/after-sheet';
import { useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { useToast } from '@/ui/toast';

import type { CategoryCounts } from './category-list';
import { losesBudget } from './merged-budgets';

/** What the list of categories knows, and what it is told. */
export type CategoryListState = {
  counts: CategoryCounts | null;
  /** Reads the counts anew. */
  onChanged: () => Promise<void>;
  /** Tells which category a write is changing: a merge of thousands of entries takes a while. */
  onWorking: (id: string | null) => void;
};

/**
 * Hides, moves, merges and deletes the person's own categories; what cannot be taken back is asked first. `pickHeir` has the
 * person choose who takes over the entries of one to be deleted.
 */
export function useCategoryChanges(
  { counts, onChanged, onWorking }: CategoryListState,
  pickHeir: (category: Category) => void,
) {
  const t = useText();
  const confirm = useConfirm();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const afterSheet = useAfterSheet();
  const labelOf = useCategoryLabel();
  const { num } = useNumberFormat();
  const { myCategories, reload } = useHf();
  const uncounted = Object.values(useSystemIds());

  /** Gives the refusal, if any, which the caller tells. */
  async function change(category: Category, send: () => Promise<Outcome<unknown>>, done: string) {
    onWorking(category.id);
    const { error } = await send();
    if (!error) {
      showToast(done);
      await Promise.all([reload(), onChanged()]);
    }
    onWorking(null);
    return error;
  }

  async function changeOrTell(...all: Parameters<typeof change>) {
    const error = await change(...all);
    if (error) failedWrite(error);
  }

  /** How many entries a category has, for a question that names them; null when that cannot be read. */
  async function countOf({ id }: Category, held = counts): Promise<number | null> {
    if (held) return held.get(id) ?? 0;
    const fresh = await fetchCategoryCounts();
    if (!fresh.error) return fresh.data.get(id) ?? 0;
    failedWrite(fresh.error);
    return null;
  }

  /** For a question that says so; null when the budgets cannot be read. */
  async function losesItsBudget(from: Category, into: Category): Promise<boolean | null> {
    const { data: budgets, error } = await fetchBudgets();
    if (error) failedWrite(error);
    return budgets && losesBudget(budgets, from, into);
  }

  const ask = (title: string, message: string, confirmLabel: string) =>
    confirm({
      image: SYSTEM.warning,
      title,
      message,
      confirmLabel,
      danger: true,
    });

  /** What a question says, and what becomes of the subcategories. */
  function withChildren({ id }: Category, message: string) {
    const { length: count } = childrenOf(myCategories, id);
    return count > 0 ? `${message} ${t('flow.cats.deleteKids', { count })}` : message;
  }

  function toggleHidden(category: Category) {
    const { id, kind, hidden } = category;
    return changeOrTell(
      category,
      () => saveCategory({ id, kind, name: '', hidden: !hidden }),
      t(hidden ? 'flow.cats.unhidden' : 'flow.cats.hidden', { name: labelOf(category) }),
    );
  }

  function setParent(category: Category, parent: Category | null) {
    const { id, kind } = category;
    const name = labelOf(category);
    return changeOrTell(
      category,
      () => saveCategory({ id, kind, name: '', parentId: parent?.id ?? null }),
      parent
        ? t('flow.cats.movedUnder', { name, parent: labelOf(parent) })
        : t('flow.cats.movedTop', { name }),
    );
  }

  async function merge(from: Category, into: Category) {
    const count = await countOf(from);
    const loses = count !== null && (await losesItsBudget(from, into));
    if (count === null || loses === null) return;
    const names = { from: labelOf(from), into: labelOf(into) };
    const message = [t('flow.cats.mergeMsg', { count: num(count, 0), ...names })];
    // Money invested, lent or repaid is no spending.
    if (count > 0 && uncounted.some((ids) => ids.has(into.id))) message.push(t('flow.cats.mergeUncounted'));
    if (loses) message.push(t('flow.cats.mergeBudget', names));
    const agreed = await ask(
      t('flow.cats.mergeTitle'),
      withChildren(from, message.join(' ')),
      t('flow.cats.mergeBtn'),
    );
    if (agreed) await changeOrTell(from, () => mergeCategory(from.id, into.id), t('flow.cats.merged', names));
  }

  /** A category with entries is deleted by giving these to its parent, or to one that the person picks. */
  async function eraseUsed(category: Category, count: number) {
    const parent = myCategories.find(({ id }) => id === category.parent_id);
    if (!parent) return pickHeir(category);
    const loses = await losesItsBudget(category, parent);
    if (loses === null) return;
    const name = labelOf(category);
    const agreed = await ask(
      t('flow.cats.deleteTitle', { name }),
      t(loses ? 'flow.cats.deleteChildBudget' : 'flow.cats.deleteChildMsg', {
        count: num(count, 0),
        parent: labelOf(parent),
      }),
      t('flow.cats.deleteBtn'),
    );
    if (agreed)
      await changeOrTell(
        category,
        () => mergeCategory(category.id, parent.id),
        t('flow.cats.deleted', { name }),
      );
  }

  async function erase(category: Category) {
    const held = counts?.get(category.id) ?? 0;
    if (held > 0) return afterSheet(() => void eraseUsed(category, held));
    const name = labelOf(category);
    const agreed = await ask(
      t('flow.cats.deleteTitle', { name }),
      withChildren(category, t(counts ? 'flow.cats.deleteMsg' : 'flow.cats.deleteMsgUnknown')),
      t('flow.cats.deleteBtn'),
    );
    if (!agreed) return;
    const error = await change(category, () => deleteCategory(category.id), t('flow.cats.deleted', { name }));
    if (!error) return;
    if (error.hint !== 'category_has_txns') return failedWrite(error);
    // It has been used since the counts were read.
    void onChanged();
    const count = await countOf(category, null);
    if (count !== null) await eraseUsed(category, count);
  }

  return { toggleHidden, setParent, merge, erase };
}
