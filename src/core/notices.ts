import {
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  AndroidImportance,
  cancelAllScheduledNotificationsAsync,
  cancelScheduledNotificationAsync,
  DEFAULT_ACTION_IDENTIFIER,
  dismissAllNotificationsAsync,
  getAllScheduledNotificationsAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  getPresentedNotificationsAsync,
  type Notification,
  type NotificationPermissionsStatus,
  type NotificationResponse,
  requestPermissionsAsync,
  type SchedulableNotificationTriggerInput,
  SchedulableTriggerInputTypes as Trigger,
  scheduleNotificationAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';
import { Platform } from 'react-native';

import { textIn } from './field-of';
import {
  momentOf,
  type Notice,
  type NoticePermission,
  type NoticePlan,
  type NoticeTime,
  type PlannedNotice,
} from './notice-kinds';

// Notices are planned and shown on the device; no server sends any. What fails here rejects.

export const NOTIF_SUPPORTED = true;

/** Without it the device's settings could not turn off what the app shows. */
const channelId = 'reminders';

// While the app is open, too, but without a sound.
setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: false,
    shouldSetBadge: false,
  }),
});

const isGranted = ({ granted, status }: NotificationPermissionsStatus) => granted || status === 'granted';

export async function notifPermissionState(): Promise<NoticePermission> {
  const permission = await getPermissionsAsync();
  if (isGranted(permission)) return 'granted';
  return permission.canAskAgain ? 'canAsk' : 'blocked';
}

/** Asks for the permission unless it is held, and says whether it is now. */
export async function ensureNotifPermission(): Promise<boolean> {
  return isGranted(await getPermissionsAsync()) || isGranted(await requestPermissionsAsync());
}

/** The name that the device's settings show for the app's notices. */
export async function nameNotices(name: string): Promise<void> {
  await setNotificationChannelAsync(channelId, { name, importance: AndroidImportance.DEFAULT });
}

function triggerOf(when: NoticeTime): SchedulableNotificationTriggerInput {
  if ('on' in when) {
    if (Platform.OS !== 'ios') return { type: Trigger.DATE, date: momentOf(when), channelId };
    // Whoever travels hears of it at the same hour there; Android knows only the moment.
    const [year, month, day] = when.on.split('-').map(Number);
    return { type: Trigger.CALENDAR, year, month, day, hour: when.hour, minute: 0 };
  }
  const clock = { hour: when.hour, minute: 0, channelId };
  if (when.every === 'month') return { type: Trigger.MONTHLY, day: when.day, ...clock };
  if (when.every === 'week') return { type: Trigger.WEEKLY, weekday: when.weekday, ...clock };
  return { type: Trigger.DAILY, ...clock };
}

export async function planNotice(plan: NoticePlan): Promise<void> {
  const { id, title, body, route, when } = plan;
  const planned = JSON.stringify({ plan, utcOffset: new Date().getTimezoneOffset() });
  const content = { title, body, data: { ...(route && { route }), planned } };
  await scheduleNotificationAsync({ identifier: id, content, trigger: triggerOf(when) });
}

const plannedIn = (data: unknown): Omit<PlannedNotice, 'id'> => JSON.parse(textIn(data, 'planned') ?? '{}');

export async function plannedNotices(): Promise<PlannedNotice[]> {
  return (await getAllScheduledNotificationsAsync()).map(({ identifier: id, content }) => ({
    ...plannedIn(content.data),
    id,
  }));
}

export const cancelNotice = (id: string): Promise<void> => cancelScheduledNotificationAsync(id);
export const cancelAllNotices = (): Promise<void> => cancelAllScheduledNotificationsAsync();

export async function showNotice(title: string, body: string, data: Record<string, unknown>): Promise<void> {
  await scheduleNotificationAsync({ content: { title, body, data }, trigger: { channelId } });
}

function noticeOf({ date, request: { identifier, content } }: Notification): Notice {
  const { title, body, data } = content;
  const { discreetBody } = plannedIn(data).plan ?? {};
  return { id: identifier, title: title ?? '', body: body ?? '', discreetBody, time: date, data };
}

const tappedIn = ({ actionIdentifier, notification }: NotificationResponse) =>
  actionIdentifier === DEFAULT_ACTION_IDENTIFIER ? noticeOf(notification) : null;

/** Those that still stand in the device's list. */
export async function shownNotices(): Promise<Notice[]> {
  return (await getPresentedNotificationsAsync()).map(noticeOf);
}

/** Takes them out of that list. */
export const removeShownNotices = (): Promise<void> => dismissAllNotificationsAsync();

/** The one whose tap opened the app or last brought it forward. */
export async function lastTappedNotice(): Promise<Notice | null> {
  const response = getLastNotificationResponse();
  return response && tappedIn(response);
}

/** Tells of notices that arrive while the app is open, until the returned function is called. */
export function onNotice(listener: (notice: Notice) => void): () => void {
  const subscription = addNotificationReceivedListener((notification) => listener(noticeOf(notification)));
  return () => subscription.remove();
}

export function onNoticeTap(listener: (notice: Notice) => void): () => void {
  const subscription = addNotificationResponseReceivedListener((response) => {
    const notice = tappedIn(response);
    if (notice) listener(notice);
  });
  return () => subscription.remove();
}
