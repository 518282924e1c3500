import { useId, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Defs, G, Line, Pattern, Rect } from 'react-native-svg';

import { FigureRow } from '@/ui/figure-row';
import { FitText } from '@/ui/fit-text';
import { colors, font, fontFamily, radius, spacing, text } from '@/ui/theme';

import {
  barLayout,
  barY,
  defaultFocusIndex,
  stacked,
  stackTotal,
  type BarColumn,
  type BarSegment,
} from './bar-columns-layout';
import { AxisLabels, GridLines, PeriodTargets, PlotScroll } from './plot-frame';

export type { BarColumn } from './bar-columns-layout';

export type FocusLine = { label: string; value: string; color?: string };

type BarColumnsProps = {
  cols: readonly BarColumn[];
  /** The axis included. */
  width: number;
  height?: number;
  formatAxis: (value: number) => string;
  format: (value: number) => string;
  /** Marks the focused column by hatching in place of dimming the others. */
  hatchFocus?: boolean;
  /** The column to open with, in place of the last one that has something to show. */
  initialFocus?: number;
  focusLines?: (column: BarColumn) => readonly FocusLine[];
  /** When given, the focused column, whatever was tapped. */
  focus?: number | null;
  onFocus?: (index: number) => void;
};

const LABEL_ROW = 18;
/** Keeps the names of neighbouring columns apart. */
const LABEL_EDGE = 3;
const BAR_WIDTH = 26;
const SMALLEST_PIECE = 0.5;
/** Keeps two pieces apart whose colours are one to somebody. */
const GAP = 1;

export function BarColumns({
  cols,
  width,
  height = 180,
  formatAxis,
  format,
  hatchFocus = false,
  initialFocus,
  focusLines,
  focus,
  onFocus,
}: BarColumnsProps) {
  const hatch = useId();
  const [tapped, setTapped] = useState<{ columns: string; index: number } | null>(null);
  const { axis, ticks, gutter, visibleWidth, contentWidth, columnWidth } = barLayout(cols, width, formatAxis);

  const columns = cols.map(({ key }) => key).join('|');
  const untouched =
    initialFocus ?? defaultFocusIndex(cols.map(({ up, down }) => stackTotal(up) + stackTotal(down)));
  const focused = focus ?? (tapped?.columns === columns ? tapped.index : untouched);
  const focusedColumn = cols[focused];
  const linesOf = focusLines ?? ((column: BarColumn) => segmentLines(column, format));

  const drawingHeight = height - LABEL_ROW;
  const yOf = (value: number) => barY(value, axis, height);
  const marks = ticks.map((value) => ({ value, label: formatAxis(value), y: yOf(value) }));

  const piece = (
    key: string,
    column: number,
    from: number,
    to: number,
    look: { fill: string; stroke?: string },
  ) => {
    const tall = Math.abs(yOf(from) - yOf(to));
    if (tall < SMALLEST_PIECE) return null;
    const gap = from === 0 ? 0 : Math.min(GAP, tall - SMALLEST_PIECE);
    const top = Math.min(yOf(from), yOf(to)) + (to < from ? gap : 0);
    const x = columnWidth * (column + 0.5) - BAR_WIDTH / 2;
    return <Rect key={key} x={x} y={top} width={BAR_WIDTH} height={tall - gap} rx={4} {...look} />;
  };

  return (
    <View style={{ width }}>
      <View style={styles.chart}>
        <AxisLabels ticks={marks} width={gutter} height={height} />
        <PlotScroll width={visibleWidth} content={contentWidth}>
          <Svg aria-hidden width={contentWidth} height={drawingHeight}>
            <Defs>
              <Pattern id={hatch} width={6} height={6} patternUnits="userSpaceOnUse">
                <Rect width={6} height={6} fill={colors.white} />
                <Line x1={0} y1={6} x2={6} y2={0} stroke={colors.forest} strokeWidth={1.6} />
              </Pattern>
            </Defs>
            <GridLines ticks={marks} zeroY={yOf(0)} right={contentWidth} />
            {cols.map(({ key, up, down }, i) => (
              // Not its `opacity`, for which Android keeps a picture of the whole drawing for every column.
              <G key={key} fillOpacity={hatchFocus || i === focused ? 1 : 0.35}>
                {stacked(up).map(({ segment, from, to }) =>
                  piece(`up ${segment.key}`, i, from, to, { fill: segment.color }),
                )}
                {stacked(down, -1).map(({ segment, from, to }) =>
                  piece(`down ${segment.key}`, i, from, to, { fill: segment.color }),
                )}
                {hatchFocus &&
                  i === focused &&
                  piece('hatch', i, 0, stackTotal(up), { fill: `url(#${hatch})`, stroke: colors.forest })}
              </G>
            ))}
          </Svg>
          <View aria-hidden style={styles.labels}>
            {cols.map(({ key, label }, i) => (
              <FitText
                key={key}
                minimumFontScale={0.7}
                maxFontSizeMultiplier={1} // Its row is part of the drawing, like the axis labels.
                style={[
                  styles.label,
                  { width: columnWidth - 2 * LABEL_EDGE },
                  i === focused && styles.focusedLabel,
                ]}
              >
                {label}
              </FitText>
            ))}
          </View>
          <PeriodTargets
            names={cols.map((column) =>
              [column.tip, ...linesOf(column).map(({ label, value }) => `${label} ${value}`)].join(', '),
            )}
            width={columnWidth}
            chosen={focused}
            onPress={(index) => {
              setTapped({ columns, index });
              onFocus?.(index);
            }}
          />
        </PlotScroll>
      </View>
      {focusedColumn && <FocusPanel title={focusedColumn.tip} lines={linesOf(focusedColumn)} />}
    </View>
  );
}

