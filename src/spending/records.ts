import { fieldOf } from '@/core/field-of';

// A person's own ledger as the app holds it: field names are column names. Dates are local calendar
// dates "YYYY-MM-DD", instants ISO 8601 texts, money plain numbers in the person's one spending
// currency. Records are never edited; after a write they are read anew.

export type WalletKind = 'cash' | 'bank' | 'ewallet' | 'credit_card';

/** What an owner can allow others on a shared wallet, from the least to the most. */
export const MEMBER_ROLES = ['view', 'add', 'full'] as const;
export type MemberRole = (typeof MEMBER_ROLES)[number];
export type WalletRole = 'owner' | MemberRole;

export type Wallet = {
  id: string;
  owner_id: string;
  name: string;
  kind: WalletKind;
  /** Other members of the household see it. */
  shared: boolean;
  /** As it stands today, without the entries dated after today. */
  balance: number;
  /** What the entries dated after today will change in the balance. */
  scheduled: number;
  /** A credit card's debt is a negative amount. */
  opening_balance: number;
  /** Here and below `icon` and `color` are a stored look. */
  icon: string | null;
  avatar_url: string | null;
  color: string | null;
  exclude_from_total: boolean;
  /** The debt of the wealth ledger that a credit card is linked to. */
  liability_id: string | null;
  /** What the person reading may do with it. */
  my_role: WalletRole;
  /** Who else records in a wallet of the person reading; empty for those of others. */
  recorders: readonly string[];
  created_at?: string;
  archived_at: string | null;
};

export type WalletMember = { wallet_id: string; user_id: string; role: MemberRole };

export type TxnKind = 'expense' | 'income' | 'transfer';

export type Txn = {
  id: string;
  kind: TxnKind;
  /** Always positive; the kind gives the direction. */
  amount: number;
  /** Where it is booked; a transfer leaves this wallet. */
  wallet_id: string;
  to_wallet_id: string | null;
  /** Means nothing in a transfer. */
  category_id: string | null;
  note: string | null;
  /** Names as entered, not ids. */
  tags: readonly string[];
  occurred_on: string;
  /** For everybody, though the date may still lie ahead where the reader is. Else a later date means scheduled. */
  happened: boolean;
  created_at: string;
  /** Counts in the monthly totals that the person shares with the wealth ledger. */
  in_wealth: boolean;
  /** Who recorded it. */
  owner_id: string;
  /** Somebody else did, who sees it no more: the owner of the wallet has it now, but did not spend it. */
  inherited: boolean;
  /** The entry of the wealth ledger made together with this one, on an asset or on a debt. */
  asset_cashflow_id: string | null;
  debt_payment_id: string | null;
  location: string | null;
  goal_id: string | null;
  /** The subscription that it was recorded for, and the due date unless it was moved to another day since. */
  pays: string | null;
  /** Interest within a payment on a debt, also one that is gone; else 0. */
  debt_interest: number;
};

export type CategoryKind = 'expense' | 'income';

export type Category = {
  id: string;
  kind: CategoryKind;
  /** What the person named it; default and system categories have keys in its place. */
  name: string | null;
  default_key: string | null;
  /** Marks a category that means something to the app: "invest", "debt_repay", "borrow" … */
  system_key: string | null;
  icon: string | null;
  sort: number;
  /** Left out of pickers unless chosen already. */
  hidden: boolean;
  /** Null for the categories that everybody has. */
  owner_id: string | null;
  color: string | null;
  /** A parent has no parent itself. */
  parent_id: string | null;
};

/** The wallets that a category is limited to, by category id. */
export type CategoryScopes = ReadonlyMap<string, readonly string[]>;

export type Budget = {
  id: string;
  /** The one category of a budget that has just one. */
  category_id: string | null;
  /** For one pay cycle. */
  amount: number;
  /** Null: the person's own expenses in any wallet. */
  wallet_id: string | null;
  name: string | null;
  /** Covers every expense; `category_ids` is empty then. */
  is_total: boolean;
  category_ids: readonly string[];
  icon: string | null;
  color: string | null;
  note: string | null;
};

export type SubscriptionCycle = 'monthly' | 'yearly' | 'quarterly' | 'weekly';
export type ShareKind = 'personal' | 'family' | 'shared';

export type Subscription = {
  id: string;
  owner_id: string;
  name: string;
  /** The present price of one cycle. */
  amount: number;
  cycle: SubscriptionCycle;
  next_due: string;
  category_id: string | null;
  wallet_id: string | null;
  note: string | null;
  /** Ended when today or earlier. */
  cancelled_on: string | null;
  /** From when to when it was cancelled before. */
  pauses?: readonly { from: string; to: string }[];
  /** How it fell due before its next payment was moved, the oldest first. */
  earlier?: readonly { next_due: string; cycle: SubscriptionCycle; until: string }[];
  icon: string | null;
  color: string | null;
  share_kind: ShareKind;
  /** With whom, as typed. */
  shared_with: string | null;
  created_at?: string;
};

export type SubscriptionPrice = { subscription_id: string; amount: number; effective_from: string };

