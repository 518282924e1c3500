import { yInPlot, type ChartAxis } from './axis';

export type TrendSeries = {
  /** Names the series in the tooltip. */
  label: string;
  color: string;
  /** Value i belongs to date i. */
  values: readonly number[];
  dashed?: boolean;
  opacity?: number;
};

/** Free at each end, so that the first and last dot are not cut. */
export const TREND_INSET = 8;

export type Plot = { axis: ChartAxis; step: number; height: number; padTop: number; padBottom: number };

/** The corners of a line as x, y, x, y, … */
export type Corners = readonly number[];

export function trendStep(width: number, points: number): number {
  return points > 1 ? (width - 2 * TREND_INSET) / (points - 1) : 0;
}

export function pointUnder(x: number, step: number, points: number): number {
  const nearest = Math.round((x - TREND_INSET) / (step || 1));
  return Math.min(points - 1, Math.max(0, nearest));
}

export function yOf(value: number, plot: Plot): number {
  return yInPlot(value, plot.axis, plot.height, plot.padTop, plot.padBottom);
}

function toTenth(value: number): number {
  return Math.round(value * 10) / 10;
}

export function cornersOf(values: readonly number[], plot: Plot): Corners {
  return values.flatMap((value, i) => [toTenth(TREND_INSET + i * plot.step), toTenth(yOf(value, plot))]);
}

/** The line between two shapes of equal length; progress 1 is the second one. */
export function linePath(from: Corners, to: Corners, progress: number): string {
  'worklet';
  let path = '';
  for (let i = 0; i < to.length; i++) {
    const start = from[i] ?? 0;
    const at = start + ((to[i] ?? 0) - start) * progress;
    path += (i === 0 ? 'M' : i % 2 === 0 ? 'L' : ' ') + Math.round(at * 10) / 10;
  }
  return path;
}

/** Closes a line along the bottom of the plot, as far as `right`. */
export function fillPath(line: string, right: number, bottom: number): string {
  'worklet';
  return line === '' ? '' : `${line}L${right} ${bottom}L${TREND_INSET} ${bottom}Z`;
}

/** Data with the same signature are the same picture: only a change of it is worth an animation. */
export function trendSignature(series: readonly TrendSeries[], dates: readonly string[]): string {
  const parts = series.map(({ label, values }) =>
    [label, values.length, Math.round(values[0] ?? 0), Math.round(values.at(-1) ?? 0)].join(':'),
  );
  return `${dates[0] ?? ''}|${dates.at(-1) ?? ''}|${parts.join(',')}`;
}

/** Old values brought to the count of the new ones, so that every new point has a place to start from. */
export function startingValues(
  old: readonly number[] | undefined,
  next: readonly number[],
): readonly number[] {
  if (!old) return next;
  if (old.length === next.length) return old;
  const last = old.at(-1);
  if (last === undefined) return next.map(() => 0);
  if (next.length === 1) return [last];
  return next.map((_, i) => {
    const position = (i * (old.length - 1)) / (next.length - 1);
    const before = Math.floor(position);
    const from = old[before] ?? last;
    const to = old[before + 1] ?? last;
    return from + (to - from) * (position - before);
  });
}
