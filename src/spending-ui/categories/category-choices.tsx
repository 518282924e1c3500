import { type ReactNode, useState } from 'react';

import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { useCategoryLabel } from '@/spending/labels';
import { categoryLook } from '@/spending/looks';
import type { Category } from '@/spending/records';
import { Said } from '@/ui/said';
import { SearchField } from '@/ui/search-field';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { text } from '@/ui/theme';

import { HfGlyph } from '../looks/look-glyph';
import { type CategoryCounts, isCategoryFound } from './category-list';

/** More categories than fit on a phone get a search: who brings them from another app may have a hundred. */
const SHORT_LIST = 12;

/** The field belongs above the sheet's content. */
export function useCategorySearch(categories: readonly Category[]) {
  const t = useText();
  const labelOf = useCategoryLabel();
  const [query, setQuery] = useState('');
  return {
    searching: query.trim() !== '',
    found: categories.filter((category) => isCategoryFound(category, { query, labelOf })),
    field: categories.length > SHORT_LIST && (
      <SearchField value={query} onChange={setQuery} placeholder={t('flow.add.categorySearch')} />
    ),
  };
}

type CategoryChoicesProps = Pick<ReturnType<typeof useCategorySearch>, 'searching' | 'found'> & {
  counts?: CategoryCounts | null;
  onChoose: (category: Category) => void;
  /** Another choice, above the categories. */
  children?: ReactNode;
};

export function CategoryChoices({ searching, found, counts, onChoose, children }: CategoryChoicesProps) {
  const t = useText();
  const labelOf = useCategoryLabel();
  const { num } = useNumberFormat();
  if (searching && found.length === 0) return <Said style={text.muted}>{t('flow.cats.noMatch')}</Said>;
  return (
    <SettingsSection>
      {!searching && children}
      {found.map((category) => (
        <SettingsRow
          key={category.id}
          left={<HfGlyph look={categoryLook(category)} size={36} />}
          title={labelOf(category)}
          sub={counts ? t('flow.cats.txnCount', { count: num(counts.get(category.id) ?? 0, 0) }) : undefined}
          onPress={() => onChoose(category)}
        />
      ))}
    </SettingsSection>
  );
}
