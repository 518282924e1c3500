import { fieldOf } from '@/core/field-of';
import { MAX_ROWS } from '@/core/paging';
import type { Counts } from '@/core/pulse';

import { halfTransfer, type Txn } from './records';

/** Which changes somebody has seen, when, and the day that the balances are of. */
export type LedgerVersion = { at: number; today: string; lists: Counts; entries: Counts };

/** As a wallet stands on the device's today, and what later entries will change in it. */
type Figures = { balance: number; scheduled: number };
export type WalletFigures = {
  /** Here and below null from a database that counts no changes. */
  version: LedgerVersion | null;
  ofWallets: ReadonlyMap<string, Figures>;
};

/** Entries as a device gets them, newest first. */
export type LedgerRead = {
  rows: readonly Txn[];
  /** The oldest rows are missing. */
  truncated: boolean;
  /** What changed since the version that the device held, deleted entries too; null when `rows` are all there are. */
  changed: ReadonlySet<string> | null;
  figures: WalletFigures;
};

/** What many entries share stands once in `ids`; the columns hold its place there, from 1. */
type Shared = {
  ids: string[];
  owner_id: number[];
  wallet_id: number[];
  to_wallet_id: (number | null)[];
  category_id: (number | null)[];
};
type Columns = Shared & { [Name in Exclude<keyof Txn, keyof Shared>]: Txn[Name][] } & { parted: boolean[] };

// The server's own form: a list a column, null where no entry has a value, and [balance, scheduled] a wallet.
type FiguresAnswer = { version: LedgerVersion; wallets: Record<string, [number, number]> };
type LedgerAnswer = FiguresAnswer & {
  changed: string[] | null;
  entries: { [Name in keyof Columns]: Columns[Name] | null };
};

const hasFigures = (answer: unknown): answer is FiguresAnswer => fieldOf(answer, 'wallets') !== undefined;
const hasEntries = (answer: unknown): answer is LedgerAnswer => fieldOf(answer, 'entries') !== undefined;

/** Whether something read lacks a change that was seen before. */
export function isOlder(read: LedgerVersion | null, held: LedgerVersion | null): boolean {
  const lacks = (what: 'lists' | 'entries') =>
    Object.entries(read?.[what] ?? {}).some(([id, count]) => count < (held?.[what][id] ?? 0));
  return lacks('entries') || lacks('lists');
}

export function figuresIn(answer: unknown): WalletFigures | null {
  if (!hasFigures(answer)) return null;
  const ofWallets = new Map<string, Figures>();
  for (const [id, [balance, scheduled]] of Object.entries(answer.wallets))
    ofWallets.set(id, { balance, scheduled });
  return { version: answer.version, ofWallets };
}

function cell<T>(column: readonly T[] | null, index: number): T {
  const value = column?.[index];
  if (value === undefined) throw new Error('A column of the entries is too short.');
  return value;
}

const cellIfAny = <T>(column: readonly T[] | null, index: number) => column && cell(column, index);

/** Null when there are none: a write answers so to a device whose ledger it cannot bring up to date. */
export function entriesIn(answer: unknown): LedgerRead | null {
  const figures = figuresIn(answer);
  if (!figures || !hasEntries(answer)) return null;
  const { entries: columns, changed } = answer;
  const shared = (place: number) => cell(columns.ids, place - 1);
  const sharedIfAny = (column: readonly (number | null)[] | null, index: number) => {
    const place = cellIfAny(column, index);
    return place === null ? null : shared(place);
  };
  const stored = (columns.id ?? []).map((id, index): Txn => ({
    id,
    kind: cell(columns.kind, index),
    amount: cell(columns.amount, index),
    wallet_id: shared(cell(columns.wallet_id, index)),
    to_wallet_id: sharedIfAny(columns.to_wallet_id, index),
    category_id: sharedIfAny(columns.category_id, index),
    note: cell(columns.note, index),
    tags: cell(columns.tags, index),
    occurred_on: cell(columns.occurred_on, index),
    happened: cellIfAny(columns.happened, index) ?? true,
    created_at: cell(columns.created_at, index),
    in_wealth: cell(columns.in_wealth, index),
    owner_id: shared(cell(columns.owner_id, index)),
    inherited: cellIfAny(columns.inherited, index) ?? false,
    asset_cashflow_id: cellIfAny(columns.asset_cashflow_id, index),
    debt_payment_id: cellIfAny(columns.debt_payment_id, index),
    location: cellIfAny(columns.location, index),
    goal_id: cellIfAny(columns.goal_id, index),
    pays: cellIfAny(columns.pays, index),
    debt_interest: cell(columns.debt_interest, index),
  }));
  const { parted } = columns;
  const rows = parted ? stored.map((txn, index) => (parted[index] ? halfTransfer(txn) : txn)) : stored;
  return {
    rows,
    truncated: changed === null && rows.length >= MAX_ROWS,
    changed: changed && new Set(changed),
    figures,
  };
}
