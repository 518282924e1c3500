import { useId, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, {
  Easing,
  runOnJS,
  useAnimatedProps,
  useSharedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import Svg, { Defs, LinearGradient, Path, Stop, type PathProps } from 'react-native-svg';

import { FitText } from '@/ui/fit-text';
import { useReduceMotion } from '@/ui/reduce-motion';
import { colors, font, fontFamily, spacing } from '@/ui/theme';
import { computeAxis, type ChartAxis } from './axis';
import { scrubArea, useScrub } from './scrub';
import {
  cornersOf,
  fillPath,
  linePath,
  pointUnder,
  startingValues,
  TREND_INSET,
  trendSignature,
  trendStep,
  yOf,
  type Corners,
  type Plot,
  type TrendSeries,
} from './trend-geometry';

export type { TrendSeries } from './trend-geometry';

/** Above and below the lines, for the texts of the chart. */
const PADDING = 34;

type TrendChartProps = {
  series: readonly TrendSeries[];
  dates: readonly string[];
  width?: number;
  height?: number;
  format: (value: number) => string;
  dateFormat: (date: string) => string;
  axisColor?: string;
  cursorColor?: string;
  padTop?: number;
  minSpanRatio?: number;
  baseline?: number;
  fillUnder?: boolean;
};

type Shown = { signature: string; values: readonly (readonly number[])[]; axis: ChartAxis };
type Morph = { id: number; from: readonly Corners[] };

/** Lines over the same dates; the data glide into their new shape when another data set comes. */
export function InteractiveTrendChart({
  series,
  dates,
  width: room = 300,
  height = 150,
  format,
  dateFormat,
  axisColor = colors.tertiary,
  cursorColor = 'rgba(255,255,255,0.4)',
  padTop = PADDING,
  minSpanRatio = 0,
  baseline,
  fillUnder = false,
}: TrendChartProps) {
  const width = room + 2 * TREND_INSET; // The line itself begins and ends where the texts around it do.
  const points = Math.max(0, ...series.map(({ values }) => values.length));
  const axis = computeAxis(
    series.flatMap(({ values }) => values),
    { minSpanRatio, baseline },
  );
  const plot: Plot = { axis, step: trendStep(width, points), height, padTop, padBottom: PADDING };
  const { morph, endMorph } = useMorph(series, dates, plot, points);
  const dateAt = (index: number) => dateFormat(dates[index] ?? dates.at(-1) ?? '');
  const valueAt = (values: readonly number[], index: number) => values[index] ?? values.at(-1) ?? 0;
  // One line has its name before it already.
  const spokenAt = (index: number) =>
    [
      dateAt(index),
      ...series.map(
        ({ label, values }) => (series.length > 1 ? `${label} ` : '') + format(valueAt(values, index)),
      ),
    ].join(', ');
  const scrub = useScrub((x) => pointUnder(x, plot.step, points), points, {
    name: series.map(({ label }) => label).join(', '),
    whole: `${spokenAt(0)} – ${spokenAt(points - 1)}`,
    at: spokenAt,
  });
  const [tooltipHeight, setTooltipHeight] = useState(0);

  if (points < 2) return <View style={{ width: room, height }} />;

  const cursor = scrub.index === null ? null : Math.min(scrub.index, points - 1);
  const cursorX = TREND_INSET + (cursor ?? 0) * plot.step;
  const highest = Math.min(...series.map(({ values }) => yOf(valueAt(values, cursor ?? 0), plot)));

  return (
    <View style={[scrubArea, styles.chart, { width, height }]} {...scrub.handlers}>
      <Lines
        key={morph?.id}
        series={series}
        corners={series.map(({ values }) => cornersOf(values, plot))}
        from={morph?.from}
        onArrived={() => morph && endMorph(morph.id)}
        width={width}
        height={height}
        right={TREND_INSET + plot.step * (points - 1)}
        bottom={height - PADDING}
        fillUnder={fillUnder}
      >
        {cursor !== null && (
          <View
            style={[
              styles.cursor,
              { left: cursorX - 0.5, top: padTop - 6, bottom: PADDING - 6, backgroundColor: cursorColor },
            ]}
          />
        )}
      </Lines>

      {cursor === null ? (
        <View style={styles.dates}>
          {[dateAt(0), dateFormat(dates.at(-1) ?? '')].map((date, end) => (
            <FitText key={end} style={[styles.date, { color: axisColor }]} maxFontSizeMultiplier={1.3}>
              {date}
            </FitText>
          ))}
        </View>
      ) : (
        <View style={styles.overlay}>
          {series.map(({ color, values }, i) => (
            <View
              key={i}
              style={[
                styles.dot,
                {
                  backgroundColor: color,
                  left: cursorX - DOT_SIZE / 2,
                  top: yOf(valueAt(values, cursor), plot) - DOT_SIZE / 2,
                },
              ]}
            />
          ))}
          <View
            onLayout={({ nativeEvent }) => setTooltipHeight(nativeEvent.layout.height)}
            style={[
              styles.tooltip,
              {
                left: Math.max(0, Math.min(cursorX - TOOLTIP / 2, width - TOOLTIP)),
                // Above the chart rather than over the point that it explains.
                top: Math.min(0, highest - DOT_SIZE - tooltipHeight),
              },
            ]}
          >
            <Text style={styles.tooltipDate} maxFontSizeMultiplier={1.2}>
              {dateAt(cursor)}
            </Text>
            <TooltipRows
              rows={series.map(({ label, color, values }) => ({
                label,
                color,
                value: format(valueAt(values, cursor)),
              }))}
            />
          </View>
        </View>
      )}
    </View>
  );
}

type TooltipRow = { label: string; color: string; value: string };

function TooltipRows({ rows }: { rows: readonly TooltipRow[] }) {
  return rows.map(({ label, color, value }, i) => (
    <View key={i} style={styles.tooltipRow}>
      <View style={[styles.marker, { backgroundColor: color }]} />
      <View style={styles.tooltipTexts}>
        <Text style={styles.tooltipLabel} numberOfLines={1} maxFontSizeMultiplier={1.2}>
          {label}
        </Text>
        <FitText style={styles.tooltipValue} maxFontSizeMultiplier={1.2}>
          {value}
        </FitText>
      </View>
    </View>
  ));
}

/** Where the lines start from when the data set shown is replaced by another; null while they stand still. */
function useMorph(series: readonly TrendSeries[], dates: readonly string[], plot: Plot, points: number) {
  const reduceMotion = useReduceMotion();
  const shown = useRef<Shown | null>(null);
  const started = useRef(0);
  const [morph, setMorph] = useState<Morph | null>(null);

  // Before the picture is painted, so that the new lines are never seen in place first.
  useLayoutEffect(() => {
    const old = shown.current;
    const signature = trendSignature(series, dates);
    shown.current = { signature, values: series.map(({ values }) => values), axis: plot.axis };
    if (old?.signature === signature) return;
    if (!old || reduceMotion || points < 2) {
      setMorph(null);
      return;
    }
    started.current += 1;
    setMorph({
      id: started.current,
      from: series.map(({ values }, i) =>
        cornersOf(startingValues(old.values[i], values), { ...plot, axis: old.axis }),
      ),
    });
  }, [series, dates, plot, points, reduceMotion]);

  return { morph, endMorph: (id: number) => setMorph((current) => (current?.id === id ? null : current)) };
}

type LinesProps = {
  series: readonly TrendSeries[];
  corners: readonly Corners[];
  from: readonly Corners[] | undefined;
  onArrived: () => void;
  width: number;
  height: number;
  right: number;
  bottom: number;
  fillUnder: boolean;
  /** Drawn over the fills and under the lines. */
  children: ReactNode;
};

function Lines({
  series,
  corners,
  from,
  onArrived,
  width,
  height,
  right,
  bottom,
  fillUnder,
  children,
}: LinesProps) {
  const id = useId();
  const progress = useSharedValue(from ? 0 : 1);
  const moving = from !== undefined;

  useLayoutEffect(() => {
    if (!moving) return;
    progress.set(
      withTiming(1, { duration: 420, easing: Easing.out(Easing.cubic) }, (finished) => {
        if (finished) runOnJS(onArrived)();
      }),
    );
    // The journey starts once, when these lines appear; another data set brings new ones.
    // oxlint-disable-next-line react/exhaustive-deps
  }, []);

  const curve = (i: number, props: PathProps, closed?: { right: number; bottom: number }) => {
    const to = corners[i] ?? [];
    const start = from?.[i];
    if (start)
      return <MovingPath key={i} from={start} to={to} progress={progress} closed={closed} {...props} />;
    const line = linePath(to, to, 1);
    return <Path key={i} d={closed ? fillPath(line, closed.right, closed.bottom) : line} {...props} />;
  };

  return (
    <View style={styles.overlay}>
      {fillUnder && (
        <Svg width={width} height={height} style={styles.layer}>
          <Defs>
            {series.map(({ color }, i) => (
              <LinearGradient key={i} id={`${id}${i}`} x1="0" y1="0" x2="0" y2="1">
                <Stop offset="0" stopColor={color} stopOpacity={0.28} />
                <Stop offset="1" stopColor={color} stopOpacity={0} />
              </LinearGradient>
            ))}
          </Defs>
          {series.map((_, i) => curve(i, { fill: `url(#${id}${i})` }, { right, bottom }))}
        </Svg>
      )}
      {children}
      <Svg width={width} height={height} style={styles.layer}>
        {series.map(({ color, opacity = 1, dashed }, i) =>
          curve(i, {
            fill: 'none',
            stroke: color,
            strokeWidth: 2,
            strokeOpacity: opacity,
            strokeDasharray: dashed ? [5, 4] : undefined,
            strokeLinejoin: 'round',
            strokeLinecap: 'round',
          }),
        )}
      </Svg>
    </View>
  );
}

const AnimatedPath = Animated.createAnimatedComponent(Path);

type MovingPathProps = PathProps & {
  from: Corners;
  to: Corners;
  progress: SharedValue<number>;
  closed?: { right: number; bottom: number };
};

function MovingPath({ from, to, progress, closed, ...props }: MovingPathProps) {
  const animatedProps = useAnimatedProps(() => {
    const line = linePath(from, to, progress.get());
    return { d: closed ? fillPath(line, closed.right, closed.bottom) : line };
  });
  return <AnimatedPath animatedProps={animatedProps} {...props} />;
}

const TOOLTIP = 168;
const DOT_SIZE = 8.5; // Radius 3.5 with half of its 1.5 outline around it.

const styles = StyleSheet.create({
  chart: { marginHorizontal: -TREND_INSET },
  overlay: { position: 'absolute', inset: 0, pointerEvents: 'none' },
  layer: { position: 'absolute', left: 0, top: 0 },
  cursor: { position: 'absolute', width: 1 },
  dot: {
    position: 'absolute',
    width: DOT_SIZE,
    height: DOT_SIZE,
    borderRadius: DOT_SIZE / 2,
    borderWidth: 1.5,
    borderColor: colors.forest,
  },
  dates: {
    position: 'absolute',
    left: TREND_INSET,
    right: TREND_INSET,
    bottom: 2,
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: spacing.sm,
    pointerEvents: 'none',
  },
  date: { flexShrink: 1, fontSize: font.tiny, fontFamily: fontFamily.regular },
  tooltip: {
    position: 'absolute',
    width: TOOLTIP,
    paddingVertical: 6,
    paddingHorizontal: 8,
    gap: 2,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: 'rgba(14,28,3,0.92)',
  },
  tooltipDate: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.sage },
  tooltipRow: { flexDirection: 'row', gap: 6 },
  marker: { width: 8, height: 8, marginTop: 4, borderRadius: 4 },
  tooltipTexts: { flex: 1, minWidth: 0 },
  tooltipLabel: {
    fontSize: font.tiny,
    lineHeight: 16,
    fontFamily: fontFamily.regular,
    color: 'rgba(255,255,255,0.8)',
  },
  tooltipValue: {
    fontSize: font.small,
    lineHeight: 18,
    fontFamily: fontFamily.bold,
    color: colors.white,
  },
});
