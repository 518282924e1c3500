import { Text } from 'react-native';

import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import type { Category } from '@/spending/records';
import { Sheet } from '@/ui/sheet';
import { text } from '@/ui/theme';

import { ActionRow } from './action-row';
import { CategoryChoices, useCategorySearch } from './category-choices';
import { otherParents } from './other-parents';

type CategoryMoveSheetProps = {
  category: Category;
  onClose: () => void;
  /** Null: to the top. */
  onMove: (parent: Category | null) => void;
};

export function CategoryMoveSheet({ category, onClose, onMove }: CategoryMoveSheetProps) {
  const t = useText();
  const labelOf = useCategoryLabel();
  const { myCategories } = useHf();
  const { field, ...choices } = useCategorySearch(otherParents(myCategories, category));
  return (
    <Sheet
      visible
      onClose={onClose}
      title={t('flow.cats.moveTitle', { name: labelOf(category) })}
      maxHeightRatio={0.85}
      above={field}
    >
      <Text style={text.muted}>{t('flow.cats.movePick')}</Text>
      <CategoryChoices {...choices} onChoose={onMove}>
        {category.parent_id && (
          <ActionRow
            icon="ArrowUp"
            title={t('flow.cats.moveTop')}
            sub={t('flow.cats.moveTopSub')}
            onPress={() => onMove(null)}
          />
        )}
      </CategoryChoices>
    </Sheet>
  );
}
