import type { Cashflow } from '@/core/records';
import type { TextKey, Translate } from '@/i18n/text';
import { type LedgerRights, isLeftToManagers } from '@/ledger/entry-rights';
import { isKnown, type Said } from '@/ledger/value-rules';
import type { AssetFlowDirection, EntryLink } from '@/spending/wealth-requests';

import type { CashflowDetail } from './cashflow-requests';

// What can be done with a recorded entry, and what is said of it.

/** The entry in somebody's spending wallet that was made together with this one. */
export type WalletLink = EntryLink<AssetFlowDirection>;

/** Transfers and whatever belongs to a debt are made of several records. */
export function isPlain({ kind, liability_id }: Pick<Cashflow, 'kind' | 'liability_id'>): boolean {
  return kind === 'Normal' && !liability_id;
}

/** Money that went from an asset into the person's own wallet. Nobody else can correct it, so it has no time limit. */
const isOwnWithdrawal = (link: WalletLink | null) => link !== null && link.mine && link.dir === 'withdraw';

/** What was recorded in the spending space, or went into somebody else's wallet, is changed there. */
export const isChangedHere = (link: WalletLink | null) => !link || isOwnWithdrawal(link);

type Standing = {
  link: WalletLink | null;
  /** By the person's role and the entry's age. */
  allowed: boolean;
  /** Its other half is in the wallet of somebody who may only look by now; a manager deletes it for them. */
  stranded?: boolean;
  /** In closed books. */
  locked: boolean;
  /** An asset or the debt that it belongs to is closed, and keeps its figures. */
  ended?: boolean;
};

export function standingOf(entry: CashflowDetail, household: LedgerRights): Standing {
  const { assets, canEditEntry, canWrite, isLocked, liabilities } = household;
  const { link } = entry;
  return {
    link,
    allowed: canEditEntry(entry) || (canWrite && isOwnWithdrawal(link)),
    stranded: isLeftToManagers(entry, link, household),
    locked: isLocked(entry.date),
    ended: [...assets, ...liabilities].some(
      ({ id, status }) =>
        status === 'Closed' && [entry.asset_id, entry.counterpartId, entry.liability_id].includes(id),
    ),
  };
}

/** In closed books an entry can still be opened for editing, for its note alone. */
export function entryRights(
  entry: Pick<Cashflow, 'kind' | 'liability_id'>,
  { link, allowed, stranded = false, locked, ended = false }: Standing,
): { edit: boolean; remove: boolean } {
  const here = isChangedHere(link);
  return {
    edit: allowed && here && isPlain(entry),
    remove: allowed && (here || stranded) && !locked && !ended,
  };
}

/** Where the entry's other half is and who may change it. */
export function linkNote({ txnId, mine, dir }: WalletLink): TextKey {
  if (dir === 'withdraw')
    return mine ? (txnId ? 'txn.toWalletMineOpen' : 'txn.toWalletMine') : 'txn.toWalletOther';
  return mine && txnId ? 'txn.fromExpenseOpen' : 'txn.fromExpense';
}

type RemovedEntry = Pick<Cashflow, 'transfer_group_id' | 'kind' | 'liability_id' | 'created_at' | 'date'>;

/** What goes with a deleted entry, or stays, as sentences to add. `debt` and `assets` are those that it belongs to. */
export function removalNote(
  t: Translate,
  entry: RemovedEntry,
  link: WalletLink | null,
  debt: Said | undefined,
  assets: readonly Said[],
): string {
  const staysValued = assets.some((asset) => isKnown(entry, asset));
  if (entry.transfer_group_id) return t(staysValued ? 'txn.extraTransferKnown' : 'txn.extraTransfer');
  const other = otherHalfNote(entry, link, debt);
  return (other ? t(other) : '') + (staysValued ? t('txn.extraAssetKnown') : '');
}

function otherHalfNote(entry: RemovedEntry, link: WalletLink | null, debt: Said | undefined): TextKey | null {
  if (entry.kind === 'DebtPayment' || entry.liability_id)
    return debt && isKnown(entry, debt) ? 'txn.extraDebtKnown' : 'txn.extraDebt';
  return link && (link.dir === 'withdraw' ? 'txn.extraWallet' : 'txn.extraStays');
}

export function kindLabel({ type, kind }: Pick<Cashflow, 'type' | 'kind'>): TextKey {
  if (kind === 'Transfer') return 'cashflow.transfer';
  if (kind === 'DebtPayment') return 'cashflow.debtPayment';
  return type === 'In' ? 'cashflow.moneyIn' : 'cashflow.moneyOut';
}

/** In place of its kind, where the other half of an entry is in a wallet. */
export const walletKeys = {
  invest: 'assetDetail.fromWallet',
  withdraw: 'assetDetail.toWallet',
} as const satisfies Record<AssetFlowDirection, TextKey>;

/** What is said beside an entry. One that records a starting value says so in the reader's own language. */
export function noteOf(
  { note, is_opening, began }: Pick<Cashflow, 'note' | 'is_opening' | 'began'>,
  t: Translate,
): string | null {
  return note || (is_opening || began ? t('assetForm.initialTxnNote') : null);
}
