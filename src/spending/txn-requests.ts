import { supabase } from '@/core/backend';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { fetchAllRows } from '@/core/paging';
import { order } from '@/core/server-functions';

import { withKnownColumns } from './older-databases';
import { asTxn, type Txn, type TxnKind, type TxnRow } from './records';
import { type DebtArguments, type InvestLink, investRpcArgs } from './txn-links';

const always =
  'id, kind, amount, wallet_id, to_wallet_id, category_id, note, tags, occurred_on, created_at, in_wealth, owner_id';
const interest = 'debt_payments(interest)';
const columnLists = [
  `${always}, asset_cashflow_id, debt_payment_id, location, goal_id, ${interest}`,
  `${always}, asset_cashflow_id, debt_payment_id, location, ${interest}`,
  `${always}, asset_cashflow_id, debt_payment_id, ${interest}`,
  `${always}, asset_cashflow_id, debt_payment_id`,
  `${always}, asset_cashflow_id`,
  always,
] as const;

export type TxnList = { rows: readonly Txn[]; truncated: boolean };

/** Every entry from one day to another that the person sees, newest first. */
export async function fetchTxns(from: string, to: string): Promise<Outcome<TxnList>> {
  let lists: readonly [string, ...string[]] = columnLists;
  const { rows, truncated, error } = await fetchAllRows<TxnRow>(async (first, last) => {
    const { answer, columns } = await withKnownColumns(lists, (known) =>
      supabase
        .from('hf_transactions')
        .select(known)
        .gte('occurred_on', from)
        .lte('occurred_on', to)
        .order('occurred_on', { ascending: false })
        .order('created_at', { ascending: false })
        .order('id')
        .range(first, last)
        .overrideTypes<TxnRow[], { merge: false }>(),
    );
    lists = [columns];
    return answer;
  });
  return error ? failed(error) : succeeded({ rows: rows.map(asTxn), truncated });
}

/** Null when there is no such entry, or none that the person may see. */
export async function fetchTxn(id: string): Promise<Outcome<Txn | null>> {
  const { answer } = await withKnownColumns(columnLists, (columns) =>
    supabase
      .from('hf_transactions')
      .select(columns)
      .eq('id', id)
      .maybeSingle()
      .overrideTypes<TxnRow, { merge: false }>(),
  );
  if (answer.error) return failed(answer.error);
  return succeeded(answer.data && asTxn(answer.data));
}

export type TxnInput = {
  /** Null for a new entry. */
  id: string | null;
  kind: TxnKind;
  walletId: string;
  toWalletId?: string | null;
  amount: number;
  categoryId?: string | null;
  note: string | null;
  tags: readonly string[];
  occurredOn: string;
  inWealth?: boolean;
  /** What follows changes nothing when absent. */
  invest?: InvestLink;
  debt?: DebtArguments;
  /** An empty text clears it. */
  location?: string;
  goalId?: string | null;
};

export async function saveTransaction(input: TxnInput): Promise<Outcome> {
  return order('hf_save_transaction', {
    p_id: input.id,
    p_kind: input.kind,
    p_wallet_id: input.walletId,
    p_to_wallet_id: input.toWalletId ?? null,
    p_amount: input.amount,
    p_category_id: input.categoryId ?? null,
    p_note: input.note,
    p_tags: [...input.tags],
    p_occurred_on: input.occurredOn,
    p_in_wealth: input.inWealth,
    ...investRpcArgs(input.invest),
    ...input.debt,
    p_location: input.location,
    ...(input.goalId !== undefined && { p_goal_id: input.goalId, p_goal_set: true }),
  });
}

export async function deleteTransaction(id: string): Promise<Outcome> {
  return order('hf_delete_transaction', { p_id: id });
}
