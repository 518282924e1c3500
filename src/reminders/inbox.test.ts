import AsyncStorage from '@react-native-async-storage/async-storage';

import {
  addToInbox,
  loadInbox,
  markAllRead,
  markRead,
  notifyNow,
  removeFromInbox,
  startInboxCapture,
  syncDeliveredToInbox,
  unreadCount,
} from './inbox';
import { deliveredAtMs, deliveredSourceId } from './inbox-rules';
import { device, notification } from './jest-device';
import { resetNotifications } from './reminders';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);

const words = (body: string) => ({ title: '', body });
const bodies = async () => (await loadInbox()).map(({ body }) => body);

beforeEach(async () => {
  device.shown = [];
  device.tapped = null;
  await AsyncStorage.clear();
});

test('changes at the same moment lose nothing, and the oldest items give way', async () => {
  await Promise.all(Array.from({ length: 52 }, (_, index) => addToInbox('reminder', words(`${index}`))));
  const items = await loadInbox();
  expect(items).toHaveLength(50);
  expect(new Set(items.map(({ id }) => id)).size).toBe(50);
  const [first, second] = items;
  if (!first || !second) throw new Error('The inbox is empty.');
  await Promise.all([markRead(first.id), removeFromInbox(second.id)]);
  expect([await unreadCount(), (await loadInbox()).length]).toEqual([48, 49]);
  await markAllRead();
  expect(await unreadCount()).toBe(0);
});

test('a notice is taken in once, wherever the device tells of it', async () => {
  const stop = startInboxCapture();
  const now = Date.now();
  const planned = JSON.stringify({ plan: { discreetBody: '••' } });
  device.arrive(notification('weekly', now, 'weekly', { planned }));
  // The device's own list has another moment for the same notice.
  device.shown = [
    notification('weekly', now + 40),
    notification('weekly', now - 7 * 86_400_000, 'last week'),
    notification('blank', now, ' '),
    notification('alert', now, 'alert', { inboxed: true }),
  ];
  device.tapped = { actionIdentifier: 'tap', notification: notification('weekly', now) };
  await syncDeliveredToInbox();
  await syncDeliveredToInbox();
  expect(await bodies()).toEqual(['weekly', 'last week']);
  expect((await loadInbox()).map(({ discreetBody }) => discreetBody)).toEqual(['••', undefined]);
  stop();
});

test('the next person does not read what the device showed to the former, there or in the app', async () => {
  await notifyNow({ ...words('by 500'), discreetBody: 'by ••' }, 'reminder', true);
  expect([await bodies(), device.announced]).toEqual([['by 500'], ['by ••']]);
  const former = [notification('old', Date.now() - 1), notification('undated', 0)];
  device.shown = former;
  device.tapped = { actionIdentifier: 'tap', notification: notification('tapped', Date.now() - 1) };
  // One change is under way when the person leaves.
  await Promise.all([syncDeliveredToInbox(), addToInbox('reminder', words('late')), resetNotifications()]);
  expect(device.shown).toEqual([]);
  device.shown = [...former]; // As where a device does not let go of them.
  await syncDeliveredToInbox();
  expect(await bodies()).toEqual([]);
  device.shown.push(notification('new', Date.now() + 5));
  await syncDeliveredToInbox();
  expect(await bodies()).toEqual(['new']);
});

test('times in seconds and in milliseconds are one', () => {
  const ms = 1_741_500_000_123;
  expect([ms / 1000, ms, 0, -5, Number.NaN, null].map(deliveredAtMs)).toEqual([ms, ms, 0, 0, 0, 0]);
  expect(deliveredSourceId('a', ms / 1000)).toBe(`a@${ms}`);
});
