import { subscription } from '@/spending/jest-rows';
import type { Subscription } from '@/spending/records';

import { type SubscriptionForm, subscriptionFormOf, subscriptionInputOf } from './subscription-form';

const TODAY = '2025-03-10';
const films = subscription('films', 200, '2023-01-31', {
  category_id: 'fun',
  shared_with: 'Linh',
  color: 'sky',
});

/** What is sent when a form that opened with `films` is saved, perhaps after others changed the record. */
function sent(typed: Partial<SubscriptionForm>, stored: Subscription = films) {
  const opened = subscriptionFormOf(films, TODAY);
  return subscriptionInputOf({ form: { ...opened, ...typed }, opened, stored, color: 'mint', today: TODAY });
}

test('a new name leaves schedule, price history and what others changed alone', () => {
  expect(subscriptionFormOf(films, TODAY).nextDue).toBe('2025-03-31');
  const stored = { ...films, amount: 250, note: 'Family plan' };
  expect(sent({ name: ' Cinema ' }, stored)).toMatchObject({
    name: 'Cinema',
    amount: 250,
    nextDue: null,
    priceFrom: null,
    note: 'Family plan',
    categoryId: 'fun',
    color: 'sky',
  });
});

test.each<[string, Partial<SubscriptionForm>, object]>([
  [
    'another price holds from its date',
    { amount: 220, priceFrom: '2025-04-01' },
    { amount: 220, priceFrom: '2025-04-01' },
  ],
  ['the old price typed again is no change', { amount: 200, priceFrom: '2025-04-01' }, { priceFrom: null }],
  [
    'another cycle begins with the date shown',
    { cycle: 'yearly' },
    { cycle: 'yearly', nextDue: '2025-03-31' },
  ],
  ['another date begins the schedule anew', { nextDue: '2025-04-02' }, { nextDue: '2025-04-02' }],
  ['names go with the sharing', { shareKind: 'family' }, { shareKind: 'family', sharedWith: '' }],
])('%s', (_, typed, expected) => {
  expect(sent(typed)).toMatchObject(expected);
});

test('a new subscription keeps the colour it was shown in', () => {
  const opened = subscriptionFormOf(null, TODAY);
  const form = { ...opened, name: 'Films', amount: 90, cycle: 'yearly' as const, nextDue: '2025-04-20' };
  expect(subscriptionInputOf({ form, opened, stored: null, color: 'mint', today: TODAY })).toMatchObject({
    id: null,
    nextDue: '2025-04-20',
    priceFrom: null,
    icon: null,
    color: 'mint',
  });
});
