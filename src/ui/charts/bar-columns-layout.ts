import { font } from '@/ui/theme';

import { axisBetween, axisGutter, barTicks, yInPlot, type ChartAxis } from './axis';

export type BarSegment = {
  /** Unique within its stack. */
  key: string;
  /** Below 0 it draws nothing and adds nothing. */
  value: number;
  color: string;
  label?: string;
};

export type BarColumn = {
  key: string;
  label: string;
  /** Heads the focus panel and names the column for screen readers. */
  tip: string;
  up: readonly BarSegment[];
  down?: readonly BarSegment[];
};

const PLOT_TOP = 12;
const PLOT_BOTTOM = 22;
const NARROWEST_COLUMN = 36;
const SCROLLING_COLUMN = 48;

export function stackTotal(segments: readonly BarSegment[] = []): number {
  return segments.reduce((sum, { value }) => sum + Math.max(0, value), 0);
}

/** Every piece of a stack with where it starts and ends, counted from zero in the given direction. */
export function stacked(segments: readonly BarSegment[] = [], direction: 1 | -1 = 1) {
  return segments.map((segment, i) => {
    const from = direction * stackTotal(segments.slice(0, i));
    return { segment, from, to: from + direction * Math.max(0, segment.value) };
  });
}

/** The last column that has something to show. */
export function defaultFocusIndex(totals: readonly number[]): number {
  const last = totals.findLastIndex((total) => Math.abs(total) > 0);
  return last >= 0 ? last : Math.max(0, totals.length - 1);
}

export type BarLayout = {
  axis: ChartAxis;
  ticks: readonly number[];
  gutter: number;
  visibleWidth: number;
  contentWidth: number;
  columnWidth: number;
};

export function barLayout(
  cols: readonly BarColumn[],
  width: number,
  formatAxis: (value: number) => string,
): BarLayout {
  const top = Math.max(0, ...cols.map(({ up }) => stackTotal(up)));
  const bottom = Math.min(0, ...cols.map(({ down }) => -stackTotal(down)));
  const ticks = top > 0 || bottom < 0 ? barTicks(bottom, top) : [0];
  const gutter = axisGutter(ticks.map(formatAxis), font.tiny);
  const visibleWidth = Math.max(0, width - gutter);
  const fits = cols.length > 0 && visibleWidth / cols.length >= NARROWEST_COLUMN;
  const contentWidth = fits ? visibleWidth : Math.max(visibleWidth, cols.length * SCROLLING_COLUMN);
  return {
    axis: axisBetween(Math.min(bottom, ...ticks), Math.max(top, ...ticks)),
    ticks,
    gutter,
    visibleWidth,
    contentWidth,
    columnWidth: cols.length > 0 ? contentWidth / cols.length : SCROLLING_COLUMN,
  };
}

export function barY(value: number, axis: ChartAxis, height: number): number {
  return yInPlot(value, axis, height, PLOT_TOP, PLOT_BOTTOM);
}
