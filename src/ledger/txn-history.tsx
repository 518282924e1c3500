import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import type { Cashflow } from '@/core/records';
import { useText } from '@/i18n/text';
import { Badge, Button, EmptyState, FitText } from '@/ui';
import { TxnIcon } from '@/ui/category-icons';
import { SYSTEM } from '@/ui/illustrations';
import { listIdentity, takeMonthPages } from '@/ui/list-pages';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import { groupByMonth, type MonthGroup } from './monthly-flows';

export type HistoryEntry = Pick<Cashflow, 'id' | 'date' | 'happened' | 'type' | 'kind' | 'amount'>;

type RowTexts<T> = {
  titleFor: (entry: T) => string;
  subtitleFor: (entry: T) => string;
  line3For?: (entry: T) => string | null | undefined;
  onPress: (entry: T) => void;
  /** Entries of a debt: money in makes it grow, so the colours change sides. */
  debtMode?: boolean;
};

type Counted<T> = {
  /** Which entries the sums of the months hold; without it all. */
  counts?: (entry: T) => boolean;
};

export type TxnHistoryProps<T> = RowTexts<T> &
  Counted<T> & {
    /** Newest first. */
    flows: readonly T[];
  };

/** Entries of the wealth ledger in one card a month; older months on demand. */
export function TxnHistory<T extends HistoryEntry>({ flows, ...row }: TxnHistoryProps<T>) {
  const t = useText();
  const identity = listIdentity(flows);
  const [{ pages, of }, setPaging] = useState({ pages: 1, of: identity });
  if (of !== identity) setPaging({ pages: 1, of: identity });
  const { visible, hiddenMonths, hiddenItems } = takeMonthPages(groupByMonth(flows), pages);
  return (
    <View style={styles.months}>
      {visible.map((month) => (
        <Month key={month.ym} month={month} {...row} />
      ))}
      {hiddenMonths > 0 && (
        <Button
          variant="secondary"
          title={t('txn.showMore', { n: hiddenItems })}
          onPress={() => setPaging({ pages: pages + 1, of: identity })}
        />
      )}
    </View>
  );
}

const signOf = (amount: number) => (amount < 0 ? '−' : '+');

/** Green where the household gains. */
export function toneOf(gain: boolean, debtMode: boolean) {
  return gain !== debtMode
    ? { ink: colors.positive, ground: colors.positiveSoft }
    : { ink: colors.danger, ground: colors.dangerSoft };
}

type MonthProps<T> = RowTexts<T> & Counted<T> & { month: MonthGroup<T> };

function Month<T extends HistoryEntry>({ month, counts = () => true, ...row }: MonthProps<T>) {
  const t = useText();
  const { money, hideBalances } = useApp();
  const today = useToday();
  const decimals = useMoneyDecimals();
  const { ym, items } = month;
  const [year = '', number = ''] = ym.split('-');
  const name = t('chart.monthNames').split('|')[Number(number) - 1] ?? number;
  const total = items
    .filter(counts)
    .reduce((sum, { type, amount }) => sum + (type === 'In' ? amount : -amount), 0);
  const neutral = hideBalances || Number(total.toFixed(decimals)) === 0;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.month}>
          {t('chart.monthFull', { m: name, y: year })}
        </Text>
        <Text
          style={[
            styles.total,
            { color: neutral ? colors.slate : toneOf(total >= 0, row.debtMode ?? false).ink },
          ]}
        >
          {(neutral ? '' : signOf(total)) + money(Math.abs(total))}
        </Text>
      </View>
      {items.map((entry, place) => (
        <Row
          key={entry.id}
          entry={entry}
          ruled={place > 0}
          upcoming={entry.date > today && !entry.happened}
          {...row}
        />
      ))}
    </View>
  );
}

function Row<T extends HistoryEntry>({
  entry,
  ruled,
  upcoming,
  titleFor,
  subtitleFor,
  line3For,
  onPress,
  debtMode = false,
}: RowTexts<T> & { entry: T; ruled: boolean; upcoming: boolean }) {
  const t = useText();
  const { money } = useApp();
  const { type, kind, amount } = entry;
  const { ink, ground } = toneOf(type === 'In', debtMode);
  const line3 = line3For?.(entry);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onPress(entry)}
      style={({ pressed }) => [
        styles.row,
        ruled && styles.ruled,
        upcoming && styles.upcoming,
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.tile, { backgroundColor: ground }]}>
        <TxnIcon type={type} kind={kind} size={20} color={ink} />
      </View>
      <View style={styles.texts}>
        <View style={styles.titleRow}>
          <View style={styles.name}>
            <Text numberOfLines={2} style={styles.title}>
              {titleFor(entry)}
            </Text>
            {upcoming && <Badge label={t('txn.soon')} />}
          </View>
          <View style={styles.amountBox}>
            <FitText style={[styles.amount, { color: ink }]}>
              {`${type === 'In' ? '+' : '−'} ${money(amount)}`}
            </FitText>
          </View>
        </View>
        <Text numberOfLines={2} style={styles.line}>
          {subtitleFor(entry)}
        </Text>
        {line3 ? (
          <Text numberOfLines={2} style={styles.line}>
            {line3}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

/** In place of the history; `label` says when a range or a filter left nothing. */
export function EmptyHistory({ label, sub }: { label?: string; sub?: string }) {
  const t = useText();
  return <EmptyState image={SYSTEM.listEmpty} title={label ?? t('txn.emptyHistory')} sub={sub} />;
}

const styles = StyleSheet.create({
  months: { gap: spacing.md },
  card: {
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.lg,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.md,
    paddingVertical: 10,
    paddingHorizontal: spacing.md,
    backgroundColor: colors.cloud,
  },
  month: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.ink },
  total: { ...text.num, fontSize: font.small, fontFamily: fontFamily.bold },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: spacing.md },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  upcoming: { opacity: 0.5 },
  pressed: { backgroundColor: colors.cloud },
  tile: { width: 40, height: 40, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  // Only the title shares its line with the amount, so that names below have room.
  titleRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: spacing.sm },
  name: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 100,
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: spacing.sm,
    rowGap: 2,
  },
  title: { flexShrink: 1, fontSize: font.body, fontFamily: fontFamily.semibold, color: colors.ink },
  line: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: colors.slate },
  amountBox: { maxWidth: '100%', marginLeft: 'auto' },
  amount: { ...text.num, fontSize: font.body, fontFamily: fontFamily.bold, textAlign: 'right' },
});
