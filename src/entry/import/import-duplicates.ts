import { exact } from '@/core/exact';
import { groupedBy } from '@/core/grouped';
import { type Outcome, succeeded } from '@/core/outcome';
import type { ImportRow } from '@/spending/import-requests';
import type { Txn } from '@/spending/records';
import { fetchTxns, type TxnList } from '@/spending/txn-requests';

import type { MlOp } from './import-plan';

type Compared = Pick<MlOp, 'date' | 'kind' | 'amount' | 'wallet' | 'toWallet' | 'note'>;

/** Two entries with the same signature are the same entry. */
export function mlSignature({ date, kind, amount, wallet, toWallet, note }: Compared): string {
  return [date, kind, exact(amount).toFixed(2), wallet, toWallet ?? '', note.trim().toLowerCase()].join('|');
}

/**
 * The saved entries in the wallets of an import as the file would have them, given their names in its plan by id. The wallet
 * outside stands for all that are not in the file.
 */
export function savedEntries(
  txns: readonly Txn[],
  walletNames: ReadonlyMap<string, string>,
  outside: string,
): Compared[] {
  const nameOf = (id: string) => walletNames.get(id) ?? outside;
  return txns
    .filter((txn) => walletNames.has(txn.wallet_id) || walletNames.has(txn.to_wallet_id ?? ''))
    .map(({ occurred_on: date, kind, amount, wallet_id, to_wallet_id, note }) => ({
      date,
      kind,
      amount,
      wallet: nameOf(wallet_id),
      toWallet: to_wallet_id ? nameOf(to_wallet_id) : null,
      note: note ?? '',
    }));
}

/** One bank's file may call a transfer to a wallet outside money out, and one from there money in. */
function withoutOutside(entry: Compared, outside: string): Compared {
  const { wallet, toWallet } = entry;
  if (toWallet === outside) return { ...entry, kind: 'expense', toWallet: null };
  return toWallet && wallet === outside
    ? { ...entry, kind: 'income', wallet: toWallet, toWallet: null }
    : entry;
}

/**
 * Leaves out what is saved already. Each saved entry stands for one: two equal coffees are two coffees. Their notes
 * may have been changed since, or typed here by hand while the bank has its own. The closest match goes first: a lunch is not
 * the cash that was drawn on its day.
 */
export function dropExisting(
  ops: readonly MlOp[],
  saved: readonly Compared[],
  outside: string,
): { kept: MlOp[]; skipped: number } {
  const withoutNote = (entry: Compared) => mlSignature({ ...entry, note: '' });
  const keys = [mlSignature, withoutNote, (entry: Compared) => withoutNote(withoutOutside(entry, outside))];
  let kept = [...ops];
  let left = saved;
  for (const keyOf of keys) {
    const waiting = groupedBy(left, keyOf);
    kept = kept.filter((op) => !waiting.get(keyOf(op))?.pop());
    left = [...waiting.values()].flat();
  }
  // A file of one wallet alone sent a transfer through the outside wallet: now only the half of the other one is new.
  const waiting = groupedBy(left, withoutNote);
  kept = kept.flatMap((op) => {
    if (!op.toWallet) return [op];
    const halves = [
      { ...op, toWallet: outside },
      { ...op, wallet: outside },
    ];
    const missing = halves.filter((half) => !waiting.get(withoutNote(half))?.pop());
    return missing.length < halves.length ? missing : [op];
  });
  return { kept, skipped: ops.length - kept.length };
}

/**
 * Tells of each row which of its equals in the ledger it becomes. Another window may import the same file at this moment:
 * the database then knows what is there already, and still keeps two equal coffees apart.
 */
export function numberCopies(rows: readonly Omit<ImportRow, 'copy'>[], saved: readonly Txn[]): ImportRow[] {
  const counts = new Map<string, number>();
  const count = ({
    occurred_on,
    kind,
    amount,
    wallet_id,
    to_wallet_id,
    note,
  }: Omit<ImportRow, 'copy' | 'tags' | 'category_id'>) => {
    const entry = JSON.stringify([occurred_on, kind, amount, wallet_id, to_wallet_id, note ?? '']);
    const copy = (counts.get(entry) ?? 0) + 1;
    counts.set(entry, copy);
    return copy;
  };
  for (const txn of saved) count(txn);
  return rows.map((row) => ({ ...row, copy: count(row) }));
}

/** Days that begin with the same letters of their date: 4 for a year, 7 for a month. */
function groupDates(dates: readonly string[], letters: number): string[][] {
  return [...groupedBy(dates, (date) => date.slice(0, letters)).values()];
}

/**
 * The saved entries around the days of an import, which come in their order. A long read is cut off, and
 * what it misses would be imported twice: so each year is read for itself, a cut one month by month.
 */
export async function readSavedTxns(
  dates: readonly string[],
  read: (from: string, to: string) => Promise<Outcome<TxnList>> = fetchTxns,
  letters = 4,
): Promise<Outcome<Txn[]>> {
  const found: (readonly Txn[])[] = [];
  for (const days of groupDates(dates, letters)) {
    const answer = await read(days[0] ?? '', days.at(-1) ?? '');
    if (answer.error) return answer;
    const isCut = answer.data.truncated && letters < 10;
    const finer = isCut ? await readSavedTxns(days, read, letters + 3) : succeeded(answer.data.rows);
    if (finer.error) return finer;
    found.push(finer.data);
  }
  return succeeded(found.flat());
}