/** A long list shows only what the column has; a short one keeps its zeros, so that columns compare line by line. */
function segmentLines({ up, down = [] }: BarColumn, format: (value: number) => string): FocusLine[] {
  const segments: BarSegment[] = [...up, ...down];
  const listed = segments.length > 3 ? segments.filter(({ value }) => value > 0) : segments;
  return listed.map(({ label = '', value, color }) => ({ label, value: format(value), color }));
}

function FocusPanel({ title, lines }: { title: string; lines: readonly FocusLine[] }) {
  return (
    <View style={styles.panel}>
      <Text style={styles.panelTitle}>{title}</Text>
      {lines.length === 0 && <Text style={styles.nothing}>—</Text>}
      {lines.map(({ label, value, color }, i) => (
        <View key={i} style={styles.line}>
          {color !== undefined && <View style={[styles.dot, { backgroundColor: color }]} />}
          <FigureRow figure={<FitText style={styles.value}>{value}</FitText>}>
            <Text style={styles.lineLabel} numberOfLines={3}>
              {label}
            </Text>
          </FigureRow>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row' },
  labels: { flexDirection: 'row', height: LABEL_ROW },
  label: {
    marginHorizontal: LABEL_EDGE,
    fontSize: font.tiny,
    lineHeight: LABEL_ROW,
    fontFamily: fontFamily.regular,
    color: colors.tertiary,
    textAlign: 'center',
  },
  focusedLabel: { fontFamily: fontFamily.semibold, color: colors.forest },
  panel: {
    marginTop: spacing.sm,
    paddingVertical: 12,
    paddingHorizontal: spacing.md,
    gap: 6,
    borderRadius: radius.md,
    backgroundColor: colors.cloud,
  },
  panelTitle: { fontSize: font.tiny, fontFamily: fontFamily.regular, color: colors.slate },
  nothing: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.tertiary },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  dot: { width: 8, height: 8, borderRadius: 4 },
  lineLabel: { fontSize: font.small, fontFamily: fontFamily.regular, color: colors.ink },
  value: {
    ...text.num,
    fontSize: font.small,
    fontFamily: fontFamily.semibold,
    color: colors.ink,
    textAlign: 'right',
  },
});
