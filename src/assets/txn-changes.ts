import type { Asset, AssetCategory, Cashflow } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import { ASSET_VALUE_EPS, assetValueAfter, isKnown } from '@/ledger/value-rules';

import type { CashflowChanges } from './cashflow-requests';

// The form that corrects an entry.

export type TxnEdit = { amount: string; date: string; note: string; contributorId: string | null };

type Entry = Pick<
  Cashflow,
  'type' | 'amount' | 'taken_from' | 'date' | 'note' | 'contributor_id' | 'created_at'
>;

export function txnEditOf({ amount, date, note, contributor_id }: Entry, decimals: number): TxnEdit {
  return {
    amount: moneyInputFromNumber(amount, decimals),
    date,
    note: note ?? '',
    contributorId: contributor_id,
  };
}

type Books = {
  decimals: number;
  /** Null when it is not known. */
  asset: Pick<Asset, 'category' | 'current_value' | 'revalued_at' | 'revalued_on'> | null;
  isLocked: (date: string) => boolean;
};

type TxnEditCheck =
  { ok: true; changes: CashflowChanges } | { ok: false; field: 'amount' | 'date'; text: TextKey };

const ACCOUNTS: readonly AssetCategory[] = ['Cash', 'Savings', 'EmergencyFund'];

/** What the asset would be worth after the correction. A value that somebody has said since the entry was made stays. */
function valueAfter(entry: Entry, amount: number, date: string, asset: NonNullable<Books['asset']>): number {
  const sign = entry.type === 'In' ? 1 : -1;
  // What was sold completely was worth the higher price. An account held what it held.
  const soldAll = asset.current_value === 0 || entry.amount >= (entry.taken_from ?? Infinity);
  if (sign < 0 && amount > entry.amount && soldAll && !ACCOUNTS.includes(asset.category))
    return asset.current_value;
  return assetValueAfter(
    asset.current_value,
    isKnown(entry, asset) ? 0 : sign * entry.amount,
    isKnown({ ...entry, date }, asset) ? 0 : sign * amount,
  );
}

/** Only what the person changed is sent: the rest may have been corrected by somebody else meanwhile. */
export function checkTxnEdit(entry: Entry, edit: TxnEdit, books: Books): TxnEditCheck {
  const before = txnEditOf(entry, books.decimals);
  const note = edit.note.trim() || null;
  const noted = note === (entry.note?.trim() || null) ? {} : { note };
  if (books.isLocked(entry.date)) return { ok: true, changes: noted };

  const amount = moneyInputToNumber(edit.amount);
  const corrected = edit.amount !== before.amount;
  if (corrected && amount === 0) return { ok: false, field: 'amount', text: 'liabilityDetail.invalidAmount' };
  if (books.isLocked(edit.date)) return { ok: false, field: 'date', text: 'ledgerLock.addBlocked' };
  if (corrected && books.asset && valueAfter(entry, amount, edit.date, books.asset) < -ASSET_VALUE_EPS)
    return { ok: false, field: 'amount', text: 'txn.editOverdraw' };
  return {
    ok: true,
    changes: {
      ...noted,
      ...(corrected && { amount }),
      ...(edit.date !== entry.date && { date: edit.date }),
      ...(edit.contributorId !== entry.contributor_id && { contributor_id: edit.contributorId }),
    },
  };
}
