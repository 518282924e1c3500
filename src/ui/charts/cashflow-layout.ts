import { font } from '@/ui/theme';

import { axisBetween, axisGutter, barTicks, type ChartAxis } from './axis';

export type MonthFlowBar = {
  label: string;
  /** Heads the month's card and names the month for screen readers. */
  tip: string;
  inSum: number;
  /** 0 or more, drawn upwards like money in. */
  outSum: number;
  net: number;
};

/** Months narrower than this scroll. */
const CF_MIN_GROUP = 48;
export const RIGHT_INSET = 10;

export type CashflowLayout = {
  axis: ChartAxis;
  ticks: readonly number[];
  gutter: number;
  visibleWidth: number;
  contentWidth: number;
  groupWidth: number;
  barWidth: number;
  scrolls: boolean;
};

export function cashflowLayout(
  months: readonly MonthFlowBar[],
  width: number,
  formatAxis: (value: number) => string,
): CashflowLayout {
  const values = months.flatMap(({ inSum, outSum, net }) => [inSum, outSum, net]);
  const top = Math.max(1, ...values);
  const bottom = Math.min(0, ...values);
  const ticks = values.some((value) => value !== 0) ? barTicks(bottom, top) : [0];
  const gutter = axisGutter(ticks.map(formatAxis), font.tiny, 40);
  const visibleWidth = Math.max(0, width - gutter);
  const count = Math.max(1, months.length);
  const scrolls = (visibleWidth - RIGHT_INSET) / count < CF_MIN_GROUP;
  const contentWidth = scrolls ? count * CF_MIN_GROUP + RIGHT_INSET : visibleWidth;
  const groupWidth = (contentWidth - RIGHT_INSET) / count;
  return {
    axis: axisBetween(bottom, top),
    ticks,
    gutter,
    visibleWidth,
    contentWidth,
    groupWidth,
    barWidth: Math.min(13, 0.3 * groupWidth),
    scrolls,
  };
}
