/*
 * Shows the income or expenses of a period as two figures, a chart and a list below it. The rows,
 * the range and the selected category come from the parent; only the choice between bars and ring
 * is kept here. One set of conditions feeds both breakdownOf and averageOf, and their results go
 * to the card, the chart and the list. Choosing a category calls back to the parent, which has to
 * pass it in again as `selected` before the list of categories gives way to its entries.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { columnBuckets } from '@/spending/buckets';
import { inCategory } from '@/spending/category-tree';
import { useFilterableCategories, useHf } from '@/spending/hf-provider';
import { useKnownSince } from '@/spending/known-since';
import { useCategoryItems, useCategoryParents } from '@/spending/labels';
import { monthStartIn, type PeriodRange } from '@/spending/periods';
import type { CategoryKind, Txn } from '@/spending/records';
import { useSystemIds } from '@/spending/system-categories';
import { BarColumns } from '@/ui/charts/bar-columns';
import { DonutChart } from '@/ui/charts/donut-chart';
import { EmptyState } from '@/ui/empty-state';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { SYSTEM } from '@/ui/illustrations';
import { useLaterPress } from '@/ui/later-press';
import { chartOther, colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { useCategoryView } from '../category-view';
import { DayGroups } from '../day-groups';
import { leftOutOf } from '../overview/category-shares';
import { SearchPicker } from '../search-picker';
import { UNCATEGORISED } from '../transactions/txn-filter';
import { daysText } from '../weekday-filter';
import { averageOf, type Breakdown, breakdownOf } from './breakdown';
import { BreakdownCard, useBreakdownChartWidth } from './breakdown-card';
import { CategoryLines } from './category-lines';
import { ChartSwitch } from './chart-switch';
import { useReportColumns } from './report-columns';

/**
 * Stands for null in the picker, whose items need a string as id. No category may have this id, or
 * choosing it would show all.
 */
const ALL = 'all';

type CategoryBreakdownProps = {
  /**
   * They have to come newest first, as averageOf takes the last one for the earliest. They also
   * have to be limited to the range already: the sums check the dates, but the entry list of a
   * selected category does not.
   */
  rows: readonly Txn[];
  range: PeriodRange;
  note: string | null;
  kind: CategoryKind;
  /** Those that the entries are limited to. */
  weekdays: ReadonlySet<number>;
  /** The category whose entries show; null for all categories. */
  selected: string | null;
  /**
   * Null means all categories here, so it can't stand for the entries without one. Tapping their
   * row therefore opens the transactions screen with the same kind, days and dates instead of
   * calling this.
   */
  onSelect: (category: string | null) => void;
};

