/*
 * Turns subscriptions and their recorded prices into dated payments, a summary of two months, a
 * list of price changes and the shares of a chart. The schedule module says on which dates
 * something is due and converts between cycles; here prices are grouped by subscription and
 * `priceOn` gives the amount for a date. Dates are ISO strings, so comparing them as text puts
 * them in order of time. Slices read `amount` from the subscription as it is passed in, while dues
 * look up the price of their own date.
 */
import type { DateSpan } from '@/core/calendar';
import { groupedBy } from '@/core/grouped';
import { sumOf } from '@/core/money-sums';
import { monthOf, nextMonthOf } from '@/core/months';
import { roundedShares } from '@/core/shares';
import { compareCode, compareText } from '@/core/sorting';

import type { Subscription, SubscriptionPrice } from './records';
import { activeOn, dueDatesOf, monthlyEquivalent, yearlyEquivalent } from './subscription-schedule';

type Prices = readonly SubscriptionPrice[];

/**
 * Copies first, since sorting in place would reorder the caller's list; `priceOn` and
 * `priceChanges` both rely on the ascending order.
 */
const oldestFirst = (prices: Prices) =>
  [...prices].sort((a, b) => compareCode(a.effective_from, b.effective_from));

/** Since when it is paid in its present cycle; what it cost in another one is no former price. */
function cycleSince({ cycle, earlier = [] }: Subscription): string {
  // A move from monthly to yearly on 2025-09-15 leaves that date as `until` of the last monthly
  // schedule, and so as the start of the yearly cycle. A later change of the day within the same
  // cycle does not move that start.
  return earlier.findLast((schedule) => schedule.cycle !== cycle)?.until ?? '';
}

/** The prices that one subscription has had in its present cycle. */
export function comparablePrices(subscription: Subscription, prices: Prices): Prices {
  const since = cycleSince(subscription);
  return prices.filter((price) => price.effective_from >= since);
}

/** `prices` are one subscription's; before the first of them that one holds already. */
export function priceOn(prices: Prices, date: string, fallback: number): number {
  const known = oldestFirst(prices);
  // With 100 from 2025-01-01 and 120 from 2025-06-01, 2025-05-31 gives 100; 2024-12-01 matches
  // nothing and takes the oldest, again 100. The fallback is left for a subscription without
  // prices.
  const inForce = known.findLast((price) => price.effective_from <= date) ?? known[0];
  return inForce?.amount ?? fallback;
}

/**
 * Groups once for many lookups; an id without prices gets an empty list, which leads `priceOn` to
 * its fallback.
 */
function bySubscription(prices: Prices): (id: string) => Prices {
  const groups = groupedBy(prices, (price) => price.subscription_id);
  return (id) => groups.get(id) ?? [];
}

export function withCurrentPrices(
  subscriptions: readonly Subscription[],
  prices: Prices,
  date: string,
): Subscription[] {
  const pricesOf = bySubscription(prices);
  return subscriptions.map((subscription) => {
    const amount = priceOn(pricesOf(subscription.id), date, subscription.amount);
    return amount === subscription.amount ? subscription : { ...subscription, amount };
  });
}

export type SubscriptionDue = {
  id: string;
  name: string;
  date: string;
  /** The price on that date. */
  amount: number;
  /** The date is over. */
  paid: boolean;
};

/**
 * Each due is priced by its own date, so past ones keep what they cost then. A due of today is not
 * yet `paid`.
 */
export function duesBetween(
  subscriptions: readonly Subscription[],
  prices: Prices,
  from: string,
  to: string,
  today: string,
): SubscriptionDue[] {
  const pricesOf = bySubscription(prices);
  return subscriptions
    .flatMap((subscription) =>
      dueDatesOf(subscription, from, to, today).map((date) => ({
        id: subscription.id,
        name: subscription.name,
        date,
        amount: priceOn(pricesOf(subscription.id), date, subscription.amount),
        paid: date < today,
      })),
    )
    .sort((a, b) => compareCode(a.date, b.date) || compareText(a.name, b.name));
}

type MonthOfDues = { items: SubscriptionDue[]; total: number };

export type SubscriptionOverview = {
  activeCount: number;
  monthlyAvg: number;
  yearlyTotal: number;
  thisMonth: MonthOfDues;
  nextMonth: MonthOfDues;
  /** Dues of next month whose subscription has none of its cycle this month. */
  nextMonthExtra: SubscriptionDue[];
  nextMonthPricier: { id: string; name: string; from: number; to: number }[];
};

