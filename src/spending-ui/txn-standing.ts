import { isWealthCardEntry, isWealthWithdrawal } from '@/spending/cards';
import type { HfValue } from '@/spending/ledger-value';
import { asStored, type Txn } from '@/spending/records';
import { canEditTxn } from '@/spending/wallets';

/**
 * What a person may do with an entry. Those made on a card's debt or out of an asset are changed in the wealth ledger;
 * of an archived wallet they can only be deleted; and when its owner no longer shares the wallet, nothing is left.
 */
export type TxnStanding = 'onCardDebt' | 'fromAsset' | 'walletGone' | 'readOnly' | 'archived' | 'open';

export function standingOf(
  txn: Txn,
  { categories, walletById }: Pick<HfValue, 'categories' | 'walletById'>,
  me: string,
): TxnStanding {
  if (isWealthCardEntry(txn, categories)) return 'onCardDebt';
  if (isWealthWithdrawal(txn)) return 'fromAsset';
  const wallet = walletById.get(asStored(txn).wallet_id);
  if (!wallet) return 'walletGone';
  if (!canEditTxn(txn, wallet.my_role, me)) return 'readOnly';
  const to = walletById.get(txn.to_wallet_id ?? '');
  return wallet.archived_at || to?.archived_at ? 'archived' : 'open';
}
