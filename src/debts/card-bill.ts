import { useApp } from '@/core/app-state';
import type { Outcome } from '@/core/outcome';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import type { Wallet } from '@/spending/records';
import { useConfirm } from '@/ui/confirm';

import { updateLiability } from './debt-requests';

/** Whoever pays a card's bill knows what the bank wants, not which purchase they forgot to record: asks whether it is right. */
export function useBillQuestion(): (card: Liability, paid: number) => Promise<boolean | null> {
  const t = useText();
  const { money } = useApp();
  const confirm = useConfirm();
  return ({ name, current_balance }, paid) =>
    confirm({
      title: t('flow.debtLink.overpaidTitle'),
      message: t('flow.debtLink.overpaidMsg', { name, owed: money(current_balance), paid: money(paid) }),
      confirmLabel: t('flow.debtLink.overpaidYes'),
    });
}

/** Whether a debt that is paid more than is known of may just owe more: a card on which no wallet records what is bought. */
export const mayOweMore = ({ id, category }: Liability, wallets: readonly Wallet[]) =>
  category === 'CreditCard' && !wallets.some(({ liability_id }) => liability_id === id);

/** Pays off more than a card seemed to owe, once it is said to have owed that. */
export async function payMore(card: Liability, owed: number, pay: () => Promise<Outcome>): Promise<Outcome> {
  const corrected = await updateLiability(card, { current_balance: owed });
  return corrected.error ? corrected : pay();
}
