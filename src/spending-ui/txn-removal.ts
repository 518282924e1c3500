import { useApp } from '@/core/app-state';
import type { Asset, Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { isKnown } from '@/ledger/value-rules';
import { useHf } from '@/spending/hf-provider';
import type { Txn } from '@/spending/records';
import { deleteTransaction } from '@/spending/txn-requests';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import type { Write } from '@/ui/write';

type TiedAsset = Pick<Asset, 'name' | 'revalued_at' | 'revalued_on'> | null | undefined;
type TiedDebt = Pick<Liability, 'name' | 'revalued_at' | 'revalued_on'> | null | undefined;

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

  return async (txn: Txn, { asset, debt }: { asset: TiedAsset; debt: TiedDebt }) => {
    const amount = money(txn.amount);
    const recorded = { created_at: txn.created_at, date: txn.occurred_on };
    const isInBalance = debt && isKnown(recorded, debt);
    // A linked card follows its debt, and this entry has no part in that.
    const card =
      !txn.debt_payment_id &&
      [txn.wallet_id, txn.to_wallet_id]
        .map((id) => walletById.get(id ?? ''))
        .find((wallet) => wallet?.liability_id);
    const sure = await confirm({
      title: t('flow.edit.deleteTitle'),
      message: asset
        ? t('flow.edit.deleteMsgAsset', { amount, asset: asset.name }) +
          (isKnown(recorded, asset) ? t('txn.extraAssetKnown') : '')
        : debt
          ? t(isInBalance ? 'flow.edit.deleteMsgDebtKnown' : 'flow.edit.deleteMsgDebt', {
              amount,
              debt: debt.name,
            })
          : card
            ? t('flow.edit.deleteMsgCard', { amount, card: card.name })
            : t('flow.edit.deleteMsg', { amount }),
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
