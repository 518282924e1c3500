import { isCalendarDate } from './dates';
import { fieldOf } from './field-of';
import { roundTo } from './number-format';
import type { AssetCategory } from './records';

// What a model answers is a proposal: amounts stay in range, ids are the person's own, no date lies in the future.

export type AiTxnRow = {
  /** The item's place in the answer. */
  key: string;
  keep: boolean;
  kind: 'expense' | 'income' | 'transfer';
  amount: number;
  date: string;
  category_id: string | null;
  wallet_id: string | null;
  to_wallet_id: string | null;
  note: string;
};

export type AiAssetRow = {
  key: string;
  keep: boolean;
  name: string;
  category: AssetCategory;
  value: number;
  /** Null stands for today. */
  start_date: string | null;
  note: string;
};

export type AiTxnContext = {
  categories: readonly { id: string; kind: string }[];
  /** The wallets that the person may record into. */
  walletIds: readonly string[];
  defaultWallet: string | null;
  today: string;
};

const amountLimit = 1e13;

const inRange = (amount: number) => amount > 0 && amount < amountLimit;

function amountOf(value: unknown, decimals: number): number | null {
  if (typeof value !== 'number' || !inRange(value)) return null;
  const amount = roundTo(value, decimals);
  return inRange(amount) ? amount : null;
}

function textOf(value: unknown, length: number): string {
  if (typeof value !== 'string') return '';
  // No column takes control characters or half an emoji, which a cut may leave, and one would block saving all rows.
  return value
    .trim()
    .slice(0, length)
    .replace(/\p{Surrogate}|[^\P{Control}\s]/gu, '')
    .trim();
}

/** Nothing lies ahead, or so far back that only the century can be missing: "0025-12-24". */
function pastDateOf(value: unknown, today: string): string | null {
  const earliest = String(Number(today.slice(0, 4)) - 100) + today.slice(4);
  return isCalendarDate(value) && value <= today && value >= earliest ? value : null;
}

export function txnRowsOf(items: readonly unknown[], context: AiTxnContext, decimals = 2): AiTxnRow[] {
  const { categories, walletIds, defaultWallet, today } = context;
  return items.flatMap((item, index) => {
    const field = (name: string) => fieldOf(item, name);
    const amount = amountOf(field('amount'), decimals);
    if (amount === null) return [];
    const named = walletIds.find((id) => id === field('wallet_id')) ?? null;
    const target = walletIds.find((id) => id === field('to_wallet_id') && id !== named) ?? null;
    const to_wallet_id = field('kind') === 'transfer' ? target : null;
    // What was withdrawn into the usual wallet did not come from there.
    const wallet_id = named ?? (defaultWallet === to_wallet_id ? null : defaultWallet);
    const kind = to_wallet_id ? 'transfer' : field('kind') === 'income' ? 'income' : 'expense';
    const category = categories.find((entry) => entry.id === field('category_id') && entry.kind === kind);
    return {
      key: String(index),
      keep: true,
      kind,
      amount,
      date: pastDateOf(field('date'), today) ?? today,
      category_id: category?.id ?? null,
      wallet_id,
      to_wallet_id,
      note: textOf(field('note'), 200),
    };
  });
}

/** Whether a reviewed row can be saved. */
export function txnRowReady(row: AiTxnRow): boolean {
  if (row.wallet_id === null || !inRange(row.amount)) return false;
  if (row.kind !== 'transfer') return row.category_id !== null;
  return row.to_wallet_id !== null && row.to_wallet_id !== row.wallet_id;
}

export function assetRowsOf(
  items: readonly unknown[],
  categories: readonly AssetCategory[],
  today: string,
  decimals = 2,
): AiAssetRow[] {
  return items.flatMap((item, index) => {
    const name = textOf(fieldOf(item, 'name'), 80);
    const value = amountOf(fieldOf(item, 'value'), decimals);
    if (!name || value === null) return [];
    return {
      key: String(index),
      keep: true,
      name,
      category: categories.find((category) => category === fieldOf(item, 'category')) ?? 'Cash',
      value,
      start_date: pastDateOf(fieldOf(item, 'start_date'), today),
      note: textOf(fieldOf(item, 'note'), 200),
    };
  });
}
