import type { Outcome } from '@/core/outcome';
import { order, send } from '@/core/server-functions';

import type { Txn } from './records';

export type ImportRow = Pick<
  Txn,
  'wallet_id' | 'to_wallet_id' | 'kind' | 'amount' | 'category_id' | 'note' | 'occurred_on'
> & {
  tags: string[];
  /** Which of several equal entries it is, from 1: with so many in the ledger it is not stored again. */
  copy: number;
};

/** Stores the rows that are not there yet, or none when one is refused; at most 1,000. Gives how many. */
export async function importTxns(rows: readonly ImportRow[]): Promise<Outcome<number>> {
  return send('hf_import_txns', { p_rows: [...rows] });
}

/** Moves the opening balance so that the wallet held this amount at the end of that day. */
export async function importSetOpening(walletId: string, balance: number, on: string): Promise<Outcome> {
  return order('hf_import_set_opening', { p_wallet: walletId, p_balance: balance, p_on: on });
}
