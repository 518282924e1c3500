/*
 * Lets a signed-in person choose which reminders they get on this device. Stored preferences are
 * read, checked against the device's permission and shown as switches; a flip is shown at once,
 * saved, and then the reminders are planned anew. The master switch asks for the permission first
 * and may open an explanation, and the other switches work only while it is on. A ref with the
 * latest values and a turn counter keep slow reads from undoing newer changes.
 */
import { useEffect, useRef, useState } from 'react';
import { Linking, StyleSheet, Text } from 'react-native';

import { onReturn } from '@/core/app-return';
import { useApp } from '@/core/app-state';
import type { NotifPrefs } from '@/core/notice-records';
import { ensureNotifPermission, NOTIF_SUPPORTED, notifPermissionState } from '@/core/notices';
import { type TextKey, useText } from '@/i18n/text';
import { FLOW_DAILY_HOUR, refreshFlowReminders, SUB_REMIND_HOUR } from '@/reminders/flow-reminders';
import { loadNotifPrefs, saveNotifPrefs } from '@/reminders/notif-prefs';
import { dropFlowReminders, planDailyReminder, untilReset } from '@/reminders/reminders';
import { useWealthReminders } from '@/reminders/wealth-reminders';
import { DemoWall } from '@/ui/demo';
import { EmptyState } from '@/ui/empty-state';
import { SYSTEM } from '@/ui/illustrations';
import { PageScrollView } from '@/ui/page-scroll-view';
import { Primer } from '@/ui/primer';
import { SettingsRow, SettingsSection } from '@/ui/settings';
import { SkeletonScreen } from '@/ui/skeleton';
import { Switch } from '@/ui/switch';
import { spacing, text } from '@/ui/theme';
import { useToast } from '@/ui/toast';

export default function Notifications() {
  const t = useText();
  const { demo, session } = useApp();
  if (demo) return <DemoWall />;
  if (!NOTIF_SUPPORTED)
    return (
      <PageScrollView contentContainerStyle={styles.page}>
        <EmptyState
          image={SYSTEM.turnOnNotification}
          title={t('notifications.webOnlyTitle')}
          sub={t('notifications.webOnlyBody')}
        />
      </PageScrollView>
    );
  // The key builds the switches afresh for another user, so no preferences or open dialog carry
  // over. Without a session nothing is drawn.
  return session && <NoticeSwitches key={session.user.id} userId={session.user.id} />;
}

/** Off while the device does not let the app show anything, as on a restored phone. */
async function prefsThatHold(userId: string): Promise<NotifPrefs> {
  const prefs = await loadNotifPrefs(userId);
  // The device is asked only if reminders are on, and a failed check counts as granted, so an
  // error does not switch them off. With enabled stored as true and a blocked permission, the copy
  // given back says false, while the stored preferences and the single switches keep their values.
  const permission = prefs.enabled ? await notifPermissionState().catch(() => 'granted') : 'granted';
  return permission === 'granted' ? prefs : { ...prefs, enabled: false };
}

function usePrefs(userId: string) {
  const t = useText();
  const showToast = useToast();
  const planWealth = useWealthReminders();
  const [prefs, setPrefs] = useState<NotifPrefs | null>(null);
  // Holds the same value as the state but can be read at once, so two quick flips build on each
  // other instead of on the same render.
  const latest = useRef(prefs);
  /** What was read before a later read or a change has begun no longer counts. */
  const turns = useRef(0);
  useEffect(() => {
    let open = true;
    const read = () => {
      // If read 1 is still under way when a change raises the counter to 2, its answer finds 1
      // against 2 and is dropped.
      const turn = (turns.current += 1);
      void prefsThatHold(userId).then((held) => {
        if (open && turn === turns.current) setPrefs((latest.current = held));
      });
    };
    read();
    // The permission may have been changed in the device's settings.
    const stopReturns = onReturn(read);
    // An answer that comes after leaving is ignored, and returning to the app no longer starts a
    // read.
    return () => {
      open = false;
      stopReturns();
    };
  }, [userId]);

  async function change(changes: Partial<NotifPrefs>) {
    const before = latest.current;
    if (!before) return;
    // Taken before the save and asked after it, so a reset in between is noticed and no reminders
    // are planned for what has gone.
    const isPresent = untilReset();
    const next = { ...before, ...changes };
    // Raised before the save, so a read already under way cannot flip the switch back.
    turns.current += 1;
    setPrefs((latest.current = next));
    try {
      await saveNotifPrefs(userId, next);
    } catch {
      // A failed save brings back the earlier values and leaves the planned reminders alone.
      setPrefs((latest.current = before));
      return showToast(t('errors.unknown'), 'error');
    }
    if (!isPresent()) return;
    const daily = { title: t('flow.remind.dailyTitle'), body: t('flow.remind.dailyBody') };
    // The daily reminder is planned only if both the master and its own switch are on; otherwise
    // the entry is false, which Promise.all takes as done. Errors are swallowed because the choice
    // itself is already saved.
    await Promise.all([
      planWealth(next),
      dropFlowReminders(next),
      next.enabled && next.flowDaily && planDailyReminder(daily, FLOW_DAILY_HOUR),
    ]).catch(() => {});
    refreshFlowReminders();
  }

  return { prefs, change };
}

