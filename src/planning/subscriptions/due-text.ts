import { addDays, dayNum } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { nextOpenDue, PAID_AHEAD_DAYS } from '@/spending/payment-due';
import { type Payment, usePayments } from '@/spending/payments';
import type { Subscription } from '@/spending/records';
import { activeOn } from '@/spending/subscription-schedule';

/** When the next payment is due that has not been made. */
export type NextDue = (subscription: Subscription) => string;

/** Goes through the entries once for each subscription, however many cards ask. */
function nextDueAfter(entries: readonly Payment[], today: string): NextDue {
  const dues = new WeakMap<Subscription, string>();
  return (subscription) => {
    const due = dues.get(subscription) ?? nextOpenDue(subscription, entries, today);
    dues.set(subscription, due);
    return due;
  };
}

/** Until the entries are read none counts as made. */
export function useNextDue(): NextDue {
  const today = useToday();
  const { rows } = usePayments(addDays(today, -PAID_AHEAD_DAYS), today);
  return nextDueAfter(rows, today);
}

/** So many days before a payment it is marked. */
const SOON_DAYS = 3;

export type DueText = { text: string; soon: boolean };

/** When the next payment is due: "Due today", "In 5 days · 12/03/2025". */
export function useNextDueText(nextDue: NextDue): (subscription: Subscription) => DueText {
  const t = useText();
  const today = useToday();
  const dateText = useDateFormat();
  return (subscription) => {
    const next = nextDue(subscription);
    const days = dayNum(next) - dayNum(today);
    return {
      text: days === 0 ? t('flow.subs.dueToday') : t('flow.subs.dueIn', { days, date: dateText(next) }),
      soon: days <= SOON_DAYS,
    };
  };
}

/** The same, or since when no payment follows any more. */
export function useDueText(nextDue: NextDue): (subscription: Subscription) => DueText {
  const t = useText();
  const today = useToday();
  const dateText = useDateFormat();
  const nextDueText = useNextDueText(nextDue);
  return (subscription) => {
    const { cancelled_on: end } = subscription;
    if (!end || activeOn(subscription, nextDue(subscription))) return nextDueText(subscription);
    const key = end > today ? 'flow.subs.cancelsOn' : 'flow.subs.cancelledOn';
    return { text: t(key, { date: dateText(end) }), soon: false };
  };
}
