import type { TextKey } from '@/i18n/text';
import { isLedgerLocked } from '@/ledger/ledger-lock';
import { isWealthCardEntry, isWealthWithdrawal } from '@/spending/cards';
import type { HfValue } from '@/spending/ledger-value';
import { asStored, type Txn, type Wallet } from '@/spending/records';
import { canWriteWallet } from '@/spending/wallets';

/** What a person may do with an entry, as the server decides it. */
export type TxnStanding = {
  edits: 'all' | 'note' | 'nothing';
  removes: boolean;
  /** Why not everything. */
  why: TextKey | null;
};

type Ledgers = Pick<HfValue, 'categories' | 'walletById'> & {
  /** The person's user id. */
  me: string;
  /** Whether they may record in the wealth ledger. */
  canWrite: boolean;
  lastClosed: string | null;
};

const nothing = (why: TextKey): TxnStanding => ({ edits: 'nothing', removes: false, why });
const noteAlone = (why: TextKey): TxnStanding => ({ edits: 'note', removes: false, why });

/** Somebody else's entry is changed with full access, or by the wallet's owner once its recorder no longer can. */
function isInHand(txn: Txn, source: Wallet, wallets: readonly (Wallet | undefined)[]): boolean {
  if (source.my_role !== 'owner')
    return source.my_role === 'full' && !txn.asset_cashflow_id && !txn.debt_payment_id;
  return wallets.some((wallet) => wallet?.my_role === 'owner' && !wallet.recorders.includes(txn.owner_id));
}

export function standingOf(
  txn: Txn,
  { categories, walletById, me, canWrite, lastClosed }: Ledgers,
): TxnStanding {
  // What was recorded in the wealth ledger is changed there.
  if (isWealthCardEntry(txn, categories)) return nothing('flow.edit.fromCard');
  if (isWealthWithdrawal(txn)) return nothing('flow.edit.fromWealth');

  const mine = txn.owner_id === me;
  const { wallet_id, to_wallet_id } = asStored(txn);
  const source = walletById.get(wallet_id);
  const wallets = to_wallet_id ? [source, walletById.get(to_wallet_id)] : [source];
  if (!mine && !(source && isInHand(txn, source, wallets))) return nothing('flow.edit.readOnly');
  if (wallets.includes(undefined)) return nothing(mine ? 'errors.db.badWallet' : 'flow.edit.readOnly');
  if (wallets.some((wallet) => wallet && !canWriteWallet(wallet.my_role)))
    return nothing(mine ? 'errors.db.walletNoWrite' : 'flow.edit.readOnly');

  const archived = wallets.some((wallet) => wallet?.archived_at);
  if (txn.asset_cashflow_id ?? txn.debt_payment_id) {
    const locked = isLedgerLocked(txn.occurred_on, lastClosed);
    if (archived && (locked || !canWrite)) return nothing('errors.db.walletArchived');
    if (locked) return noteAlone('flow.edit.closedBooks');
    if (!canWrite) return noteAlone('flow.edit.wealthViewer');
  }
  return archived
    ? { edits: 'nothing', removes: true, why: 'flow.edit.archivedWallet' }
    : { edits: 'all', removes: true, why: null };
}
