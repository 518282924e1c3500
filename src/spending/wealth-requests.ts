import { supabase } from '@/core/backend';
import { fieldOf, textIn } from '@/core/field-of';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { inParts } from '@/core/paging';
import type { DebtDirection } from '@/core/records';
import { ask } from '@/core/server-functions';

import type { NamedCategory } from './labels';

// What ties entries to the wealth ledger, read from either side.

/** The asset that each of these cash flows moved, by cash-flow id. */
export async function fetchInvestLinks(
  cashflowIds: readonly (string | null | undefined)[],
): Promise<Outcome<ReadonlyMap<string, string>>> {
  const ids = [...new Set(cashflowIds.flatMap((id) => id || []))];
  const links = new Map<string, string>();
  const answers = await Promise.all(
    inParts(ids).map((part) => supabase.from('cashflows').select('id, asset_id').in('id', part)),
  );
  for (const { data, error } of answers) {
    if (error) return failed(error);
    for (const row of data) links.set(row.id, row.asset_id);
  }
  return succeeded(links);
}

export type DebtPaymentTie = { liability_id: string; interest: number; direction: DebtDirection };

/** Null when there is no such payment. */
export async function fetchDebtPayment(id: string): Promise<Outcome<DebtPaymentTie | null>> {
  const { data, error } = await supabase
    .from('debt_payments')
    .select('liability_id, interest, direction')
    .eq('id', id)
    .maybeSingle()
    .overrideTypes<
      { liability_id: string; interest: number | null; direction: DebtDirection },
      { merge: false }
    >();
  if (error) return failed(error);
  return succeeded(data && { ...data, interest: Number(data.interest ?? 0) });
}

/** The cash flows that entries in wallets have made since a day. */
export async function fetchTiedFlows(from: string): Promise<Outcome<ReadonlySet<string | null>>> {
  const { data, error } = await supabase
    .from('hf_transactions')
    .select('asset_cashflow_id')
    .not('asset_cashflow_id', 'is', null)
    .gte('occurred_on', from);
  return error ? failed(error) : succeeded(new Set(data.map((row) => row.asset_cashflow_id)));
}

export type AssetFlowDirection = 'invest' | 'withdraw';

const assetFlowDirection = (dir: unknown): AssetFlowDirection => (dir === 'withdraw' ? dir : 'invest');

/** The cash flows of an asset that have an entry in somebody's wallet. */
export async function fetchAssetFlowDirs(
  assetId: string,
): Promise<Outcome<ReadonlyMap<string, AssetFlowDirection>>> {
  const { data, error } = await ask('hf_asset_flow_ids', { p_asset: assetId });
  if (error) return failed(error);
  return succeeded(new Map(data.map((row) => [row.cashflow_id, assetFlowDirection(row.dir)])));
}

/** The entry made together with a cash flow or a debt payment. */
export type EntryLink<Direction> = {
  /** Null when the person may not see it. */
  txnId: string | null;
  mine: boolean;
  dir: Direction;
};

function linkIn<Direction>(
  answer: unknown,
  directionOf: (dir: unknown) => Direction,
): EntryLink<Direction> | null {
  if (typeof answer !== 'object' || answer === null || Array.isArray(answer)) return null;
  return {
    txnId: textIn(answer, 'txn_id'),
    mine: fieldOf(answer, 'mine') === true,
    dir: directionOf(fieldOf(answer, 'dir')),
  };
}

export async function fetchCashflowLink(
  cashflowId: string,
): Promise<Outcome<EntryLink<AssetFlowDirection> | null>> {
  const { data, error } = await ask('hf_cashflow_link', { p_cashflow: cashflowId });
  return error ? failed(error) : succeeded(linkIn(data, assetFlowDirection));
}

/** "flow": made from a spending entry; "wealth": made in the wealth ledger. */
export type DebtPaymentOrigin = 'flow' | 'wealth';

export async function fetchDebtPaymentLink(
  debtPaymentId: string,
): Promise<Outcome<EntryLink<DebtPaymentOrigin> | null>> {
  const { data, error } = await ask('hf_debt_payment_link', { p_dp: debtPaymentId });
  if (error) return failed(error);
  return succeeded(linkIn(data, (dir): DebtPaymentOrigin => (dir === 'wealth' ? dir : 'flow')));
}

/** The payments of a debt that were made from spending entries. */
export async function fetchDebtPaymentFlowIds(liabilityId: string): Promise<Outcome<ReadonlySet<string>>> {
  const { data, error } = await ask('hf_debt_payment_flow_ids', { p_liability: liabilityId });
  return error ? failed(error) : succeeded(new Set(data));
}

/** An entry that a payment of a debt was made from, as lists name it. */
export type NamedEntry = { note: string | null; category: NamedCategory | null };

/** Those that the person may see, by the payment's id. */
export async function fetchDebtPaymentEntries(
  liabilityId: string,
  from: string | null,
): Promise<Outcome<ReadonlyMap<string, NamedEntry>>> {
  const { data, error } = await supabase
    .from('hf_transactions')
    .select(
      'note, debt_payment_id, category:hf_categories(name, system_key, default_key), debt_payments!inner()',
    )
    .eq('debt_payments.liability_id', liabilityId)
    .gte('occurred_on', from ?? '0001-01-01');
  if (error) return failed(error);
  return succeeded(new Map(data.map((row) => [row.debt_payment_id ?? '', row])));
}

/** What the members who share their monthly totals earn and spend together in a month. */
export type FamilyFlow = {
  members: number;
  optedIn: number;
  /** Over so many months. */
  months: number;
  avgIncome: number;
  avgExpense: number;
};

export async function fetchFamilyFlow(months = 3): Promise<Outcome<FamilyFlow | null>> {
  const { data, error } = await ask('hf_family_flow_avg', { p_months: months });
  if (error) return failed(error);
  const [row] = data;
  return succeeded(
    row
      ? {
          members: row.members,
          optedIn: row.opted_in,
          months: row.months,
          avgIncome: Number(row.avg_income),
          avgExpense: Number(row.avg_expense),
        }
      : null,
  );
}

/** The member ids of those who share. */
export async function fetchFlowSharers(): Promise<Outcome<string[]>> {
  return ask('hf_family_flow_sharers', {});
}
