import { useText } from '@/i18n/text';

export type ColumnLabels = {
  /** "3 Feb", from a week's first day. */
  week: (start: string) => string;
  /** "Feb", from a pay cycle's last day: a cycle is named after the month it ends in. */
  cycle: (end: string) => string;
};

export function useColumnLabel(): ColumnLabels {
  const t = useText();
  const names = t('chart.monthNames').split('|');
  const monthOf = (date: string) => {
    const m = Number(date.slice(5, 7));
    return { m, name: names[m - 1] ?? '' };
  };
  return {
    week: (start) => t('flow.chart.weekLabel', { ...monthOf(start), d: Number(start.slice(8, 10)) }),
    cycle: (end) => t('flow.chart.cycleLabel', monthOf(end)),
  };
}
