/*
 * Finds the expenses that recur within a chosen year and shows each as a card that leads to its
 * own screen. The entries of all the years on offer are loaded as one window, and findRecurring
 * picks the groups of the active year from it. The chosen year is the only state; the groups, the
 * total and the texts are worked out anew on each render. A card shows the next payment while its
 * year is running and the last one otherwise.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { dayNum } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { sumOf } from '@/core/money-sums';
import { useText } from '@/i18n/text';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { useOwnSince } from '@/spending/known-since';
import {
  addressKey,
  findRecurring,
  firstRecurringYear,
  nextPayment,
  RECURRING_MIN_MONTHS,
  type RecurringGroup,
  recurringYears,
  type YearWindow,
} from '@/spending/recurring';
import { useSystemCatIds } from '@/spending/system-categories';
import { Chip } from '@/ui/badge';
import { type CardStat, ListCard } from '@/ui/list-card';
import { CardGrid } from '@/ui/split';
import { colors, spacing, text } from '@/ui/theme';

import { EntriesGate } from '../entries-gate';
import { Insights } from '../insights-box';
import { HfGlyph } from '../looks/look-glyph';
import { useRecurringView } from './recurring-view';

/** Expenses that come back month after month. It reads its own years, so the other tabs never wait for them. */
export function RecurringTab({ today }: { today: string }) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money, session } = useApp();
  const { wallets } = useHf();
  const investIds = useSystemCatIds('invest');
  // Null until a year is tapped, so the first view follows the years and the start of the books.
  const [chosen, setChosen] = useState<number | null>(null);
  const years = recurringYears(today);
  const since = useOwnSince(wallets);
  // A chosen year that is no longer on offer, as after the years have moved on, falls back to the
  // first view as well.
  const year = years.find((candidate) => candidate.year === chosen) ?? firstRecurringYear(years, since);
  // Reaches back to the start of the last year in the list, so switching years needs no other
  // window. As a hook it has to run before the return below, whether or not there is a year.
  const window = useHfTxns(years.at(-1)?.start ?? today, today);
  if (!year) return null;

  // Investments are passed along by the ids of their category, since a monthly savings plan also
  // comes back regularly.
  const items = findRecurring(window.rows, year, session?.user.id ?? '', investIds);
  // The amount is the sum of the totals of all groups in this year, not what they cost per month.
  const found = { count: items.length, year: year.year, amount: money(sumOf(items, ({ total }) => total)) };
  const months = RECURRING_MIN_MONTHS;
  // The years and the dates stand outside the gate because they do not depend on the entries. Only
  // what is derived from window.rows is inside.
  return (
    <>
      <YearTabs years={years} active={year.year} onChange={setChosen} />
      <Text style={text.fine}>
        {t('flow.recurring.window', {
          from: formatDate(year.start),
          to: year.current
            ? t('flow.recurring.windowToday', { date: formatDate(today) })
            : formatDate(year.end),
          months,
        })}
      </Text>
      <EntriesGate entries={window} skeleton={['summary', 'cards']} count={3}>
        <Insights
          items={[
            items.length > 0 && {
              key: 'found',
              icon: 'repeat',
              title: t('flow.recurring.insFoundT'),
              body: t('flow.recurring.insFound', found),
            },
          ]}
        />
        {items.length === 0 && (
          <Text style={text.muted}>
            {t(year.current ? 'flow.recurring.emptyNow' : 'flow.recurring.emptyYear', {
              months,
              year: year.year,
            })}
          </Text>
        )}
        <CardGrid>
          {items.map((item) => (
            <RecurringCard key={item.key} item={item} year={year} today={today} />
          ))}
        </CardGrid>
      </EntriesGate>
    </>
  );
}

type YearTabsProps = { years: readonly YearWindow[]; active: number; onChange: (year: number) => void };

/**
 * Keeps no state of its own: a tap reports the year, and the active chip follows from what the tab
 * makes of it.
 */
function YearTabs({ years, active, onChange }: YearTabsProps) {
  return (
    <View style={styles.years}>
      {years.map(({ year }) => (
        <Chip key={year} label={String(year)} active={year === active} onPress={() => onChange(year)} />
      ))}
    </View>
  );
}

/** From so few days before on, the next payment stands out. */
const SOON = 3;

type RecurringCardProps = { item: RecurringGroup; year: YearWindow; today: string };

/**
 * One recurring expense with the amount of a single payment, the total of the year and a date.
 */
function RecurringCard({ item, year, today }: RecurringCardProps) {
  const t = useText();
  const router = useRouter();
  const formatDate = useDateFormat();
  const { money, session } = useApp();
  const { look, line } = useRecurringView(item, year);

  // Chooses between the next and the last payment. On 8 March a payment due on the 11th is 3 days
  // away and stands out, one on the 12th does not, and one on the 8th reads as today.
  function timing(): CardStat {
    const next = year.current ? nextPayment(item) : null;
    // Counts whole days. Without a next payment it is -1, the same as for one that was due
    // yesterday, and both lead to the last payment.
    const days = next ? dayNum(next) - dayNum(today) : -1;
    // A payment whose day has passed is not announced as the next one.
    if (!next || days < 0) return { label: t('flow.recurring.statLast'), value: formatDate(item.lastOn) };
    return {
      label: t('flow.recurring.statNext'),
      value:
        days === 0
          ? t('flow.recurring.todayValue')
          : t('flow.recurring.nextValue', { date: formatDate(next), count: days }),
      color: days <= SOON ? colors.warning : undefined,
    };
  }

  // The screen behind the card gets only a key and the year, both as text in the address, and has
  // to find the group again by them.
  return (
    <ListCard
      thumb={<HfGlyph look={look} size={48} />}
      title={item.note}
      sub={line}
      stats={[
        { label: t('flow.recurring.statEach'), value: money(item.amount), strong: true },
        { label: t('flow.recurring.statYear', { year: year.year }), value: money(item.total) },
        timing(),
      ]}
      a11y={`${item.note}, ${money(item.amount)}`}
      onPress={() =>
        router.push({
          pathname: '/flow/recurring',
          params: { key: addressKey(session?.user.id ?? '', item.key), year: String(year.year) },
        })
      }
    />
  );
}

/**
 * The chips wrap onto further lines when the years do not fit into one.
 */
const styles = StyleSheet.create({
  years: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
