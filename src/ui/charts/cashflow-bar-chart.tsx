import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Circle, G, Line, Path, Rect } from 'react-native-svg';

import { useText } from '@/i18n/text';
import { FitText } from '@/ui/fit-text';
import { colors, font, fontFamily, shadow, text } from '@/ui/theme';

import { yInPlot } from './axis';
import { cashflowLayout, RIGHT_INSET, type MonthFlowBar } from './cashflow-layout';
import { AxisLabels, GridLines, PeriodTargets, PlotScroll } from './plot-frame';
import { scrubArea, useScrub } from './scrub';

type CashflowBarChartProps = {
  months: readonly MonthFlowBar[];
  /** The axis included. */
  width?: number;
  height?: number;
  format: (value: number) => string;
  formatAxis: (value: number) => string;
};

const LABEL_SPACE = 22;
/** Months with their years are as wide as their bars. */
const LABEL_GAP = 4;
const PLOT_TOP = 16;
const PLOT_BOTTOM = 8;
const CARD_WIDTH = 204;

/** Money in and out of every month side by side, with the net result as a line through them. */
export function CashflowBarChart({
  months,
  width = 300,
  height = 150,
  format,
  formatAxis,
}: CashflowBarChartProps) {
  const { axis, ticks, gutter, visibleWidth, contentWidth, groupWidth, barWidth, scrolls } = cashflowLayout(
    months,
    width,
    formatAxis,
  );
  const t = useText();
  const spoken = months.map(
    ({ tip, inSum, outSum, net }) =>
      `${tip}: ${t('chart.in')} ${format(inSum)}, ${t('chart.out')} ${format(outSum)}, ${t('chart.net')} ${signed(net, format)}`,
  );
  const scrub = useScrub(
    (x) => Math.min(months.length - 1, Math.max(0, Math.floor(x / groupWidth))),
    months.length,
    {
      name: [t('chart.in'), t('chart.out'), t('chart.net')].join(', '),
      whole: spoken.join('. '),
      at: (index) => spoken[index] ?? '',
    },
  );
  const [tapped, setTapped] = useState<number | null>(null);

  if (months.length === 0) return <View style={{ width, height }} />;

  const chosen = scrolls ? tapped : scrub.index;
  const selected = chosen !== null && chosen < months.length ? chosen : null;
  const selectedMonth = selected === null ? undefined : months[selected];
  const drawingHeight = height - LABEL_SPACE;
  const yOf = (value: number) => yInPlot(value, axis, drawingHeight, PLOT_TOP, PLOT_BOTTOM);
  const centreOf = (index: number) => groupWidth * (index + 0.5);
  const marks = ticks.map((value) => ({ value, label: formatAxis(value), y: yOf(value) }));
  const zeroY = yOf(0);
  const cardLeft =
    selected === null
      ? 0
      : Math.max(0, Math.min(centreOf(selected) - CARD_WIDTH / 2, contentWidth - CARD_WIDTH));
  const netLine = months.map(({ net }, i) => `${i === 0 ? 'M' : 'L'}${centreOf(i)} ${yOf(net)}`).join('');

  return (
    <View style={[styles.chart, { width, height }]}>
      <AxisLabels ticks={marks} width={gutter} height={drawingHeight} />
      <PlotScroll
        width={visibleWidth}
        content={contentWidth}
        reveal={selected === null ? undefined : { from: cardLeft, to: cardLeft + CARD_WIDTH }}
      >
        <View
          style={[!scrolls && scrubArea, { width: contentWidth, height }]}
          {...(!scrolls && scrub.handlers)}
        >
          <View aria-hidden style={styles.untouched}>
            <Svg width={contentWidth} height={drawingHeight}>
              <GridLines ticks={marks} zeroY={zeroY} right={contentWidth - RIGHT_INSET} />
              {selected !== null && (
                <Line
                  x1={centreOf(selected)}
                  x2={centreOf(selected)}
                  y1={8}
                  y2={drawingHeight - 6}
                  stroke={colors.border}
                  strokeDasharray={[3, 3]}
                />
              )}
              {months.map(({ inSum, outSum }, i) => (
                // Not its `opacity`, for which Android keeps a picture of the whole drawing for every month.
                <G key={i} fillOpacity={selected === null || selected === i ? 1 : 0.35}>
                  <Rect
                    x={centreOf(i) - 1 - barWidth}
                    y={yOf(inSum)}
                    width={barWidth}
                    height={zeroY - yOf(inSum)}
                    rx={3}
                    fill={colors.positive}
                  />
                  <Rect
                    x={centreOf(i) + 1}
                    y={yOf(outSum)}
                    width={barWidth}
                    height={zeroY - yOf(outSum)}
                    rx={3}
                    fill={colors.danger}
                  />
                </G>
              ))}
              <Path
                d={netLine}
                fill="none"
                stroke={colors.forest}
                strokeWidth={2}
                strokeLinejoin="round"
                strokeLinecap="round"
              />
              {months.map(({ net }, i) => (
                <Circle
                  key={i}
                  cx={centreOf(i)}
                  cy={yOf(net)}
                  r={selected === i ? 4 : 2.5}
                  fill={colors.forest}
                  stroke={colors.white}
                />
              ))}
            </Svg>
            <View style={styles.labels}>
              {months.map(({ label }, i) => (
                <FitText
                  key={i}
                  minimumFontScale={0.7}
                  maxFontSizeMultiplier={1} // Its row is part of the drawing, like the axis labels.
                  style={[
                    styles.label,
                    { width: groupWidth - LABEL_GAP },
                    selected === i && styles.selectedLabel,
                  ]}
                >
                  {label}
                </FitText>
              ))}
            </View>
          </View>

          {scrolls && (
            <PeriodTargets
              names={spoken}
              width={groupWidth}
              chosen={selected}
              onPress={(index) => setTapped(selected === index ? null : index)}
            />
          )}

          {selectedMonth && <MonthCard month={selectedMonth} format={format} left={cardLeft} />}
        </View>
      </PlotScroll>
    </View>
  );
}

