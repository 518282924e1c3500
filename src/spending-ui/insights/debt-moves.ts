import type { DateSpan } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { bucketIndexOf } from '@/spending/buckets';
import type { Txn } from '@/spending/records';

type Ids = ReadonlySet<string>;

/** What a person repaid and borrowed in each part of a period, from whichever wallet. */
export function debtMoves(
  rows: readonly Txn[],
  {
    me,
    repayIds,
    borrowIds,
    buckets,
  }: { me: string; repayIds: Ids; borrowIds: Ids; buckets: readonly DateSpan[] },
) {
  const columns = buckets.map(() => ({ repaid: 0, borrowed: 0 }));
  let interest = 0;
  for (const { owner_id: owner, category_id: category, occurred_on: date, amount, debt_interest } of rows) {
    const column = owner === me && category ? columns[bucketIndexOf(buckets, date)] : undefined;
    if (!column || !category) continue;
    if (repayIds.has(category)) {
      column.repaid = exact(column.repaid + amount);
      interest = exact(interest + debt_interest);
    } else if (borrowIds.has(category)) column.borrowed = exact(column.borrowed + amount);
  }
  return {
    columns,
    repaid: sumOf(columns, ({ repaid }) => repaid),
    /** What of that was interest, and left the debts as high as before. */
    interest,
  };
}
