import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { DateSpan } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { dotted } from '@/core/dotted';
import { Card } from '@/ui/card';
import { FitText } from '@/ui/fit-text';
import { useRoomForWords } from '@/ui/large-text';
import { useChartWidth } from '@/ui/responsive';
import { colors, radius, spacing, text } from '@/ui/theme';

type BreakdownCardProps = {
  range: DateSpan;
  /** What else the figures are limited to. */
  note: string | null;
  right?: ReactNode;
  stats: readonly { label: string; value: string }[];
  /** How the figures are meant. */
  hint?: string | false;
  children: ReactNode;
};

/** A chart of a period with its two main figures. */
export function BreakdownCard({ range, note, right, stats, hint, children }: BreakdownCardProps) {
  const formatSpan = useSpanFormat();
  const dates = formatSpan(range);
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text style={[text.fine, styles.dates, useRoomForWords()]}>{dotted(dates, note)}</Text>
        {right}
      </View>
      {children}
      <View style={styles.stats}>
        {stats.map((stat) => (
          <Stat key={stat.label} {...stat} />
        ))}
      </View>
      {hint && <Text style={text.fine}>{hint}</Text>}
    </Card>
  );
}

/** The room that a chart has in it. */
export const useBreakdownChartWidth = () => useChartWidth(4 * spacing.md + 2);

function Stat({ label, value }: { label: string; value: string }) {
  return (
    <View style={[styles.stat, useRoomForWords()]}>
      <Text style={text.fine}>{label}</Text>
      <FitText style={text.title}>{value}</FitText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.md,
    rowGap: spacing.sm,
  },
  dates: { minWidth: 0 },
  stats: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  stat: {
    minWidth: 0,
    justifyContent: 'space-between',
    gap: 2,
    padding: 12,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
});
