import { supabase } from '@/core/backend';
import { textIn } from '@/core/field-of';
import { isMissingColumn, isMissingFn } from '@/core/older-databases';
import { failed, type Outcome, succeeded } from '@/core/outcome';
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

async function fetchImportNames(): Promise<Outcome<ImportNames>> {
  const { data, error } = await supabase.from('hf_user_settings').select('import_names').maybeSingle();
  if (error) return isMissingColumn(error) ? succeeded(new Map()) : failed(error);
  const names = data?.import_names ?? {};
  return succeeded(new Map(Object.keys(names).map((id) => [id, textIn(names, id) ?? ''])));
}

/** What earlier imports left: the names, and the day of the first entry that one brought to each wallet, by its id. */
export type FormerImports = { names: ImportNames; since: ReadonlyMap<string, string> };

export async function fetchFormerImports(): Promise<Outcome<FormerImports>> {
  const names = await fetchImportNames();
  if (names.error) return names;
  const ids = [...names.data.keys()];
  const first = await Promise.all(
    ids.map((id) =>
      supabase
        .from('hf_transactions')
        .select('occurred_on')
        .or(`wallet_id.eq.${id},to_wallet_id.eq.${id}`)
        .not('imported_as', 'is', null)
        .order('occurred_on')
        .limit(1)
        .maybeSingle(),
    ),
  );
  const since = new Map<string, string>();
  for (const [at, { data, error }] of first.entries()) {
    if (error) return failed(error);
    if (data) since.set(ids[at] ?? '', data.occurred_on);
  }
  return succeeded({ names: names.data, since });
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
