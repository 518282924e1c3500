/*
 * Lets a person narrow down the entries of a period by category, tag, kind and weekday. The sheet
 * holds no choice of its own: it shows the filter it is given, and a choice hands the caller a
 * whole new filter, which has to come back as a prop before the sheet shows it. The two pickers
 * work with `ALL` where the filter has null, so the value is turned one way going in and the other
 * way coming out. Since nothing waits to be saved, the last button just closes the sheet.
 */
import { StyleSheet, View } from 'react-native';

import { compareText } from '@/core/sorting';
import { useText } from '@/i18n/text';
import { useFilterableCategories, useHf } from '@/spending/hf-provider';
import { useCategoryItems } from '@/spending/labels';
import { PLAIN_LOOK } from '@/spending/look-tables';
import type { Txn } from '@/spending/records';
import { Chip } from '@/ui/badge';
import { Button } from '@/ui/button';
import { FilterGroup } from '@/ui/filters';
import { useRoomForWords } from '@/ui/large-text';
import { Sheet } from '@/ui/sheet';
import { spacing } from '@/ui/theme';
import { UnsavedContext } from '@/ui/unsaved';

import { SearchPicker } from '../search-picker';
import { TagFilterField } from '../tags/tag-filter-field';
import { uniqueTags } from '../tags/tag-names';
import { allDays, WeekdayPicker } from '../weekday-filter';
import { activeFilters, NO_FILTER, touches, type TxnFilter } from './txn-filter';

/**
 * Null is the chip for all kinds. It is also what an unset `filter.kind` holds, so that chip
 * lights up by the same comparison as the others.
 */
const KINDS = [null, 'expense', 'income', 'transfer'] as const;

/** Stands for every category and every tag; nothing has it as its id or name. */
const ALL = '';

type TxnFilterSheetProps = {
  /** Of the period, before any filter. */
  rows: readonly Txn[];
  /**
   * The ids of the wallets looked at. Here they decide just which categories are offered; the
   * caller does the filtering itself.
   */
  inView: ReadonlySet<string>;
  filter: TxnFilter;
  onChange: (filter: TxnFilter) => void;
  onClose: () => void;
};

/** Narrows the list down; every choice applies at once. */
export function TxnFilterSheet({ rows, inView, filter, onChange, onClose }: TxnFilterSheetProps) {
  const t = useText();
  const button = useRoomForWords();
  const { tags } = useHf();
  // A transfer counts when either of its wallets is in view, by the same test that `filterTxns`
  // applies.
  const categories = useFilterableCategories(rows.filter((row) => touches(row, inView)));
  const itemsOf = useCategoryItems();
  // The known tags and those on the entries are put together, so a tag that is in just one of the
  // two places can still be picked.
  const tagNames = uniqueTags([...tags.map(({ name }) => name), ...rows.flatMap((row) => row.tags)]).sort(
    (a, b) => compareText(a, b),
  );
  // `part` is spread last and so wins, while the other choices stay: a filter for income tagged
  // "trip", changed by a null tag, still asks for income.
  const change = (part: Partial<TxnFilter>) => onChange({ ...filter, ...part });
  // No weekdays in the filter means every day, so the picker is then given all of them rather than
  // a row with none chosen. The button that clears goes by `activeFilters`, which takes all seven
  // days for no filter, too.
  return (
    <Sheet visible onClose={onClose} title={t('flow.txn.filterA11y')}>
      {/* A choice that applies is not lost when the sheet is closed. */}
      <UnsavedContext value={null}>
        <SearchPicker
          label={t('flow.add.category')}
          title={t('flow.add.category')}
          placeholder={t('flow.txn.allCategories')}
          searchPlaceholder={t('flow.add.categorySearch')}
          items={[
            { id: ALL, title: t('flow.txn.allCategories'), look: PLAIN_LOOK },
            ...itemsOf(categories, filter.category),
          ]}
          selectedId={filter.category ?? ALL}
          onSelect={(id) => change({ category: id || null })}
        />
      </UnsavedContext>
      {tagNames.length > 0 && (
        <TagFilterField
          label={t('flow.tags.label')}
          names={tagNames}
          value={filter.tag ?? ALL}
          allValue={ALL}
          onChange={(name) => change({ tag: name || null })}
        />
      )}
      <FilterGroup label={t('flow.txn.kind')}>
        {KINDS.map((kind) => (
          <Chip
            key={kind}
            label={t(kind ? `flow.add.${kind}` : 'flow.txn.allKinds')}
            active={filter.kind === kind}
            onPress={() => change({ kind })}
          />
        ))}
      </FilterGroup>
      <WeekdayPicker
        value={filter.weekdays.size > 0 ? filter.weekdays : allDays()}
        onChange={(weekdays) => change({ weekdays })}
      />
      <View style={styles.buttons}>
        <Button
          variant="secondary"
          title={t('flow.txn.clearFilter')}
          disabled={activeFilters(filter) === 0}
          onPress={() => onChange(NO_FILTER)}
          style={button}
        />
        <Button title={t('flow.txn.applyFilter')} onPress={onClose} style={button} />
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
});
