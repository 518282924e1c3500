import type { Outcome } from '@/core/outcome';
import { order, send } from '@/core/server-functions';

import type { Txn } from './records';

export type ImportRow = Pick<
  Txn,
  'wallet_id' | 'to_wallet_id' | 'kind' | 'amount' | 'category_id' | 'note' | 'occurred_on'
> & { tags: string[] };

/** Stores all the rows, at most 1,000, or none; gives how many. */
export async function importTxns(rows: readonly ImportRow[]): Promise<Outcome<number>> {
  return send('hf_import_txns', { p_rows: [...rows] });
}

/** Moves the opening balance so that the wallet held this amount at the end of that day. */
export async function importSetOpening(walletId: string, balance: number, on: string): Promise<Outcome> {
  return order('hf_import_set_opening', { p_wallet: walletId, p_balance: balance, p_on: on });
}
