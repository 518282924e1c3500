import type { DateSpan } from '@/core/calendar';
import { exact } from '@/core/exact';
import { entriesOf } from '@/spending/breakdowns';
import { flowSeries } from '@/spending/buckets';
import { incomeSplit, type SplitAsked } from '@/spending/income-split';
import type { Txn } from '@/spending/records';
import { reportRows, withoutInvestments } from '@/spending/totals';
import { newestFirst } from '@/spending/txn-window';

/** What became of the money that came in during a period, and what went into investments. */
export function investFigures(rows: readonly Txn[], asked: SplitAsked & { buckets: readonly DateSpan[] }) {
  const { wallets, range, buckets, invest, otherIn, otherOut } = asked;
  const split = incomeSplit(rows, asked);
  const records = entriesOf(rows, wallets, range, 'expense')
    .filter((row) => invest.has(row.category_id ?? ''))
    .sort(newestFirst);
  const living = withoutInvestments(reportRows(rows, otherIn, otherOut), invest);
  const [invested, spent] = [records, living].map((of) => flowSeries(of, wallets, buckets).expense);
  return {
    ...split,
    /** What spending and investing exceed the income by; below 0 when they do not, whatever else went out. */
    over: exact(split.spend + split.invest - split.income),
    /** The investments, newest first. */
    records,
    columns: buckets.map((_, place) => ({ invest: invested?.[place] ?? 0, spend: spent?.[place] ?? 0 })),
  };
}

export type InvestFigures = ReturnType<typeof investFigures>;
