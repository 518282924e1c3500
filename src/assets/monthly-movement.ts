import { exact } from '@/core/exact';
import type { Translate } from '@/i18n/text';
import type { DateRange } from '@/ledger/date-range';
import type { MonthlyFlow } from '@/ledger/monthly-flows';
import type { MonthFlowBar } from '@/ui/charts/cashflow-layout';

// The figures over the cash-flow tab's list.

/** Whether rows read for one range hold all those of another. */
export function covers(read: DateRange, { from, to }: DateRange): boolean {
  return (!read.from || (from !== null && from >= read.from)) && (!read.to || (to !== null && to <= read.to));
}

type FlowTotals = { inSum: number; outSum: number; net: number };

export function flowTotals(months: readonly MonthlyFlow[]): FlowTotals {
  const inSum = exact(months.reduce((sum, month) => sum + month.inSum, 0));
  const outSum = exact(months.reduce((sum, month) => sum + month.outSum, 0));
  return { inSum, outSum, net: exact(inSum - outSum) };
}

/** Months named as briefly as they can be told apart. */
export function flowBars(months: readonly MonthlyFlow[], t: Translate): MonthFlowBar[] {
  const names = t('chart.monthNames').split('|');
  const manyYears = months[0]?.ym.slice(0, 4) !== months.at(-1)?.ym.slice(0, 4);
  return months.map(({ ym, ...sums }) => {
    const [year = '', number = ''] = ym.split('-');
    const m = names[Number(number) - 1] ?? String(Number(number));
    return {
      ...sums,
      label: manyYears ? t('chart.monthShortYear', { m, yy: year.slice(2) }) : t('chart.monthShort', { m }),
      tip: t('chart.monthFull', { m, y: year }),
    };
  });
}
