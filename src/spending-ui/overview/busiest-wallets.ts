import { addTo } from '@/core/money-sums';
import type { Txn, Wallet } from '@/spending/records';

/** Those with the most entries, of equals the older one first. */
export function busiestWallets(wallets: readonly Wallet[], rows: readonly Txn[], most: number): Wallet[] {
  const counts = new Map<string, number>();
  for (const { wallet_id: id } of rows) addTo(counts, id, 1);
  const countOf = ({ id }: Wallet) => counts.get(id) ?? 0;
  return [...wallets].sort((a, b) => countOf(b) - countOf(a)).slice(0, most);
}
