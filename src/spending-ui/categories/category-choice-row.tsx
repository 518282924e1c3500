import { useCategoryLabel } from '@/spending/labels';
import { categoryLook } from '@/spending/looks';
import type { Category } from '@/spending/records';
import { SettingsRow } from '@/ui/settings';

import { HfGlyph } from '../looks/look-glyph';

type CategoryChoiceRowProps = { category: Category; sub?: string; onPress: () => void };

export function CategoryChoiceRow({ category, ...row }: CategoryChoiceRowProps) {
  const labelOf = useCategoryLabel();
  return (
    <SettingsRow
      left={<HfGlyph look={categoryLook(category)} size={36} />}
      title={labelOf(category)}
      {...row}
    />
  );
}
