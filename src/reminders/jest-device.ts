import type {
  Notification,
  NotificationRequestInput,
  NotificationResponse,
  NotificationTriggerInput,
} from 'expo-notifications';

// The notices of a device, in place of the device's own; for tests only.

type Listener<T> = (event: T) => void;

export const device = {
  planned: new Map<string, NotificationTriggerInput>(),
  /** What the app keeps with each of them. */
  data: new Map<string, unknown>(),
  shown: [] as Notification[],
  tapped: null as NotificationResponse | null,
  /** Texts of what was shown at once. */
  announced: [] as string[],
  arrive: (_notification: Notification) => {},
};

export function notification(id: string, date: number, body = id, data = {}): Notification {
  const content = {
    title: '',
    subtitle: null,
    body,
    data,
    categoryIdentifier: null,
    sound: null,
    image: null,
  };
  return {
    date,
    request: { identifier: id, trigger: null, content: { ...content, threadIdentifier: null } },
  };
}

export const expoNotifications = {
  AndroidImportance: { DEFAULT: 5 },
  DEFAULT_ACTION_IDENTIFIER: 'tap',
  SchedulableTriggerInputTypes: {
    DAILY: 'daily',
    WEEKLY: 'weekly',
    MONTHLY: 'monthly',
    DATE: 'date',
    CALENDAR: 'calendar',
  },
  setNotificationHandler: () => {},
  setNotificationChannelAsync: async () => null,
  getAllScheduledNotificationsAsync: async () =>
    Array.from(device.planned.keys(), (identifier) => ({
      identifier,
      content: { data: device.data.get(identifier) },
    })),
  cancelScheduledNotificationAsync: async (id: string) => void device.planned.delete(id),
  cancelAllScheduledNotificationsAsync: async () => device.planned.clear(),
  scheduleNotificationAsync: async ({ identifier, content, trigger }: NotificationRequestInput) => {
    if (identifier) {
      device.planned.set(identifier, trigger);
      device.data.set(identifier, content.data);
    } else device.announced.push(content.body ?? '');
  },
  getPresentedNotificationsAsync: async () => device.shown,
  dismissAllNotificationsAsync: async () => {
    device.shown = [];
  },
  getLastNotificationResponse: () => device.tapped,
  addNotificationReceivedListener: (listener: Listener<Notification>) => {
    device.arrive = listener;
    return { remove: () => {} };
  },
  addNotificationResponseReceivedListener: () => ({ remove: () => {} }),
};
