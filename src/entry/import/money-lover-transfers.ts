import { groupedBy } from '@/core/grouped';
import { foldForSearch } from '@/core/search';

import type { MlRow } from './money-lover-file';
import { namesIn } from './money-lover-names';

const initialBalanceNames = namesIn('Initial balance', 'Số dư ban đầu', 'Số dư đầu kỳ');

const ML_TRANSFER_CATEGORIES = namesIn(
  'Transfer',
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

/** What the categories with a system key are called. The other Vietnamese names are those of the app's own. */
const moneyIn = {
  salary: namesIn('Salary'),
  interest: namesIn('Collect interest', 'Thu lãi'),
  other_income: namesIn('Other income', 'Thu nhập khác'),
  borrow: namesIn('Debt'),
  collect_debt: namesIn('Debt collection'),
};
const moneyOut = {
  debt_repay: namesIn('Repayment'),
  lend: namesIn('Loan'),
  invest: namesIn('Investment', 'Đầu tư'),
};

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
  const name = foldForSearch(category);
  const known = Object.entries(amount > 0 ? moneyIn : moneyOut).find(([, names]) => names.has(name));
  return known?.[0] ?? null;
}

// "Send to Savings: June"
const counterpart =
  /^(?:send to|received from|gửi đến|nhận tiền từ|g\?i [?đ]\?n|nh\?n ti\?n t\?)\s+([^:]*)(?::\s*)?/i;

export function cleanTransferNote(note: string): string {
  return note.normalize('NFC').trim().replace(counterpart, '').trim();
}

/** Both halves of a transfer between two wallets of the file: money out, money in. */
export type TransferPair = readonly [out: MlRow, into: MlRow];

export function pairTransfers(rows: readonly MlRow[]): TransferPair[] {
  // A file put together from bank statements has a name of its own for transfers, the same on both halves.
  const keyOf = ({ date, amount, category }: MlRow) =>
    `${date} ${Math.abs(amount).toFixed(2)} ${isTransferCategory(category) ? '' : category}`;
  const incoming = groupedBy(
    rows.filter(({ amount }) => amount > 0),
    keyOf,
  );

  return rows.flatMap((out): TransferPair[] => {
    const alike = out.amount < 0 ? incoming.get(keyOf(out)) : undefined;
    if (!alike) return [];
    const name = foldForSearch(counterpart.exec(out.note.normalize('NFC'))?.[1] ?? '');
    const isElsewhere = ({ wallet }: MlRow) => wallet !== out.wallet;
    const named = alike.findIndex(
      (into) => name !== '' && foldForSearch(into.wallet) === name && isElsewhere(into),
    );
    const place = named < 0 ? alike.findIndex(isElsewhere) : named;
    return alike.splice(place, place < 0 ? 0 : 1).map((into) => [out, into]);
  });
}
