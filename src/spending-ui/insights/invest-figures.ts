import { type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { compareCode } from '@/core/sorting';
import { bucketIndexOf } from '@/spending/buckets';
import { fundContributions, netTransfersOut } from '@/spending/fund-transfers';
import type { Txn } from '@/spending/records';
import { interestKept, isOtherIn, isOtherOut, lentAndRepaid, type LoanIds } from '@/spending/totals';

type Ids = ReadonlySet<string>;

type Asked = {
  wallets: Ids;
  fundWallets: Ids;
  range: DateSpan;
  buckets: readonly DateSpan[];
  invest: Ids;
  otherIn: Ids;
  otherOut: Ids;
  loans: LoanIds;
};

export type InvestFigures = {
  income: number;
  spend: number;
  invest: number;
  fund: number;
  otherOut: number;
  moved: number;
  /** What is left of the income; negative when more went out. */
  left: number;
  /** What spending and investing exceed the income by; below 0 when they do not, whatever else went out. */
  over: number;
  /** The investments, newest first. */
  records: readonly Txn[];
  columns: readonly { invest: number; spend: number }[];
};

/** What became of the money that came in during a period. */
export function investFigures(rows: readonly Txn[], asked: Asked): InvestFigures {
  const { wallets, fundWallets, range, buckets, invest, otherIn, otherOut, loans } = asked;
  const columns = buckets.map(() => ({ invest: 0, spend: 0 }));
  const sums = { income: 0, invest: 0, spend: 0 };
  const records: Txn[] = [];
  for (const row of rows) {
    if (!wallets.has(row.wallet_id) || !isWithin(range, row.occurred_on)) continue;
    if (row.kind === 'income' && !isOtherIn(row, otherIn)) sums.income += row.amount;
    if (row.kind !== 'expense') continue;
    const column = columns[bucketIndexOf(buckets, row.occurred_on)];
    const part = invest.has(row.category_id ?? '') ? 'invest' : 'spend';
    if (part === 'invest') records.push(row);
    // A loan repaid is spending only as far as it is interest.
    const amount = part === 'spend' && isOtherOut(row, otherOut) ? interestKept(row) : row.amount;
    sums[part] += amount;
    if (column) column[part] = exact(column[part] + amount);
  }
  const income = exact(sums.income);
  const out = {
    spend: exact(sums.spend),
    invest: exact(sums.invest),
    fund: fundContributions(rows, wallets, fundWallets, range),
    otherOut: lentAndRepaid(rows, wallets, range, loans),
    moved: netTransfersOut(rows, wallets, fundWallets, range),
  };
  return {
    income,
    ...out,
    over: exact(out.spend + out.invest - income),
    left: exact(income - out.spend - out.invest - out.fund - out.otherOut - out.moved),
    records: records.sort(
      (a, b) => compareCode(b.occurred_on, a.occurred_on) || compareCode(b.created_at, a.created_at),
    ),
    columns,
  };
}
