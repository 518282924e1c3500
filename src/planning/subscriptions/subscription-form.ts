import { addDays } from '@/core/calendar';
import { changedFields } from '@/core/changed-fields';
import type { ColorKey } from '@/spending/look-tables';
import { type Look, lookToStored } from '@/spending/looks';
import type { saveSubscription } from '@/spending/planning-requests';
import type { ShareKind, Subscription, SubscriptionCycle, SubscriptionPrice } from '@/spending/records';
import { priceOn } from '@/spending/subscription-costs';
import { DEFAULT_SUB_CYCLE, dueDatesOf, nextDueOnOrAfter } from '@/spending/subscription-schedule';
import { amountFits } from '@/ui/amount-limits';

/** Who uses a subscription, in the order of the picker. */
export const SHARE_KINDS = ['personal', 'family', 'shared'] as const satisfies readonly ShareKind[];

export const SUB_NAME_MAX = 60;
export const SHARED_WITH_MAX = 200;
export const SUB_NOTE_MAX = 500;

export type SubscriptionForm = {
  name: string;
  /** Of one cycle. */
  amount: number;
  cycle: SubscriptionCycle;
  nextDue: string;
  /** From when a changed amount holds. */
  priceFrom: string;
  shareKind: ShareKind;
  /** Kept while another kind is chosen, in case the person comes back to it. */
  sharedWith: string;
  note: string;
  /** Null until one is chosen. */
  look: Look | null;
};

type Prices = readonly SubscriptionPrice[];

const SLIP_DAYS = 31;

/** Today; but a recent price that nothing was due at yet was a slip, which the right one replaces. */
function priceFromOf(stored: Subscription, prices: Prices, today: string): string {
  const since = prices.findLast(({ effective_from: on }) => on <= today)?.effective_from ?? today;
  const wasSlip =
    since >= addDays(today, -SLIP_DAYS) && dueDatesOf(stored, since, addDays(today, -1), today).length === 0;
  return wasSlip ? since : today;
}

/** `stored` as the database has it: with the price entered last, which may only hold later. */
export function subscriptionFormOf(
  stored: Subscription | null,
  prices: Prices,
  today: string,
): SubscriptionForm {
  const cycle = stored?.cycle ?? DEFAULT_SUB_CYCLE;
  return {
    name: stored?.name ?? '',
    amount: stored ? priceOn(prices, today, stored.amount) : 0,
    cycle,
    // The schedule may have begun years ago.
    nextDue: stored ? nextDueOnOrAfter(stored.next_due, cycle, today) : today,
    priceFrom: stored ? priceFromOf(stored, prices, today) : today,
    shareKind: stored?.share_kind ?? 'personal',
    sharedWith: stored?.shared_with ?? '',
    note: stored?.note ?? '',
    look: null,
  };
}

/** The first of the prices still to come that saving the form takes away. */
export function replacedPrice(
  form: SubscriptionForm,
  opened: SubscriptionForm,
  prices: Prices,
  today: string,
): SubscriptionPrice | undefined {
  const from = form.cycle !== opened.cycle ? '' : form.amount !== opened.amount ? form.priceFrom : '9999';
  return prices.find(({ effective_from: on }) => on > today && on >= from);
}

export function canSaveSubscription({ name, amount }: SubscriptionForm): boolean {
  return name.trim() !== '' && amountFits(amount);
}

type Given = {
  form: SubscriptionForm;
  /** The form as it was when it opened. */
  opened: SubscriptionForm;
  /** The subscription as it is by now; null for a new one. */
  stored: Subscription | null;
  /** Its prices, oldest first. */
  prices: Prices;
  /** What it is shown with until a look is chosen. */
  color: ColorKey;
  today: string;
};

/** Of an edited subscription only what was changed in the form; the rest as it is stored by now. */
export function subscriptionInputOf({
  form,
  opened,
  stored,
  prices,
  color,
  today,
}: Given): Parameters<typeof saveSubscription>[0] {
  const changes = changedFields(opened, form);
  const { name, amount, cycle, shareKind, sharedWith, note, look } = stored
    ? { ...subscriptionFormOf(stored, prices, today), ...changes }
    : form;
  const isRepriced = 'amount' in changes || 'cycle' in changes;
  // Without it the schedule keeps its first date, and with that a day like the 31st through shorter months.
  const isRescheduled = !stored || 'nextDue' in changes || 'cycle' in changes;
  return {
    id: stored?.id ?? null,
    name: name.trim(),
    // The record holds the price entered last.
    amount: stored && !isRepriced ? stored.amount : amount,
    cycle,
    nextDue: isRescheduled ? form.nextDue : null,
    categoryId: stored?.category_id ?? null,
    walletId: stored?.wallet_id ?? null,
    note,
    priceFrom: stored && 'amount' in changes ? form.priceFrom : null,
    icon: look ? lookToStored(look) : (stored?.icon ?? null),
    color: look?.color ?? stored?.color ?? color,
    shareKind,
    sharedWith: shareKind === 'shared' ? sharedWith : '',
  };
}
