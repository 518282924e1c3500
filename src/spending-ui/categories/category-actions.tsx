import { useState } from 'react';

import type { Category } from '@/spending/records';
import { useAfterSheet } from '@/ui/after-sheet';

import { CategoryActionSheet } from './category-action-sheet';
import { type CategoryListState, useCategoryChanges } from './category-changes';
import { CategoryEditSheet } from './category-edit-sheet';
import { CategoryMergeSheet } from './category-merge-sheet';
import { CategoryMoveSheet } from './category-move-sheet';

/** What follows the action sheet; only one of them is open at a time. */
type Next = { sheet: 'edit' | 'child' | 'move' | 'merge' | 'mergeToDelete'; category: Category };

type CategoryActionsProps = CategoryListState & {
  /** The category whose actions show. */
  pressed: Category | null;
  onClose: () => void;
};

/** Everything that can be done with one of the person's own categories. */
export function CategoryActions({ pressed, onClose, ...list }: CategoryActionsProps) {
  const afterSheet = useAfterSheet();
  const [next, setNext] = useState<Next | null>(null);
  const close = () => setNext(null);
  const { toggleHidden, setParent, merge, erase } = useCategoryChanges(list, (category) =>
    setNext({ sheet: 'mergeToDelete', category }),
  );

  function follow(sheet: Next['sheet'], category: Category) {
    onClose();
    afterSheet(() => setNext({ sheet, category }));
  }

  function move(category: Category, parent: Category | null) {
    close();
    void setParent(category, parent);
  }

  const isOpen = (sheet: Next['sheet']) => next?.sheet === sheet;
  return (
    <>
      <CategoryActionSheet
        category={pressed}
        counts={list.counts}
        onClose={onClose}
        onNext={follow}
        onToggleHidden={(category) => {
          onClose();
          void toggleHidden(category);
        }}
        onErase={(category) => {
          onClose();
          void erase(category);
        }}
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
              onMove={(parent) => move(next.category, parent)}
            />
          )}
          {(isOpen('merge') || isOpen('mergeToDelete')) && (
            <CategoryMergeSheet
              source={next.category}
              toDelete={isOpen('mergeToDelete')}
              counts={list.counts}
              onClose={close}
              onMerge={(into) => {
                close();
                void merge(next.category, into);
              }}
              onNest={(parent) => move(next.category, parent)}
            />
          )}
        </>
      )}
    </>
  );
}