function signed(value: number, format: (value: number) => string): string {
  return `${value > 0 ? '+' : value < 0 ? '\u2212' : ''}${format(Math.abs(value))}`;
}

type MonthCardProps = { month: MonthFlowBar; format: (value: number) => string; left: number };

function MonthCard({ month: { tip, inSum, outSum, net }, format, left }: MonthCardProps) {
  const t = useText();
  const rows = [
    { label: t('chart.in'), value: signed(inSum, format), dot: colors.positive, color: colors.positive },
    { label: t('chart.out'), value: signed(-outSum, format), dot: colors.danger, color: colors.danger },
    { label: t('chart.net'), value: signed(net, format), dot: colors.forest, color: colors.ink },
  ];
  return (
    <View aria-hidden style={[styles.card, { left }]}>
      <Text style={styles.cardTitle} maxFontSizeMultiplier={1.2}>
        {tip}
      </Text>
      {rows.map(({ label, value, dot, color }) => (
        <View key={label} style={styles.row}>
          <View style={[styles.dot, { backgroundColor: dot }]} />
          <Text style={styles.rowLabel} maxFontSizeMultiplier={1.2}>
            {label}
          </Text>
          <View style={styles.rowValue}>
            <FitText style={[styles.value, { color }]} minimumFontScale={0.7} maxFontSizeMultiplier={1.2}>
              {value}
            </FitText>
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row' },
  untouched: { pointerEvents: 'none' },
  labels: { flexDirection: 'row', height: LABEL_SPACE, alignItems: 'center' },
  label: {
    marginHorizontal: LABEL_GAP / 2,
    fontSize: 11, // "T10/26" fits beside "T9/26" in the same size.
    fontFamily: fontFamily.regular,
    color: colors.slate,
    textAlign: 'center',
  },
  selectedLabel: { fontFamily: fontFamily.bold, color: colors.forest },
  card: {
    ...shadow.card,
    position: 'absolute',
    top: 0,
    width: CARD_WIDTH,
    paddingVertical: 8,
    paddingHorizontal: 12,
    gap: 4,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.white,
    pointerEvents: 'none',
  },
  cardTitle: { fontSize: font.tiny, fontFamily: fontFamily.semibold, color: colors.ink },
  row: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  rowLabel: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  rowValue: { flex: 1 },
  value: { ...text.num, fontSize: font.tiny, fontFamily: fontFamily.bold, textAlign: 'right' },
});
