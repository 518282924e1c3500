import { textIn } from '@/core/field-of';
import { isMissingFn } from '@/core/older-databases';
import { type Outcome, succeeded } from '@/core/outcome';
import { ask, order, send } from '@/core/server-functions';

import type { Txn } from './records';

export type ImportRow = Pick<
  Txn,
  'wallet_id' | 'to_wallet_id' | 'kind' | 'amount' | 'category_id' | 'note' | 'occurred_on'
> & {
  tags: string[];
  /** Which of several equal entries it is, from 1: with so many in the ledger it is not stored again. */
  copy: number;
};

/**
 * Stores the rows that are not there yet, or none when one is refused; at most 1,000. Gives how many. The wallets in
 * `unchanged` hold today what they did before.
 */
export async function importTxns(
  rows: readonly ImportRow[],
  unchanged: readonly string[] = [],
): Promise<Outcome<number>> {
  return send('hf_import_txns', {
    p_rows: [...rows],
    p_unchanged: unchanged.length > 0 ? [...unchanged] : undefined,
  });
}

/** What another app's file calls the wallets that took its entries, by their id. */
export type ImportNames = ReadonlyMap<string, string>;

/** What there is from before an import, by the ids of the wallets. */
export type FormerImports = {
  names: ImportNames;
  /** The day of the first entry that an import brought. */
  since: ReadonlyMap<string, string>;
  /** The last day of the time that is in what somebody has said the wallet held. */
  said: ReadonlyMap<string, string>;
};

export async function fetchFormerImports(): Promise<Outcome<FormerImports>> {
  const answer = await ask('hf_former_imports', {});
  if (answer.error && !isMissingFn(answer.error)) return answer;
  const wallets = Object.entries(answer.data ?? {});
  const textsOf = (name: string) =>
    new Map(
      wallets.flatMap(([id, wallet]) => {
        const text = textIn(wallet, name);
        return text ? [[id, text] as const] : [];
      }),
    );
  return succeeded({ names: textsOf('name'), since: textsOf('since'), said: textsOf('said') });
}

/** Adds to the names. */
export async function saveImportNames(names: ImportNames): Promise<Outcome> {
  const answer = await order('hf_import_names', { p_names: Object.fromEntries(names) });
  return isMissingFn(answer.error) ? succeeded() : answer;
}

/** Moves the opening balance so that the wallet held this amount at the end of that day. */
export async function importSetOpening(walletId: string, balance: number, on: string): Promise<Outcome> {
  return order('hf_import_set_opening', { p_wallet: walletId, p_balance: balance, p_on: on });
}
