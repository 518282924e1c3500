import type { Cashflow } from '@/core/records';
import { moneyInputFromNumber, moneyInputToNumber } from '@/core/typed-numbers';
import type { TextKey } from '@/i18n/text';
import { ASSET_VALUE_EPS, assetValueAfter } from '@/ledger/value-rules';

import type { CashflowChanges } from './cashflow-requests';

// The form that corrects an entry.

export type TxnEdit = { amount: string; date: string; note: string; contributorId: string | null };

type Entry = Pick<Cashflow, 'type' | 'amount' | 'date' | 'note' | 'contributor_id'>;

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
  /** Of the entry's asset; null when it is not known. */
  storedValue: number | null;
  isLocked: (date: string) => boolean;
};

type TxnEditCheck =
  { ok: true; changes: CashflowChanges } | { ok: false; field: 'amount' | 'date'; text: TextKey };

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
  const sign = entry.type === 'In' ? 1 : -1;
  if (
    corrected &&
    books.storedValue !== null &&
    assetValueAfter(books.storedValue, sign * entry.amount, sign * amount) < -ASSET_VALUE_EPS
  )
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
