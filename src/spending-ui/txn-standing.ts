import type { TextKey } from '@/i18n/text';
import { isLedgerLocked } from '@/ledger/ledger-lock';
import { isWealthCardEntry, isWealthWithdrawal } from '@/spending/cards';
import type { HfValue } from '@/spending/ledger-value';
import { asStored, type Txn, type Wallet } from '@/spending/records';
import { isScheduled } from '@/spending/totals';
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
  today: string;
};

const nothing = (why: TextKey): TxnStanding => ({ edits: 'nothing', removes: false, why });
const noteAlone = (why: TextKey): TxnStanding => ({ edits: 'note', removes: false, why });

/**
 * How much of an entry is in the person's hands: of some transfers only the side of their own wallet. The server has the same
 * rule in `hold_on`.
 */
function holdOn(
  txn: Txn,
  wallets: readonly (Wallet | undefined)[],
  { me, today }: Ledgers,
): 'all' | 'half' | 'nothing' {
  const [source] = wallets;
  const tied = Boolean(txn.asset_cashflow_id ?? txn.debt_payment_id);
  const isLeft = wallets.some(
    (wallet) =>
      wallet?.my_role === 'owner' && (wallet.archived_at || !wallet.recorders.includes(txn.owner_id)),
  );
  if (txn.owner_id !== me && !isLeft && (source?.my_role !== 'full' || tied)) return 'nothing';
  // What somebody planned in a wallet that has been archived since is theirs to take back.
  const isPlanned = txn.owner_id === me && isScheduled(txn, today);
  if (
    wallets.every((wallet) => wallet && (canWriteWallet(wallet.my_role) || (isPlanned && wallet.archived_at)))
  )
    return 'all';
  return wallets.some((wallet) => wallet?.my_role === 'owner') ? 'half' : 'nothing';
}

type Tied = { status: 'Active' | 'Closed' } | null | undefined;

/** Why nothing that the entry is tied to in the wealth ledger may change, or null. */
function fixedBy(
  txn: Txn,
  { canWrite, lastClosed }: Ledgers,
  { asset, debt }: { asset?: Tied; debt?: Tied },
): TextKey | null {
  if (!txn.asset_cashflow_id && !txn.debt_payment_id) return null;
  if (isLedgerLocked(txn.occurred_on, lastClosed)) return 'flow.edit.closedBooks';
  if (!canWrite) return 'flow.edit.wealthViewer';
  if (asset?.status === 'Closed') return 'errors.db.assetClosed';
  return debt?.status === 'Closed' ? 'errors.db.debtPaidOff' : null;
}

/** `ties`: what the entry is tied to in the wealth ledger, as far as it is known. */
export function standingOf(
  txn: Txn,
  ledgers: Ledgers,
  ties: { asset?: Tied; debt?: Tied } = {},
): TxnStanding {
  const { canWrite, categories, walletById, me } = ledgers;
  // What was recorded in the wealth ledger is changed there, and a withdrawal only by whoever made it.
  const withdrawal = isWealthWithdrawal(txn);
  if (withdrawal && txn.owner_id !== me) return nothing('flow.edit.readOnly');
  if (withdrawal || isWealthCardEntry(txn, categories)) {
    if (!canWrite) return nothing('flow.edit.fromWealthViewer');
    return nothing(withdrawal ? 'flow.edit.fromWealth' : 'flow.edit.fromCard');
  }

  const { wallet_id, to_wallet_id } = asStored(txn);
  const wallets = [wallet_id, ...(to_wallet_id ? [to_wallet_id] : [])].map((id) => walletById.get(id));
  const archived = wallets.some((wallet) => wallet?.archived_at);
  const hold = holdOn(txn, wallets, ledgers);
  if (hold === 'nothing') {
    const isOwner = wallets.some((wallet) => wallet?.my_role === 'owner');
    if (txn.owner_id !== me) return nothing(isOwner ? 'flow.edit.readOnlyOwner' : 'flow.edit.readOnly');
    if (wallets.includes(undefined)) return nothing('errors.db.badWallet');
    return nothing(archived ? 'flow.edit.archivedElsewhere' : 'errors.db.walletNoWrite');
  }

  const fixed = fixedBy(txn, ledgers, ties);
  if (fixed && archived) return nothing('errors.db.walletArchived');
  if (fixed) return hold === 'half' ? nothing('errors.db.badWallet') : noteAlone(fixed);
  if (hold === 'half') return { edits: 'nothing', removes: true, why: 'flow.edit.ownSide' };
  if (!archived) return { edits: 'all', removes: true, why: null };
  const reopens = wallets.every((wallet) => !wallet?.archived_at || wallet.my_role === 'owner');
  return {
    edits: 'nothing',
    removes: true,
    why: reopens ? 'flow.edit.archivedWallet' : 'flow.edit.archivedElsewhere',
  };
}
