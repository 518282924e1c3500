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
  const { investments, ...split } = incomeSplit(rows, asked);
  const { counted, renewed, returned } = investments;
  const isInvestment = (row: Txn) => invest.has(row.category_id ?? '');
  const records = entriesOf(rows, wallets, range, 'expense').filter(isInvestment).sort(newestFirst);
  const living = withoutInvestments(reportRows(rows, otherIn, otherOut), invest);
  const [invested, spent] = [counted.filter(isInvestment), living].map(
    (of) => flowSeries(of, wallets, buckets).expense,
  );
  return {
    ...split,
    /** What spending and investing exceed the income by; below 0 when they do not, whatever else went out. */
    over: exact(split.spend + split.invest - split.income),
    /** The investments, newest first. */
    records,
    /** What of an investment is not in the sums: it had been withdrawn shortly before, or was withdrawn since. */
    uncounted: ({ id }: Txn) => ({
      renewed: exact(renewed.get(id) ?? 0),
      returned: exact(returned.get(id) ?? 0),
    }),
    columns: buckets.map((_, place) => ({ invest: invested?.[place] ?? 0, spend: spent?.[place] ?? 0 })),
  };
}

export type InvestFigures = ReturnType<typeof investFigures>;
