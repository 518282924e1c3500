import type { DateSpan } from '@/core/calendar';
import { useSpanFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import { isOver } from '@/spending/budgets';
import { useColumnLabel } from '@/spending-ui/column-labels';
import type { BarColumn } from '@/ui/charts/bar-columns';
import { colors } from '@/ui/theme';

/** What was spent in a pay cycle as a column of the chart, red once it is more than the limit. */
export function useCycleColumn(): (cycle: DateSpan, spent: number, limit: number) => BarColumn {
  const t = useText();
  const formatSpan = useSpanFormat();
  const { cycle: labelOf } = useColumnLabel();
  return ({ start, end }, spent, limit) => ({
    key: start,
    label: labelOf(end),
    tip: formatSpan({ start, end }),
    up: [
      {
        key: 'spent',
        value: spent,
        color: isOver(spent, limit) ? colors.danger : colors.brightGreen,
        label: t('flow.budget.statSpent'),
      },
    ],
  });
}
