/*
 * Sums up the listed entries above a chart of them that can be unfolded. The rows as reported give
 * what was earned, spent and invested and feed the chart; the rows as they came give the other
 * money in and out and the note on what is coming. The balance goes by a day instead of the rows.
 */
import { useApp } from '@/core/app-state';
import { useSpanFormat } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useHf } from '@/spending/hf-provider';
import type { PeriodRange } from '@/spending/periods';
import type { Txn } from '@/spending/records';
import { useReportRows, useSystemIds } from '@/spending/system-categories';
import { otherInTotal, otherOutTotal, totalsFor, withoutInvestments } from '@/spending/totals';

import { useComingNote } from '../coming-note';
import { FlowChart } from '../flow-chart';
import { FlowHero, otherExtra } from '../flow-hero';
import { flowLines } from '../flow-lines';
import { useHeldOn } from '../summed-wallets';

type TxnHeroProps = {
  range: PeriodRange;
  /** Those that are listed. */
  rows: readonly Txn[];
};

/** What the listed entries come to, and what the wallets held at the end of the period. */
export function TxnHero({ range, rows }: TxnHeroProps) {
  const t = useText();
  const formatSpan = useSpanFormat();
  // Caps the day of the balance: for a period that ends on the 31st, seen on the 10th, it is the
  // balance of the 10th, while a period already over keeps its own last day.
  const today = useToday();
  const { money } = useApp();
  const { scopeIds: inView } = useHf();
  const report = useReportRows(rows);
  const system = useSystemIds();
  // No filter changes it, and it alone leaves wallets out of the total.
  const held = useHeldOn(range.end < today ? range.end : today);
  const comingNote = useComingNote(rows, inView, range);

  const { earned, living, invested } = totalsFor(report, inView, range, system.invest);
  // These two take `rows`, not `report`, and go by system categories of their own.
  const otherIn = otherInTotal(rows, inView, range, system.otherIn);
  const otherOut = otherOutTotal(rows, inView, range, system.otherOut);

  // A balance of null is shown as a dash, so that it can't be read as zero. The row for
  // investments is there only when something was invested, and the chart only when something is
  // listed.
  return (
    <FlowHero
      rangeLabel={formatSpan(range)}
      rows={[
        { key: 'earned', label: t('flow.overview.earned'), value: money(earned) },
        { key: 'spent', label: t('flow.overview.spent'), value: money(living) },
        ...(invested > 0
          ? [{ key: 'invested', label: t('flow.invest.investLabel'), value: money(invested) }]
          : []),
        {
          key: 'balance',
          label: t('flow.overview.balanceLeft'),
          value: held === null ? '—' : money(held),
          strong: true,
        },
      ]}
      extra={otherExtra(otherIn, otherOut, t, money)}
      footnote={comingNote}
      chart={rows.length > 0 && <ListedChart range={range} report={report} investIds={system.invest} />}
    />
  );
}

type ListedChartProps = { range: PeriodRange; report: readonly Txn[]; investIds: ReadonlySet<string> };

/** Reckoned only once it is unfolded. */
function ListedChart({ range, report, investIds }: ListedChartProps) {
  const { payday, scopeIds: inView } = useHf();
  // The chart gets the report twice, whole and without the investments.
  const living = withoutInvestments(report, investIds);
  return <FlowChart lines={flowLines(range, payday, inView, report, living)} height={150} />;
}
