import { useDateFormat } from '@/core/date-pattern';
import type { DateSpan } from '@/core/calendar';
import type { ChartBuckets } from '@/spending/buckets';
import { useColumnLabel } from '@/spending/column-labels';
import type { BarColumn } from '@/ui/charts/bar-columns';

/** Turns the parts of a period into the columns of a chart. */
export function useReportColumns({ unit, buckets }: ChartBuckets) {
  const formatDate = useDateFormat();
  const label = useColumnLabel();
  return (segmentsOf: (place: number) => Pick<BarColumn, 'up' | 'down'>): BarColumn[] =>
    buckets.map(({ start, end }: DateSpan, place) => ({
      key: start,
      label: unit === 'week' ? label.week(start) : label.cycle(end),
      tip: `${formatDate(start)} – ${formatDate(end)}`,
      ...segmentsOf(place),
    }));
}
