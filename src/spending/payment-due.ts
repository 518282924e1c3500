import { addDays, dayNum } from '@/core/calendar';
import { calendarDayOf } from '@/core/dates';

import { billKey, isPaying, isPayingShortly } from './bill-words';
import type { Payment } from './payments';
import type { Subscription, SubscriptionPrice } from './records';
import { dueDatesOf, nextDueOnOrAfter, scheduledDates } from './subscription-schedule';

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

/** So long before a due date it may be paid by an entry that does not say so; an older one may only have the same name. */
const EARLY_DAYS = 31;

/** Far less than the price was paid for something else of the same name: "nước 15k" is a drink, and no water bill. */
const SMALLEST_PAYMENT = 1 / 5;

/** So near to a due date its very price tells what was paid if nothing else does. */
const NEAR_DAYS = 3;

/** Whether an entry that names no subscription seems to have paid this one: by its words, or by the very price. */
function seemsToPay(
  { note, bill, untold, amount, occurred_on: day }: Payment,
  { name, amount: price }: Subscription,
  dates: readonly string[],
): boolean {
  if (amount < price * SMALLEST_PAYMENT) return false;
  const key = billKey(name);
  const words = [note, bill].flatMap((text) => text || []);
  if (words.some((text) => isPaying(text, key))) return true;
  if (amount !== price) return false;
  const isNear = (date: string) => Math.abs(dayNum(date) - dayNum(day)) <= NEAR_DAYS;
  return words.some((text) => isPayingShortly(text, key)) || (untold === true && dates.some(isNear));
}

/**
 * When each of these due dates was paid. An entry names what it has paid, or seems to have paid the due next to it. Where the
 * schedule has changed since, it has paid nothing after the date that it names. What others use, too, anybody may have paid;
 * their entries can only name subscriptions of their own.
 */
function paidDues(
  subscription: Subscription,
  entries: readonly Payment[],
  dates: readonly string[],
): ReadonlyMap<string | undefined, string> {
  const { id, owner_id: owner, share_kind: usedBy, next_due: next, earlier = [], created_at } = subscription;
  // Whoever names a day still to come for the next payment has not made it yet, unless that is only days away.
  const namedOn = earlier.at(-1)?.until ?? calendarDayOf(created_at) ?? '';
  const near = namedOn < next ? addDays(next, -NEAR_DAYS) : '';
  const former = dates.filter((date) => date < next);
  const paid = new Map<string | undefined, string>();
  for (const entry of entries) {
    const { kind, owner_id, pays, occurred_on: day } = entry;
    const isOwn = owner_id === owner;
    if (kind === 'income' || (usedBy === 'personal' && !isOwn)) continue;
    const [payee, named] = (isOwn && pays?.split(' ')) || [];
    if (payee ? payee !== id : !seemsToPay(entry, subscription, dates)) continue;
    const due = named
      ? dates.findLast((date) => date <= named)
      : nearestTo(day, day <= namedOn && day < near ? former : dates);
    if (payee || (due && day >= addDays(due, -EARLY_DAYS))) paid.set(due, day);
  }
  return paid;
}

/** So far back entries are read for `nextOpenDue`: several payments may have been made at once. */
export const PAID_AHEAD_DAYS = 100;

/** The next due date that nobody has paid yet. */
export function nextOpenDue(subscription: Subscription, entries: readonly Payment[], today: string): string {
  const { next_due: anchor, cycle } = subscription;
  const dates = scheduledDates(subscription, addDays(today, -DUE_REACH_DAYS), addDays(today, DUE_REACH_DAYS));
  const paid = paidDues(subscription, entries, dates);
  let due = nextDueOnOrAfter(anchor, cycle, today);
  while (paid.has(due)) due = nextDueOnOrAfter(anchor, cycle, addDays(due, 1));
  return due;
}

export function paymentDue(
  subscription: Subscription,
  prices: readonly SubscriptionPrice[],
  entries: readonly Payment[],
  today: string,
): PaymentDue {
  const begun = prices[0]?.effective_from ?? '';
  const around = (day: string) => [addDays(day, -DUE_REACH_DAYS), addDays(day, DUE_REACH_DAYS)] as const;
  const [from, to] = around(today);
  // The oldest entries, those from before it was recorded and from a free trial have places too, and pay nothing later.
  const dates = scheduledDates(subscription, addDays(from, -DUE_REACH_DAYS), to);
  const paid = paidDues(subscription, entries, dates);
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
