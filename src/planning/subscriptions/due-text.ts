import { dayNum } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { useText } from '@/i18n/text';
import type { Subscription } from '@/spending/records';
import { activeOn, nextDueOnOrAfter } from '@/spending/subscription-schedule';

/** So many days before a payment it is marked. */
const SOON_DAYS = 3;

export type DueText = { text: string; soon: boolean };

/** When the next payment is due: "Due today", "In 5 days · 12/03/2025". */
export function useNextDueText(): (subscription: Subscription, today: string) => DueText {
  const t = useText();
  const dateText = useDateFormat();
  return ({ next_due: anchor, cycle }, today) => {
    const next = nextDueOnOrAfter(anchor, cycle, today);
    const days = dayNum(next) - dayNum(today);
    return {
      text: days === 0 ? t('flow.subs.dueToday') : t('flow.subs.dueIn', { days, date: dateText(next) }),
      soon: days <= SOON_DAYS,
    };
  };
}

/** The same, or since when no payment follows any more. */
export function useDueText(): (subscription: Subscription, today: string) => DueText {
  const t = useText();
  const dateText = useDateFormat();
  const nextDueText = useNextDueText();
  return (subscription, today) => {
    const { next_due: anchor, cycle, cancelled_on: end } = subscription;
    if (!end || activeOn(subscription, nextDueOnOrAfter(anchor, cycle, today)))
      return nextDueText(subscription, today);
    const key = end > today ? 'flow.subs.cancelsOn' : 'flow.subs.cancelledOn';
    return { text: t(key, { date: dateText(end) }), soon: false };
  };
}
