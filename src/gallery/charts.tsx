/*
 * Shows the chart and hero components on one scrolling page, fed with computed or fixed figures
 * instead of anybody's records. The trend and cash flow figures come from sines of the index, so
 * they rise and fall but never differ between renders, and two small formatters turn them into
 * text. The samples are picked for their edge cases, too: series of unequal length, columns
 * without parts, values below zero and a ring without data. The only state is the switch between
 * 90 and 365 points, which changes the first trend chart and the title of its button.
 */
import { useState, type ReactNode } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { Button } from '@/ui/button';
import { BarColumns, type BarColumn } from '@/ui/charts/bar-columns';
import { CashflowBarChart } from '@/ui/charts/cashflow-bar-chart';
import { DonutChart } from '@/ui/charts/donut-chart';
import { groupChartSlices } from '@/ui/charts/slices';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { HeroKpi, HeroKpiGrid, ToolResultHero } from '@/ui/hero';
import { Icon } from '@/ui/icon';
import { useChartWidth } from '@/ui/responsive';
import { chart, chartOnForest, chartOther, colors, onForest, radius, spacing, text } from '@/ui/theme';

/**
 * Rounds first, as the sines leave fractions: 48200000.4 becomes "48,200,000 ₫". The locale is
 * fixed, so the separators do not follow the device.
 */
const money = (value: number) => `${Math.round(value).toLocaleString('en')} ₫`;
/**
 * The size is judged without the sign, so that -1500000 becomes "-1.5M" and not the bare number.
 * Nothing is rounded: 500000 gives "500K", but 1234567 would give "1.234567M", so it suits round
 * axis values.
 */
const short = (value: number) =>
  Math.abs(value) >= 1e6 ? `${value / 1e6}M` : Math.abs(value) >= 1e3 ? `${value / 1e3}K` : `${value}`;

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** Figures that look lively and are the same at every visit. */
function wave(count: number, from: number, to: number, swing: number) {
  // Both sines are zero at index 0, so a series starts exactly at `from`. It need not end exactly
  // at `to`, because the swing is still added there. The two sines together stay within 1.8 times
  // `swing`; a swing of 0 gives a straight line, as for the cost series.
  return Array.from({ length: count }, (_, i) => {
    // Runs from 0 at the first point to 1 at the last. Without the lower bound of 1, a single
    // point would divide 0 by 0 and come out as NaN.
    const way = i / Math.max(1, count - 1);
    return from + (to - from) * way + swing * (Math.sin(i * 0.7) + Math.sin(i * 0.23) * 0.8);
  });
}

/**
 * Days past the end of January roll over into the next months: index 31 is 1 February, and 90 days
 * end on 31 March. The date is made and printed in UTC, so no time zone can shift it by a day.
 */
const days = (count: number) =>
  Array.from({ length: count }, (_, i) => new Date(Date.UTC(2025, 0, 1 + i)).toISOString().slice(0, 10));

/**
 * Index 2 gives the label "15/3" and the tip "15 Mar – 21 Mar". Parts take their colour and label
 * by position; a fifth one would get the colour for the rest and no label. Called without parts,
 * it makes a column with an empty stack, which the "Nothing yet" sample relies on.
 */
const week = (i: number, ...parts: number[]): BarColumn => ({
  key: `${i}`,
  label: `${1 + i * 7}/${3}`,
  tip: `${1 + i * 7} Mar – ${7 + i * 7} Mar`,
  up: parts.map((value, part) => ({
    key: `${part}`,
    value,
    color: [colors.forest, '#22CCBC', '#CE5D21', '#1BA5FB'][part] ?? chartOther,
    label: ['Food', 'Home', 'Travel', 'Children'][part],
  })),
});

const flows = (count: number) =>
  Array.from({ length: count }, (_, i) => {
    // Income stays between 33 and 51 million, spending between 8 and 52 million. As they swing at
    // different speeds, the net takes both signs: about -6.5 million at index 0, about +41 million
    // at index 2.
    const inSum = 42e6 + 9e6 * Math.sin(i);
    const outSum = 30e6 + 22e6 * Math.sin(i * 1.7 + 1);
    // The names start over after December, so eighteen months show January to June twice, with
    // equal labels and tips. The remainder stays within the list, so the fallback is there for the
    // type alone.
    const month = MONTHS[i % 12] ?? '';
    return { label: month, tip: `${month} 2025`, inSum, outSum, net: inSum - outSum };
  });

/**
 * On the dark variant the border takes the colour of the background instead of being left out, so
 * both variants keep the same inner width.
 */
function Shown({ title, dark = false, children }: { title: string; dark?: boolean; children: ReactNode }) {
  return (
    <View style={{ gap: spacing.sm }}>
      <Text style={text.muted}>{title}</Text>
      <View
        style={{
          padding: spacing.md,
          borderRadius: radius.lg,
          borderWidth: 1,
          borderColor: dark ? colors.forest : colors.border,
          backgroundColor: dark ? colors.forest : colors.white,
        }}
      >
        {children}
      </View>
    </View>
  );
}

