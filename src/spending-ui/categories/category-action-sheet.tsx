import { StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import { categoryLook } from '@/spending/looks';
import type { Category } from '@/spending/records';
import { SettingsSection } from '@/ui/settings';
import { Sheet } from '@/ui/sheet';
import { spacing, text } from '@/ui/theme';

import { HfGlyph } from '../looks/look-glyph';
import { ActionRow } from './action-row';
import type { CategoryCounts } from './category-list';
import { otherParents } from './other-parents';

type CategoryActionSheetProps = {
  category: Category | null;
  counts: CategoryCounts | null;
  onClose: () => void;
  onNext: (sheet: 'edit' | 'child' | 'move' | 'merge', category: Category) => void;
  onToggleHidden: (category: Category) => void;
  onErase: (category: Category) => void;
};

export function CategoryActionSheet({ category, onClose, ...actions }: CategoryActionSheetProps) {
  const labelOf = useCategoryLabel();
  return (
    <Sheet visible={category !== null} onClose={onClose} title={category ? labelOf(category) : undefined}>
      {category && <Actions category={category} {...actions} />}
    </Sheet>
  );
}

type ActionsProps = Omit<CategoryActionSheetProps, 'category' | 'onClose'> & { category: Category };

function Actions({ category, counts, onNext, onToggleHidden, onErase }: ActionsProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const { myCategories } = useHf();
  const { hidden, parent_id: parent } = category;
  const count = counts?.get(category.id) ?? 0;
  const eraseSub =
    counts === null
      ? t('flow.cats.actDeleteSubUnknown')
      : count > 0
        ? t('flow.cats.actDeleteMergeSub', { count: num(count, 0) })
        : t('flow.cats.actDeleteSub');
  return (
    <>
      <View style={styles.head}>
        <HfGlyph look={categoryLook(category)} size={56} />
        {counts && <Text style={text.muted}>{t('flow.cats.txnCount', { count: num(count, 0) })}</Text>}
      </View>
      <SettingsSection>
        <ActionRow
          icon="PencilSimple"
          title={t('flow.cats.actEdit')}
          sub={t('flow.cats.actEditSub')}
          onPress={() => onNext('edit', category)}
        />
        {!parent && !hidden && (
          <ActionRow
            icon="TreeStructure"
            title={t('flow.cats.actAddChild')}
            sub={t('flow.cats.actAddChildSub')}
            onPress={() => onNext('child', category)}
          />
        )}
        {(parent !== null || otherParents(myCategories, category).length > 0) && (
          <ActionRow
            icon="ArrowsOutCardinal"
            title={t('flow.cats.actMove')}
            sub={t(parent ? 'flow.cats.actMoveSubChild' : 'flow.cats.actMoveSubRoot')}
            onPress={() => onNext('move', category)}
          />
        )}
        <ActionRow
          icon="ArrowsMerge"
          title={t('flow.cats.actMerge')}
          sub={t('flow.cats.actMergeSub')}
          onPress={() => onNext('merge', category)}
        />
        <ActionRow
          icon={hidden ? 'ArrowCounterClockwise' : 'Archive'}
          title={t(hidden ? 'flow.cats.actUnhide' : 'flow.cats.actHide')}
          sub={t(hidden ? 'flow.cats.actUnhideSub' : 'flow.cats.actHideSub')}
          onPress={() => onToggleHidden(category)}
        />
        <ActionRow
          icon="Trash"
          danger
          title={t('flow.cats.actDelete')}
          sub={eraseSub}
          onPress={() => onErase(category)}
        />
      </SettingsSection>
    </>
  );
}

const styles = StyleSheet.create({ head: { alignItems: 'center', gap: spacing.sm } });
