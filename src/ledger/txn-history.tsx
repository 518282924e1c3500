import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp, useMoneyDecimals } from '@/core/app-state';
import { useToday } from '@/core/present-day';
import type { Cashflow } from '@/core/records';
import { useText } from '@/i18n/text';
import { Badge } from '@/ui/badge';
import { TxnIcon } from '@/ui/category-icons';
import { EmptyState } from '@/ui/empty-state';
import { FitText } from '@/ui/fit-text';
import { SYSTEM } from '@/ui/illustrations';
import { useMostLines, useRoomForName } from '@/ui/large-text';
import { RowPicture, usePictureRow } from '@/ui/row-picture';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { directionOf } from './money-change';
import { Months } from './months';

export type HistoryEntry = Pick<Cashflow, 'id' | 'date' | 'happened' | 'type' | 'kind' | 'amount'>;

type RowTexts<T> = {
  titleFor: (entry: T) => string;
  subtitleFor: (entry: T) => string;
  line3For?: (entry: T) => string | null | undefined;
  onPress: (entry: T) => void;
  /** Entries of a debt: money in makes it grow, so the colours change sides. */
  debtMode?: boolean;
};

export type TxnHistoryProps<T> = RowTexts<T> & {
  /** Newest first. */
  flows: readonly T[];
  /** Which entries the sums of the months hold; without it all. */
  counts?: (entry: T, place: number, month: readonly T[]) => boolean;
};

/** Entries of the wealth ledger, month by month. */
export function TxnHistory<T extends HistoryEntry>({
  flows,
  counts = () => true,
  ...row
}: TxnHistoryProps<T>) {
  const today = useToday();
  return (
    <Months
      entries={flows}
      total={(entries) => <MonthTotal entries={entries.filter(counts)} debtMode={row.debtMode ?? false} />}
    >
      {(entry, below) => (
        <Row
          key={entry.id}
          entry={entry}
          ruled={below}
          upcoming={entry.date > today && !entry.happened}
          {...row}
        />
      )}
    </Months>
  );
}

/** Green where the household gains. */
export function toneOf(gain: boolean, debtMode: boolean) {
  return gain !== debtMode
    ? { ink: colors.positive, ground: colors.positiveSoft }
    : { ink: colors.danger, ground: colors.dangerSoft };
}

type MonthTotalProps = { entries: readonly HistoryEntry[]; debtMode: boolean };

function MonthTotal({ entries, debtMode }: MonthTotalProps) {
  const { signedMoney, hideBalances } = useApp();
  const decimals = useMoneyDecimals();
  const total = entries.reduce((sum, { type, amount }) => sum + (type === 'In' ? amount : -amount), 0);
  const direction = hideBalances ? 0 : directionOf(total, decimals);
  return (
    <Text style={[styles.total, { color: direction ? toneOf(direction > 0, debtMode).ink : colors.slate }]}>
      {signedMoney(total)}
    </Text>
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
  const lines = useMostLines(2);
  const titleLines = useMostLines(3); // Beside billions, "Paid from Joint account" needs them.
  const pictureRow = usePictureRow();
  const title = titleFor(entry);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onPress(entry)}
      style={({ pressed }) => [
        styles.row,
        pictureRow,
        ruled && styles.ruled,
        upcoming && styles.upcoming,
        pressed && styles.pressed,
      ]}
    >
      <RowPicture>
        <View style={[styles.tile, { backgroundColor: ground }]}>
          <TxnIcon type={type} kind={kind} size={20} color={ink} />
        </View>
      </RowPicture>
      <View style={styles.texts}>
        <View style={styles.titleRow}>
          <View style={[styles.name, useRoomForName(title)]}>
            <Text numberOfLines={titleLines} style={styles.title}>
              {title}
            </Text>
            {upcoming && <Badge label={t('txn.soon')} />}
          </View>
          <View style={styles.amountBox}>
            <FitText style={[styles.amount, { color: ink }]}>
              {`${type === 'In' ? '+' : '−'} ${money(amount)}`}
            </FitText>
          </View>
        </View>
        <Text numberOfLines={lines} style={text.fine}>
          {subtitleFor(entry)}
        </Text>
        {line3 ? (
          <Text numberOfLines={lines} style={text.fine}>
            {line3}
          </Text>
        ) : null}
      </View>
    </Pressable>
  );
}

type EmptyHistoryProps = {
  label?: string;
  sub?: string;
  action?: ReactNode;
  /** A range or a filter left nothing. */
  searched?: boolean;
};

/** In place of the history. */
export function EmptyHistory({ label, ...rest }: EmptyHistoryProps) {
  const t = useText();
  return <EmptyState image={SYSTEM.listEmpty} title={label ?? t('txn.emptyHistory')} {...rest} />;
}

const styles = StyleSheet.create({
  total: { ...text.num, fontSize: font.small, fontFamily: fontFamily.bold },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: spacing.md,
    outlineOffset: -2, // The card cuts off what stands out of it.
  },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  upcoming: { opacity: 0.5 },
  pressed: { backgroundColor: colors.cloud },
  tile: { width: 40, height: 40, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  // Only the title shares its line with the amount, so that names below have room.
  titleRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', columnGap: spacing.sm },
  name: {
    minWidth: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: spacing.sm,
    rowGap: 2,
  },
  title: { ...text.title, flexShrink: 1 },
  amountBox: { maxWidth: '100%', marginLeft: 'auto' },
  amount: { ...text.num, fontSize: font.body, fontFamily: fontFamily.bold, textAlign: 'right' },
});
