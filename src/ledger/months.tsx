import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { Button } from '@/ui/button';
import { listIdentity, takeMonthPages } from '@/ui/list-pages';
import { colors, font, fontFamily, radius, spacing } from '@/ui/theme';

import { groupByMonth } from './monthly-flows';

type MonthsProps<T> = {
  /** Newest first. */
  entries: readonly T[];
  /** At the end of a month's heading. */
  total?: (entries: readonly T[]) => ReactNode;
  /** A row is told whether another one stands above it. */
  children: (entry: T, below: boolean) => ReactNode;
};

/** Entries of the wealth ledger in one card a month; older months on demand. */
export function Months<T extends { id: string; date: string }>({ entries, total, children }: MonthsProps<T>) {
  const t = useText();
  const { num } = useNumberFormat();
  const identity = listIdentity(entries);
  const [{ pages, of }, setPaging] = useState({ pages: 1, of: identity });
  if (of !== identity) setPaging({ pages: 1, of: identity });
  const { visible, hiddenMonths, hiddenItems } = takeMonthPages(groupByMonth(entries), pages);
  const names = t('chart.monthNames').split('|');

  return (
    <View style={styles.months}>
      {visible.map(({ ym, items }) => {
        const [year = '', number = ''] = ym.split('-');
        return (
          <View key={ym} style={styles.card}>
            <View style={styles.head}>
              <Text role="heading" aria-level={2} style={styles.month}>
                {t('chart.monthFull', { m: names[Number(number) - 1] ?? number, y: year })}
              </Text>
              {total?.(items)}
            </View>
            {items.map((entry, place) => children(entry, place > 0))}
          </View>
        );
      })}
      {hiddenMonths > 0 && (
        <Button
          variant="secondary"
          title={t('txn.showMore', { n: num(hiddenItems, 0) })}
          onPress={() => setPaging({ pages: pages + 1, of: identity })}
        />
      )}
    </View>
  );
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
});
