/*
 * Shows the transfers of one period as a card with two sums and a column chart, followed by the
 * transfers themselves grouped by day. The range is first cut into buckets; these shape the
 * columns and also divide the transfers, and the two results are joined by their place in the
 * list.
 */
import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import { columnBuckets } from '@/spending/buckets';
import { useHf } from '@/spending/hf-provider';
import { monthStartIn, type PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { BarColumns } from '@/ui/charts/bar-columns';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { colors } from '@/ui/theme';

import { DayGroups } from '../day-groups';
import { transfersOf } from './breakdown';
import { BreakdownCard, useBreakdownChartWidth } from './breakdown-card';
import { useReportColumns } from './report-columns';

type TransferBreakdownProps = { rows: readonly Txn[]; range: PeriodRange; note: string | null };

/** What moved into the wallets in view and out of them. */
export function TransferBreakdown({ rows, range, note }: TransferBreakdownProps) {
  const t = useText();
  const width = useBreakdownChartWidth();
  const { money, moneyShort } = useApp();
  const { scopeIds, payday } = useHf();
  // The same buckets have to go to useReportColumns and to transfersOf. If the two were cut
  // differently, amounts would stand under the wrong dates.
  const chart = columnBuckets(range, monthStartIn(range, payday));
  const columns = useReportColumns(chart);
  // Holds the sums for the card, the amounts for each column and the rows for the list, so all
  // three rest on one selection. A place without an entry is drawn as 0.
  const moved = transfersOf(rows, scopeIds, range, chart.buckets);
  const labels = { in: t('flow.breakdown.transferIn'), out: t('flow.breakdown.transferOut') };
  return (
    <>
      <BreakdownCard
        range={range}
        note={note}
        stats={[
          { label: labels.in, value: money(moved.in) },
          { label: labels.out, value: money(moved.out) },
        ]}
      >
        <BarColumns
          {...columns((place) => ({
            up: [{ key: 'in', value: moved.columns[place]?.in ?? 0, color: colors.ink, label: labels.in }],
            down: [
              { key: 'out', value: moved.columns[place]?.out ?? 0, color: colors.grey200, label: labels.out },
            ],
          }))}
          width={width}
          formatAxis={moneyShort}
          format={money}
        />
      </BreakdownCard>
      {moved.rows.length > 0 ? (
        <DayGroups rows={moved.rows} scopeIds={scopeIds} />
      ) : (
        <EmptyState image={SYSTEM.listEmpty} title={t('flow.breakdown.noTransfers')} />
      )}
    </>
  );
}
