import { addDays, dayNum } from '@/core/calendar';
import { dateIn, monthsBetween } from '@/core/months';
import { localISODate } from '@/core/today';

import type { Subscription, SubscriptionCycle } from './records';

/** In the order of the picker. */
export const SUB_CYCLES = [
  'monthly',
  'yearly',
  'quarterly',
  'weekly',
] as const satisfies readonly SubscriptionCycle[];
export const DEFAULT_SUB_CYCLE: SubscriptionCycle = 'monthly';

const monthsIn: Readonly<Partial<Record<string, number>>> = { quarterly: 3, yearly: 12 };
/** Of every cycle but the weekly one, which is counted in days. */
const monthsOf = (cycle: SubscriptionCycle) => monthsIn[cycle] ?? 1;

/** Enough for the longest list that a screen shows, and an end for any other. */
const MOST_DUES = 401;

export function monthlyEquivalent(amount: number, cycle: SubscriptionCycle): number {
  return cycle === 'weekly' ? (amount * 52) / 12 : amount / monthsOf(cycle);
}

export function yearlyEquivalent(amount: number, cycle: SubscriptionCycle): number {
  return cycle === 'weekly' ? amount * 52 : amount * (12 / monthsOf(cycle));
}

/**
 * The due date so many cycles after the anchor, or before it. A month too short for the anchor's day
 * has it on its last day; the next month is back on the day itself.
 */
export function dueAt(anchor: string, cycle: SubscriptionCycle, index: number): string {
  if (cycle === 'weekly') return addDays(anchor, 7 * index);
  const [year = 0, month = 0, day = 0] = anchor.split('-').map(Number);
  return dateIn(year, month + index * monthsOf(cycle), day);
}

function firstIndexOnOrAfter(anchor: string, cycle: SubscriptionCycle, date: string): number {
  if (cycle === 'weekly') return Math.ceil((dayNum(date) - dayNum(anchor)) / 7);
  const index = Math.ceil(monthsBetween(anchor, date) / monthsOf(cycle));
  // The due date may lie earlier in the same month.
  return dueAt(anchor, cycle, index) < date ? index + 1 : index;
}

/** What a person names as the next payment is never preceded by another: it may follow a free trial. */
export function nextDueOnOrAfter(anchor: string, cycle: SubscriptionCycle, date: string): string {
  if (date <= anchor) return anchor;
  return dueAt(anchor, cycle, firstIndexOnOrAfter(anchor, cycle, date));
}

/** Both dates included; they reach back before the anchor. */
export function dueDatesBetween(
  anchor: string,
  cycle: SubscriptionCycle,
  from: string,
  to: string,
): string[] {
  const first = firstIndexOnOrAfter(anchor, cycle, from);
  const dues: string[] = [];
  while (dues.length < MOST_DUES) {
    const due = dueAt(anchor, cycle, first + dues.length);
    if (due > to) break;
    dues.push(due);
  }
  return dues;
}

type Schedule = Pick<Subscription, 'next_due' | 'cycle'>;

/** All dates of its schedules, whether something was to be paid on them or not. */
export function scheduledDates(
  { earlier = [], next_due, cycle }: Subscription,
  from: string,
  to: string,
): string[] {
  return [...earlier, { next_due, cycle }].flatMap((schedule, place) =>
    dueDatesBetween(schedule.next_due, schedule.cycle, from, to).filter(
      (due) =>
        (place === 0 || due >= schedule.next_due) && earlier.slice(place).every(({ until }) => due < until),
    ),
  );
}

/** Whether a first payment was named for later than a cycle after the recording: a free trial came before it. */
function beganFree(created: string | undefined, { next_due: anchor, cycle }: Schedule): boolean {
  return created !== undefined && anchor > dueAt(localISODate(Date.parse(created)), cycle, 1);
}

/**
 * What a subscription has to be paid on, both dates included. Nothing is due between today and the payment that was named
 * as the next one; what was due on the day of the cancellation stays due.
 */
export function dueDatesOf(subscription: Subscription, from: string, to: string, today: string): string[] {
  const { created_at: created, earlier = [], next_due: next, cancelled_on: end, pauses = [] } = subscription;
  const schedule = earlier[0] ?? subscription;
  const first = beganFree(created, schedule) ? schedule.next_due : '';
  return scheduledDates(subscription, from, to).filter(
    (due) =>
      due >= first &&
      (due < today || due >= next) &&
      !(end && due > end) &&
      !pauses.some((pause) => due > pause.from && due < pause.to),
  );
}

/** On its cancellation date a subscription has ended. */
export function activeOn({ cancelled_on: end }: Pick<Subscription, 'cancelled_on'>, date: string): boolean {
  return !end || end > date;
}

/** The earliest due date still to come of them all; `nextDue` gives that of one. */
export function nearestDue(
  subscriptions: readonly Subscription[],
  today: string,
  nextDue = ({ next_due, cycle }: Subscription) => nextDueOnOrAfter(next_due, cycle, today),
): string | null {
  const dues = subscriptions
    .filter((subscription) => activeOn(subscription, today))
    .map((subscription) => ({ subscription, due: nextDue(subscription) }))
    .filter(({ subscription, due }) => activeOn(subscription, due))
    .map(({ due }) => due);
  return dues.sort()[0] ?? null;
}
