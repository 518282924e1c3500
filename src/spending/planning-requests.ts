import { supabase } from '@/core/backend';
import { isMissingColumn, isMissingFn, withKnownColumns } from '@/core/older-databases';
import { failed, type Outcome, succeeded } from '@/core/outcome';
import { expected, order, send } from '@/core/server-functions';

import {
  type Budget,
  budgetFromRow,
  type BudgetRow,
  type Fund,
  type ShareKind,
  type Subscription,
  type SubscriptionCycle,
  type SubscriptionPrice,
} from './records';

const budgetColumns = [
  'id, category_id, amount, wallet_id, name, is_total, icon, color, note, hf_budget_categories(category_id)',
  'id, category_id, amount, icon, color, note',
  'id, category_id, amount',
] as const;

export async function fetchBudgets(): Promise<Outcome<Budget[]>> {
  const { answer } = await withKnownColumns(budgetColumns, (columns) =>
    supabase
      .from('hf_budgets')
      .select(columns)
      .order('created_at')
      .order('id')
      .overrideTypes<BudgetRow[], { merge: false }>(),
  );
  return answer.error ? failed(answer.error) : succeeded(answer.data.map(budgetFromRow));
}

export async function saveBudget(input: {
  /** Null for a new budget. */
  id: string | null;
  walletId: string | null;
  /** None: the budget covers every expense. */
  categoryIds: readonly string[];
  name: string | null;
  amount: number;
  look: { icon: string | null; color: string | null; note: string | null };
}): Promise<Outcome> {
  const [only = null, ...others] = input.categoryIds;
  const args = {
    p_category_id: others.length > 0 ? null : only,
    p_amount: input.amount,
    p_icon: input.look.icon,
    p_color: input.look.color,
    p_note: input.look.note,
  };
  const saved = await order('hf_save_budget', {
    ...args,
    p_id: input.id,
    p_wallet_id: input.walletId,
    p_categories: [...input.categoryIds],
    p_name: input.name,
  });
  const olderWillDo = !input.walletId && others.length === 0;
  return isMissingFn(saved.error) && olderWillDo ? order('hf_save_budget', args) : saved;
}

export async function deleteBudget(id: string): Promise<Outcome> {
  return order('hf_delete_budget', { p_id: id });
}

/** Oldest first; a database that knows no funds has none. */
export async function fetchFunds(): Promise<Outcome<Fund[]>> {
  const { data, error } = await supabase
    .from('hf_funds')
    .select('id, wallet_id, name, target_amount, due_on, icon, color')
    .order('created_at')
    .order('id');
  if (isMissingColumn(error) || error?.code === 'PGRST205') return succeeded([]);
  if (error) return failed(error);
  return succeeded(data.map((row) => ({ ...row, target_amount: Number(row.target_amount) })));
}

/** Gives the fund's id. */
export async function saveFund(input: {
  /** Null for a new fund. */
  id: string | null;
  name: string;
  walletId: string;
  target: number;
  dueOn: string | null;
  icon: string | null;
  color: string | null;
  /** Whether the fund's wallet is left out of totals. */
  excludeFromTotal?: boolean;
}): Promise<Outcome<string>> {
  const answer = await send('hf_save_fund', {
    p_id: input.id,
    p_name: input.name,
    p_wallet_id: input.walletId,
    p_target: input.target,
    p_due_on: input.dueOn,
    p_icon: input.icon,
    p_color: input.color,
    p_exclude_from_total: input.excludeFromTotal,
  });
  return expected(answer, (id) => id);
}

export async function deleteFund(id: string): Promise<Outcome> {
  return order('hf_delete_fund', { p_id: id });
}

type SubscriptionRow = Omit<Subscription, 'icon' | 'color' | 'share_kind' | 'shared_with'> &
  Partial<Subscription> & { hf_subscription_prices: readonly Omit<SubscriptionPrice, 'subscription_id'>[] };

export type SubscriptionLists = {
  subs: readonly Subscription[];
  /** Of all subscriptions; each one's stand together, oldest first. */
  prices: readonly SubscriptionPrice[];
};

export async function fetchSubscriptions(): Promise<Outcome<SubscriptionLists>> {
  const { data, error } = await supabase
    .from('hf_subscriptions')
    .select('*, hf_subscription_prices(amount, effective_from)')
    .order('name')
    .order('id')
    .order('effective_from', { referencedTable: 'hf_subscription_prices' })
    .overrideTypes<SubscriptionRow[], { merge: false }>();
  if (error) return failed(error);
  const read = data.map(({ hf_subscription_prices: prices, ...row }) => ({
    subscription: {
      ...row,
      amount: Number(row.amount),
      icon: row.icon ?? null,
      color: row.color ?? null,
      share_kind: row.share_kind ?? 'personal',
      shared_with: row.shared_with ?? null,
    },
    prices: prices.map((price) => ({ ...price, subscription_id: row.id, amount: Number(price.amount) })),
  }));
  return succeeded({
    subs: read.map(({ subscription }) => subscription),
    prices: read.flatMap(({ prices }) => prices),
  });
}

export type PricedSubscription = {
  id: string;
  subscription: Subscription;
  /** Oldest first. */
  prices: readonly SubscriptionPrice[];
};

/** Null when it is gone. */
export async function fetchSubscription(id: string): Promise<Outcome<PricedSubscription | null>> {
  const { data, error } = await fetchSubscriptions();
  if (error) return failed(error);
  const subscription = data.subs.find((stored) => stored.id === id);
  if (!subscription) return succeeded(null);
  const prices = data.prices.filter((price) => price.subscription_id === id);
  return succeeded({ id, subscription, prices });
}

/** Those of these payments, named as `TxnInput` says, that have been recorded. */
export async function fetchMadePayments(payments: readonly string[]): Promise<Outcome<string[]>> {
  if (payments.length === 0) return succeeded([]);
  const { data, error } = await supabase.from('hf_transactions').select('pays').in('pays', payments);
  return error ? failed(error) : succeeded(data.flatMap(({ pays }) => pays ?? []));
}

export async function saveSubscription(input: {
  /** Null for a new subscription. */
  id: string | null;
  name: string;
  amount: number;
  cycle: SubscriptionCycle;
  /** Null on an edit: the schedule keeps its anchor. */
  nextDue: string | null;
  categoryId: string | null;
  walletId: string | null;
  note: string | null;
  /** From when a changed amount holds. Without it the price history stays, and with it what each due costs. */
  priceFrom?: string | null;
  icon?: string | null;
  color?: string | null;
  shareKind?: ShareKind | null;
  sharedWith?: string | null;
}): Promise<Outcome> {
  const args = {
    p_id: input.id,
    p_name: input.name,
    p_amount: input.amount,
    p_cycle: input.cycle,
    p_next_due: input.nextDue,
    p_category_id: input.categoryId,
    p_wallet_id: input.walletId,
    p_note: input.note,
    p_price_from: input.priceFrom ?? null,
  };
  const saved = await order('hf_save_subscription', {
    ...args,
    p_icon: input.icon ?? null,
    p_color: input.color ?? null,
    p_share_kind: input.shareKind ?? null,
    p_shared_with: input.sharedWith ?? null,
  });
  return isMissingFn(saved.error) ? order('hf_save_subscription', args) : saved;
}

/** `cancelled` false takes it up again. */
export async function cancelSubscription(id: string, cancelled: boolean): Promise<Outcome> {
  return order('hf_cancel_subscription', { p_id: id, p_cancelled: cancelled });
}

export async function deleteSubscription(id: string): Promise<Outcome> {
  return order('hf_delete_subscription', { p_id: id });
}