/** Where the money of a period went or came from, by category and then entry by entry. */
export function CategoryBreakdown(props: CategoryBreakdownProps) {
  const { rows, range, note, kind, weekdays, selected, onSelect } = props;
  const t = useText();
  const router = useRouter();
  const { money } = useApp();
  const { scope, scopeIds: inView, payday: paidOn } = useHf();
  const parentOf = useCategoryParents();
  const viewOf = useCategoryView();
  const system = useSystemIds();
  const [mode, setMode] = useState<'bar' | 'donut'>('bar');
  // Not always the user's own payday: a calendar year keeps months from the 1st even for somebody
  // paid on the 25th. Chart and average both have to use this value, or the average would count
  // other months than the columns show.
  const payday = monthStartIn(range, paidOn);
  // Its unit decides more than the columns: the average is worked out and labelled by week or by
  // month to match.
  const chart = columnBuckets(range, payday);
  const asked = { kind, range, wallets: inView, system, parentOf, selected };
  const breakdown = breakdownOf(rows, { ...asked, buckets: chart.buckets });
  const { shares, shown } = breakdown;
  // A category without a line, such as a selected one with no entries in this period, falls back
  // to the colour of the rest.
  const colorOf = (id: string | null) =>
    shares.lines.find((line) => line.categoryId === id)?.color ?? chartOther;
  const since = useKnownSince(scope);
  // It also decides on the hint. The note on whole months goes first; otherwise the general one
  // shows only while the period runs, so for 1 to 31 March it is there on the 14th but gone on the
  // 31st, when nothing is left to come.
  const today = useToday();
  const average = averageOf(rows, asked, { unit: chart.unit, today, payday, since });

  // A selection is checked before the empty state, so that a selected category without entries
  // still has its pill to get back to all. The picker's rows are cut down to the wallets in view
  // here, as `rows` may hold others.
  return (
    <>
      <BreakdownCard
        range={range}
        note={note}
        right={<ChartSwitch mode={mode} onChange={setMode} />}
        stats={[
          {
            label: t(kind === 'expense' ? 'flow.breakdown.totalSpent' : 'flow.breakdown.totalEarned'),
            value: money(shown),
          },
          {
            label: t(chart.unit === 'week' ? 'flow.breakdown.avgWeek' : 'flow.breakdown.avgCycle'),
            value: money(average.amount),
          },
        ]}
        hint={
          average.ofMonthsOver
            ? t('flow.breakdown.avgNoteMonths')
            : range.start <= today && today < range.end && t('flow.breakdown.avgNote')
        }
      >
        <CategoryPicker
          rows={rows.filter((row) => inView.has(row.wallet_id))}
          kind={kind}
          excluded={leftOutOf(kind, system)}
          selected={selected}
          onSelect={onSelect}
        />
        {mode === 'bar' ? (
          <Columns breakdown={breakdown} chart={chart} colorOf={colorOf} />
        ) : (
          <Ring breakdown={breakdown} kind={kind} selected={selected} colorOf={colorOf} />
        )}
      </BreakdownCard>
      {selected !== null ? (
        <>
          <Viewing name={viewOf(selected).name} color={colorOf(selected)} onEnd={() => onSelect(null)} />
          <Entries
            rows={rows.filter(
              (row) =>
                row.kind === kind &&
                inView.has(row.wallet_id) &&
                inCategory(row.category_id, selected, parentOf),
            )}
            inView={inView}
          />
        </>
      ) : shares.lines.length === 0 ? (
        <EmptyState
          image={SYSTEM.listEmpty}
          title={t(kind === 'expense' ? 'flow.overview.noExpense' : 'flow.overview.noIncome')}
        />
      ) : (
        <CategoryLines
          lines={shares.lines}
          kind={kind}
          onPress={(category) =>
            category === null
              ? router.navigate({
                  pathname: '/transactions',
                  params: {
                    cat: UNCATEGORISED,
                    kind,
                    days: daysText(weekdays),
                    from: range.start,
                    to: range.end,
                  },
                })
              : onSelect(category)
          }
        />
      )}
    </>
  );
}

/**
 * `onEnd` clears the selection in the parent, which then takes this pill away.
 */
type ViewingProps = { name: string; color: string; onEnd: () => void };

/** It takes the place of the row that was tapped. */
function Viewing({ name, color, onEnd }: ViewingProps) {
  const t = useText();
  const end = useLaterPress(onEnd);
  // The whole pill is the button; the text and the cross inside take no press of their own.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('flow.breakdown.showAllCats')}
      onPress={end}
      style={({ pressed }) => [styles.viewing, pressed && styles.pressed]}
    >
      <View style={[styles.dot, { backgroundColor: color }]} />
      <Text numberOfLines={2} style={styles.viewingName}>
        {t('flow.breakdown.viewing', { name })}
      </Text>
      <Text style={styles.showAll}>{t('flow.breakdown.showAllCats')}</Text>
      <Icon name="X" size={16} color={colors.forest} />
    </Pressable>
  );
}

function Entries({ rows, inView }: { rows: readonly Txn[]; inView: ReadonlySet<string> }) {
  const t = useText();
  // Reached when the selected category has nothing in this period, for instance after the parent
  // has moved to another one.
  if (rows.length === 0) return <EmptyState image={SYSTEM.listEmpty} title={t('flow.overview.noData')} />;
  return <DayGroups rows={rows} scopeIds={inView} />;
}

type CategoryPickerProps = {
  rows: readonly Txn[];
  kind: CategoryKind;
  /**
   * The same set that the sums leave out, so no category can be picked whose amount would stay at
   * zero.
   */
  excluded: ReadonlySet<string>;
  selected: string | null;
  onSelect: (category: string | null) => void;
};

