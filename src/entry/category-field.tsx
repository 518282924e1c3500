import { type ComponentProps, useState } from 'react';

import { useText } from '@/i18n/text';
import { isCardSystemKey } from '@/spending/cards';
import { useCategoryItems } from '@/spending/labels';
import type { CategoryKind } from '@/spending/records';
import { forWallet } from '@/spending/wallets';
import { CategoryEditSheet } from '@/spending-ui/categories/category-edit-sheet';
import { SearchPicker } from '@/spending-ui/search-picker';
import { useAfterSheet } from '@/ui/after-sheet';

import { searchCategories } from './category-search';
import { withCategory } from './entry-form';
import type { Entry } from './use-entry';

type CategoryFieldProps = Entry & Pick<ComponentProps<typeof SearchPicker>, 'opener'>;

/** The category of an entry, which may be made on the way. */
export function CategoryField({ form, facts, stored, books, change, opener }: CategoryFieldProps) {
  const t = useText();
  const categoryItems = useCategoryItems();
  const afterSheet = useAfterSheet();
  const [adding, setAdding] = useState<CategoryKind | null>(null);
  // Income in place of spending would change the figures.
  const isOpen = (kind: CategoryKind) => !facts.readOnly || kind === form.kind;

  function offered() {
    const usable = forWallet(books.myCategories, form.walletId, books.categoryScopes);
    // The one that the entry came with may belong to somebody else or to other wallets, or be hidden.
    const ownId = stored ? stored.txn.category_id : form.categoryId;
    const own = books.categories.find(({ id }) => id === ownId);
    const all = own && !usable.includes(own) ? [...usable, own] : usable;
    return categoryItems(
      all.filter(({ system_key: key, kind }) => !isCardSystemKey(key) && isOpen(kind)),
      ownId,
    );
  }

  const items = offered();
  return (
    <>
      <SearchPicker
        label={opener ? undefined : t('flow.add.category')}
        opener={opener}
        title={t('flow.add.category')}
        placeholder={t('flow.add.needCategory')}
        searchPlaceholder={t('flow.add.categorySearch')}
        items={items}
        search={(query) => searchCategories(items, books.categories, query)}
        selectedId={form.categoryId}
        onSelect={(id) => change(withCategory(id, books))}
        groups={(['expense', 'income'] as const)
          .filter(isOpen)
          .map((kind) => ({ key: kind, label: t(`flow.cats.${kind}`) }))}
        initialGroup={form.kind === 'income' ? 'income' : 'expense'}
        addLabel={t('flow.cats.add')}
        onAdd={(group) => afterSheet(() => setAdding(group === 'income' ? 'income' : 'expense'))}
        disabled={!facts.sortable}
      />
      <CategoryEditSheet
        inEntry
        visible={adding !== null}
        kind={adding ?? 'expense'}
        onClose={() => setAdding(null)}
        onSaved={(categoryId, kind) => change({ categoryId, kind })}
      />
    </>
  );
}
