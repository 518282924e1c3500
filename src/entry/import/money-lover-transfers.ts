import { foldForSearch } from '@/core/search';

import type { MlRow } from './money-lover-file';
import { namesIn } from './money-lover-names';

const initialBalanceNames = namesIn('Initial balance', 'Số dư ban đầu', 'Số dư đầu kỳ');

const ML_TRANSFER_CATEGORIES = namesIn(
  'Incoming transfer',
  'Outgoing transfer',
  'Transfer money in',
  'Transfer money out',
  'To bank credit',
  'Withdrawal',
  'Deposit',
  'Withdraw',
  'Tiền chuyển đến',
  'Tiền chuyển đi',
);

/** System keys by category and the direction of the money. */
const systemKeys: ReadonlyMap<string, string> = new Map([
  ['salary in', 'salary'],
  ['collect interest in', 'interest'],
  ['other income in', 'other_income'],
  ['debt in', 'borrow'],
  ['repayment out', 'debt_repay'],
  ['loan out', 'lend'],
  ['debt collection in', 'collect_debt'],
  ['investment out', 'invest'],
  // The other Vietnamese names are those of the app's own categories.
  ['thu lai in', 'interest'],
  ['thu nhap khac in', 'other_income'],
  ['thu nh?p khac in', 'other_income'],
  ['dau tu out', 'invest'],
  ['??u t? out', 'invest'],
]);

export function isInitialBalance({ note, category }: MlRow): boolean {
  // Their first letters have no accent, which spares folding every note of the file.
  return [note, category].some(
    (text) => /^\s*[is]/i.test(text) && initialBalanceNames.has(foldForSearch(text)),
  );
}

export function isTransferCategory(category: string): boolean {
  return ML_TRANSFER_CATEGORIES.has(foldForSearch(category));
}

export function systemCategoryFor({ category, amount }: MlRow): string | null {
  return systemKeys.get(`${foldForSearch(category)} ${amount > 0 ? 'in' : 'out'}`) ?? null;
}

// "Send to Savings: June"
const counterpart =
  /^(?:send to|received from|gửi đến|nhận tiền từ|g\?i \?\?n|nh\?n ti\?n t\?)\s+([^:]*)(?::\s*)?/i;

export function cleanTransferNote(note: string): string {
  return note.normalize('NFC').trim().replace(counterpart, '').trim();
}

/** Both halves of a transfer between two wallets of the file: money out, money in. */
export type TransferPair = readonly [out: MlRow, into: MlRow];

export function pairTransfers(rows: readonly MlRow[]): TransferPair[] {
  const transfers = rows.filter(({ category }) => isTransferCategory(category));
  const keyOf = ({ date, amount }: MlRow) => `${date} ${Math.abs(amount).toFixed(2)}`;
  const incoming = new Map<string, { row: MlRow; wallet: string }[]>();
  for (const row of transfers) {
    if (row.amount < 0) continue;
    const candidate = { row, wallet: foldForSearch(row.wallet) };
    const alike = incoming.get(keyOf(row));
    if (alike) alike.push(candidate);
    else incoming.set(keyOf(row), [candidate]);
  }

  return transfers.flatMap((out): TransferPair[] => {
    const alike = out.amount < 0 ? (incoming.get(keyOf(out)) ?? []) : [];
    const name = foldForSearch(counterpart.exec(out.note.normalize('NFC'))?.[1] ?? '');
    const isElsewhere = ({ row }: { row: MlRow }) => row.wallet !== out.wallet;
    const named = alike.findIndex((into) => name !== '' && into.wallet === name && isElsewhere(into));
    const place = named < 0 ? alike.findIndex(isElsewhere) : named;
    return alike.splice(place, place < 0 ? 0 : 1).map((into) => [out, into.row]);
  });
}