function CategoryPicker({ rows, kind, excluded, selected, onSelect }: CategoryPickerProps) {
  const t = useText();
  const itemsOf = useCategoryItems();
  // The kind is checked as well, so an expense report offers no income categories.
  const pickable = useFilterableCategories(rows).filter(
    (category) => category.kind === kind && !excluded.has(category.id),
  );
  return (
    <SearchPicker
      label={t('flow.breakdown.viewBy')}
      placeholder={t('flow.txn.allCategories')}
      title={t('flow.add.category')}
      searchPlaceholder={t('flow.add.categorySearch')}
      items={[{ id: ALL, title: t('flow.txn.allCategories') }, ...itemsOf(pickable)]}
      selectedId={selected ?? ALL}
      onSelect={(id) => onSelect(id === ALL ? null : id)}
    />
  );
}

type ChartProps = { breakdown: Breakdown; colorOf: (category: string | null) => string };

/**
 * Key of the merged segment. It sits beside category ids, and beside '' for entries without a
 * category, so it must differ from them all.
 */
const OTHER = '__other';

function Columns({
  breakdown: { columns, shares },
  chart,
  colorOf,
}: ChartProps & { chart: ReturnType<typeof columnBuckets> }) {
  const t = useText();
  const width = useBreakdownChartWidth();
  const { money, moneyShort } = useApp();
  const viewOf = useCategoryView();
  const toColumns = useReportColumns(chart);
  // Only categories with a colour of their own get a segment. The others share one colour and
  // could not be told apart, so they are added up into one.
  const named = new Set(
    shares.lines.filter(({ color }) => color !== chartOther).map(({ categoryId }) => categoryId),
  );

  // `place` counts the buckets of the chart; breakdownOf made `columns` from the same ones, so
  // both have the same order. A place without amounts gives no segments.
  function segmentsOf(place: number) {
    const amounts = columns[place] ?? [];
    const rest = amounts.filter(({ categoryId }) => !named.has(categoryId));
    const other = {
      key: OTHER,
      value: rest.reduce((sum, { amount }) => sum + amount, 0),
      color: chartOther,
      label: t('flow.breakdown.other'),
    };
    const parts = amounts
      .filter(({ categoryId }) => named.has(categoryId))
      .map(({ categoryId, amount }) => ({
        key: categoryId ?? '',
        value: amount,
        color: colorOf(categoryId),
        label: viewOf(categoryId).name,
      }));
    // The amounts came sorted, but the merged one is put at the end, so they are sorted again: 30
    // and 10 with 20 for the rest become 30, 20, 10. A rest of zero is left out.
    return { up: (other.value > 0 ? [...parts, other] : parts).sort((a, b) => b.value - a.value) };
  }

  return <BarColumns {...toColumns(segmentsOf)} width={width} formatAxis={moneyShort} format={money} />;
}

function Ring({
  breakdown: { shares, shown },
  kind,
  selected,
  colorOf,
}: ChartProps & Pick<CategoryBreakdownProps, 'kind' | 'selected'>) {
  const t = useText();
  const { money } = useApp();
  const viewOf = useCategoryView();
  // One category is set against all the others: 12.5 of 50 gives slices of 12.5 and 37.5. The
  // lower limit keeps the second slice from turning negative if the category should exceed the
  // total.
  const slices =
    selected === null
      ? shares.slices
      : [
          { value: shown, color: colorOf(selected) },
          { value: Math.max(0, shares.total - shown), color: colors.neutral },
        ];
  const whole = t(kind === 'expense' ? 'flow.overview.spent' : 'flow.overview.earned');
  return (
    <View style={styles.ring}>
      <DonutChart data={slices} size={RING} stroke={24} />
      <View style={styles.centre}>
        <FitText style={text.h4}>{money(shown)}</FitText>
        <FitText style={text.fine}>{selected === null ? whole : viewOf(selected).name}</FitText>
      </View>
    </View>
  );
}

/**
 * Has to stay above the styles, which read it as soon as the module loads. The ring and its box
 * share it, and the inset of 32 on each side leaves 132 for the texts in the middle.
 */
const RING = 196;

const styles = StyleSheet.create({
  viewing: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: radius.pill,
    backgroundColor: colors.mint,
  },
  pressed: { opacity: 0.6 },
  dot: { width: 10, height: 10, borderRadius: 5 },
  viewingName: { flex: 1, fontSize: font.small, fontFamily: fontFamily.regular, color: colors.ink },
  showAll: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.forest },
  ring: { width: RING, height: RING, alignSelf: 'center' },
  centre: { position: 'absolute', inset: 32, alignItems: 'center', justifyContent: 'center', gap: 2 },
});
