import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { isCardSystemKey } from '@/spending/cards';
import { type HfTxns, useHf, useHfTxns } from '@/spending/hf-provider';
import { useCategoryLabel, useCategoryParents } from '@/spending/labels';
import { usePeriodTxns } from '@/spending/period-txns';
import { customRange, type PeriodRange, presentRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { isScheduled } from '@/spending/totals';
import { WINDOW_END } from '@/spending/txn-window';
import { DayGroups } from '@/spending-ui/day-groups';
import { EntriesGate } from '@/spending-ui/entries-gate';
import { FlowHeaderActions } from '@/spending-ui/flow-header';
import { FlowPage } from '@/spending-ui/flow-page';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { periodOf } from '@/spending-ui/reports/period-params';
import { ActiveChips } from '@/spending-ui/transactions/active-chips';
import {
  activeFilters,
  filterTxns,
  NO_FILTER,
  type TxnFilter,
  UNCATEGORISED,
} from '@/spending-ui/transactions/txn-filter';
import { TxnFilterSheet } from '@/spending-ui/transactions/txn-filter-sheet';
import { TxnHero } from '@/spending-ui/transactions/txn-hero';
import { searchTxns } from '@/spending-ui/transactions/txn-search';
import { useArrival } from '@/spending-ui/use-arrival';
import { daysIn } from '@/spending-ui/weekday-filter';
import { Button } from '@/ui/button';
import { EmptyState } from '@/ui/empty-state';
import { FilterIconButton } from '@/ui/filters';
import { SYSTEM } from '@/ui/illustrations';
import { useResetOnBlur } from '@/ui/reset-on-blur';
import { useResponsive } from '@/ui/responsive';
import { SearchField } from '@/ui/search-field';
import { Split } from '@/ui/split';
import { TextLink } from '@/ui/text-link';
import { spacing } from '@/ui/theme';

const SKELETON = ['summary', 'list'] as const;
/** Nobody's entries are older. */
const LONG_AGO = '2000-01-01';

/** What the list is narrowed down to; without a range it shows the present pay cycle. */
type Choices = {
  range: PeriodRange | null;
  query: string;
  filter: TxnFilter;
  /** In place of the range, until nothing is looked for any more. */
  allDates: boolean;
};

const FIRST: Choices = { range: null, query: '', filter: NO_FILTER, allDates: false };

/** By a search or a filter. */
const isNarrowed = ({ query, filter }: Pick<Choices, 'query' | 'filter'>) =>
  query.trim() !== '' || activeFilters(filter) > 0;

export default function FlowTransactionsScreen() {
  const t = useText();
  const today = useToday();
  const { payday, scopeIds, categoryById, reload } = useHf();
  const [choices, setChoices] = useState(FIRST);
  const [filtering, setFiltering] = useState(false);
  useResetOnBlur(() => setChoices(FIRST));
  useArrival(['cat', 'kind', 'days', 'from', 'to'], ({ cat, kind, days, from, to }) =>
    setChoices({
      ...FIRST,
      filter: {
        ...NO_FILTER,
        category: cat ?? null,
        kind: kind === 'expense' || kind === 'income' ? kind : null,
        weekdays: daysIn(days),
      },
      range: periodOf({ from, to }, today, payday),
    }),
  );

  const { entries, range, isAll } = useListed(choices);
  // A category can be deleted while it is filtered by, or be named by an old link.
  const { category } = choices.filter;
  const known = category === UNCATEGORISED || categoryById.has(category ?? '');
  const filter = known ? choices.filter : { ...choices.filter, category: null };
  const change = (part: Partial<Choices>) => {
    const next = { ...choices, ...part };
    setChoices({ ...next, allDates: next.allDates && isNarrowed(next) });
  };
  const choose = (period: PeriodRange) => change({ range: period, allDates: false });
  const showAll = () => (choices.allDates ? void reload() : change({ allDates: true }));

  return (
    <>
      <FlowPage
        title={t('flow.tabs.transactions')}
        right={
          <FlowHeaderActions>
            <FilterIconButton count={activeFilters(filter)} onPress={() => setFiltering(true)} />
          </FlowHeaderActions>
        }
        skeleton={SKELETON}
      >
        <View style={styles.tools}>
          <SearchField
            value={choices.query}
            onChange={(query) => change({ query })}
            placeholder={t('flow.txn.searchPh')}
          />
          <PeriodFilter value={range} onChange={choose} payday={payday} defaultPreset="cur" />
          {activeFilters(filter) > 0 && (
            <ActiveChips filter={filter} onChange={(next) => change({ filter: next })} />
          )}
        </View>
        <Listed
          entries={entries}
          range={range}
          query={choices.query}
          filter={filter}
          onRange={choose}
          onAll={isAll ? undefined : showAll}
        />
      </FlowPage>
      {filtering && (
        <TxnFilterSheet
          rows={entries.rows}
          inView={scopeIds}
          filter={filter}
          onChange={(next) => change({ filter: next })}
          onClose={() => setFiltering(false)}
        />
      )}
    </>
  );
}

type Listing = {
  entries: HfTxns;
  /** That of the entries. */
  range: PeriodRange;
  isAll: boolean;
};

/** The entries to search and filter: those of a period, or of all dates. */
function useListed({ range, allDates }: Choices): Listing {
  const today = useToday();
  const { payday } = useHf();
  const chosen = presentRange(range, 'cur', today, payday);
  // What is listed of the coming days stays.
  const end = allDates && chosen.end < today ? today : chosen.end;
  const wanted = usePeriodTxns(allDates ? LONG_AGO : chosen.start, end);
  const held = useHfTxns(chosen.start, chosen.end);
  if (!allDates) return { entries: wanted, range: chosen, isAll: false };
  // Without a connection older entries can't be had, and the period stays.
  if (wanted.incomplete) return { entries: { ...held, error: wanted.error }, range: chosen, isAll: false };
  const first = wanted.rows.at(-1)?.occurred_on ?? LONG_AGO;
  return { entries: wanted, range: customRange(first, end), isAll: true };
}

type ListedProps = {
  entries: HfTxns;
  range: PeriodRange;
  query: string;
  filter: TxnFilter;
  onRange: (range: PeriodRange) => void;
  /** Shows all dates; without it nothing older is left out. */
  onAll?: () => void;
};

function Listed({ entries, range, query, filter, onRange, onAll }: ListedProps) {
  const t = useText();
  const { scopeIds } = useHf();
  const found = useFound(entries.rows, query, filter);
  return (
    <EntriesGate entries={entries} skeleton={SKELETON} count={6}>
      <Split
        left={
          <View style={styles.summary}>
            <TxnHero range={range} rows={found} />
            <Later range={range} query={query} filter={filter} onRange={onRange} />
          </View>
        }
        right={
          found.length > 0 ? (
            <View style={styles.found}>
              <DayGroups rows={found} scopeIds={scopeIds} />
              {query.trim() !== '' && onAll && <TextLink title={t('dateRange.all')} onPress={onAll} />}
            </View>
          ) : (
            <NoEntries narrowed={isNarrowed({ query, filter })} onAll={onAll} />
          )
        }
      />
    </EntriesGate>
  );
}

type NoEntriesProps = Pick<ListedProps, 'onAll'> & {
  narrowed: boolean;
};

/** In place of the list. */
function NoEntries({ narrowed, onAll }: NoEntriesProps) {
  const t = useText();
  const { wide } = useResponsive(); // The add button has a name there, and no plus.
  if (!narrowed)
    return (
      <EmptyState
        image={SYSTEM.listEmpty}
        title={t('flow.txn.empty')}
        sub={t(wide ? 'flow.txn.emptySubWide' : 'flow.txn.emptySub')}
      />
    );
  return (
    <EmptyState
      searched
      image={SYSTEM.listEmpty}
      title={t('txn.emptyFiltered')}
      sub={onAll && t('flow.txn.emptyFilteredSub')}
      action={onAll && <Button variant="line" title={t('dateRange.all')} onPress={onAll} />}
    />
  );
}

/** Leads to what is scheduled after a running period: next month's rent would else seem lost, and be typed again. */
function Later({ range, query, filter, onRange }: Omit<ListedProps, 'entries' | 'onAll'>) {
  const t = useText();
  const today = useToday();
  const from = addDays(range.end, 1);
  const { rows } = useHfTxns(from, WINDOW_END);
  const coming = rows.filter((row) => isScheduled(row, today));
  const [last, ...others] = useFound(coming, query, filter);
  if (!last || range.end < today) return null;
  return (
    <TextLink
      atStart
      title={t('flow.scheduled.later', { count: others.length + 1 })}
      onPress={() => onRange(customRange(from, last.occurred_on))}
    />
  );
}

/** What search and filters leave; a long list follows the typing as soon as it can. */
function useFound(rows: readonly Txn[], query: string, filter: TxnFilter) {
  const { categories, walletById, scopeIds } = useHf();
  const { members, session } = useApp();
  const labelOf = useCategoryLabel();
  const parentOf = useCategoryParents();
  const typed = useDeferredValue(query);
  const names = {
    categories: new Map(categories.map((category) => [category.id, labelOf(category)])),
    topics: categories.filter(({ system_key: key }) => !isCardSystemKey(key)).map(labelOf),
    wallets: new Map([...walletById.values()].map(({ id, name }) => [id, name])),
    people: new Map(
      members.flatMap(({ user_id: id, name }) => (id && id !== session?.user.id ? [[id, name]] : [])),
    ),
  };
  return searchTxns(filterTxns(rows, filter, scopeIds, parentOf), typed, names, parentOf);
}

const styles = StyleSheet.create({
  tools: { gap: spacing.md },
  summary: { gap: spacing.sm },
  found: { gap: spacing.md },
});
