/*
 * Plans the daily reminder and those of subscription payments, and draws nothing. One effect reads
 * the settings, the subscriptions and the payments already made, keeps them in a ref and plans
 * from them. Another plans again from that ref when just the entries change, which spares new
 * requests. A counter starts a fresh reading when a refresh is asked for, the connection returns
 * or, unless only missing reminders are wanted, the app is opened again.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { onReturn } from '@/core/app-return';
import { useApp } from '@/core/app-state';
import { useDateFormat } from '@/core/date-pattern';
import type { NotifPrefs } from '@/core/notice-records';
import { HIDDEN_AMOUNT } from '@/core/number-format';
import { onReconnected } from '@/core/reconnected';
import { today } from '@/core/today';
import { useLanguage, useText } from '@/i18n/text';
import { useAppLock } from '@/shell/app-lock';
import { fetchMadePayments, fetchSubscriptions, type SubscriptionLists } from '@/spending/planning-requests';
import type { Txn } from '@/spending/records';
import { fetchCurrencyPending } from '@/spending/settings-requests';

import {
  FLOW_DAILY_HOUR,
  onFlowReminderRefresh,
  SUB_REMIND_HOUR,
  subscriptionReminders,
} from './flow-reminders';
import { loadNotifPrefs } from './notif-prefs';
import { lacksFlowReminders, rescheduleFlowReminders, untilReset } from './reminders';

/** Nothing is to be planned while the amounts are in another currency than the household's. */
async function areMissing(prefs: NotifPrefs): Promise<boolean> {
  // Each doubt ends in false and so leaves the plans alone: a failed look at the device, a failed
  // request or a currency change still pending.
  if (!(await lacksFlowReminders(prefs).catch(() => false))) return false;
  const { data, error } = await fetchCurrencyPending();
  return !data && !error;
}

/**
 * One shared array, so that a lacking `entries` prop keeps its identity between renders and does
 * not set off the effect that depends on it.
 */
const none: readonly Txn[] = [];

/** What the reminders are planned from. */
type Found = SubscriptionLists & {
  prefs: NotifPrefs;
  /** The payments ahead that an entry names. */
  paid: readonly string[];
  /**
   * Kept with the data, so that a later plan from the ref also stops once the person it was read
   * for has gone.
   */
  isPresent: () => boolean;
};

type FlowPlannerProps = {
  userId: string;
  /** The latest, if they are known: some may be payments without naming them. */
  entries?: readonly Txn[];
  /** Leaves alone what is planned. */
  onlyMissing?: boolean;
};

/** Keeps the daily reminder and those of subscriptions planned. */
export function FlowPlanner({ userId, entries = none, onlyMissing = false }: FlowPlannerProps) {
  const t = useText();
  const language = useLanguage();
  const dateText = useDateFormat();
  const { money } = useApp();
  // Until the settings of the lock are known the app counts as locked, and amounts stay out of the
  // notices.
  const locks = useAppLock().prefs?.enabled !== false;
  const [round, setRound] = useState(0);
  const found = useRef<Found>(null);

  const plan = useEffectEvent(async ({ prefs, subs, prices, paid, isPresent }: Found) => {
    if (!isPresent()) return;
    // The entries are weighed here, on every plan, as they can change after the reading. `paid`
    // then takes out the payments that an entry names.
    const ahead = subscriptionReminders(subs, prices, entries, today());
    const open = ahead.filter(({ payment }) => !paid.includes(payment));
    const reminders = open.map(({ id, name, amount, due, fireOn }) => {
      const bodyWith = (shown: string) => t('flow.remind.subBody', { amount: shown, date: dateText(due) });
      const discreetBody = bodyWith(HIDDEN_AMOUNT);
      const body = locks ? discreetBody : bodyWith(money(amount));
      return { id, fireOn, title: t('flow.remind.subTitle', { name }), body, discreetBody };
    });
    await rescheduleFlowReminders(
      prefs,
      { title: t('flow.remind.dailyTitle'), body: t('flow.remind.dailyBody') },
      reminders,
      { daily: FLOW_DAILY_HOUR, subs: SUB_REMIND_HOUR },
    ).catch(() => {}); // The next round tries again.
  });

  const read = useEffectEvent(async (isLatest: () => boolean) => {
    const isPresent = untilReset();
    const prefs = await loadNotifPrefs(userId);
    if (onlyMissing && !(await areMissing(prefs))) return;
    // When the request fails there are no subscriptions to go on with, and the planning below
    // still replaces what stood there before.
    const wanted = prefs.enabled && prefs.flowSubs ? (await fetchSubscriptions()).data : null;
    const { subs: all, prices } = wanted ?? { subs: [], prices: [] };
    const subs = all.filter(({ owner_id }) => owner_id === userId);
    // Taken without the entries, so that the request covers every payment ahead, whichever entries
    // arrive later.
    const ahead = subscriptionReminders(subs, prices, none, today());
    const paid = (await fetchMadePayments(ahead.map(({ payment }) => payment))).data ?? [];
    // A newer reading may have begun during the requests; older data must not overwrite what that
    // one finds.
    if (!isLatest()) return;
    found.current = { prefs, subs, prices, paid, isPresent };
    await plan(found.current);
  });

  useEffect(() => {
    const again = () => setRound((count) => count + 1);
    // Of subscriptions that could not be read nothing is planned.
    const stops = [onFlowReminderRefresh(again), onReconnected(again)];
    if (!onlyMissing) stops.push(onReturn(again)); // Nothing goes missing while the app is away.
    return () => {
      for (const stop of stops) stop();
    };
  }, [onlyMissing]);

  // The words of a notice are fixed when it is planned, so a change of language or of the lock
  // needs a new round too.
  useEffect(() => {
    let latest = true;
    void read(() => latest);
    return () => {
      latest = false;
    };
  }, [userId, language, locks, round]);

  // Before the first reading has ended the ref is null and nothing is planned here; that reading
  // then plans with the latest entries itself.
  useEffect(() => {
    if (found.current) void plan(found.current);
  }, [entries]);
  return null;
}
