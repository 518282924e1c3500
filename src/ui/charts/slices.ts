import { chartCategorical } from '@/ui/theme';

const CHART_MAX_SLICES = chartCategorical.length;

export type SliceGroups<T> = { head: (T & { color: string })[]; otherValue: number; otherCount: number };

/** Colours by position, so callers pass the largest first; what the palette has no colour for is summed. */
export function groupChartSlices<T extends { value: number }>(
  slices: readonly T[],
  max: number = CHART_MAX_SLICES,
): SliceGroups<T> {
  const kept = slices.length <= max ? slices.length : max - 1;
  const rest = slices.slice(kept);
  return {
    head: slices
      .slice(0, kept)
      .map((slice, i) => ({ ...slice, color: chartCategorical[i] ?? chartCategorical[0] })),
    otherValue: rest.reduce((sum, { value }) => sum + value, 0),
    otherCount: rest.length,
  };
}
