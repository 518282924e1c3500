import { addDays, dayNum } from '@/core/calendar';
import { noteKey } from '@/spending/notes';
import type { Subscription, SubscriptionPrice, Txn } from '@/spending/records';
import { dueDatesOf, nextDueOnOrAfter, scheduledDates } from '@/spending/subscription-schedule';

/** Reaches the payment before this one and the one after it for every cycle; `entries` are read as far. */
export const DUE_REACH_DAYS = 400;

const nearestTo = (date: string, dues: readonly string[]) =>
  dues.reduce<string | undefined>((nearest, due) => {
    const away = (day: string) => Math.abs(dayNum(day) - dayNum(date));
    return nearest === undefined || away(due) < away(nearest) ? due : nearest;
  }, undefined);

export type PaymentDue = {
  /** The due date that a payment made today is for: the nearest one that is not paid yet. */
  due: string;
  /** When the payment next to today was made, if it was: perhaps nobody means to make another. */
  paidOn: string | undefined;
};

/** An entry with the subscription's name as its note has paid the due next to it. */
export function paymentDue(
  subscription: Subscription,
  prices: readonly SubscriptionPrice[],
  entries: readonly Txn[],
  today: string,
): PaymentDue {
  const begun = prices[0]?.effective_from ?? '';
  const [from, to] = [addDays(today, -DUE_REACH_DAYS), addDays(today, DUE_REACH_DAYS)];
  // The oldest entries, those from before it was recorded and from a free trial have places too, and pay nothing later.
  const dates = scheduledDates(subscription, addDays(from, -DUE_REACH_DAYS), to);
  const key = noteKey(subscription.name);
  const paid = new Map(
    entries
      .filter(({ kind, note, owner_id: owner }) => {
        return kind === 'expense' && owner === subscription.owner_id && noteKey(note) === key;
      })
      .map((entry) => [nearestTo(entry.occurred_on, dates), entry.occurred_on]),
  );
  const open = dueDatesOf(subscription, from, to, today).filter((due) => due >= begun && !paid.has(due));
  return {
    due: nearestTo(today, open) ?? nextDueOnOrAfter(subscription.next_due, subscription.cycle, today),
    paidOn: paid.get(nearestTo(today, dates)),
  };
}
