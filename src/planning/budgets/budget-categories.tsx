import { Pressable, StyleSheet, Text, View } from 'react-native';

import { matchesSearch } from '@/core/search';
import { useText } from '@/i18n/text';
import { hasTotalIn, takenCategories } from '@/spending/budgets';
import { useHf } from '@/spending/hf-provider';
import { useBudgetLabel, useCategoryItems } from '@/spending/labels';
import type { Look } from '@/spending/looks';
import type { Budget } from '@/spending/records';
import { inWallet } from '@/spending/wallets';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { Checkbox } from '@/ui/choice';
import { fieldStyles, useField } from '@/ui/field';
import { useGradualRows } from '@/ui/gradual-rows';
import { Icon } from '@/ui/icon';
import { useMostLines } from '@/ui/large-text';
import { OptionRow } from '@/ui/option-row';
import { RowPicture } from '@/ui/row-picture';
import { Said } from '@/ui/said';
import { colors, spacing, text } from '@/ui/theme';

import { type BudgetForm, withCategoryToggled, withTotalToggled } from './budget-form';

type CategoriesBoxProps = { draft: Budget; look: Look; onPress: () => void };

/** What a budget covers, as a field that opens the choice. */
export function CategoriesBox({ draft, look, onPress }: CategoriesBoxProps) {
  const t = useText();
  const { label } = useField();
  const { name } = useBudgetLabel();
  const count = draft.category_ids.length;
  const summary =
    (draft.is_total || count > 0) &&
    (count > 1 ? `${t('flow.budget.nCategories', { n: count })} · ` : '') + name(draft);
  const shown = summary || t('flow.budget.categoriesPh');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${label}: ${shown}`}
      onPress={onPress}
      style={({ pressed }) => [
        fieldStyles.box,
        styles.box,
        !summary && styles.unfilled,
        pressed && styles.pressed,
      ]}
    >
      {summary ? <HfGlyph look={look} size={40} /> : null}
      <Text numberOfLines={2} style={summary ? styles.summary : fieldStyles.hint}>
        {shown}
      </Text>
      <Icon name="CaretRight" size={16} color={colors.tertiary} />
    </Pressable>
  );
}

type BudgetCategoriesProps = {
  form: BudgetForm;
  /** What it covered at first stays in the list, though it may be hidden or belong to other wallets. */
  opened: BudgetForm;
  onChange: (form: BudgetForm) => void;
  budgets: readonly Budget[];
  editing: string | null;
  query: string;
};

export function BudgetCategories({ form, opened, onChange, budgets, editing, query }: BudgetCategoriesProps) {
  const t = useText();
  const { name } = useBudgetLabel();
  const { myCategories, categoryScopes } = useHf();
  const categoryItems = useCategoryItems();
  const { walletId, covers } = form;
  const searching = query.trim() !== '';

  const kept = [opened.covers, covers].flatMap((ids) => (ids === 'total' ? [] : ids));
  const offered = myCategories.filter(
    (category) =>
      category.kind === 'expense' &&
      category.system_key !== 'invest' &&
      (kept.includes(category.id) || inWallet(category, walletId, categoryScopes)),
  );
  const found = categoryItems(offered, kept).filter(({ title, sub, keywords }) =>
    matchesSearch([title, sub, keywords], query),
  );
  const shown = useGradualRows(found);
  const taken = takenCategories(budgets, walletId, editing);
  const totalTaken = hasTotalIn(budgets, walletId, editing);

  function holderOf(category: string): string | undefined {
    const holder = budgets.find(({ id }) => id === taken.get(category));
    return holder && t('flow.budget.takenBy', { name: name(holder) });
  }

  return (
    <View style={styles.rows}>
      {!searching && (
        <CheckRow
          look={{ glyph: 'wallet', color: 'stone' }}
          title={t('flow.budget.total')}
          sub={t(totalTaken ? 'flow.budget.totalTaken' : 'flow.budget.totalSub')}
          checked={covers === 'total'}
          disabled={totalTaken}
          onPress={() => onChange(withTotalToggled(form))}
        />
      )}
      {shown.map(({ id, title, sub, look, indent }) => {
        const holder = holderOf(id);
        return (
          <CheckRow
            key={id}
            look={look}
            title={title}
            sub={holder ?? sub}
            indent={indent && !searching}
            checked={covers !== 'total' && covers.includes(id)}
            disabled={holder !== undefined}
            onPress={() => onChange(withCategoryToggled(form, id))}
          />
        );
      })}
      {found.length === 0 && <Said style={styles.empty}>{t('common.noMatch')}</Said>}
    </View>
  );
}

type CheckRowProps = {
  look: Look;
  title: string;
  sub?: string;
  indent?: boolean;
  checked: boolean;
  /** What is checked can always be taken away again. */
  disabled: boolean;
  onPress: () => void;
};

function CheckRow({ look, title, sub, indent = false, checked, disabled, onPress }: CheckRowProps) {
  const locked = disabled && !checked;
  const lines = useMostLines(2);
  return (
    <OptionRow
      role="checkbox"
      aria-checked={checked}
      aria-disabled={locked}
      aria-label={sub ? `${title}, ${sub}` : title}
      selected={checked}
      disabled={locked}
      onPress={onPress}
      style={[indent && styles.indented, locked && styles.locked]}
    >
      <RowPicture>
        <HfGlyph look={look} size={40} />
      </RowPicture>
      <View style={styles.texts}>
        <Text numberOfLines={lines} style={text.title}>
          {title}
        </Text>
        {sub ? (
          <Text numberOfLines={lines} style={text.fine}>
            {sub}
          </Text>
        ) : null}
      </View>
      <Checkbox checked={checked} />
    </OptionRow>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: spacing.sm,
    paddingHorizontal: 12,
  },
  unfilled: { paddingLeft: spacing.md },
  summary: { ...text.title, flex: 1 },
  rows: { gap: spacing.sm },
  indented: { marginLeft: spacing.xl },
  pressed: { backgroundColor: colors.cloud },
  locked: { opacity: 0.45 },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  empty: { ...text.muted, paddingVertical: spacing.md, textAlign: 'center' },
});