export default function Charts() {
  const width = useChartWidth(66);
  const [year, setYear] = useState(false);
  // Sets the length of the values and of the dates of the first chart alike, so that each point
  // keeps its date when the button switches the span.
  const count = year ? 365 : 90;
  // Eleven values in falling order, more than a ring can show legibly. They add up to 103, so they
  // are amounts and not percentages.
  const slices = groupChartSlices([40, 22, 14, 9, 6, 4, 3, 2, 1, 1, 1].map((value) => ({ value })));
  // What the grouping left out of the head goes last, as one slice in the colour for the rest. The
  // second ring below takes just the first two slices, and the third gets none.
  const ring = [...slices.head, { value: slices.otherValue, color: chartOther }];

  return (
    <ScrollView contentContainerStyle={{ padding: spacing.md, gap: spacing.lg, maxWidth: 760 }}>
      <Shown title="Net worth on the dark hero" dark>
        <InteractiveTrendChart
          series={[
            {
              label: 'Net worth',
              color: chartOnForest.netWorth,
              values: wave(count, 2.1e9, year ? 3.2e9 : 2.4e9, 3e7),
            },
            {
              label: 'Before',
              color: onForest.muted,
              values: wave(count, 2e9, 2.3e9, 1e7),
              dashed: true,
              opacity: 0.6,
            },
          ]}
          dates={days(count)}
          width={width}
          height={180}
          format={money}
          dateFormat={(date) => date}
          axisColor={onForest.faint}
          minSpanRatio={0.15}
          fillUnder
        />
      </Shown>
      <Button
        title={year ? '90 days' : '365 days'}
        size="sm"
        variant="secondary"
        onPress={() => setYear(!year)}
      />
      <Shown title="Value against cost">
        <InteractiveTrendChart
          series={[
            { label: 'Value', color: chart.asset, values: wave(24, 3e8, 5e8, 2e7) },
            { label: 'Cost', color: chart.debt, values: wave(16, 2.8e8, 3.6e8, 0) },
          ]}
          dates={days(24)}
          width={width}
          format={money}
          dateFormat={(date) => date}
          cursorColor={colors.inputBorder}
          baseline={0}
        />
      </Shown>
      <Shown title="Weeks, stacked">
        <BarColumns
          cols={[
            week(0, 4e6, 2e6, 1e6),
            week(1, 3e6, 3e6),
            week(2, 5e6, 1e6, 2e6, 1e6),
            week(3, 2e6, 2e6, 5e5),
          ]}
          width={width}
          format={money}
          formatAxis={short}
        />
      </Shown>
      <Shown title="Many cycles, hatched, money back below zero">
        <BarColumns
          cols={Array.from({ length: 18 }, (_, i) => ({
            ...week(i, 3e6 + 2e6 * Math.sin(i), 1e6),
            down: [{ key: 'back', value: i % 3 === 0 ? 1.5e6 : 0, color: colors.danger, label: 'Paid back' }],
          }))}
          width={width}
          height={170}
          format={money}
          formatAxis={short}
          hatchFocus
        />
      </Shown>
      <Shown title="Nothing yet">
        <BarColumns cols={[week(0), week(1), week(2)]} width={width} format={money} formatAxis={short} />
      </Shown>
      <Shown title="Cash flow, five months">
        <CashflowBarChart months={flows(5)} width={width} height={160} format={money} formatAxis={short} />
      </Shown>
      <Shown title="Cash flow, eighteen months">
        <CashflowBarChart months={flows(18)} width={width} height={160} format={money} formatAxis={short} />
      </Shown>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.lg, alignItems: 'center' }}>
        <DonutChart data={ring} size={196} />
        <DonutChart data={ring.slice(0, 2)} size={128} stroke={16} />
        <DonutChart data={[]} size={128} stroke={16} />
      </View>
      <ToolResultHero
        icon={<Icon name="ChartLineUp" size={28} color={onForest.text} />}
        eyebrow="You would pay off everything in"
        value="4 years 2 months"
        valueTone="good"
        valueTrend="down"
        sub="14 months sooner than today"
        note="Assuming the interest rate stays the same"
        stats={[
          { key: 'a', label: 'Interest saved', value: money(48_200_000), tone: 'good' },
          { key: 'b', label: 'Total interest', value: money(1_234_567_890_123), tone: 'bad' },
          { key: 'c', label: 'Last payment', value: 'March 2029' },
        ]}
      />
      <View style={{ padding: spacing.md, borderRadius: radius.xl, backgroundColor: colors.forest }}>
        <HeroKpiGrid>
          <HeroKpi
            icon={<Icon name="Coins" size={16} color={onForest.faint} />}
            label="Held"
            value={money(3.2e8)}
          />
          <HeroKpi
            icon={<Icon name="Target" size={16} color={onForest.faint} />}
            label="Target"
            value={money(5e8)}
          />
        </HeroKpiGrid>
      </View>
    </ScrollView>
  );
}
