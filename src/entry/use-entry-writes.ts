import { useApp } from '@/core/app-state';
import { useText } from '@/i18n/text';
import type { InvestChoice } from '@/spending/txn-links';
import { deleteTransaction, saveTransaction } from '@/spending/txn-requests';
import { useConfirm } from '@/ui/confirm';
import { SYSTEM } from '@/ui/illustrations';
import { useToast } from '@/ui/toast';
import { useWrite } from '@/ui/write';

import { factsOf } from './entry-facts';
import type { EntryForm } from './entry-form';
import { closedBooksText, touchesWealth, txnInputOf } from './entry-save';
import type { Entry } from './use-entry';

/** Saves and deletes the entry of the sheet, which closes at once; the wealth ledger is read after that. */
export function useEntryWrites({ facts, books, stored }: Entry, onClose: () => void) {
  const t = useText();
  const showToast = useToast();
  const confirm = useConfirm();
  const { money, refresh } = useApp();
  const { busy, write } = useWrite();

  // The spending ledger follows its own writes.
  const readAnew = (wealth: boolean) => async () => (wealth ? refresh() : undefined);

  function assetName(invest: InvestChoice) {
    if (invest.mode === 'new') return invest.name.trim();
    return invest.mode === 'existing' && books.assets.find(({ id }) => id === invest.assetId)?.name;
  }

  /** The form must hold all that `canSave` asks for. */
  async function save(form: EntryForm) {
    const { walletId } = form;
    if (!walletId) return;
    const known = factsOf(form, books, stored);
    const refused = closedBooksText(known);
    if (refused) return showToast(t(refused), 'error');
    const input = txnInputOf({ ...form, walletId }, known, stored);
    const amount = money(known.amount);
    const asset = input.invest?.link && assetName(form.invest);
    await write(() => saveTransaction(input), {
      done: asset
        ? t('flow.add.savedToAsset', { amount, asset })
        : stored
          ? t('flow.edit.saved')
          : t('flow.add.saved', { amount }),
      then: onClose,
      atOnce: true,
      refresh: readAnew(touchesWealth(input, known, stored)),
    });
  }

  /** Names what the deletion takes out of the wealth ledger. */
  function deletionText(amount: string) {
    const { debt } = stored?.ties ?? {};
    const loan = typeof debt === 'object' && books.liabilities.find(({ id }) => id === debt.debtId);
    if (facts.linkedAsset) return t('flow.edit.deleteMsgAsset', { amount, asset: facts.linkedAsset.name });
    return loan
      ? t('flow.edit.deleteMsgDebt', { amount, debt: loan.name })
      : t('flow.edit.deleteMsg', { amount });
  }

  async function remove() {
    if (!stored) return;
    const { id, amount, asset_cashflow_id: cashflow, debt_payment_id: payment } = stored.txn;
    const sure = await confirm({
      title: t('flow.edit.deleteTitle'),
      message: deletionText(money(amount)),
      confirmLabel: t('flow.edit.delete'),
      cancelLabel: t('common.cancel'),
      image: SYSTEM.warning,
      danger: true,
    });
    if (!sure) return;
    await write(() => deleteTransaction(id), {
      done: t('flow.edit.deleted'),
      then: onClose,
      atOnce: true,
      refresh: readAnew(Boolean(cashflow ?? payment)),
    });
  }

  return { busy, save, remove };
}
