import { isPeriodClosed } from '@/closings/closing-prompt';
import { onReturn } from '@/core/app-return';
import { addDays } from '@/core/calendar';
import { onDeparture } from '@/core/departure';
import { shiftMonth } from '@/core/months';
import { momentOf, type NoticePlan, type NoticeTime } from '@/core/notice-kinds';
import type { NotifPrefs } from '@/core/notice-records';
import {
  cancelAllNotices,
  cancelNotice,
  nameNotices,
  planNotice,
  plannedNotices,
  removeShownNotices,
} from '@/core/notices';
import { createQueue } from '@/core/runs';
import { localISODate } from '@/core/today';
import { currentLanguage } from '@/i18n/text';

import { clearInbox } from './inbox';

// The wealth space and the spending space each replace their own planned notices and leave the other's.
// Replacing rejects when the device refuses; whoever calls it goes on all the same.

/** Of the ids of every notice of the spending space. */
export const FLOW_NOTIF_PREFIX = 'hf-';

const DAILY = `${FLOW_NOTIF_PREFIX}daily`;

const isFlowNotice = (id: string) => id.startsWith(FLOW_NOTIF_PREFIX);

/** A reset comes after every run that was started before it, and so undoes what that run has planned. */
const inTurn = createQueue();
let resets = 0;

/**
 * For work that waits before it plans or shows something: the returned function says whether the person
 * it was begun for is still there.
 */
export function untilReset(): () => boolean {
  const begun = resets;
  return () => begun === resets;
}

async function cancelWhere(isMeant: (id: string) => boolean): Promise<void> {
  const held = await plannedNotices();
  await Promise.all(held.flatMap(({ id }) => (isMeant(id) ? cancelNotice(id) : [])));
}

const isPast = ({ when }: NoticePlan) => 'on' in when && momentOf(when).getTime() <= Date.now();

/**
 * Makes these the only planned notices of their space. What is planned just so already stays untouched, and so does what
 * is due: the device may be late with it, and planned anew it would not come at all.
 */
async function planOnly(plans: readonly NoticePlan[], isMeant: (id: string) => boolean): Promise<void> {
  const wanted = new Set(plans.map(({ id }) => id));
  await cancelWhere((id) => isMeant(id) && !wanted.has(id));
  const held = new Map((await plannedNotices()).map(({ id, plan }) => [id, JSON.stringify(plan)]));
  for (const plan of plans)
    if (!isPast(plan) && held.get(plan.id) !== JSON.stringify(plan)) await planNotice(plan);
}

/**
 * Plans anew what was planned by another clock: nine o'clock at home is three in the night elsewhere. `all` means the rest,
 * too, but for what may be due: Android takes up to an hour.
 */
async function planAnew(all: boolean): Promise<void> {
  const now = new Date();
  for (const { plan, utcOffset } of await plannedNotices()) {
    const isStale = utcOffset !== now.getTimezoneOffset() || (all && plan?.when.hour !== now.getHours());
    if (plan && isStale && !isPast(plan)) await planNotice(plan);
  }
}

/**
 * Has the reminders follow the device from one time zone to another, until the returned function is called. At first it
 * plans them all: an Android phone that ends an app by force drops what the app has planned, and goes on listing it.
 */
export function keepPlanned(): () => void {
  const look = (all = false) => void inTurn(() => planAnew(all)).catch(() => {}); // The next return to the app tries again.
  look(true);
  return onReturn(look);
}

/** Plans what tells of amounts anew without them: whoever holds the phone reads it on its lock screen. */
export function hidePlannedAmounts(): Promise<void> {
  return inTurn(async () => {
    for (const { plan } of await plannedNotices())
      if (plan?.discreetBody && plan.body !== plan.discreetBody && !isPast(plan))
        await planNotice({ ...plan, body: plan.discreetBody });
  });
}

export type ReminderTexts = {
  monthCloseTitle: string;
  monthCloseBody: string;
  addTxnTitle: string;
  addTxnBody: string;
  /** How the device's settings name the app's notices. */
  channelName: string;
};

/** On the first of each month; whoever closes the books before it is due hears of it from a month later on. */
function closingTimes(hour: number, closedPeriods: readonly string[]): NoticeTime[] {
  const now = new Date();
  const day = localISODate(now);
  const next = now.getDate() === 1 && now.getHours() < hour ? day : shiftMonth(day, 1);
  if (!isPeriodClosed(addDays(next, -1), closedPeriods)) return [{ every: 'month', day: 1, hour }];
  // No notice that repeats can leave out its next time: those of the rest of a year are planned one by one.
  return Array.from({ length: 11 }, (_, index) => ({ on: shiftMonth(next, index + 1), hour }));
}

