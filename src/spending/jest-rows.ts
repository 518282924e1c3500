import type { Budget, Category, Subscription, Txn, Wallet } from './records';

// Records for tests: each names only what it is about.

let made = 0;

/** An expense of "me" from the wallet "cash". */
export function txn(occurred_on: string, amount: number, more: Partial<Txn> = {}): Txn {
  made += 1;
  return {
    id: `txn-${made}`,
    kind: 'expense',
    amount,
    wallet_id: 'cash',
    to_wallet_id: null,
    category_id: null,
    note: null,
    tags: [],
    occurred_on,
    happened: false,
    created_at: `${occurred_on}T10:00:00Z`,
    in_wealth: false,
    owner_id: 'me',
    inherited: false,
    asset_cashflow_id: null,
    debt_payment_id: null,
    location: null,
    goal_id: null,
    pays: null,
    debt_interest: 0,
    ...more,
  };
}

/** A private wallet of "me". */
export function wallet(id: string, more: Partial<Wallet> = {}): Wallet {
  return {
    id,
    owner_id: 'me',
    name: id,
    kind: 'bank',
    shared: false,
    balance: 0,
    scheduled: 0,
    opening_balance: 0,
    icon: null,
    avatar_url: null,
    color: null,
    exclude_from_total: false,
    liability_id: null,
    my_role: 'owner',
    recorders: [],
    archived_at: null,
    ...more,
  };
}

/** An expense category of "me". */
export function category(id: string, more: Partial<Category> = {}): Category {
  return {
    id,
    kind: 'expense',
    name: id,
    default_key: null,
    system_key: null,
    icon: null,
    sort: 0,
    hidden: false,
    owner_id: 'me',
    color: null,
    parent_id: null,
    ...more,
  };
}

/** A total budget without categories, else one of these. */
export function budget(id: string, amount: number, category_ids: string[] = [], wallet_id?: string): Budget {
  return {
    id,
    category_id: null,
    amount,
    wallet_id: wallet_id ?? null,
    name: null,
    is_total: category_ids.length === 0,
    category_ids,
    icon: null,
    color: null,
    note: null,
  };
}

export function subscription(
  id: string,
  amount: number,
  next_due: string,
  more: Partial<Subscription> = {},
): Subscription {
  return {
    id,
    owner_id: 'me',
    name: id,
    amount,
    cycle: 'monthly',
    next_due,
    category_id: null,
    wallet_id: null,
    note: null,
    cancelled_on: null,
    icon: null,
    color: null,
    share_kind: 'personal',
    shared_with: null,
    ...more,
  };
}
