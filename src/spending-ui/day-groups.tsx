import { router } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDayFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import { categoryLabelOf } from '@/spending/labels';
import type { Category, Txn, Wallet } from '@/spending/records';
import { isScheduled } from '@/spending/totals';
import { Badge } from '@/ui/badge';
import { Button } from '@/ui/button';
import { FigureRow } from '@/ui/figure-row';
import { type DayGroup, groupByDay, takeDayPages, usePages } from '@/ui/list-pages';
import { lazyItem } from '@/ui/offscreen';
import { cardFrame, colors, font, fontFamily, spacing, text } from '@/ui/theme';

import { dayTotal } from './txn-direction';
import { TxnRow } from './txn-row';

type DayGroupsProps = {
  /** Newest first. */
  rows: readonly Txn[];
  /** Adds every amount up, without signs. */
  neutral?: boolean;
  subOf?: (txn: Txn) => string;
  /** The wallets from whose side transfers are seen. */
  scopeIds?: ReadonlySet<string>;
};

const openTxn = ({ id }: Txn) => router.push({ pathname: '/flow/txn/[id]', params: { id } });

/** Spending entries in one card a day; older days on demand. */
export function DayGroups({ rows, ...row }: DayGroupsProps) {
  const t = useText();
  const { num } = useNumberFormat();
  const { pages, showMore } = usePages(rows);
  const { visible, hiddenItems } = takeDayPages(groupByDay(rows), pages);
  const { categoryById, walletById } = useHf();
  const shared = { categoryById, walletById, today: useToday() };
  return (
    <View style={styles.days}>
      {visible.map((group) => (
        <Day key={group.day} group={group} {...shared} {...row} />
      ))}
      {hiddenItems > 0 && (
        <Button
          variant="secondary"
          title={t('txn.showMore', { n: num(hiddenItems, 0) })}
          onPress={showMore}
        />
      )}
    </View>
  );
}

type DayProps = Omit<DayGroupsProps, 'rows'> & {
  group: DayGroup<Txn>;
  categoryById: ReadonlyMap<string, Category>;
  walletById: ReadonlyMap<string, Wallet>;
  today: string;
};

function Day({ group, neutral, subOf, scopeIds, categoryById, walletById, today }: DayProps) {
  const t = useText();
  const formatDay = useDayFormat();
  const { money } = useApp();
  const { day, items } = group;
  const total = dayTotal(items, scopeIds, neutral);
  return (
    <View style={[styles.card, lazyItem()]}>
      <View style={styles.head}>
        <FigureRow figure={<Text style={styles.total}>{money(total)}</Text>}>
          <View accessible role="heading" aria-level={2} style={styles.date}>
            <Text style={styles.day}>{formatDay(day)}</Text>
            {items.some((txn) => isScheduled(txn, today)) && <Badge label={t('flow.scheduled.badge')} />}
          </View>
        </FigureRow>
      </View>
      {items.map((txn, place) => {
        const category = categoryById.get(txn.category_id ?? '');
        return (
          <TxnRow
            key={txn.id}
            txn={txn}
            first={place === 0}
            cat={category}
            wallet={walletById.get(txn.wallet_id)}
            to={walletById.get(txn.to_wallet_id ?? '')}
            categoryName={category ? categoryLabelOf(t, category) : ''}
            sub={subOf?.(txn)}
            neutral={neutral}
            scopeIds={scopeIds}
            onPress={openTxn}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  days: { gap: spacing.md },
  card: {
    paddingHorizontal: spacing.md,
    ...cardFrame,
  },
  head: { flexDirection: 'row', paddingTop: 12, paddingBottom: spacing.xs },
  date: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  day: { fontSize: font.small, fontFamily: fontFamily.semibold, color: colors.slate },
  total: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.slate,
  },
});
