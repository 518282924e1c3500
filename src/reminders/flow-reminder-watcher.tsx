/*
 * Connects the data of the spending space with its notices. SpendingReminders hands recent
 * payments to FlowPlanner, which does the planning. BudgetAlerts reckons the budgets of the
 * current pay cycle, once the figures are complete and the lock does not cover the app, and gives
 * sendBudgetAlerts the progress together with a function that finds the words.
 */
import { useEffect, useEffectEvent } from 'react';

import { useApp } from '@/core/app-state';
import { addDays, payCycleOf } from '@/core/calendar';
import { NOTIF_SUPPORTED } from '@/core/notices';
import { HIDDEN_AMOUNT } from '@/core/number-format';
import { useToday } from '@/core/present-day';
import { useText } from '@/i18n/text';
import { useAppLock } from '@/shell/app-lock';
import { useBudgetContext } from '@/spending/budget-context';
import { type BudgetProgressRow, budgetProgress, isOnePayment, usedPercentOf } from '@/spending/budgets';
import { useHf, useHfTxns } from '@/spending/hf-provider';
import { useBudgetLabel } from '@/spending/labels';
import { PAID_AHEAD_DAYS } from '@/spending/payment-due';
import { usePayments } from '@/spending/payments';
import { useReportRows } from '@/spending/system-categories';

import { FlowPlanner } from './flow-planner';
import { type BudgetAlert, sendBudgetAlerts } from './flow-reminders';
import { loadNotifPrefs } from './notif-prefs';
import { untilReset } from './reminders';

/** Plans the reminders of the spending space and tells of budgets that run out, while that space is open. */
export function FlowReminderWatcher() {
  const { demo, session, family } = useApp();
  const userId = session?.user.id;
  // Both children need a user id and a household, so this check stands before either is mounted.
  if (!NOTIF_SUPPORTED || demo || !userId || !family) return null;
  return (
    <>
      <SpendingReminders userId={userId} />
      <BudgetAlerts userId={userId} />
    </>
  );
}

function SpendingReminders({ userId }: { userId: string }) {
  const day = useToday();
  // A payment can be entered before it is due. Entries of the last PAID_AHEAD_DAYS days let the
  // planner leave out reminders for what is already paid.
  const { rows } = usePayments(addDays(day, -PAID_AHEAD_DAYS), day);
  return <FlowPlanner userId={userId} entries={rows} />;
}

function BudgetAlerts({ userId }: { userId: string }) {
  const t = useText();
  const { money } = useApp();
  const { payday, loading, error, categories } = useHf();
  const { covering, prefs: lock } = useAppLock();
  const day = useToday();
  const cycle = payCycleOf(day, payday);
  const txns = useHfTxns(cycle.start, cycle.end);
  const rows = useReportRows(txns.rows);
  const { budgets, excludeFromTotal, parentOf } = useBudgetContext();
  const label = useBudgetLabel();

  function textOf({ level }: BudgetAlert, budget: BudgetProgressRow) {
    const name = label.fullName(budget);
    if (level === 'near')
      return {
        title: t('flow.remind.budgetNearTitle'),
        body: t('flow.remind.budgetNearBody', { name, pct: usedPercentOf(budget.ratio) }),
      };
    // The same sentence serves twice, with the amount and with a placeholder for places where
    // figures must not show. `left` is below zero once a budget is overspent: 100 less 140 leaves
    // -40, which is told as 40.
    const bodyWith = (amount: string) => t('flow.remind.budgetOverBody', { name, amount });
    return {
      title: t('flow.remind.budgetOverTitle'),
      body: bodyWith(money(-budget.left)),
      discreetBody: bodyWith(HIDDEN_AMOUNT),
    };
  }

  const check = useEffectEvent(async (isLatest: () => boolean) => {
    const isPresent = untilReset();
    const prefs = await loadNotifPrefs(userId);
    if (!prefs.enabled || !prefs.flowBudget) return;
    // Asked after the load, since the person may have left or newer figures may have arrived in
    // the meantime.
    if (budgets.length === 0 || !isPresent() || !isLatest()) return;
    const all = budgetProgress(rows, budgets, cycle, userId, day, excludeFromTotal, parentOf);
    // A budget made for one payment is used up as soon as that payment is entered, which is no
    // cause for a warning.
    const progress = all.filter((budget) => !isOnePayment(budget));
    // Alerts name their budget by id alone, so the row is looked up again here; an id without a
    // row gives empty words.
    const wordsOf = (alert: BudgetAlert) => {
      const budget = progress.find(({ id }) => id === alert.budgetId);
      return budget ? textOf(alert, budget) : { title: '', body: '' };
    };
    // A notice stands in the phone's list when the app is locked again.
    await sendBudgetAlerts(userId, progress, cycle.start, wordsOf, lock?.enabled).catch(() => {});
  });

  // Without the categories and the payday every figure would be a false alarm.
  const known = !loading && error === null && !txns.loading && txns.error === null && categories.length > 0;
  // Nor is anything told above the lock.
  const ready = known && !covering;
  // New rows, another cycle or another user start a fresh check, and the cleanup marks the running
  // one as outdated so that it does not tell of old figures. The same happens when the lock covers
  // the app during the load, because `ready` then turns false.
  useEffect(() => {
    if (!ready) return;
    let latest = true;
    void check(() => latest);
    return () => {
      latest = false;
    };
  }, [ready, rows, cycle.start, userId]);
  return null;
}