/**
 * Gives 8:00 for 8 and 20:00 for 20, without a leading zero.
 */
const onTheHour = (hour: number) => `${hour}:00`;

/**
 * The hour is no switch, and the master has its own handler that asks for permission, so neither
 * may appear in a row.
 */
type SwitchName = Exclude<keyof NotifPrefs, 'hour' | 'enabled'>;
type SwitchRow = { name: SwitchName; title: TextKey; sub: TextKey; time?: string };

function NoticeSwitches({ userId }: { userId: string }) {
  const t = useText();
  const { canManage, canWrite } = useApp();
  const { prefs, change } = usePrefs(userId);
  const [explaining, setExplaining] = useState<'ask' | 'blocked' | null>(null);
  if (!prefs)
    return (
      <PageScrollView contentContainerStyle={styles.page}>
        <SkeletonScreen parts={['list']} />
      </PageScrollView>
    );

  // Switching off needs no permission. A failed check leads to the asking dialog here, unlike on
  // reading, where it counts as granted.
  async function switchMaster(enabled: boolean) {
    if (!enabled) return change({ enabled });
    const permission = await notifPermissionState().catch(() => 'canAsk');
    if (permission === 'granted') return change({ enabled });
    setExplaining(permission === 'blocked' ? 'blocked' : 'ask');
  }

  // The dialog closes before the system's own prompt can appear. A refusal or an error leaves the
  // master switch off.
  async function askDevice() {
    setExplaining(null);
    if (await ensureNotifPermission().catch(() => false)) await change({ enabled: true });
  }

  // The default for rows without a time of their own: the budget row shows this hour, while the
  // daily row brings FLOW_DAILY_HOUR.
  const time = onTheHour(prefs.hour);
  const section = (title: TextKey, rows: readonly SwitchRow[]) => (
    <SettingsSection title={t(title)}>
      {rows.map(({ name, title: label, sub, time: at = time }) => (
        <SettingsRow
          key={name}
          title={t(label)}
          sub={t(sub, { time: at })}
          disabled={!prefs.enabled}
          right={
            <Switch
              label={t(label)}
              value={prefs[name]}
              onChange={(on) => void change({ [name]: on })}
              disabled={!prefs.enabled}
            />
          }
        />
      ))}
    </SettingsSection>
  );

  // Closing the month is offered to those who can both write and manage, the weekly reminder to
  // whoever can write, and the remaining sections to everybody.
  return (
    <PageScrollView contentContainerStyle={styles.page}>
      <SettingsSection>
        <SettingsRow
          title={t('notifications.master')}
          sub={t('notifications.masterSub')}
          right={
            <Switch
              label={t('notifications.master')}
              value={prefs.enabled}
              onChange={(on) => void switchMaster(on)}
            />
          }
        />
      </SettingsSection>
      {canWrite &&
        section('notifications.remindersLabel', [
          ...(canManage
            ? [
                {
                  name: 'monthClose',
                  title: 'notifications.monthClose',
                  sub: 'notifications.monthCloseSub',
                } as const,
              ]
            : []),
          { name: 'addTxnWeekly', title: 'notifications.addTxn', sub: 'notifications.addTxnSub' },
        ])}
      {section('notifications.flowLabel', [
        {
          name: 'flowDaily',
          title: 'notifications.flowDaily',
          sub: 'notifications.flowDailySub',
          time: onTheHour(FLOW_DAILY_HOUR),
        },
        { name: 'flowBudget', title: 'notifications.flowBudget', sub: 'notifications.flowBudgetSub' },
        {
          name: 'flowSubs',
          title: 'notifications.flowSubs',
          sub: 'notifications.flowSubsSub',
          time: onTheHour(SUB_REMIND_HOUR),
        },
      ])}
      {section('notifications.achievementsLabel', [
        { name: 'achievements', title: 'notifications.achievements', sub: 'notifications.achievementsSub' },
      ])}
      <Text style={[text.fine, styles.centred]}>{t('notifications.deviceNote')}</Text>
      <Primer
        visible={explaining !== null}
        art={SYSTEM.turnOnNotification}
        {...(explaining === 'blocked'
          ? {
              title: t('primer.deniedTitle'),
              body: [t('primer.deniedBody')],
              confirmLabel: t('primer.openSettings'),
              // The master switch is not flipped here, since opening the settings does not tell
              // what is chosen there. Coming back to the app makes usePrefs read again.
              onConfirm: () => {
                setExplaining(null);
                void Linking.openSettings().catch(() => {});
              },
            }
          : {
              title: t('primer.notifTitle'),
              body: [t('primer.notifBody1'), t('primer.notifBody2')],
              confirmLabel: t('primer.notifCta'),
              onConfirm: askDevice,
            })}
        cancelLabel={t('primer.later')}
        onCancel={() => setExplaining(null)}
      />
    </PageScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg, padding: spacing.md, paddingBottom: spacing.xxl },
  centred: { textAlign: 'center' },
});
