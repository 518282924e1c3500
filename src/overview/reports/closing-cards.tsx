/*
 * Shows closings as cards: a month's card opens its report when pressed, a year's card is only
 * read. Both get a `ClosingItem` in which the change since the closing before is already worked
 * out, so a card needs no other closing. That change becomes one text and a direction, which set
 * the badge's label and tone; an item without a change gets a label for the first period instead.
 */
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useNumberFormat } from '@/core/number-format';
import { useText } from '@/i18n/text';
import { type Direction, useMoneyChange } from '@/ledger/money-change';
import { Badge } from '@/ui/badge';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { Icon } from '@/ui/icon';
import { useLargeText } from '@/ui/large-text';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import type { ClosingCost, ClosingItem } from './closing-items';

/** A line as high as one with text. */
const BLANK = '\u00a0';
/**
 * Keyed by `Direction`. The key of a loss is a string because a bare -1 cannot be a key in an
 * object literal; looking it up with the number -1 finds it all the same.
 */
const TONES = { 1: 'gain', 0: 'neutral', '-1': 'loss' } as const;
/**
 * Undefined leaves a figure in the colour of its text style.
 */
const INKS = { 1: colors.positive, 0: undefined, '-1': colors.danger } as const;

/** "▲ +1,200,000 ₫ · +3.1%"; null for the first closing. */
function useChangeText(): (item: ClosingItem) => { label: string; direction: Direction } | null {
  const { hideBalances } = useApp();
  const { signedPct } = useNumberFormat();
  const changeOf = useMoneyChange();
  // A hook that returns a plain function, so cards call it at their top level and hand the item to
  // the result.
  return ({ deltaNet, deltaPct }) => {
    if (deltaNet === null) return null;
    const { label, direction } = changeOf(deltaNet);
    // The percentage goes when balances are hidden, and also when there is none to give: a rise
    // from 1 to 100 has a `deltaNet` of 99 but a null `deltaPct`, and shows the amount alone.
    const pct = deltaPct === null || hideBalances ? '' : ` · ${signedPct(deltaPct)}`;
    return { label: label + pct, direction };
  };
}

type MonthCardProps = {
  item: ClosingItem;
  /** Missing for closings without figures of single assets. */
  cost?: ClosingCost;
  /** The costs are still read: the card has room for them. */
  waiting: boolean;
};

/**
 * With cells of half the width, assets and debts fill the first row. The single blank cell shown
 * while waiting opens the second, where cost and gain then appear without making the card higher.
 */
export function MonthCard({ item, cost, waiting }: MonthCardProps) {
  const t = useText();
  const router = useRouter();
  const dateText = useDateFormat();
  const { money } = useApp();
  const changeOf = useMoneyChange();
  const change = useChangeText()(item);
  const { id, as_of, net_worth, total_assets, total_liabilities } = item.snapshot;
  // Undefined only without `cost`. A gain of 0 still gives an object, so its figure is shown.
  const pnl = cost && changeOf(cost.pnl);
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => router.push({ pathname: '/report/[id]', params: { id } })}
      style={({ pressed }) => [styles.area, pressed && styles.pressed]}
    >
      <Card style={styles.card}>
        <View style={styles.head}>
          <Text style={text.title}>{dateText(as_of)}</Text>
          <Badge
            label={change?.label ?? t('reports.firstPeriod')}
            tone={change ? TONES[change.direction] : 'neutral'}
          />
        </View>
        <View style={styles.total}>
          <View style={styles.grow}>
            <FitText style={styles.netWorth}>{money(net_worth)}</FitText>
          </View>
          <Icon name="CaretRight" size={18} color={colors.slate} />
        </View>
        <Stats>
          <Stat label={t('reports.statAssets')} value={money(total_assets)} />
          <Stat label={t('reports.statDebt')} value={money(total_liabilities)} />
          {waiting && <Stat label={BLANK} value={BLANK} />}
          {cost && <Stat label={t('reports.statCost')} value={money(cost.cost)} />}
          {pnl && <Stat label={t('reports.statPnl')} value={pnl.label} color={INKS[pnl.direction]} />}
        </Stats>
      </Card>
    </Pressable>
  );
}

export function YearCard({ item }: { item: ClosingItem }) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const change = useChangeText()(item);
  const { as_of, net_worth, total_assets, total_liabilities } = item.snapshot;
  // NaN for the first closing, which has no `since`; the check of `change` below keeps it from
  // being used.
  const before = Number(item.since?.slice(0, 4));
  // The badge names the year compared with only if it is not the one just before: for a closing of
  // 2026 after one of 2024, 2024 < 2025 holds and 2024 is named; after one of 2025 nothing is
  // added.
  const skipped = change !== null && before < Number(as_of.slice(0, 4)) - 1;
  // A year whose last closing is not of 31 December, such as one that has got to 2026-11-30, takes
  // the other wording, with the same date in it.
  const note = as_of.endsWith('12-31') ? 'reports.yearEndAt' : 'reports.yearLastAt';
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={text.title}>{t('reports.yearLabel', { year: as_of.slice(0, 4) })}</Text>
        <Badge
          label={
            change
              ? [change.label, skipped && t('reports.vsYear', { year: before })].filter(Boolean).join(' ')
              : t('reports.firstYear')
          }
          tone={change ? TONES[change.direction] : 'neutral'}
        />
      </View>
      <FitText style={styles.netWorth}>{money(net_worth)}</FitText>
      <Stats>
        <Stat label={t('reports.statAssets')} value={money(total_assets)} />
        <Stat label={t('reports.statDebt')} value={money(total_liabilities)} />
      </Stats>
      <Text style={text.fine}>{t(note, { date: dateText(as_of) })}</Text>
    </Card>
  );
}

const Stats = ({ children }: { children: ReactNode }) => <View style={styles.stats}>{children}</View>;

/**
 * Takes half the row, or all of it in large text. The hook stands first in its `&&`, so it runs on
 * every render, as hooks must.
 */
export function Stat({ label, value, color }: { label: string; value: string; color?: string }) {
  return (
    <View style={[styles.stat, useLargeText() && styles.whole]}>
      <Text style={text.fine}>{label}</Text>
      <FitText style={[text.title, color !== undefined && { color }]}>{value}</FitText>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { borderRadius: radius.lg },
  pressed: { opacity: 0.7 },
  card: { gap: 12 },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: spacing.md,
    rowGap: spacing.xs,
  },
  total: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1, minWidth: 0 },
  netWorth: { fontSize: font.h2, fontFamily: fontFamily.bold, color: colors.ink },
  stats: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  stat: { width: '50%', paddingRight: spacing.sm },
  whole: { width: '100%' },
});
