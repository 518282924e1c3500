import { exact } from '@/core/exact';
import { compareCode } from '@/core/sorting';
import { nameKey } from '@/spending/name-key';
import type { CategoryKind, TxnKind } from '@/spending/records';

import type { MlRow } from './money-lover-file';
import {
  cleanTransferNote,
  isInitialBalance,
  isTransferCategory,
  pairTransfers,
  systemCategoryFor,
} from './money-lover-transfers';

/** The apps whose export files can be read; each entry that is imported carries the tag. */
export const IMPORT_SOURCES = [{ id: 'moneylover', name: 'Money Lover', tag: 'MoneyLover' }] as const;

export type MlPlanWallet = {
  name: string;
  /** What its initial balances add up to. */
  opening: number;
  /** How many rows of the file are its own. */
  rows: number;
  /** What it held after its last row. */
  total: number;
  firstDate: string;
  lastDate: string;
  /** The day of its first entry; null when there are only initial balances. */
  since: string | null;
};

type MlPlanCategory = { kind: CategoryKind; name: string };

/** One entry to save. */
export type MlOp = {
  date: string;
  kind: TxnKind;
  /** Wallets by their name in the plan, or by that of the outside wallet. */
  wallet: string;
  /** Of a transfer. */
  toWallet: string | null;
  /** Above 0. */
  amount: number;
  /** Key of a system category. */
  system: string | null;
  /** The person's own category, when there is no system one. */
  category: string | null;
  note: string;
  tags: string[];
};

export type MlPlan = {
  wallets: MlPlanWallet[];
  /** The person's own categories that the entries need. */
  categories: MlPlanCategory[];
  /** By date. */
  ops: MlOp[];
  /** Transfers made of two rows. */
  pairs: number;
  /** Transfers of which the file has one half; the outside wallet stands for the other. */
  lone: number;
  usesOutside: boolean;
};

// What the ledger takes of a name and of a note
export const LONGEST_NAME = 60;
const LONGEST_NOTE = 1000;

/** Damaged files hold characters that no database stores; one of them would stop a whole batch. */
function storable(text: string, longest: number): string {
  return text
    .normalize('NFC')
    .slice(0, longest)
    .replace(/[\0\p{Surrogate}]/gu, '\ufffd')
    .trim();
}

/** A wallet of the file under the name it gets here; one without a name gets the app's. */
const walletName = (row: MlRow) => storable(row.wallet, LONGEST_NAME) || 'Money Lover';

/** Leaves out a wallet, by its name in the plan: money moved to it or from it then goes through the outside wallet. */
export function rowsWithout(name: string, rows: readonly MlRow[]): MlRow[] {
  return rows.filter((row) => nameKey(walletName(row)) !== nameKey(name));
}

/** By the key of their name: "Cash" and "cash" of a file become one wallet here. */
function walletsOf(rows: readonly MlRow[]): Map<string, MlPlanWallet> {
  const wallets = new Map<string, MlPlanWallet>();
  for (const row of rows) {
    const name = walletName(row);
    const wallet = wallets.get(nameKey(name)) ?? {
      name,
      opening: 0,
      rows: 0,
      total: 0,
      firstDate: row.date,
      lastDate: row.date,
      since: null,
    };
    wallets.set(nameKey(name), wallet);
    wallet.rows += 1;
    wallet.total = exact(wallet.total + row.amount);
    if (isInitialBalance(row)) wallet.opening = exact(wallet.opening + row.amount);
    else if (wallet.since === null || row.date < wallet.since) wallet.since = row.date;
    if (row.date < wallet.firstDate) wallet.firstDate = row.date;
    if (row.date > wallet.lastDate) wallet.lastDate = row.date;
  }
  return wallets;
}

/**
 * What an import will do. `systemKeys` are those of the system categories that there are: what belongs
 * to another goes to an own category, named as in the file.
 */
export function buildMoneyLoverPlan(
  rows: readonly MlRow[],
  outsideWallet: string,
  systemKeys: ReadonlySet<string>,
): MlPlan {
  const wallets = walletsOf(rows);
  const walletOf = (row: MlRow) => wallets.get(nameKey(walletName(row)))?.name ?? '';
  const movements = rows.filter((row) => !isInitialBalance(row));
  const categories = new Map<string, MlPlanCategory>();

  function transfer(row: MlRow, from: string, to: string, note: string, tags: readonly string[]): MlOp {
    return {
      date: row.date,
      kind: 'transfer',
      wallet: from,
      toWallet: to,
      amount: Math.abs(row.amount),
      system: null,
      category: null,
      note: storable(note, LONGEST_NOTE),
      tags: [...new Set(tags)],
    };
  }

  function loneTransfer(row: MlRow): MlOp {
    const [from, to] = row.amount < 0 ? [walletOf(row), outsideWallet] : [outsideWallet, walletOf(row)];
    return transfer(row, from, to, cleanTransferNote(row.note), row.tags);
  }

  function ownCategory(row: MlRow, kind: CategoryKind): string {
    const name = storable(row.category, LONGEST_NAME) || 'Other';
    categories.set(`${kind} ${nameKey(name)}`, { kind, name });
    return name;
  }

  function entry(row: MlRow): MlOp {
    const kind = row.amount < 0 ? 'expense' : 'income';
    const key = systemCategoryFor(row);
    const system = key && systemKeys.has(key) ? key : null;
    return {
      date: row.date,
      kind,
      wallet: walletOf(row),
      toWallet: null,
      amount: Math.abs(row.amount),
      system,
      category: system ? null : ownCategory(row, kind),
      note: storable(row.note, LONGEST_NOTE),
      tags: row.tags,
    };
  }

  const paired = pairTransfers(movements);
  const inPairs = new Set(paired.flat());
  const pairs = paired
    .map(([out, into]) => {
      const note = cleanTransferNote(out.note) || cleanTransferNote(into.note);
      return transfer(out, walletOf(out), walletOf(into), note, [...out.tags, ...into.tags]);
    })
    .filter(({ wallet, toWallet }) => wallet !== toWallet);
  const others = movements.filter((row) => !inPairs.has(row));
  const lone = others.filter(({ category }) => isTransferCategory(category)).length;
  const ops = others.map((row) => (isTransferCategory(row.category) ? loneTransfer(row) : entry(row)));

  return {
    wallets: [...wallets.values()].sort((a, b) => compareCode(a.name, b.name)),
    categories: [...categories.values()].sort((a, b) => compareCode(a.kind + a.name, b.kind + b.name)),
    ops: [...pairs, ...ops].sort((a, b) => compareCode(a.date, b.date)),
    pairs: pairs.length,
    lone,
    usesOutside: lone > 0,
  };
}
