/*
 * Draws one month as a grid of days with the looks of the payments due on each, the month's total
 * above and the payments of one picked day below. The month shown and the picked day are separate
 * state, so paging through months leaves the list below as it is. `duesBetween` is the source for
 * both: its dues for the month are grouped by date for the cells and summed for the heading, and a
 * second call covers the picked day alone. `Day` reports a press back to the calendar, whereas
 * `DuesOfDay` leads on to a subscription's own screen.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { WEEKDAY_PRESETS } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { groupedBy } from '@/core/grouped';
import { sumOf } from '@/core/money-sums';
import { monthOf, shiftMonth } from '@/core/months';
import { useText } from '@/i18n/text';
import type { Look } from '@/spending/looks';
import type { SubscriptionLists } from '@/spending/planning-requests';
import { duesBetween, type SubscriptionDue } from '@/spending/subscription-costs';
import { HfGlyph } from '@/spending-ui/looks/look-glyph';
import { useHeardChange } from '@/ui/announce';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';
import { toggled } from '@/ui/toggled';

import { monthGrid } from './month-grid';
import { useSubscriptionLook } from './use-subscription-look';

/** What a day has room for beside its number. */
const LOOKS_A_DAY = 2;
/**
 * Used for a due whose id is not among the listed subscriptions, so that a glyph can still be
 * drawn.
 */
const WITHOUT_SUBSCRIPTION: Look = { glyph: 'receipt', color: 'stone' };

/** Which payments fall on which days of a month, those of cancelled subscriptions up to their end included. */
export function SubscriptionCalendar({ subs, prices, today }: SubscriptionLists & { today: string }) {
  const t = useText();
  const { money } = useApp();
  const lookOf = useSubscriptionLook();
  // Until one is chosen they follow the present day.
  const [chosenMonth, setMonth] = useState<string | null>(null);
  // Null means nobody has picked a day yet. Once a day is set, it stays picked even when `today`
  // moves on.
  const [chosenDay, setPicked] = useState<string | null>(null);
  // Held as the month's first day, not as a month number, so that it can serve directly as the
  // start of the range for `duesBetween`.
  const month = chosenMonth ?? monthOf(today).start;
  const picked = chosenDay ?? today;

  // Cells and total read this one list, so the amount in the heading covers exactly the payments
  // shown in the grid.
  const dues = duesBetween(subs, prices, month, monthOf(month).end, today);
  // A date without payments has no entry here, which is why the grid falls back to an empty list
  // for it.
  const duesByDay = groupedBy(dues, (due) => due.date);
  // It stays while another month shows.
  const duesOfPicked = duesBetween(subs, prices, picked, picked, today);
  // The translation carries the weekday names in one text, parted by "|". They are looked up by
  // weekday number, so a translator must keep their number and order.
  const weekdays = t('flow.weekdaysShort').split('|');
  // Looks are worked out once per subscription here, since the same one may be drawn in several
  // cells and again in the list below.
  const lookById = new Map(subs.map((subscription) => [subscription.id, lookOf(subscription)]));
  // Cut out of the ISO date: '2025-03-01' gives month 3, without its leading zero, and year
  // '2025'.
  const title = t('flow.subs.monthTitle', { month: Number(month.slice(5, 7)), year: month.slice(0, 4) });
  const total = t('flow.subs.monthTotal', { amount: money(sumOf(dues, ({ amount }) => amount)) });
  // Title and total are passed as one text, so a change of month is told together with its new
  // amount.
  useHeardChange(`${title}, ${total}`);
  // A due carries the id of its subscription but no look, hence the way through the map.
  const lookOfDue = ({ id }: SubscriptionDue) => lookById.get(id) ?? WITHOUT_SUBSCRIPTION;
  return (
    <View style={styles.calendar}>
      <View style={styles.head}>
        <MonthArrow
          name="CaretLeft"
          label={t('flow.subs.prevMonth')}
          onPress={() => setMonth(shiftMonth(month, -1))}
        />
        <View aria-live="polite" style={styles.titles}>
          <Text style={text.title}>{title}</Text>
          <FitText style={text.muted}>{total}</FitText>
        </View>
        <MonthArrow
          name="CaretRight"
          label={t('flow.subs.nextMonthA11y')}
          onPress={() => setMonth(shiftMonth(month, 1))}
        />
      </View>
      <View>
        <View style={styles.week} aria-hidden>
          {WEEKDAY_PRESETS.all.map((weekday) => (
            <Text key={weekday} numberOfLines={1} style={[text.fine, styles.weekday]}>
              {weekdays[weekday]}
            </Text>
          ))}
        </View>
        {monthGrid(month).map((week, index) => (
          <View key={index} style={styles.week}>
            {week.map((date, place) =>
              date ? (
                <Day
                  key={date}
                  date={date}
                  dues={duesByDay.get(date) ?? []}
                  lookOf={lookOfDue}
                  picked={date === picked}
                  today={date === today}
                  onPress={() => setPicked(date)}
                />
              ) : (
                <View key={place} style={styles.day} />
              ),
            )}
          </View>
        ))}
      </View>
      <DuesOfDay date={picked} dues={duesOfPicked} lookOf={lookOfDue} />
    </View>
  );
}

