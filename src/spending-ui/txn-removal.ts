import { useApp } from '@/core/app-state';
import type { Asset, Liability } from '@/core/records';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import { isKnown } from '@/ledger/value-rules';
import { useHf } from '@/spending/hf-provider';
import type { Txn } from '@/spending/records';
import { isScheduled } from '@/spending/totals';
import { deleteTransaction } from '@/spending/txn-requests';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import type { Write } from '@/ui/write';

type Shown = 'name' | 'revalued_at' | 'revalued_on';
type Tied = { asset: Pick<Asset, Shown> | null | undefined; debt: Pick<Liability, Shown> | null | undefined };

/**
 * Deletes an entry, after a question that names what goes with it in the wealth ledger. From then on `onDeleting` says that
 * nobody need ask what has become of it.
 */
export function useTxnRemoval(
  write: Write['write'],
  onDeleted: () => void,
  onDeleting?: (deleting: boolean) => void,
) {
  const t = useText();
  const confirm = useConfirm();
  const { money, refresh } = useApp();
  const { walletById } = useHf();

  /** What goes with the entry in the wealth ledger. */
  function messageOf(txn: Txn, { asset, debt }: Tied): string {
    const amount = money(txn.amount);
    const recorded = { created_at: txn.created_at, date: txn.occurred_on };
    if (asset) {
      const message = t('flow.edit.deleteMsgAsset', { amount, asset: asset.name });
      return isKnown(recorded, asset) ? message + t('txn.extraAssetKnown') : message;
    }
    if (debt) {
      const key = isKnown(recorded, debt) ? 'flow.edit.deleteMsgDebtKnown' : 'flow.edit.deleteMsgDebt';
      return t(key, { amount, debt: debt.name });
    }
    const card = [txn.wallet_id, txn.to_wallet_id]
      .map((id) => walletById.get(id ?? ''))
      .find((wallet) => wallet?.liability_id);
    // A linked card follows its debt, and an entry made with a payment has no part in that.
    if (card && !txn.debt_payment_id) return t('flow.edit.deleteMsgCard', { amount, card: card.name });
    return t(isScheduled(txn, today()) ? 'flow.edit.deleteMsgScheduled' : 'flow.edit.deleteMsg', { amount });
  }

  return async (txn: Txn, ties: Tied) => {
    const sure = await confirm({
      title: t('flow.edit.deleteTitle'),
      message: messageOf(txn, ties),
      confirmLabel: t('flow.edit.delete'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (!sure) return;
    const inWealth = Boolean(txn.asset_cashflow_id ?? txn.debt_payment_id);
    onDeleting?.(true);
    const deleted = await write(() => deleteTransaction(txn.id), {
      done: t('flow.edit.deleted'),
      then: onDeleted,
      atOnce: true,
      // The spending ledger follows its own writes.
      refresh: async () => (inWealth ? refresh() : undefined),
    });
    if (!deleted) onDeleting?.(false);
  };
}