export function subscriptionSummary(
  subscriptions: readonly Subscription[],
  prices: Prices,
  today: string,
): SubscriptionOverview {
  const active = withCurrentPrices(
    subscriptions.filter((subscription) => activeOn(subscription, today)),
    prices,
    today,
  );
  function duesIn({ start, end }: DateSpan): MonthOfDues {
    // Takes all subscriptions, not just the active ones: one cancelled today may have been paid
    // earlier this month, and `dueDatesOf` drops what falls after the cancellation.
    const items = duesBetween(subscriptions, prices, start, end, today);
    return { items, total: sumOf(items, (due) => due.amount) };
  }
  const [thisMonth, nextMonth] = [duesIn(monthOf(today)), duesIn(nextMonthOf(today))];

  const highest = new Map<string, number>();
  // Dues of a former cycle are kept out of `highest`: 10 a month followed by 100 a year is no
  // rise, and the first yearly payment then counts as extra.
  const since = new Map(subscriptions.map((subscription) => [subscription.id, cycleSince(subscription)]));
  for (const { id, amount, date } of thisMonth.items)
    if (date >= (since.get(id) ?? '')) highest.set(id, Math.max(amount, highest.get(id) ?? amount));
  const pricier = new Map<string, SubscriptionOverview['nextMonthPricier'][number]>();
  for (const { id, name, amount } of nextMonth.items) {
    const from = highest.get(id);
    // Dues come in order of date, so the first one above the mark sets `to`, and a weekly
    // subscription is listed once.
    if (from !== undefined && amount > from && !pricier.has(id))
      pricier.set(id, { id, name, from, to: amount });
  }
  return {
    activeCount: active.length,
    monthlyAvg: sumOf(active, ({ amount, cycle }) => monthlyEquivalent(amount, cycle)),
    yearlyTotal: sumOf(active, ({ amount, cycle }) => yearlyEquivalent(amount, cycle)),
    thisMonth,
    nextMonth,
    nextMonthExtra: nextMonth.items.filter(({ id }) => !highest.has(id)),
    nextMonthPricier: [...pricier.values()],
  };
}

export type PriceChange = { id: string; name: string; from: number; to: number; on: string };

/** Newest first. */
export function priceChanges(subscriptions: readonly Subscription[], prices: Prices): PriceChange[] {
  const pricesOf = bySubscription(prices);
  return subscriptions
    .flatMap((subscription) => {
      const { id, name } = subscription;
      const known = oldestFirst(comparablePrices(subscription, pricesOf(id)));
      return known.flatMap(({ amount: to, effective_from: on }, index) => {
        // The first price is compared with itself, so it gives no change, just like a repeated
        // amount.
        const from = known[index - 1]?.amount ?? to;
        return from === to ? [] : [{ id, name, from, to, on }];
      });
    })
    .sort((a, b) => compareCode(b.on, a.on));
}

/** What the active subscriptions cost a month, the dearest first. */
function monthlyCosts(subscriptions: readonly Subscription[], today: string) {
  return subscriptions
    .filter((subscription) => activeOn(subscription, today))
    .map(({ id, amount, cycle }) => ({ id, monthly: monthlyEquivalent(amount, cycle) }))
    .sort((a, b) => b.monthly - a.monthly || compareCode(a.id, b.id));
}

/** `id` is a subscription's, or "other" for what the chart has no colour for. */
export type SubscriptionSlice = { id: string; monthly: number; pct: number; wholePct: number };

/** The percentages add up to 100, with two decimals as well as whole. */
export function subscriptionSlices(
  subscriptions: readonly Subscription[],
  today: string,
  mostSlices: number,
): SubscriptionSlice[] {
  let costs = monthlyCosts(subscriptions, today).filter(({ monthly }) => monthly > 0);
  if (costs.length > mostSlices) {
    // One place is kept for the rest: nine costs with room for eight show seven and 'other'. At
    // least one is named, so room for one still gives two slices.
    const shown = Math.max(1, mostSlices - 1);
    const rest = costs.slice(shown).reduce((sum, { monthly }) => sum + monthly, 0);
    costs = [...costs.slice(0, shown), { id: 'other', monthly: rest }];
  }
  const amounts = costs.map(({ monthly }) => monthly);
  // Worked out after the gathering and over all slices together: three equal costs give 34, 33 and
  // 33, where rounding each alone would add up to 99.
  const [exact, whole] = [roundedShares(amounts, 2), roundedShares(amounts)];
  return costs.map((cost, index) => ({ ...cost, pct: exact[index] ?? 0, wholePct: whole[index] ?? 0 }));
}
