import AsyncStorage from '@react-native-async-storage/async-storage';

import type { BudgetStatus } from '@/spending/budgets';
import { subscription, txn } from '@/spending/jest-rows';

import { sendBudgetAlerts, subscriptionReminders } from './flow-reminders';
import { device } from './jest-device';

jest.mock('expo-notifications', () => jest.requireActual('./jest-device').expoNotifications);

test('subscriptions due in the next weeks are announced the day before, at the price of that day', () => {
  const subs = [
    subscription('music', 5, '2025-01-31'),
    subscription('film', 9, '2025-03-02', { cancelled_on: '2025-04-01' }),
  ];
  const prices = [
    { subscription_id: 'music', amount: 5, effective_from: '2025-01-01' },
    { subscription_id: 'music', amount: 6, effective_from: '2025-03-31' },
  ];
  // 45 days from 1 March end on 15 April.
  expect(subscriptionReminders(subs, prices, [], '2025-03-01')).toEqual([
    {
      id: 'hf-sub-film-2025-03-02',
      payment: 'film 2025-03-02',
      name: 'film',
      amount: 9,
      due: '2025-03-02',
      fireOn: '2025-03-01',
    },
    {
      id: 'hf-sub-music-2025-03-31',
      payment: 'music 2025-03-31',
      name: 'music',
      amount: 6,
      due: '2025-03-31',
      fireOn: '2025-03-30',
    },
  ]);
  const paid = txn('2025-03-01', 9, { note: 'Film' });
  expect(subscriptionReminders(subs, prices, [paid], '2025-03-01')).toMatchObject([{ name: 'music' }]);
  const weekly = ['a', 'b', 'c', 'd'].map((id) => subscription(id, 1, '2025-03-03', { cycle: 'weekly' }));
  const reminders = subscriptionReminders(weekly, [], [], '2025-03-01');
  expect([reminders.length, reminders.at(-1)?.due]).toEqual([20, '2025-03-31']);
});

test('a budget alerts once for each level and cycle, and never goes back to "near"', async () => {
  const look = async (cycle: string, status: BudgetStatus) => {
    const send = () =>
      sendBudgetAlerts('me', [{ id: 'food', status }], cycle, ({ level }) => ({ title: '', body: level }));
    await Promise.all([send(), send()]);
    return device.announced.splice(0);
  };
  const march = '2025-03-01';
  expect([
    await look(march, 'pace'),
    await look(march, 'near'),
    await look(march, 'over'),
    await look(march, 'near'),
    await look('2025-04-01', 'over'),
    await look('2025-04-01', 'near'),
    await look('2025-05-03', 'near'),
  ]).toEqual([[], ['near'], ['over'], [], ['over'], [], ['near']]);
  // Cycles that began more than 62 days ago are forgotten.
  const kept = await AsyncStorage.getItem('lorimel.hf.budgetAlerts.v1.me');
  expect(JSON.parse(kept ?? '')).toEqual(['food:2025-04-01:over', 'food:2025-05-03:near']);
});
