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
  /** When that payment is made: today, unless it is late. */
  date: string;
  /** When the payment next to today was made, if it was: perhaps nobody means to make another. */
  paidOn: string | undefined;
  /** What the payment is for if it was made on another day. */
  dueOn: (date: string) => string;
};

/** An entry says what it has paid, or has the subscription's name as its note and has paid the due next to it. */
export function paymentDue(
  subscription: Subscription,
  prices: readonly SubscriptionPrice[],
  entries: readonly Txn[],
  today: string,
): PaymentDue {
  const begun = prices[0]?.effective_from ?? '';
  const around = (day: string) => [addDays(day, -DUE_REACH_DAYS), addDays(day, DUE_REACH_DAYS)] as const;
  const [from, to] = around(today);
  // The oldest entries, those from before it was recorded and from a free trial have places too, and pay nothing later.
  const dates = scheduledDates(subscription, addDays(from, -DUE_REACH_DAYS), to);
  const key = noteKey(subscription.name);
  const paid = new Map<string | undefined, string>();
  for (const { kind, note, owner_id: owner, pays, occurred_on: day } of entries) {
    const [payee, due = day] = pays?.split(' ') ?? [];
    const isPayment = payee ? payee === subscription.id : noteKey(note) === key;
    if (kind === 'expense' && owner === subscription.owner_id && isPayment)
      paid.set(nearestTo(due, dates), day);
  }
  const isOpen = (due: string) => !paid.has(due);
  const open = dueDatesOf(subscription, from, to, today).filter((due) => due >= begun && isOpen(due));
  const due = nearestTo(today, open) ?? nextDueOnOrAfter(subscription.next_due, subscription.cycle, today);
  const date = due > today ? today : due;
  function dueOn(day: string) {
    if (day === date) return due;
    return nearestTo(day, scheduledDates(subscription, ...around(day)).filter(isOpen)) ?? due;
  }
  return { due, date, paidOn: paid.get(nearestTo(today, dates)), dueOn };
}
