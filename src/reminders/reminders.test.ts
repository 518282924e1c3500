import AsyncStorage from '@react-native-async-storage/async-storage';

import { AppState, Platform } from 'react-native';

import { DEFAULT_PREFS } from '@/core/notice-records';
import { deviceKeys } from '@/core/storage';
import { currentLanguage, speak, speakWith } from '@/i18n/text';

import { device } from './jest-device';
import { loadNotifPrefs, saveNotifPrefs } from './notif-prefs';
import {
  dropFlowReminders,
  hidePlannedAmounts,
  keepPlanned,
  lacksFlowReminders,
  planDailyReminder,
  rescheduleFlowReminders,
  rescheduleReminders,
  resetNotifications,
} from './reminders';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);

const on = { ...DEFAULT_PREFS, enabled: true };
const text = { title: 'title', body: 'body' };
const wealthTexts = {
  monthCloseTitle: '',
  monthCloseBody: '',
  addTxnTitle: '',
  addTxnBody: '',
  channelName: 'Reminders',
};
const hours = { daily: 19, subs: 9 };
const manager = { canClose: true, canWrite: true, closedPeriods: [] as string[] };
const planWealth = (prefs = on, person = manager) => rescheduleReminders(prefs, wealthTexts, person);
const planned = () => [...device.planned.keys()];

beforeEach(async () => {
  device.planned.clear();
  await AsyncStorage.clear();
});
afterEach(() => jest.useRealTimers());

test('each space replaces its own reminders', async () => {
  await planWealth({ ...on, hour: 7 });
  await rescheduleFlowReminders(on, text, [], hours);
  expect(Object.fromEntries(device.planned)).toEqual({
    'lorimel-monthClose': { type: 'monthly', day: 1, hour: 7, minute: 0, channelId: 'reminders' },
    'lorimel-addTxn': { type: 'weekly', weekday: 2, hour: 7, minute: 0, channelId: 'reminders' },
    'hf-daily': { type: 'daily', hour: 19, minute: 0, channelId: 'reminders' },
  });
  await planWealth(on, { ...manager, canClose: false });
  expect(planned()).toEqual(['lorimel-addTxn', 'hf-daily']);
  await planWealth({ ...on, enabled: false });
  expect(planned()).toEqual(['hf-daily']);
  await rescheduleFlowReminders({ ...on, flowDaily: false }, text, [], hours);
  expect(planned()).toEqual([]);
});

test.each([
  // The first month to ask in, of those that follow; null stands for every month.
  [new Date(2027, 0, 31, 20), '2027-01-31', 3],
  [new Date(2027, 1, 1, 8, 59), '2027-01-31', 3],
  [new Date(2027, 1, 1, 9), '2027-01-31', null],
  [new Date(2027, 0, 31, 20), '2026-12-31', null],
  [new Date(2027, 10, 30, 20), '2027-11-28', 1],
])('at %s, with a closing of %s, the books are asked for in month %s', async (now, closed, month) => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.useFakeTimers({ now, doNotFake: ['setImmediate', 'nextTick'] });
  await planWealth({ ...on, addTxnWeekly: false }, { ...manager, closedPeriods: ['2026-11-30', closed] });
  const triggers =
    month === null
      ? [{ type: 'monthly' }]
      : Array.from({ length: 11 }, (_, later) => ({
          type: 'calendar',
          month: ((month - 1 + later) % 12) + 1,
        }));
  expect([...device.planned.values()]).toMatchObject(
    triggers.map((trigger) => ({ ...trigger, day: 1, hour: 9, minute: 0 })),
  );
});

test.each([
  // On an iPhone at that hour wherever its owner is by then.
  ['ios', { type: 'calendar', year: 2025, month: 3, day: 9, hour: 9, minute: 0 }],
  ['android', { type: 'date', date: new Date(2025, 2, 9, 9), channelId: 'reminders' }],
] as const)('a subscription is announced at its hour on %s, unless that is past', async (os, trigger) => {
  jest.replaceProperty(Platform, 'OS', os);
  jest.useFakeTimers({ now: new Date(2025, 2, 8, 9, 0, 0), doNotFake: ['setImmediate', 'nextTick'] });
  const due = (fireOn: string) => ({ id: `hf-sub-${fireOn}`, ...text, fireOn });
  await rescheduleFlowReminders(
    { ...on, flowDaily: false },
    text,
    [due('2025-03-08'), due('2025-03-09')],
    hours,
  );
  expect([...device.planned]).toEqual([['hf-sub-2025-03-09', trigger]]);
});

test('what is planned already is not touched: it may be due, and late', async () => {
  jest.useFakeTimers({ now: new Date(2025, 2, 8, 8, 0, 0), doNotFake: ['setImmediate', 'nextTick'] });
  const music = { id: 'hf-sub-music', ...text, fireOn: '2025-03-08' };
  const planFlow = (body = 'body') => rescheduleFlowReminders(on, { ...text, body }, [music], hours);
  await planFlow();
  const before = [...device.planned.values()];
  jest.setSystemTime(new Date(2025, 2, 8, 19, 1, 0));
  await planFlow();
  expect([...device.planned.values()].map((trigger, place) => trigger === before[place])).toEqual([
    true,
    true,
  ]);
  await planFlow('new');
  expect([...device.planned.values()].map((trigger, place) => trigger === before[place])).toEqual([
    false,
    true,
  ]);
});

