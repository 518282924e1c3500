import type { DateSpan } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import type { ChartBuckets } from '@/spending/buckets';
import type { BarColumn } from '@/ui/charts/bar-columns';
import { defaultFocusIndex, stackTotal } from '@/ui/charts/bar-columns-layout';

import { useColumnLabel } from '../column-labels';

/** Turns the parts of a period into a chart that opens on the latest of them that has begun. */
export function useReportColumns({ unit, buckets }: ChartBuckets) {
  const today = useToday();
  const formatSpan = useSpanFormat();
  const label = useColumnLabel();
  return (segmentsOf: (place: number) => Pick<BarColumn, 'up' | 'down'>) => {
    const cols = buckets.map(({ start, end }: DateSpan, place): BarColumn => ({
      key: start,
      label: unit === 'week' ? label.week(start) : label.cycle(end),
      tip: formatSpan({ start, end }),
      ...segmentsOf(place),
    }));
    return { cols, initialFocus: presentColumn(cols, today) };
  };
}

/** The last column with an amount, but for those still to come, in which only planned entries lie. */
export function presentColumn(cols: readonly BarColumn[], today: string): number | undefined {
  const begun = cols.filter(({ key }) => key <= today);
  if (begun.length === 0) return undefined;
  return defaultFocusIndex(begun.map(({ up, down }) => stackTotal(up) + stackTotal(down)));
}
