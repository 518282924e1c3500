import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { InteractiveTrendChart } from '@/ui/charts/trend-chart';
import { onForest } from '@/ui/theme';

import { HeroLegend, useHeroChartWidth } from './flow-hero';
import type { FlowLines } from './flow-lines';

type FlowChartProps = { lines: FlowLines & { before?: number[] | null }; height: number };

/** Income against spending on the dark card. */
export function FlowChart({ lines: { dates, income, expense, before }, height }: FlowChartProps) {
  const t = useText();
  const formatDate = useDateFormat();
  const { money } = useApp();
  const width = useHeroChartWidth();
  // A single day has no line.
  if (dates.length < 2) return null;
  const series = [
    { key: 'income', label: t('flow.overview.legendIncome'), color: onForest.positive, values: income },
    { key: 'expense', label: t('flow.overview.legendExpense'), color: onForest.danger, values: expense },
    ...(before
      ? [
          {
            key: 'before',
            label: t('flow.overview.legendBefore'),
            color: onForest.muted,
            values: before,
            dashed: true,
          },
        ]
      : []),
  ];
  return (
    <>
      <InteractiveTrendChart
        series={series}
        dates={dates}
        width={width}
        height={height}
        format={money}
        dateFormat={formatDate}
        axisColor={onForest.faint}
        baseline={0}
      />
      <HeroLegend items={series} />
    </>
  );
}
