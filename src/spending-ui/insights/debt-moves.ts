import type { DateSpan } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import { bucketIndexOf } from '@/spending/buckets';
import type { Txn } from '@/spending/records';
import type { LoanIds } from '@/spending/totals';

/** What a person repaid and borrowed in each part of a period, from whichever wallet. */
export function debtMoves(
  rows: readonly Txn[],
  {
    me,
    loans,
    cardIds,
    buckets,
  }: {
    me: string;
    loans: Pick<LoanIds, 'repaid' | 'borrowed'>;
    cardIds: ReadonlySet<string>;
    buckets: readonly DateSpan[];
  },
) {
  const columns = buckets.map(() => ({ repaid: 0, borrowed: 0 }));
  let interest = 0;
  let toCards = 0;
  for (const row of rows) {
    const { category_id: category, to_wallet_id: target, amount, debt_interest } = row;
    const column = row.owner_id === me ? columns[bucketIndexOf(buckets, row.occurred_on)] : undefined;
    if (!column) continue;
    if (target && cardIds.has(target)) toCards = exact(toCards + amount);
    if (!category) continue;
    if (loans.repaid.has(category)) {
      column.repaid = exact(column.repaid + amount);
      interest = exact(interest + debt_interest);
    } else if (loans.borrowed.has(category)) column.borrowed = exact(column.borrowed + amount);
  }
  return {
    columns,
    repaid: sumOf(columns, ({ repaid }) => repaid),
    /** What of that was interest, and left the debts as high as before. */
    interest,
    /** Cards are paid by transfers, beside what is repaid. */
    toCards,
  };
}