type Asked = {
  canClose: boolean;
  canWrite: boolean;
  /** The dates of the household's closings. */
  closedPeriods: readonly string[];
};

/** The monthly and the weekly reminder of the wealth space, for those who may do what they ask for. */
export function rescheduleReminders(prefs: NotifPrefs, texts: ReminderTexts, person: Asked): Promise<void> {
  const { enabled, hour } = prefs;
  const plans: NoticePlan[] = [];
  if (prefs.monthClose && person.canClose)
    for (const [index, when] of closingTimes(hour, person.closedPeriods).entries())
      plans.push({
        id: index === 0 ? 'lorimel-monthClose' : `lorimel-monthClose-${index}`,
        title: texts.monthCloseTitle,
        body: texts.monthCloseBody,
        route: 'monthClose',
        when,
      });
  if (prefs.addTxnWeekly && person.canWrite)
    plans.push({
      id: 'lorimel-addTxn',
      title: texts.addTxnTitle,
      body: texts.addTxnBody,
      route: 'addTxn',
      // On Mondays.
      when: { every: 'week', weekday: 2, hour },
    });
  return inTurn(async () => {
    if (enabled) await nameNotices(texts.channelName);
    await planOnly(enabled ? plans : [], (id) => !isFlowNotice(id));
  });
}

/** `fireOn` is a date. */
export type DatedReminder = Pick<NoticePlan, 'id' | 'title' | 'body' | 'discreetBody'> & { fireOn: string };

type Words = { title: string; body: string };

const dailyPlan = (words: Words, hour: number): NoticePlan => ({
  id: DAILY,
  ...words,
  language: currentLanguage(),
  when: { every: 'day', hour },
});

/** For whoever has just asked for it, also without a connection. */
export function planDailyReminder(words: Words, hour: number): Promise<void> {
  return inTurn(() => planOnly([dailyPlan(words, hour)], (id) => id === DAILY));
}

/** The daily reminder of the spending space and those of subscriptions, each at its hour. */
export function rescheduleFlowReminders(
  prefs: NotifPrefs,
  daily: Words,
  subs: readonly DatedReminder[],
  hours: { daily: number; subs: number },
): Promise<void> {
  const plans: NoticePlan[] = [];
  if (prefs.flowDaily) plans.push(dailyPlan(daily, hours.daily));
  if (prefs.flowSubs)
    for (const { fireOn, ...texts } of subs)
      plans.push({ ...texts, language: currentLanguage(), when: { on: fireOn, hour: hours.subs } });
  return inTurn(() => planOnly(prefs.enabled ? plans : [], isFlowNotice));
}

type FlowPrefs = Pick<NotifPrefs, 'enabled' | 'flowDaily' | 'flowSubs'>;

/** Whether a kind of them that the person wants is not planned in their language, as after they have signed in again. */
export async function lacksFlowReminders({ enabled, flowDaily, flowSubs }: FlowPrefs): Promise<boolean> {
  const held = (await inTurn(plannedNotices)).filter(
    ({ id, plan }) => isFlowNotice(id) && plan?.language === currentLanguage(),
  );
  const lacks = (wanted: boolean, isDaily: boolean) =>
    wanted && !held.some(({ id }) => (id === DAILY) === isDaily);
  return enabled && (lacks(flowDaily, true) || lacks(flowSubs, false));
}

/** Takes back at once what the person no longer wants to hear: outside the spending space nothing else does. */
export function dropFlowReminders({ enabled, flowDaily, flowSubs }: FlowPrefs): Promise<void> {
  const isWanted = (id: string) => enabled && (id === DAILY ? flowDaily : flowSubs);
  return inTurn(() => cancelWhere((id) => isFlowNotice(id) && !isWanted(id)));
}

/** For whoever has no household any more. */
export const cancelReminders = (): Promise<void> => inTurn(cancelAllNotices);

/**
 * Leaves nothing of the person who was signed in, also not in the device's own list, which whoever holds it next can read;
 * only their own settings stay for their return.
 */
export async function resetNotifications(): Promise<void> {
  resets += 1;
  await Promise.all([cancelReminders().catch(() => {}), removeShownNotices().catch(() => {}), clearInbox()]);
}

onDeparture(resetNotifications);
