/*
 * Draws the period filter, the insights and the list cards, mostly from fixed samples. Each period
 * block keeps a range of its own: the filter replaces it, and the range before, the line points
 * and the columns are worked out afresh on the next render. The insights and cards take their
 * content from constants and touch no state.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { formatCurrency } from '@/core/number-format';
import { today } from '@/core/today';
import { bucketsFor, columnBuckets } from '@/spending/buckets';
import { type PeriodRange, previousRange, rangeForPreset } from '@/spending/periods';
import { useColumnLabel } from '@/spending-ui/column-labels';
import { type InsightItem, Insights } from '@/spending-ui/insights-box';
import { PeriodFilter } from '@/spending-ui/period-filter';
import { Badge } from '@/ui/badge';
import { Card } from '@/ui/card';
import { ConfirmProvider } from '@/ui/confirm';
import { Icon } from '@/ui/icon';
import { BasicRow, ListCard } from '@/ui/list-card';
import { pageColumn } from '@/ui/responsive';
import { colors, spacing, text } from '@/ui/theme';
import { ToastProvider } from '@/ui/toast';

/**
 * Goes to the filter and to each period function alike. With different values the figures in the
 * card would rest on another payday than the range picked above them.
 */
const PAYDAY = 25;
/**
 * Currency and language are fixed here, so the sample amounts do not follow the app's settings.
 */
const money = (amount: number) => formatCurrency(amount, 'VND', 'en');

const insights: InsightItem[] = [
  {
    key: 'rate',
    icon: 'rate',
    title: 'Investing rate',
    body: 'You put 12% of your income into investments.',
  },
  {
    key: 'over',
    icon: 'warn',
    title: 'Spending more than income',
    body: 'Spending and investing are 1,250,000 ₫ more than income. See what you can trim before the next payday.',
  },
  { key: 'link', icon: 'link', title: 'Not linked to an asset', body: 'Open each one and pick an asset.' },
];

/**
 * The radius is half of the side, 24 of 48, which makes the tile a circle.
 */
function Thumb({ name }: { name: 'House' | 'Receipt' }) {
  return (
    <View
      style={{
        width: 48,
        height: 48,
        borderRadius: 24,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: colors.sky,
      }}
    >
      <Icon name={name} size={24} color={colors.ink} />
    </View>
  );
}

/**
 * `share` is a percentage, meant to lie between 0 and 100, and becomes the width of the inner bar.
 * The loan's 38 is written by hand and agrees with its amounts: 755,000,000 of 2,000,000,000 is no
 * longer owed, which is 37.75%.
 */
function Track({ share }: { share: number }) {
  return (
    <View style={{ height: 8, borderRadius: 4, backgroundColor: colors.neutral }}>
      <View style={{ width: `${share}%`, height: 8, borderRadius: 4, backgroundColor: colors.forest }} />
    </View>
  );
}

function Period({ first }: { first: 'cur' | 'c6' }) {
  // The function form works out the preset on the first render only, so a later change of `first`
  // would not undo the range picked since.
  const [range, setRange] = useState<PeriodRange>(() => rangeForPreset(first, today(), PAYDAY));
  const labels = useColumnLabel();
  const before = previousRange(range, PAYDAY);
  // The card shows two divisions of one range: `bucketsFor` gives the number of line points,
  // `columnBuckets` the columns. The `unit` of the columns decides their labels, as a week is
  // named by its start and anything else by its end.
  const columns = columnBuckets(range, PAYDAY);
  return (
    <View style={{ gap: spacing.sm }}>
      <PeriodFilter value={range} onChange={setRange} payday={PAYDAY} defaultPreset={first} />
      <Card style={{ gap: spacing.sm }}>
        <BasicRow label="Period" value={`${range.start} – ${range.end}`} strong />
        <BasicRow label="The one before" value={`${before.start} – ${before.end}`} />
        <BasicRow label="Points of the line" value={`${bucketsFor(range, PAYDAY).buckets.length}`} />
        <BasicRow
          label="Columns"
          value={columns.buckets
            .map(({ start, end }) => (columns.unit === 'week' ? labels.week(start) : labels.cycle(end)))
            .join(' · ')}
        />
      </Card>
    </View>
  );
}

export default function Spending() {
  return (
    <ConfirmProvider>
      <ToastProvider>
        <ScrollView>
          <View style={[pageColumn, { padding: spacing.md, gap: spacing.lg }]}>
            <Period first="cur" />
            <Period first="c6" />
            <Insights items={insights} />
            <ListCard
              thumb={<Thumb name="House" />}
              title="Home loan at the bank around the corner"
              right={<Badge label="Over" tone="loss" />}
              sub="Shared · An Bình Bank"
              track={<Track share={38} />}
              stats={[
                { label: 'Balance left', value: money(1_245_000_000), strong: true },
                { label: 'Original amount', value: money(2_000_000_000) },
                { label: 'Next', value: '3 Jan 2027 · in 2d', color: colors.warning },
              ]}
              onPress={() => {}}
              a11y="Home loan, 1,245,000,000 ₫"
            />
            <ListCard
              thumb={<Thumb name="Receipt" />}
              title="Electricity"
              stats={[{ label: 'Latest', value: money(845_000), strong: true }]}
            />
            <Text style={text.muted}>An empty list of insights draws nothing:</Text>
            <Insights items={[]} />
          </View>
        </ScrollView>
      </ToastProvider>
    </ConfirmProvider>
  );
}
