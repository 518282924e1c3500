/*
 * Gathers short notices about subscriptions and hands at most five to the insights box. They come
 * in a fixed order: the coming month first, then recent price changes, then payments due soon.
 * That order also ranks them, since the final cut drops from the end. Each sort has a function
 * that turns its data into an item, and the filters sit where the list is put together.
 */
import { useApp } from '@/core/app-state';
import { addDays, isWithin } from '@/core/calendar';
import { useDateFormat } from '@/core/date-pattern';
import { exact } from '@/core/exact';
import { listed } from '@/i18n/listed';
import { useText } from '@/i18n/text';
import type { Subscription } from '@/spending/records';
import type { PriceChange, SubscriptionDue, SubscriptionOverview } from '@/spending/subscription-costs';
import { type InsightItem, Insights } from '@/spending-ui/insights-box';

import type { NextDue } from './due-text';

/** In all, and of one sort. */
const MOST = 5;
/**
 * With a notice on next month and three price changes, the total of five leaves room for a single
 * payment due soon.
 */
const MOST_OF_A_SORT = 3;
const CHANGES_FOR_DAYS = 180;
const SOON_DAYS = 7;

type SubscriptionInsightsProps = {
  subscriptions: readonly Subscription[];
  summary: SubscriptionOverview;
  /** Newest first. */
  changes: readonly PriceChange[];
  today: string;
  nextDue: NextDue;
};

/** What is new about the next payments: a dearer month, changed prices, what is due this week. */
export function SubscriptionInsights({
  subscriptions,
  summary,
  changes,
  today,
  nextDue,
}: SubscriptionInsightsProps) {
  const t = useText();
  const dateText = useDateFormat();
  const { money } = useApp();
  const { thisMonth, nextMonth, nextMonthExtra, nextMonthPricier } = summary;

  // Gives one item or none. Without a named reason there is no notice, even if next month's total
  // is higher.
  function ofNextMonth(): InsightItem[] {
    const reasons = [
      ...nextMonthExtra.map(({ name, amount }) =>
        t('flow.subs.insExtraItem', { name, amount: money(amount) }),
      ),
      ...nextMonthPricier.map(({ name, from, to }) =>
        t('flow.subs.insPricierItem', { name, from: money(from), to: money(to) }),
      ),
    ];
    if (reasons.length === 0) return [];
    const why = listed(t, reasons);
    // Totals of 100 and 130 give 30, and the text names that amount. Reasons can exist while the
    // total stays level or falls, for instance when another payment drops out; then the text names
    // only the reasons.
    const more = exact(nextMonth.total - thisMonth.total);
    const body =
      more > 0
        ? t('flow.subs.insNextMore', { amount: money(more), why })
        : t('flow.subs.insNextHas', { why });
    return [{ key: 'next', icon: 'priceUp', title: t('flow.subs.insNextT'), body }];
  }

  function ofChange({ id, name, from, to, on }: PriceChange): InsightItem {
    const facts = { name, from: money(from), to: money(to), date: dateText(on) };
    // One subscription can have several price changes, so the date is part of the key.
    const key = `chg${id}${on}`;
    return to > from
      ? { key, icon: 'priceUp', title: t('flow.subs.insUpT'), body: t('flow.subs.insUp', facts) }
      : { key, icon: 'ok', title: t('flow.subs.insDownT'), body: t('flow.subs.insDown', facts) };
  }

  // The date belongs in the key, as a short cycle can bring the same subscription up twice in this
  // span.
  function ofDue({ id, name, date, amount }: SubscriptionDue): InsightItem {
    return {
      key: `soon${id}${date}`,
      icon: 'soon',
      title: t('flow.subs.insSoonT'),
      body: t('flow.subs.insSoon', { name, date: dateText(date), amount: money(amount) }),
    };
  }

  // For 2025-03-10 this is 2024-09-11. Planned changes after today are left out as well.
  const changedFrom = addDays(today, -CHANGES_FOR_DAYS);
  const soon = { start: today, end: addDays(today, SOON_DAYS) };
  // Payments before a subscription's next open date are skipped: if that is 2025-03-17, one dated
  // 2025-03-10 does not appear. A subscription without such a date is not held back.
  const openFrom = new Map(subscriptions.map((subscription) => [subscription.id, nextDue(subscription)]));
  // Changes arrive newest first, so the cut keeps the latest three. Both months are searched for
  // payments, because the week may cross a month's end: from 2025-03-28 it reaches 2025-04-04.
  const items = [
    ...ofNextMonth(),
    ...changes
      .filter(({ on }) => isWithin({ start: changedFrom, end: today }, on))
      .slice(0, MOST_OF_A_SORT)
      .map(ofChange),
    ...[...thisMonth.items, ...nextMonth.items]
      .filter(({ id, date }) => isWithin(soon, date) && date >= (openFrom.get(id) ?? ''))
      .slice(0, MOST_OF_A_SORT)
      .map(ofDue),
  ];
  return <Insights items={items.slice(0, MOST)} />;
}
