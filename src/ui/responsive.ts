import { createContext, useContext } from 'react';
import { useWindowDimensions, type ViewStyle } from 'react-native';

import { useFontScale } from '@/ui/large-text';

const WIDE_MIN_WIDTH = 700;
export const SIDE_NAV_WIDTH = 248;
export const PAGE_MAX_WIDTH = 760;
export const WIDE_PAGE_MAX_WIDTH = 1040;
export const WIDE_GUTTER = 32;
const TWO_COL_MIN_CONTENT = 720;
export const TWO_COL_GAP = 24;
export const FORM_MAX_WIDTH = 600;
export const POPUP_MAX_WIDTH = 560;
export const POPUP_MARGIN = 24;
export const POPUP_DIM = 'rgba(14,15,12,0.55)';
export const POPUP_BLUR = 50;
export const SHEET_DIM = 'rgba(14,15,12,0.35)';
export const SHEET_BLUR = 18;

const MIN_CHART_WIDTH = 240;
/** In a window less wide, which is zoomed, such a chart would run out of its card. */
const ROOM_FOR_CHART = 300;
const MIN_ZOOMED_CHART_WIDTH = 120;

export const pageColumn = {
  width: '100%',
  alignSelf: 'center',
  maxWidth: PAGE_MAX_WIDTH,
} satisfies ViewStyle;
export const formColumn = {
  width: '100%',
  alignSelf: 'center',
  maxWidth: FORM_MAX_WIDTH,
} satisfies ViewStyle;
export const widePageColumn = {
  width: '100%',
  alignSelf: 'center',
  maxWidth: WIDE_PAGE_MAX_WIDTH,
} satisfies ViewStyle;

/** A button of a page that is wider than a form: under the beginning of what it belongs to, and on phones as wide. */
export const buttonColumn = { width: '100%', maxWidth: 408 } satisfies ViewStyle;

/** Width of the nearest column or cell that lays out its content; charts measure against it. */
export const ContainerWidthContext = createContext<number | null>(null);

type Responsive = {
  width: number;
  height: number;
  wide: boolean;
  columnWidth: number;
  /** What tab screens have beside the side navigation. */
  tabContentWidth: number;
  twoCol: boolean;
};

/** Larger texts need more room: in half of an upright tablet their words and figures would break apart. */
const hasTwoColumns = (content: number, fontScale: number) =>
  content >= TWO_COL_MIN_CONTENT * Math.max(1, fontScale);

export function responsiveOf(width: number, height: number, fontScale = 1): Responsive {
  const wide = width >= WIDE_MIN_WIDTH;
  const columnWidth = Math.min(width, PAGE_MAX_WIDTH);
  const tabContentWidth = wide ? Math.min(width - SIDE_NAV_WIDTH, WIDE_PAGE_MAX_WIDTH) : columnWidth;
  return {
    width,
    height,
    wide,
    columnWidth,
    tabContentWidth,
    twoCol: wide && hasTwoColumns(tabContentWidth, fontScale),
  };
}

export function useResponsive(): Responsive {
  const { width, height } = useWindowDimensions();
  return responsiveOf(width, height, useFontScale());
}

export function splitColumnWidth(width: number): number {
  return Math.floor((width - 2 * WIDE_GUTTER - TWO_COL_GAP) / 2);
}

const MIN_CELL_WIDTH = 340;

export function cardCellWidth(width: number, gap = TWO_COL_GAP): number {
  const room = width - 2 * WIDE_GUTTER;
  const fitting = Math.floor((room + gap) / (MIN_CELL_WIDTH + gap));
  const columns = Math.min(4, Math.max(2, fitting));
  return Math.floor((room - gap * (columns - 1)) / columns);
}

export type DetailLayout = 'summary' | 'even';

const LEFT_SHARE: Record<DetailLayout, number> = { summary: 0.4, even: 0.5 };

export type DetailColumns = { twoCol: boolean; leftWidth: number; rightWidth: number };

/** Detail pages have no side navigation: they measure against the whole window. */
export function detailColumnsOf(
  windowWidth: number,
  layout: DetailLayout = 'summary',
  gap = TWO_COL_GAP,
  fontScale = 1,
): DetailColumns {
  const content = Math.min(windowWidth, WIDE_PAGE_MAX_WIDTH) - 2 * WIDE_GUTTER;
  const leftWidth = Math.floor((content - gap) * LEFT_SHARE[layout]);
  return {
    twoCol: windowWidth >= WIDE_MIN_WIDTH && hasTwoColumns(content, fontScale),
    leftWidth,
    rightWidth: content - gap - leftWidth,
  };
}

export function useDetailColumns(layout: DetailLayout = 'summary', gap = TWO_COL_GAP): DetailColumns {
  return detailColumnsOf(useWindowDimensions().width, layout, gap, useFontScale());
}

/** `pad` is the room, both sides together, that the chart's surroundings take inside its container. */
export function useChartWidth(pad: number): number {
  const published = useContext(ContainerWidthContext);
  const { width, columnWidth } = useResponsive();
  const least = width < ROOM_FOR_CHART ? MIN_ZOOMED_CHART_WIDTH : MIN_CHART_WIDTH;
  return Math.max(least, (published ?? columnWidth) - pad);
}

/** Of the `pad`, a phone's page takes 16 on each side, which a column of a wide window does not have. */
const insetOf = (pad: number) => pad - 32;

export function useDetailChartWidth(pad: number, side: 'left' | 'right' = 'left'): number {
  const { twoCol, leftWidth, rightWidth } = useDetailColumns();
  const single = useChartWidth(pad);
  const column = side === 'left' ? leftWidth : rightWidth;
  return twoCol ? Math.max(MIN_CHART_WIDTH, column - insetOf(pad)) : single;
}

export function useSplitChartWidth(pad: number): number {
  const { wide, twoCol, tabContentWidth } = useResponsive();
  const single = useChartWidth(pad);
  if (!wide) return single;
  const column = twoCol ? splitColumnWidth(tabContentWidth) : tabContentWidth - 2 * WIDE_GUTTER;
  return Math.max(MIN_CHART_WIDTH, column - insetOf(pad));
}
