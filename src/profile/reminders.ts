import { onDeparture } from '@/core/departure';
import type { NoticePlan } from '@/core/notice-kinds';
import type { NotifPrefs } from '@/core/notice-records';
import { cancelAllNotices, cancelNotice, nameNotices, planNotice, plannedNotices } from '@/core/notices';
import { createQueue } from '@/core/runs';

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
  await Promise.all((await plannedNotices()).filter(isMeant).map(cancelNotice));
}

async function planAll(plans: readonly NoticePlan[]): Promise<void> {
  for (const plan of plans) await planNotice(plan);
}

export type ReminderTexts = {
  monthCloseTitle: string;
  monthCloseBody: string;
  addTxnTitle: string;
  addTxnBody: string;
  /** How the device's settings name the app's notices. */
  channelName: string;
};

/** The monthly and the weekly reminder of the wealth space, for those who may do what they ask for. */
export function rescheduleReminders(
  prefs: NotifPrefs,
  texts: ReminderTexts,
  rights: { canClose: boolean; canWrite: boolean },
): Promise<void> {
  const { enabled, hour } = prefs;
  const plans: NoticePlan[] = [];
  if (prefs.monthClose && rights.canClose)
    plans.push({
      id: 'lorimel-monthClose',
      title: texts.monthCloseTitle,
      body: texts.monthCloseBody,
      route: 'monthClose',
      when: { every: 'month', day: 1, hour },
    });
  if (prefs.addTxnWeekly && rights.canWrite)
    plans.push({
      id: 'lorimel-addTxn',
      title: texts.addTxnTitle,
      body: texts.addTxnBody,
      route: 'addTxn',
      // On Mondays.
      when: { every: 'week', weekday: 2, hour },
    });
  return inTurn(async () => {
    await cancelWhere((id) => !isFlowNotice(id));
    if (!enabled) return;
    await nameNotices(texts.channelName);
    await planAll(plans);
  });
}

/** `fireOn` is a date. */
export type DatedReminder = { id: string; title: string; body: string; fireOn: string };

/** The daily reminder of the spending space and those of subscriptions, each at its hour. */
export function rescheduleFlowReminders(
  prefs: NotifPrefs,
  daily: { title: string; body: string },
  subs: readonly DatedReminder[],
  hours: { daily: number; subs: number },
): Promise<void> {
  return inTurn(async () => {
    await cancelWhere(isFlowNotice);
    if (!prefs.enabled) return;
    const plans: NoticePlan[] = [];
    if (prefs.flowDaily) plans.push({ id: DAILY, ...daily, when: { every: 'day', hour: hours.daily } });
    if (prefs.flowSubs)
      for (const { id, title, body, fireOn } of subs) {
        const at = new Date(`${fireOn}T${String(hours.subs).padStart(2, '0')}:00:00`);
        if (at.getTime() > Date.now()) plans.push({ id, title, body, when: { at } });
      }
    await planAll(plans);
  });
}

/** Takes back at once what the person no longer wants to hear: these are planned anew only in the spending space. */
export function dropFlowReminders({ enabled, flowDaily, flowSubs }: NotifPrefs): Promise<void> {
  const isWanted = (id: string) => enabled && (id === DAILY ? flowDaily : flowSubs);
  return inTurn(() => cancelWhere((id) => isFlowNotice(id) && !isWanted(id)));
}

/** For whoever has no household any more. */
export const cancelReminders = (): Promise<void> => inTurn(cancelAllNotices);

/** Leaves nothing of the person who was signed in; only their own settings stay for their return. */
export async function resetNotifications(): Promise<void> {
  resets += 1;
  await Promise.all([cancelReminders().catch(() => {}), clearInbox()]);
}

onDeparture(resetNotifications);
