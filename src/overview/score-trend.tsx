import { StyleSheet, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { useSpanFormat } from '@/core/date-pattern';
import { comparableTrend, currentVersionTrend, type HealthScore } from '@/core/health';
import type { Snapshot } from '@/core/records';
import { useText } from '@/i18n/text';
import { Card } from '@/ui/card';
import { colors, font, fontFamily, spacing, text } from '@/ui/theme';

type ScoredClosing = Snapshot & { health_overall: number };

const isScored = (closing: Snapshot): closing is ScoredClosing => closing.health_overall !== null;

type ScoreTrendProps = { score: HealthScore; closings: readonly Snapshot[] };

/** How the score went over the closings; those scored by older rules or other pillars are only counted. */
export function ScoreTrend({ score, closings }: ScoreTrendProps) {
  const t = useText();
  const formatSpan = useSpanFormat();
  const scored = closings.filter(isScored);
  const current = currentVersionTrend(scored);
  const points = comparableTrend(current, score);
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last || points.length < 2) return null;
  const notes = [
    ['health.trendVersionNote', scored.length - current.length],
    ['health.trendMetricsNote', current.length - points.length],
  ] as const;
  return (
    <Card style={styles.card}>
      <View style={styles.ends}>
        <Text role="heading" aria-level={2} style={text.h4}>
          {t('health.trendTitle')}
        </Text>
        <Text style={text.muted}>{t('health.periods', { count: points.length })}</Text>
      </View>
      <Sparkline values={points.map((closing) => closing.health_overall)} />
      <View style={styles.ends}>
        <Text style={styles.dates}>{formatSpan({ start: first.as_of, end: last.as_of })}</Text>
        <Text style={styles.scores}>
          {Math.round(first.health_overall)} → {Math.round(last.health_overall)}
        </Text>
      </View>
      {notes.map(
        ([note, count]) =>
          count > 0 && (
            <Text key={note} style={styles.note}>
              {t(note, { count })}
            </Text>
          ),
      )}
    </Card>
  );
}

const WIDTH = 300;
const HEIGHT = 76;
const PAD = 8;

/** Two or more scores from 0 to 100 as a line over the full width. */
function Sparkline({ values }: { values: readonly number[] }) {
  const step = (WIDTH - 2 * PAD) / (values.length - 1);
  const rise = HEIGHT - 2 * PAD;
  const points = values.map((value, at) => {
    const share = Math.min(100, Math.max(0, value)) / 100;
    return `${PAD + at * step} ${PAD + rise * (1 - share)}`;
  });
  const line = `M ${points.join(' L ')}`;
  return (
    <Svg
      width="100%"
      height={HEIGHT}
      viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
      preserveAspectRatio="none"
      aria-hidden
    >
      <Path d={`${line} L ${WIDTH - PAD} ${HEIGHT} L ${PAD} ${HEIGHT} Z`} fill={colors.mint} />
      <Path
        d={line}
        fill="none"
        stroke={colors.forest}
        strokeWidth={2.5}
        strokeLinejoin="round"
        strokeLinecap="round"
        vectorEffect="non-scaling-stroke"
      />
    </Svg>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  ends: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: spacing.md,
  },
  dates: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  scores: { ...text.num, fontSize: font.small, fontFamily: fontFamily.bold, color: colors.ink },
  note: { fontSize: font.tiny, lineHeight: 18, fontFamily: fontFamily.regular, color: colors.tertiary },
});
