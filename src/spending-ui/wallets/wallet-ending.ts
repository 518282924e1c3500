/*
 * Archives a wallet or unties a card wallet from its debt, each only after the person agrees.
 * `archive` may ask twice: once for the wallet, then, through `debtToClose`, for a debt that can
 * be closed along with it; the second answer picks the request that is sent. Both actions share
 * one `useWrite`, so `busy` covers either of them.
 */
import { useApp } from '@/core/app-state';
import { canCloseLiability } from '@/debts/payments';
import { useText } from '@/i18n/text';
import { setLiabilityClosed, unlinkCardWallet } from '@/spending/card-requests';
import { useHf } from '@/spending/hf-provider';
import type { Wallet } from '@/spending/records';
import { archiveWallet } from '@/spending/wallet-requests';
import { ALL_WALLETS } from '@/spending/wallets';
import { useConfirm } from '@/ui/confirm';
import { useWrite } from '@/ui/write';

/** What ends a wallet, or its tie to a debt; each asks first. */
export function useWalletEnding(wallet: Wallet | undefined, onClose: () => void) {
  const t = useText();
  const confirm = useConfirm();
  const { canWrite, liabilities, liveLiabilities, money, refresh } = useApp();
  const { reload, setView, viewWallet } = useHf();
  const { busy, write } = useWrite();
  // `reload` renews the ledger and `refresh` the app state; a change that touches a debt needs
  // both.
  const refreshBoth = () => Promise.all([reload(), refresh()]);

  /** The debt that a card leaves behind paid off, when the person wants it closed too. */
  async function debtToClose({ liability_id: id }: Wallet) {
    // Both balances go into the check, that of the plain record and that of the live one; without
    // a live record the plain one stands in for it.
    const debt = liabilities.find((candidate) => candidate.id === id);
    const live = liveLiabilities.find((candidate) => candidate.id === id) ?? debt;
    if (!debt || !live || debt.status !== 'Active' || !canWrite) return null;
    if (!canCloseLiability(debt.current_balance, live.current_balance)) return null;
    const agreed = await confirm({
      title: t('flow.wallet.closeDebtTitle', { name: debt.name }),
      message: t('flow.wallet.closeDebtMsg'),
      confirmLabel: t('liabilityDetail.closeBtn'),
      cancelLabel: t('flow.wallet.closeDebtKeep'),
    });
    return agreed ? debt.id : null;
  }

  async function archive() {
    if (!wallet) return;
    // The amount is mentioned from 0.005 upwards. A balance of 0.004 or -20 gives `false`, which
    // `filter(Boolean)` takes out before the paragraphs are joined.
    const held = wallet.exclude_from_total ? 'flow.wallet.archiveHolds' : 'flow.wallet.archiveBalance';
    const message = [
      t('flow.wallet.archiveConfirm', { name: wallet.name }),
      wallet.balance >= 0.005 && t(held, { amount: money(wallet.balance) }),
      wallet.liability_id && t('flow.wallet.archiveUnlink'),
    ];
    const agreed = await confirm({
      title: t('flow.wallet.archive'),
      message: message.filter(Boolean).join('\n\n'),
      confirmLabel: t('flow.wallet.archive'),
    });
    if (!agreed) return;
    // Null means archiving alone, so keeping the debt at the second question does not call the
    // archiving off.
    const debt = await debtToClose(wallet);
    // Closing a card debt unlinks and archives its wallet.
    await write(() => (debt ? setLiabilityClosed(debt, true) : archiveWallet(wallet.id)), {
      done: t(debt ? 'flow.wallet.archivedClosedDebt' : 'flow.wallet.archived'),
      // Moves the view off the wallet being archived, which would otherwise stay selected.
      then() {
        if (viewWallet === wallet.id) setView(ALL_WALLETS);
        onClose();
      },
      atOnce: true,
      refresh: debt ? refreshBoth : reload,
    });
  }

  async function unlink() {
    if (!wallet) return;
    const agreed = await confirm({
      title: t('flow.card.unlink'),
      message: t('flow.card.unlinkConfirm'),
      confirmLabel: t('flow.card.unlink'),
    });
    if (agreed)
      await write(() => unlinkCardWallet(wallet.id), {
        done: t('flow.card.unlinked'),
        then: onClose,
        atOnce: true,
        refresh: refreshBoth,
      });
  }

  return { busy, archive, unlink };
}
