import { exact } from '@/core/exact';
import type { Outcome } from '@/core/outcome';
import { mayOweMore, useWasOwed } from '@/debts/card-bill';
import { saveTransaction, type TxnInput } from '@/spending/txn-requests';

import type { Books } from './entry-form';

/**
 * Saves a new entry, also one that pays more than a card owes by the books, once they agree that it owed that. The card has a
 * wallet here, or stands only among the household's debts.
 */
export function useNewEntrySave({ walletById, liabilities, liveLiabilities, unanswered }: Books) {
  const wasOwed = useWasOwed(unanswered);
  return async (entry: TxnInput): Promise<Outcome> => {
    const outcome = await saveTransaction(entry);
    const wallet = walletById.get(entry.toWalletId ?? '');
    if (outcome.error?.hint !== (wallet ? 'hf_card_positive' : 'hf_debt_overpay')) return outcome;
    const cardId = wallet ? wallet.liability_id : entry.debt?.p_debt_liability;
    const card = liabilities.find(({ id }) => id === cardId);
    const owed = wallet
      ? exact(-wallet.balance)
      : liveLiabilities.find(({ id }) => id === cardId)?.current_balance;
    if (!card || owed === undefined || !mayOweMore(card, owed)) return outcome;
    return (await wasOwed(card, entry.amount, true)) ? saveTransaction({ ...entry, wasOwed: true }) : outcome;
  };
}