/** Money put aside for something: the balance of the fund's wallet is what has been saved. */
export type Fund = {
  id: string;
  wallet_id: string;
  name: string;
  target_amount: number;
  due_on: string | null;
  icon: string | null;
  color: string | null;
};

export type Tag = { id: string; name: string; color: string };

export type SpendingSettings = {
  /** Day of the month, 1 to 31. */
  payday: number;
  /** The person shares the monthly totals of the entries marked `in_wealth`. */
  includeInWealth: boolean;
};

/** Older databases lack some columns. */
type Stored<T, Always extends keyof T> = Pick<T, Always> & Partial<Omit<T, Always>>;

export type TxnRow = Stored<
  Txn,
  Exclude<
    keyof Txn,
    | 'happened'
    | 'inherited'
    | 'debt_interest'
    | 'asset_cashflow_id'
    | 'debt_payment_id'
    | 'location'
    | 'goal_id'
    | 'pays'
  >
> & { parted?: boolean; debt_payments?: unknown };

export type BudgetRow = Stored<Omit<Budget, 'category_ids'>, 'id' | 'category_id' | 'amount'> & {
  hf_budget_categories?: readonly { category_id: string }[] | null;
};

function interestOf(debtPayment: unknown): number {
  const interest = Number(fieldOf(debtPayment, 'interest'));
  return Number.isFinite(interest) && interest > 0 ? interest : 0;
}

/**
 * When two people part, the database splits a transfer between their wallets into an expense and an income. It remains a
 * transfer in every sum, and of such a half one wallet is unknown: its id is empty.
 */
export function halfTransfer(half: Txn): Txn {
  return half.kind === 'income'
    ? { ...half, kind: 'transfer', wallet_id: '', to_wallet_id: half.wallet_id }
    : { ...half, kind: 'transfer', to_wallet_id: '' };
}

/** Whether an entry is one of a person's own, not only in their hands. */
export const isSpentBy = (person: string, { owner_id, inherited }: Txn) => owner_id === person && !inherited;

/** The entry as it is stored and edited. */
export function asStored(txn: Txn): Txn {
  const { kind, wallet_id: from, to_wallet_id: to } = txn;
  if (kind !== 'transfer' || (from && to)) return txn;
  return { ...txn, kind: from ? 'expense' : 'income', wallet_id: from || (to ?? ''), to_wallet_id: null };
}

/** Written out like `sameTxn`, for the same reason. */
export function asTxn(row: TxnRow): Txn {
  const txn: Txn = {
    id: row.id,
    kind: row.kind,
    amount: Number(row.amount),
    wallet_id: row.wallet_id,
    to_wallet_id: row.to_wallet_id ?? null,
    category_id: row.category_id ?? null,
    note: row.note ?? null,
    tags: row.tags ?? [],
    occurred_on: row.occurred_on,
    happened: row.happened ?? false,
    created_at: row.created_at,
    in_wealth: row.in_wealth,
    owner_id: row.owner_id,
    inherited: row.inherited ?? false,
    asset_cashflow_id: row.asset_cashflow_id ?? null,
    debt_payment_id: row.debt_payment_id ?? null,
    location: row.location ?? null,
    goal_id: row.goal_id ?? null,
    pays: row.pays ?? null,
    debt_interest: row.debt_interest ?? interestOf(row.debt_payments),
  };
  return row.parted ? halfTransfer(txn) : txn;
}

export function budgetFromRow({ hf_budget_categories: listed, ...row }: BudgetRow): Budget {
  const is_total = row.is_total ?? row.category_id === null;
  // They come in any order.
  const several = listed?.map((entry) => entry.category_id).sort() ?? [];
  const single = row.category_id ? [row.category_id] : [];
  return {
    id: row.id,
    category_id: row.category_id,
    amount: Number(row.amount),
    wallet_id: row.wallet_id ?? null,
    name: row.name ?? null,
    is_total,
    category_ids: is_total ? [] : several.length > 0 ? several : single,
    icon: row.icon ?? null,
    color: row.color ?? null,
    note: row.note ?? null,
  };
}

/** Written out field by field: this runs over the whole ledger at every refresh. */
export function sameTxn(a: Txn, b: Txn): boolean {
  return (
    a.id === b.id &&
    a.kind === b.kind &&
    a.amount === b.amount &&
    a.wallet_id === b.wallet_id &&
    a.to_wallet_id === b.to_wallet_id &&
    a.category_id === b.category_id &&
    a.note === b.note &&
    a.occurred_on === b.occurred_on &&
    a.happened === b.happened &&
    a.created_at === b.created_at &&
    a.in_wealth === b.in_wealth &&
    a.owner_id === b.owner_id &&
    a.inherited === b.inherited &&
    a.asset_cashflow_id === b.asset_cashflow_id &&
    a.debt_payment_id === b.debt_payment_id &&
    a.location === b.location &&
    a.goal_id === b.goal_id &&
    a.pays === b.pays &&
    a.debt_interest === b.debt_interest &&
    a.tags.length === b.tags.length &&
    a.tags.every((tag, index) => tag === b.tags[index])
  );
}