type MonthArrowProps = { name: 'CaretLeft' | 'CaretRight'; label: string; onPress: () => void };

/**
 * The button shows nothing but an icon, so `label` is the only name a screen reader has for it.
 */
function MonthArrow({ name, label, onPress }: MonthArrowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={({ pressed }) => [styles.arrow, pressed && styles.arrowPressed]}
    >
      <Icon name={name} size={18} color={colors.forest} />
    </Pressable>
  );
}

/**
 * Passed down as a function, so that cells and list need neither the subscriptions nor the
 * fallback look.
 */
type LookOfDue = (due: SubscriptionDue) => Look;

type DayProps = {
  date: string;
  dues: readonly SubscriptionDue[];
  lookOf: LookOfDue;
  picked: boolean;
  today: boolean;
  onPress: () => void;
};

/**
 * One cell of the grid. Its spoken label names every payment of the day, including those that are
 * only counted on screen. Places outside the month are drawn by the calendar as empty views in the
 * same `day` style, which keeps the columns aligned.
 */
function Day({ date, dues, lookOf, picked, today, onPress }: DayProps) {
  const dateText = useDateFormat();
  // Five dues show two looks and "+3". With two or fewer the result is zero or negative, and no
  // count is drawn.
  const further = dues.length - LOOKS_A_DAY;
  return (
    <Pressable
      {...toggled(picked)}
      accessibilityLabel={[dateText(date), ...dues.map(({ name }) => name)].join(', ')}
      onPress={onPress}
      style={({ pressed }) => [
        styles.day,
        today && styles.today,
        picked && styles.picked,
        pressed && styles.pressed,
      ]}
    >
      <Text style={[styles.number, picked && styles.pickedNumber]}>{Number(date.slice(8))}</Text>
      <View style={styles.looks}>
        {dues.slice(0, LOOKS_A_DAY).map((due, place) => (
          <View key={due.id} style={place > 0 && styles.overlapping}>
            <HfGlyph look={lookOf(due)} size={16} />
          </View>
        ))}
        {further > 0 && <Text style={styles.further}>+{further}</Text>}
      </View>
    </Pressable>
  );
}

type DuesOfDayProps = { date: string; dues: readonly SubscriptionDue[]; lookOf: LookOfDue };

/**
 * Lists the picked day's payments, or says that there are none. Rows are keyed by subscription id,
 * which relies on a subscription being due at most once on a day.
 */
function DuesOfDay({ date, dues, lookOf }: DuesOfDayProps) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const { money } = useApp();
  return (
    <View style={styles.dues}>
      <Text style={text.title}>{dateText(date)}</Text>
      {dues.length === 0 && <Text style={text.muted}>{t('flow.subs.noDue')}</Text>}
      {dues.map((due) => (
        <Pressable
          key={due.id}
          accessibilityRole="button"
          onPress={() => router.push({ pathname: '/flow/subscription/[id]', params: { id: due.id } })}
          style={({ pressed }) => [styles.due, pressed && styles.pressed]}
        >
          <HfGlyph look={lookOf(due)} size={32} />
          <Text numberOfLines={2} style={[text.body, styles.dueName]}>
            {due.name}
          </Text>
          <View style={styles.dueAmount}>
            <FitText style={[text.title, text.num]}>{money(due.amount)}</FitText>
          </View>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * Each `day` has a transparent border from the start, so that marking today only colours it and
 * does not shift the cell's content. Today sets the border and picked sets the background, so one
 * day can show both marks at once. Weekday names and days share `flex: 1` within a `week` row,
 * which puts each name above its column.
 */
const styles = StyleSheet.create({
  calendar: { gap: spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titles: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2 },
  arrow: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.cloud,
  },
  arrowPressed: { backgroundColor: colors.neutral },
  week: { flexDirection: 'row' },
  weekday: { flex: 1, textAlign: 'center', paddingBottom: spacing.xs },
  day: {
    flex: 1,
    minWidth: 0,
    minHeight: 50,
    alignItems: 'center',
    gap: 2,
    paddingVertical: 5,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: radius.sm,
  },
  today: { borderColor: colors.green600 },
  picked: { backgroundColor: colors.mint },
  pressed: { opacity: 0.6 },
  number: { fontSize: font.small, lineHeight: 18, fontFamily: fontFamily.regular, color: colors.ink },
  pickedNumber: { fontFamily: fontFamily.semibold, color: colors.forest },
  looks: { flexDirection: 'row', alignItems: 'center', height: 16 },
  overlapping: { marginLeft: -3 },
  further: { fontSize: 11, lineHeight: 16, fontFamily: fontFamily.medium, color: colors.slate },
  dues: { gap: spacing.sm, paddingTop: spacing.md, borderTopWidth: 1, borderTopColor: colors.border },
  due: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 44 },
  dueName: { flex: 1, minWidth: 0 },
  dueAmount: { maxWidth: '50%' },
});
