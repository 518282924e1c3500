import { sumOf } from '@/core/money-sums';
import type { Txn } from '@/spending/records';

type Ids = ReadonlySet<string>;
type Direction = 'in' | 'out' | 'internal';

/** Whether a transfer brings money to the wallets looked at or takes it from them. */
export function transferDir(txn: Txn, scopeIds?: Ids): Direction {
  if (txn.kind !== 'transfer' || !scopeIds) return 'internal';
  const leaves = scopeIds.has(txn.wallet_id);
  const arrives = txn.to_wallet_id !== null && scopeIds.has(txn.to_wallet_id);
  if (leaves === arrives) return 'internal';
  return leaves ? 'out' : 'in';
}

/** The same for every kind of entry. */
export function directionOf(txn: Txn, scopeIds?: Ids): Direction {
  if (txn.kind === 'transfer') return transferDir(txn, scopeIds);
  return txn.kind === 'income' ? 'in' : 'out';
}

/** What the entries of a day come to; `neutral` adds them all up, whichever way they went. */
export function dayTotal(rows: readonly Txn[], scopeIds?: Ids, neutral = false): number {
  return sumOf(rows, (txn) => {
    const direction = neutral ? 'in' : directionOf(txn, scopeIds);
    return direction === 'internal' ? 0 : direction === 'in' ? txn.amount : -txn.amount;
  });
}
