import { type DateSpan, isWithin } from '@/core/calendar';

import { sumOf } from './money-sums';
import type { Txn } from './records';

type Ids = ReadonlySet<string>;

type Transfer = Txn & { to_wallet_id: string };

function transfersWithin(range: DateSpan, txns: readonly Txn[]): Transfer[] {
  return txns.filter(
    (txn): txn is Transfer =>
      txn.kind === 'transfer' && txn.to_wallet_id !== null && isWithin(range, txn.occurred_on),
  );
}

/** Money put into funds from the other wallets in scope. */
export function fundContributions(
  txns: readonly Txn[],
  scopeIds: Ids,
  fundWalletIds: Ids,
  range: DateSpan,
): number {
  return sumOf(transfersWithin(range, txns), ({ wallet_id: from, to_wallet_id: to, amount }) =>
    scopeIds.has(from) && !fundWalletIds.has(from) && fundWalletIds.has(to) ? amount : 0,
  );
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
