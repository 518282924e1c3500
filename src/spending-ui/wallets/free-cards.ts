import { useApp } from '@/core/app-state';
import { type Read, useRead } from '@/core/read';
import type { Liability } from '@/core/records';
import { fetchLinkedCardLiabilities } from '@/spending/card-requests';

export type FreeCards = {
  /** Open card debts as they are today, which no wallet of the household follows, also none that the person cannot see. */
  cards: readonly Liability[];
  linked: Read<ReadonlySet<string>>;
};

export function useFreeCards(wanted: boolean): FreeCards {
  const { canWrite, liveLiabilities } = useApp();
  const linked = useRead(wanted && canWrite ? 'linked cards' : null, fetchLinkedCardLiabilities);
  const cards = liveLiabilities.filter(
    ({ id, category, status }) =>
      category === 'CreditCard' && status === 'Active' && linked.data?.has(id) === false,
  );
  return { cards, linked };
}
