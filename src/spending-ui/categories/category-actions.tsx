import { useState } from 'react';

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
import { useAfterSheet } from '@/ui/after-sheet';
import { useConfirm } from '@/ui/confirm';
import { useFailedWrite } from '@/ui/failed-write';
import { SYSTEM } from '@/ui/illustrations';
import { useToast } from '@/ui/toast';

import { CategoryActionSheet } from './category-action-sheet';
import { CategoryEditSheet } from './category-edit-sheet';
import type { CategoryCounts } from './category-list';
import { CategoryMergeSheet } from './category-merge-sheet';
import { CategoryMoveSheet } from './category-move-sheet';
import { losesBudget } from './merged-budgets';

/** What follows the action sheet; only one of them is open at a time. */
type Next = { sheet: 'edit' | 'child' | 'move' | 'merge' | 'mergeToDelete'; category: Category };

type CategoryActionsProps = {
  /** The category whose actions show. */
  pressed: Category | null;
  onClose: () => void;
  counts: CategoryCounts | null;
  /** Reads the counts anew. */
  onChanged: () => Promise<void>;
  /** Tells which category a write is changing: a merge of thousands of entries takes a while. */
  onWorking: (id: string | null) => void;
};

/** Everything that can be done with one of the person's own categories. */
export function CategoryActions({ pressed, onClose, counts, onChanged, onWorking }: CategoryActionsProps) {
  const t = useText();
  const confirm = useConfirm();
  const showToast = useToast();
  const failedWrite = useFailedWrite();
  const afterSheet = useAfterSheet();
  const labelOf = useCategoryLabel();
  const { num } = useNumberFormat();
  const { myCategories, reload } = useHf();
  const [next, setNext] = useState<Next | null>(null);

  function follow(sheet: Next['sheet'], category: Category) {
    onClose();
    afterSheet(() => setNext({ sheet, category }));
  }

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
    onClose();
    const { id, kind, hidden } = category;
    return changeOrTell(
      category,
      () => saveCategory({ id, kind, name: '', hidden: !hidden }),
      t(hidden ? 'flow.cats.unhidden' : 'flow.cats.hidden', { name: labelOf(category) }),
    );
  }

  function setParent(category: Category, parent: Category | null) {
    setNext(null);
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
    setNext(null);
    const count = await countOf(from);
    const loses = count !== null && (await losesItsBudget(from, into));
    if (count === null || loses === null) return;
    const names = { from: labelOf(from), into: labelOf(into) };
    const message = t('flow.cats.mergeMsg', { count: num(count, 0), ...names });
    const agreed = await ask(
      t('flow.cats.mergeTitle'),
      withChildren(from, loses ? `${message} ${t('flow.cats.mergeBudget', names)}` : message),
      t('flow.cats.mergeBtn'),
    );
    if (agreed) await changeOrTell(from, () => mergeCategory(from.id, into.id), t('flow.cats.merged', names));
  }

  /** A category with entries is deleted by giving these to its parent, or to one that the person picks. */
  async function eraseUsed(category: Category, count: number) {
    const parent = myCategories.find(({ id }) => id === category.parent_id);
    if (!parent) return setNext({ sheet: 'mergeToDelete', category });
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
    onClose();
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

  const isOpen = (sheet: Next['sheet']) => next?.sheet === sheet;
  const close = () => setNext(null);
  return (
    <>
      <CategoryActionSheet
        category={pressed}
        counts={counts}
        onClose={onClose}
        onNext={follow}
        onToggleHidden={(category) => void toggleHidden(category)}
        onErase={(category) => void erase(category)}
      />
      {next && (
        <>
          <CategoryEditSheet
            visible={isOpen('edit')}
            kind={next.category.kind}
            category={next.category}
            onClose={close}
          />
          <CategoryEditSheet
            visible={isOpen('child')}
            kind={next.category.kind}
            parent={next.category.id}
            onClose={close}
          />
          {isOpen('move') && (
            <CategoryMoveSheet
              category={next.category}
              onClose={close}
              onMove={(parent) => void setParent(next.category, parent)}
            />
          )}
          {(isOpen('merge') || isOpen('mergeToDelete')) && (
            <CategoryMergeSheet
              source={next.category}
              toDelete={isOpen('mergeToDelete')}
              counts={counts}
              onClose={close}
              onMerge={(into) => void merge(next.category, into)}
              onNest={(parent) => void setParent(next.category, parent)}
            />
          )}
        </>
      )}
    </>
  );
}
