import { fieldOf, textIn } from '@/core/field-of';
import { isMissingFn } from '@/core/older-databases';
import { type Outcome, succeeded } from '@/core/outcome';
import { ask, order, send } from '@/core/server-functions';

import type { Category, Txn } from './records';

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

/** Makes all of these categories or none; gives their ids in the same order. */
export async function importCategories(
  categories: readonly Pick<Category, 'kind' | 'name'>[],
): Promise<Outcome<string[]>> {
  return send('hf_import_categories', { p_categories: [...categories] }, 'import categories');
}

/** What another app's file calls the wallets that took its entries, by their id. */
export type ImportNames = ReadonlyMap<string, string>;

/** Which category took each one of the file: ids by kind and name. */
export type ImportCategories = ReadonlyMap<string, string>;

/** What there is from before an import, mostly by the ids of the wallets. */
export type FormerImports = {
  names: ImportNames;
  /** The day of the first entry that an import brought. */
  since: ReadonlyMap<string, string>;
  /** The first day of what was recorded or corrected here. */
  own: ReadonlyMap<string, string>;
  /** The last day of the time that is in what somebody has said the wallet held. */
  said: ReadonlyMap<string, string>;
  categories: ImportCategories;
};

export async function fetchFormerImports(): Promise<Outcome<FormerImports>> {
  const answer = await ask('hf_former_imports', {});
  if (answer.error && !isMissingFn(answer.error)) return answer;
  const wallets: object = Object(fieldOf(answer.data, 'wallets'));
  const textsOf = (name: string) =>
    new Map(
      Object.entries(wallets).flatMap(([id, wallet]) => {
        const text = textIn(wallet, name);
        return text ? [[id, text] as const] : [];
      }),
    );
  const categories: object = Object(fieldOf(answer.data, 'categories'));
  return succeeded({
    names: textsOf('name'),
    since: textsOf('since'),
    own: textsOf('own'),
    said: textsOf('said'),
    categories: new Map(Object.entries(categories)),
  });
}

/** Adds to what is remembered. */
export async function saveImportNames(names: ImportNames, categories: ImportCategories): Promise<Outcome> {
  const answer = await order('hf_import_names', {
    p_names: Object.fromEntries(names),
    p_categories: Object.fromEntries(categories),
  });
  return isMissingFn(answer.error) ? succeeded() : answer;
}

/** Brings back a wallet that was empty on the day it was archived, and says so in one go. */
export async function importReopen(walletId: string, on: string): Promise<Outcome> {
  return order('hf_import_reopen', { p_id: walletId, p_on: on });
}

/** Moves the opening balance so that the wallet held this amount at the end of that day. */
export async function importSetOpening(walletId: string, balance: number, on: string): Promise<Outcome> {
  return order('hf_import_set_opening', { p_wallet: walletId, p_balance: balance, p_on: on });
}
