import { StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { useText } from '@/i18n/text';
import type { SubscriptionPrice } from '@/spending/records';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { colors, spacing, text } from '@/ui/theme';

type PriceHistoryProps = {
  /** Of one subscription, oldest first. */
  prices: readonly SubscriptionPrice[];
};

/** Every price there was, and those to come, each with its difference from the one before. */
export function PriceHistory({ prices: stored }: PriceHistoryProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  // A rise that was planned and taken back leaves the same price twice.
  const prices = stored.filter(({ amount }, place) => amount !== stored[place - 1]?.amount);
  if (prices.length <= 1) return <Text style={text.muted}>{t('flow.subs.noPriceChange')}</Text>;
  const rows = prices.map((price, place) => ({ ...price, before: prices[place - 1]?.amount })).reverse();
  return (
    <View>
      {rows.map(({ effective_from: from, amount, before }, place) => (
        <View key={from} style={[styles.row, place > 0 && styles.ruled]}>
          <Text style={[text.muted, text.num, styles.date]}>{dateText(from)}</Text>
          <View style={styles.change}>
            {before === undefined ? (
              <Text style={text.fine}>{t('flow.subs.firstPrice')}</Text>
            ) : (
              <Change by={exact(amount - before)} />
            )}
          </View>
          <View style={styles.amountBox}>
            <FitText style={[text.title, text.num, styles.amount]}>{money(amount)}</FitText>
          </View>
        </View>
      ))}
    </View>
  );
}

function Change({ by }: { by: number }) {
  const { signedMoney } = useApp();
  const color = by > 0 ? colors.danger : colors.positive;
  return (
    <>
      <Icon name={by > 0 ? 'ArrowUp' : 'ArrowDown'} size={14} color={color} />
      <View style={styles.difference}>
        <FitText style={[text.fine, { color }]}>{signedMoney(by)}</FitText>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingVertical: 12 },
  ruled: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.border },
  date: { width: 96 },
  change: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  difference: { flex: 1, minWidth: 0 },
  amountBox: { maxWidth: '45%' },
  amount: { textAlign: 'right' },
});
