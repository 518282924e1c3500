import { useState } from 'react';
import { Text } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import type { Category } from '@/spending/records';
import { SettingsSection } from '@/ui/settings';
import { Sheet } from '@/ui/sheet';
import { text } from '@/ui/theme';

import { ActionRow } from './action-row';
import { CategoryChoices, useCategorySearch } from './category-choices';
import type { CategoryCounts } from './category-list';
import { mergeTargets } from './merge-targets';
import { otherParents } from './other-parents';

type CategoryMergeSheetProps = {
  source: Category;
  /** Opened to delete a category that has entries. */
  toDelete: boolean;
  counts: CategoryCounts | null;
  onClose: () => void;
  onMerge: (into: Category) => void;
  /** Makes the source a subcategory instead. */
  onNest: (parent: Category) => void;
};

/** Picks the category that takes over the entries of another. */
export function CategoryMergeSheet(props: CategoryMergeSheetProps) {
  const { source, toDelete, counts, onClose, onMerge, onNest } = props;
  const t = useText();
  const labelOf = useCategoryLabel();
  const { num } = useNumberFormat();
  const { myCategories } = useHf();
  const [target, setTarget] = useState<Category | null>(null);
  const name = labelOf(source);
  const { field, ...choices } = useCategorySearch(mergeTargets(myCategories, source));
  const couldNest = toDelete ? [] : otherParents(myCategories, source).map(({ id }) => id);
  const names = { from: name, into: target ? labelOf(target) : '' };

  return (
    <Sheet
      visible
      onClose={onClose}
      title={t(toDelete ? 'flow.cats.deleteMergeTitle' : 'flow.cats.mergeInto', { name })}
      maxHeightRatio={0.85}
      above={!target && field}
      sub={target ? { title: t('flow.cats.mergeModeTitle'), onClose: () => setTarget(null) } : undefined}
    >
      {target ? (
        <>
          <Text style={text.muted}>{t('flow.cats.mergeModePick', names)}</Text>
          <SettingsSection>
            <ActionRow
              icon="ArrowsMerge"
              title={t('flow.cats.mergeModeFull', names)}
              sub={t('flow.cats.mergeModeFullSub', names)}
              onPress={() => onMerge(target)}
            />
            <ActionRow
              icon="TreeStructure"
              title={t('flow.cats.mergeModeNest', names)}
              sub={t('flow.cats.mergeModeNestSub', names)}
              onPress={() => onNest(target)}
            />
          </SettingsSection>
        </>
      ) : (
        <>
          <Text style={text.muted}>
            {toDelete && counts
              ? t('flow.cats.deleteMergePick', { count: num(counts.get(source.id) ?? 0, 0), name })
              : t('flow.cats.mergePick')}
          </Text>
          <CategoryChoices
            {...choices}
            counts={counts}
            onChoose={(into) => (couldNest.includes(into.id) ? setTarget(into) : onMerge(into))}
          />
        </>
      )}
    </Sheet>
  );
}
