import { addDays, dayNum } from '@/core/calendar';
import { noteKey } from '@/spending/notes';
import type { Subscription, SubscriptionPrice, Txn } from '@/spending/records';
import { dueDatesOf, nextDueOnOrAfter } from '@/spending/subscription-schedule';

/** Reaches the payment before this one and the one after it for every cycle. */
export const DUE_REACH_DAYS = 400;

const nearestTo = (date: string, dues: readonly string[]) =>
  dues.reduce<string | undefined>((nearest, due) => {
    const away = (day: string) => Math.abs(dayNum(day) - dayNum(date));
    return nearest === undefined || away(due) < away(nearest) ? due : nearest;
  }, undefined);

/**
 * The due date that a payment made today is for: the nearest one that is not paid yet. An entry with the subscription's
 * name as its note has paid the due next to it.
 */
export function paymentDue(
  subscription: Subscription,
  prices: readonly SubscriptionPrice[],
  entries: readonly Txn[],
  today: string,
): string {
  const begun = prices[0]?.effective_from ?? '';
  const [from, to] = [addDays(today, -DUE_REACH_DAYS), addDays(today, DUE_REACH_DAYS)];
  const dues = dueDatesOf(subscription, from, to, today).filter((due) => due >= begun);
  const key = noteKey(subscription.name);
  const paid = new Set(
    entries
      .filter(({ kind, note, owner_id: owner }) => {
        return kind === 'expense' && owner === subscription.owner_id && noteKey(note) === key;
      })
      .map((entry) => nearestTo(entry.occurred_on, dues)),
  );
  const open = dues.filter((due) => !paid.has(due));
  return nearestTo(today, open) ?? nextDueOnOrAfter(subscription.next_due, subscription.cycle, today);
}
