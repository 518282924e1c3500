import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { dotted } from '@/core/dotted';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { childrenOf, type TreeItem } from '@/spending/category-tree';
import { useHf } from '@/spending/hf-provider';
import { useCategoryLabel } from '@/spending/labels';
import { categoryLook } from '@/spending/looks';
import type { Category } from '@/spending/records';
import { scopeOf } from '@/spending/wallets';
import { Badge } from '@/ui/badge';
import { useGradualRows } from '@/ui/gradual-rows';
import { Icon } from '@/ui/icon';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { sectionRow, SettingsSection } from '@/ui/settings';
import { colors, spacing, text } from '@/ui/theme';

import { HfGlyph } from '../looks/look-glyph';
import type { CategoryCounts } from './category-list';

type CategoryCardProps = {
  title?: string;
  rows: readonly TreeItem[];
  counts: CategoryCounts | null;
  /** Found by a search, so that a child has to name its parent. */
  flat: boolean;
  /** The one that a merge or another write is changing. */
  working: string | null;
  onPress: (category: Category) => void;
};

export function CategoryCard({ title, rows, counts, flat, working, onPress }: CategoryCardProps) {
  const subOf = useSubline(counts, flat);
  return (
    <SettingsSection title={title}>
      {useGradualRows(rows).map(({ cat, depth }) => (
        <CategoryRow
          key={cat.id}
          category={cat}
          indented={depth === 1}
          sub={subOf(cat)}
          working={cat.id === working}
          onPress={() => onPress(cat)}
        />
      ))}
    </SettingsSection>
  );
}

function useSubline(counts: CategoryCounts | null, flat: boolean): (category: Category) => string {
  const t = useText();
  const labelOf = useCategoryLabel();
  const { num } = useNumberFormat();
  const { myCategories, categoryScopes, walletById } = useHf();

  function scopeText(category: Category) {
    const scope = category.parent_id ? null : scopeOf(category, categoryScopes);
    if (!scope) return null;
    if (scope.length > 1) return t('flow.cats.scopeOnlyN', { count: scope.length });
    return t('flow.cats.scopeOnly', { name: walletById.get(scope[0] ?? '')?.name ?? '…' });
  }

  return (category) => {
    const parent = flat && myCategories.find(({ id }) => id === category.parent_id);
    const children = childrenOf(myCategories, category.id).length;
    const parts = [
      parent && t('flow.cats.inParent', { name: labelOf(parent) }),
      scopeText(category),
      counts && t('flow.cats.txnCount', { count: num(counts.get(category.id) ?? 0, 0) }),
      children > 0 && t('flow.cats.childCount', { count: children }),
    ];
    return dotted(...parts);
  };
}

type CategoryRowProps = {
  category: Category;
  indented: boolean;
  sub: string;
  working: boolean;
  onPress: () => void;
};

function CategoryRow({ category, indented, sub, working, onPress }: CategoryRowProps) {
  const t = useText();
  const labelOf = useCategoryLabel();
  const pictureRow = usePictureRow();
  const locked = category.owner_id === null;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={locked || working}
      onPress={onPress}
      style={({ pressed }) => [
        sectionRow.row,
        styles.row,
        pictureRow,
        indented && styles.indented,
        pressed && sectionRow.pressed,
      ]}
    >
      <RowPicture>
        <HfGlyph look={categoryLook(category)} size={indented ? 32 : 40} />
      </RowPicture>
      <View style={styles.texts}>
        <Text numberOfLines={3} style={text.title}>
          {labelOf(category)}
        </Text>
        {sub !== '' && <Text style={text.fine}>{sub}</Text>}
      </View>
      {working ? (
        <ActivityIndicator color={colors.forest} accessibilityLabel={t('common.saving')} />
      ) : locked ? (
        <Icon name="LockKey" size={18} color={colors.tertiary} />
      ) : category.hidden ? (
        <Badge label={t('flow.cats.hiddenBadge')} />
      ) : (
        <Icon name="CaretRight" size={18} color={colors.slate} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 64 },
  indented: { paddingLeft: spacing.lg },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
