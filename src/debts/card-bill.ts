import { useState } from 'react';

import { useApp } from '@/core/app-state';
import type { Liability } from '@/core/records';
import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';

/**
 * Whoever pays a card's bill knows what the bank wants, not which purchase they forgot to record: if it is more than is known
 * of, asks whether it is right. Gives whether the card owed more; null if not. The repeat of a payment that may be stored says
 * the same again, whatever is known by then.
 */
export function useWasOwed(
  unanswered: boolean,
): (card: Liability, paid: number, isMore: boolean) => Promise<boolean | null> {
  const t = useText();
  const { money } = useApp();
  const confirm = useConfirm();
  const [said, setSaid] = useState<{ id: string; paid: number }>();
  return async ({ id, name, current_balance }, paid, isMore) => {
    if (unanswered && said?.id === id && said.paid === paid) return true;
    if (!isMore) return false;
    const isRight = await confirm({
      title: t('flow.debtLink.overpaidTitle'),
      message: t('flow.debtLink.overpaidMsg', { name, owed: money(current_balance), paid: money(paid) }),
      confirmLabel: t('flow.debtLink.overpaidYes'),
    });
    if (!isRight) return null;
    setSaid({ id, paid });
    return true;
  };
}

/** Whether a debt that is paid more than is known of may just owe more: a card. What is scheduled on it is left to the server. */
export const mayOweMore = ({ category, current_balance }: Liability, owedToday: number) =>
  category === 'CreditCard' && current_balance === owedToday;
