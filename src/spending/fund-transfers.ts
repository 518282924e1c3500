import { type DateSpan, isWithin } from '@/core/calendar';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';

import type { Txn } from './records';

type Ids = ReadonlySet<string>;

type Transfer = Txn & { to_wallet_id: string };

function transfersWithin(range: DateSpan, txns: readonly Txn[]): Transfer[] {
  return txns.filter(
    (txn): txn is Transfer =>
      txn.kind === 'transfer' && txn.to_wallet_id !== null && isWithin(range, txn.occurred_on),
  );
}

/** Money put into funds from the other wallets in scope, less what they gave back or paid for, which counts as that. */
export function fundContributions(
  txns: readonly Txn[],
  scopeIds: Ids,
  fundWalletIds: Ids,
  range: DateSpan,
): number {
  const paid = sumOf(txns, ({ kind, wallet_id: from, amount, occurred_on: date }) =>
    kind === 'expense' && fundWalletIds.has(from) && scopeIds.has(from) && isWithin(range, date) ? amount : 0,
  );
  const put = sumOf(transfersWithin(range, txns), ({ wallet_id: from, to_wallet_id: to, amount }) => {
    if (fundWalletIds.has(from) === fundWalletIds.has(to)) return 0;
    if (fundWalletIds.has(to)) return scopeIds.has(from) ? amount : 0;
    return scopeIds.has(from) || scopeIds.has(to) ? -amount : 0;
  });
  return Math.max(0, exact(put - paid));
}

/** Money moved out of the wallets in scope, less money moved in; what goes into funds is counted above. */
export function netTransfersOut(
  txns: readonly Txn[],
  scopeIds: Ids,
  fundWalletIds: Ids,
  range: DateSpan,
): number {
  const moved = sumOf(transfersWithin(range, txns), ({ wallet_id: from, to_wallet_id: to, amount }) => {
    if (fundWalletIds.has(to) || scopeIds.has(from) === scopeIds.has(to)) return 0;
    if (scopeIds.has(from)) return amount;
    return fundWalletIds.has(from) ? 0 : -amount;
  });
  return Math.max(0, moved);
}