test('a start plans anew what the phone may have dropped, a return what another time zone asks for', async () => {
  jest.useFakeTimers({ now: new Date(2025, 2, 8, 19, 1, 0), doNotFake: ['setImmediate', 'nextTick'] });
  await rescheduleFlowReminders(on, text, [{ id: 'hf-sub-music', ...text, fireOn: '2025-03-09' }], hours);
  let before = [...device.planned.values()];
  const touched = async () => {
    await planWealth({ ...on, enabled: false });
    const now = [...device.planned.values()];
    const changed = now.map((trigger, place) => trigger !== before[place]);
    before = now;
    return changed;
  };
  const { calls } = jest.spyOn(AppState, 'addEventListener').mock;
  keepPlanned();
  // The daily one is due, and may be late.
  expect(await touched()).toEqual([false, true]);
  calls[0]?.[1]('active');
  expect(await touched()).toEqual([false, false]);
  jest.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-777);
  calls[0]?.[1]('active');
  expect(await touched()).toEqual([true, true]);
  jest.restoreAllMocks();
});

test('what is no longer wanted goes at once, also while the spending space is closed', async () => {
  const music = { id: 'hf-sub-music', ...text, fireOn: '2999-01-01' };
  await planWealth();
  for (const [unwanted, left] of [
    [{ flowSubs: false }, 'hf-daily'],
    [{ flowDaily: false }, 'hf-sub-music'],
  ] as const) {
    await rescheduleFlowReminders(on, text, [music], hours);
    expect(await lacksFlowReminders(on)).toBe(false);
    await dropFlowReminders({ ...on, ...unwanted });
    expect(planned()).toEqual(['lorimel-monthClose', 'lorimel-addTxn', left]);
    // Who wants it again later is told anew.
    expect([await lacksFlowReminders(on), await lacksFlowReminders({ ...on, ...unwanted })]).toEqual([
      true,
      false,
    ]);
  }
  await dropFlowReminders({ ...on, enabled: false });
  expect(planned()).toEqual(['lorimel-monthClose', 'lorimel-addTxn']);
});

test('reminders in another language are as good as none', async () => {
  const music = { id: 'hf-sub-music', ...text, fireOn: '2999-01-01' };
  await rescheduleFlowReminders({ ...on, flowDaily: false }, text, [music], hours);
  const spoken = currentLanguage();
  speakWith('ja', {});
  expect(await lacksFlowReminders({ ...on, flowDaily: false })).toBe(true);
  await speak(spoken);
  expect(await lacksFlowReminders({ ...on, flowDaily: false })).toBe(false);
});

test('the daily reminder is planned while the spending space is closed, and leaves the others alone', async () => {
  const music = { id: 'hf-sub-music', ...text, fireOn: '2999-01-01' };
  await planWealth({ ...on, monthClose: false });
  await rescheduleFlowReminders({ ...on, flowDaily: false }, text, [music], hours);
  await planDailyReminder(text, 19);
  expect(planned()).toEqual(['lorimel-addTxn', 'hf-sub-music', 'hf-daily']);
});

test('once the app is locked, nothing still to come tells an amount on the lock screen', async () => {
  const films = {
    id: 'hf-sub',
    title: '',
    body: 'Films: $9',
    discreetBody: 'Films: ••',
    fireOn: '2999-01-01',
  };
  await rescheduleFlowReminders(on, text, [films], hours);
  await hidePlannedAmounts();
  expect(planned()).toContain(films.id);
  expect(JSON.stringify(device.data.get(films.id))).not.toContain('$9');
});

test('nothing stays planned after a departure, however runs overlap it', async () => {
  const runs = [
    planWealth(),
    rescheduleFlowReminders(on, text, [], hours),
    resetNotifications(),
    planWealth({ ...on, monthClose: false }),
  ];
  await Promise.all(runs);
  // The last run is the next person's.
  expect(planned()).toEqual(['lorimel-addTxn']);
});

test('what a person wants to be told', async () => {
  expect(await loadNotifPrefs('ann')).toEqual(DEFAULT_PREFS);
  // As an older version left it, for the whole device.
  await AsyncStorage.setItem('lorimel.notif.prefs.v1', '{"enabled":true,"monthClose":false,"hour":77}');
  expect(await loadNotifPrefs('ann')).toEqual({ ...on, monthClose: false });
  expect(await loadNotifPrefs('ben')).toEqual(DEFAULT_PREFS);
  await saveNotifPrefs('ann', { ...on, hour: 7 });
  await resetNotifications();
  expect(await loadNotifPrefs('ann')).toEqual({ ...on, hour: 7 });
  await AsyncStorage.setItem(deviceKeys.notifPrefs('ann').key, 'damaged');
  expect(await loadNotifPrefs('ann')).toEqual(DEFAULT_PREFS);
});
