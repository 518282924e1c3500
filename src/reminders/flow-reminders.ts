import { addDays } from '@/core/calendar';
import { createListeners } from '@/core/listeners';
import type { NoticeWords } from '@/core/notice-kinds';
import { createQueue } from '@/core/runs';
import { deviceKeys } from '@/core/storage';
import type { BudgetProgressRow } from '@/spending/budgets';
import { nextOpenDue } from '@/spending/payment-due';
import type { Subscription, SubscriptionPrice, Txn } from '@/spending/records';
import { duesBetween } from '@/spending/subscription-costs';

import { notifyNow } from './inbox';
import { FLOW_NOTIF_PREFIX, untilReset } from './reminders';

/**
 * Hours of the day; a subscription is announced on the day before it is due, as the texts `flow.remind.subTitle` and
 * `notifications.flowSubsSub` say.
 */
export const FLOW_DAILY_HOUR = 19;
export const SUB_REMIND_HOUR = 9;

const SUB_REMIND_DAYS = 45;
const SUB_REMIND_MAX = 20;

/** Older cycles than this are over for good, whatever the payday. */
const ALERT_MEMORY_DAYS = 62;

export type SubscriptionReminder = {
  /** Of the notice. */
  id: string;
  /** As an entry names what it pays. */
  payment: string;
  name: string;
  /** The price on the due date. */
  amount: number;
  due: string;
  fireOn: string;
};

/** The reminders to plan from today on, soonest first, for what these entries have not paid. */
export function subscriptionReminders(
  subs: readonly Subscription[],
  prices: readonly SubscriptionPrice[],
  entries: readonly Txn[],
  today: string,
): SubscriptionReminder[] {
  const open = new Map(subs.map((sub) => [sub.id, nextOpenDue(sub, entries, today)]));
  return duesBetween(subs, prices, addDays(today, 1), addDays(today, SUB_REMIND_DAYS), today)
    .filter(({ id, date }) => date >= (open.get(id) ?? ''))
    .slice(0, SUB_REMIND_MAX)
    .map(({ id: subId, name, amount, date: due }) => ({
      id: `${FLOW_NOTIF_PREFIX}sub-${subId}-${due}`,
      payment: `${subId} ${due}`,
      name,
      amount,
      due,
      fireOn: addDays(due, -1),
    }));
}

export type BudgetAlert = {
  /** Names one level of one budget in one pay cycle. */
  key: string;
  budgetId: string;
  level: 'near' | 'over';
};

type Progress = readonly Pick<BudgetProgressRow, 'id' | 'status'>[];

/** What has not been said in this cycle; after "over" nobody needs to hear "near". */
function budgetAlertsToSend(
  progress: Progress,
  cycleStart: string,
  sent: ReadonlySet<string>,
): BudgetAlert[] {
  return progress.flatMap(({ id: budgetId, status: level }) => {
    if (level !== 'over' && level !== 'near') return [];
    const key = `${budgetId}:${cycleStart}:${level}`;
    const said = sent.has(key) || sent.has(`${budgetId}:${cycleStart}:over`);
    return said ? [] : [{ key, budgetId, level }];
  });
}

/** The keys of cycles that started on that day or later. */
function pruneAlertKeys(keys: readonly string[], minStart: string): string[] {
  return keys.filter((key) => (key.split(':')[1] ?? '') >= minStart);
}

/** One run after another, so that no two of them say the same. */
const inTurn = createQueue();

/** Tells the person of every budget that has newly come near its limit or passed it. */
export function sendBudgetAlerts(
  userId: string,
  progress: Progress,
  cycleStart: string,
  textOf: (alert: BudgetAlert) => NoticeWords,
  discreetly = false,
): Promise<void> {
  const isPresent = untilReset();
  return inTurn(async () => {
    const memory = deviceKeys.budgetAlerts(userId);
    const sent = await memory.read();
    const alerts = budgetAlertsToSend(progress, cycleStart, new Set(sent));
    const said: string[] = [];
    for (const alert of alerts) {
      if (!isPresent()) break;
      await notifyNow(textOf(alert), 'reminder', discreetly);
      said.push(alert.key);
    }
    if (said.length === 0) return;
    const keys = pruneAlertKeys([...sent, ...said], addDays(cycleStart, -ALERT_MEMORY_DAYS));
    await memory.write(keys).catch(() => {});
  });
}

/** After a change of a subscription, or of what the person wants to be told: whoever plans the reminders hears of it. */
export const { subscribe: onFlowReminderRefresh, notify: refreshFlowReminders } = createListeners();
