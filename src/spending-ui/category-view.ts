import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { categoryLabelOf } from '@/spending/labels';
import { PLAIN_LOOK } from '@/spending/look-tables';
import { categoryLook, type Look } from '@/spending/looks';

export type CategoryView = { name: string; look: Look };

/** How a category is shown by its id; null and unknown ones read "Uncategorised". */
export function useCategoryView(): (id: string | null) => CategoryView {
  const t = useText();
  const { categoryById } = useHf();
  return (id) => {
    const category = categoryById.get(id ?? '');
    return category
      ? { name: categoryLabelOf(t, category), look: categoryLook(category) }
      : { name: t('flow.overview.noCategory'), look: PLAIN_LOOK };
  };
}
