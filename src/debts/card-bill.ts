import { useApp } from '@/core/app-state';
import { addDays } from '@/core/calendar';
import { classifyDbError } from '@/core/errors';
import { exact } from '@/core/exact';
import { sumOf } from '@/core/money-sums';
import type { Outcome } from '@/core/outcome';
import { balanceEffect } from '@/core/pending';
import type { Liability } from '@/core/records';
import { today } from '@/core/today';
import { useText } from '@/i18n/text';
import { useConfirm } from '@/ui/confirm';

import { fetchDebtPayments, updateLiability } from './debt-requests';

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

/** Whether a debt that is paid more than is known of may just owe more: a card. What is scheduled on it is left to the server. */
export const mayOweMore = ({ category, current_balance }: Liability, owedToday: number) =>
  category === 'CreditCard' && current_balance === owedToday;

/**
 * Pays off more than a card seemed to owe, once it is said to have owed that. Only a refusal tells that the payment is not stored
 * yet.
 */
export async function payMore(
  card: Liability,
  { owed, date }: { owed: number; date: string },
  pay: () => Promise<Outcome>,
): Promise<Outcome> {
  const outcome = await pay();
  const refusal = outcome.error && classifyDbError(outcome.error, { vi: false });
  if (!refusal || !('key' in refusal) || refusal.key !== 'errors.db.debtOverpay') return outcome;
  // What was bought after that day is still to be paid.
  const later =
    date < today() ? await fetchDebtPayments(card.id, { from: addDays(date, 1), to: today() }) : null;
  if (later?.error) return later;
  const since = Math.max(0, sumOf(later?.data.rows ?? [], balanceEffect));
  const corrected = await updateLiability(card, { current_balance: exact(owed + since) });
  return corrected.error ? corrected : pay();
}
