/*
 * Checks how the subscription form is filled from a stored record and what is sent back when it is
 * saved. Most cases share the `films` record and its two prices, seen from a fixed `TODAY`, so
 * dates and amounts can be followed by hand. `sent` takes a form through opening, typing and
 * saving, while the other tests call the form's functions directly.
 */
import { subscription } from '@/spending/jest-rows';
import type { Subscription } from '@/spending/records';

import {
  replacedPrice,
  type SubscriptionForm,
  subscriptionFormOf,
  subscriptionInputOf,
} from './subscription-form';

/**
 * Falls between the two prices below: 180 holds on this day, and 200 is still planned.
 */
const TODAY = '2025-03-10';
/**
 * The record carries 200, the price entered last, although the form opens with the 180 of today.
 * Its first date is a 31st, which a rescheduling would lose.
 */
const films = subscription('films', 200, '2023-01-31', {
  category_id: 'fun',
  wallet_id: 'card',
  shared_with: 'Linh',
  color: 'sky',
});

const PRICES = [
  { subscription_id: 'films', amount: 180, effective_from: '2023-01-31' },
  { subscription_id: 'films', amount: 200, effective_from: '2025-06-01' },
];

/** What is sent when a form that opened with `films` is saved, perhaps after others changed the record. */
function sent(typed: Partial<SubscriptionForm>, stored: Subscription = films) {
  // The form always opens from `films`, whatever `stored` says. A different `stored` therefore
  // plays the part of a change made elsewhere in the meantime.
  const opened = subscriptionFormOf(films, PRICES, TODAY);
  return subscriptionInputOf({
    form: { ...opened, ...typed },
    opened,
    stored,
    prices: PRICES,
    color: 'mint',
    today: TODAY,
  });
}

test('a new name leaves schedule, price history and what others changed alone', () => {
  expect(subscriptionFormOf(films, PRICES, TODAY).nextDue).toBe('2025-03-31');
  // The form opened with 180, yet 250 has to be sent: the amount was not touched, so the newer
  // stored one wins.
  const stored = { ...films, amount: 250, note: 'Family plan' };
  expect(sent({ name: ' Cinema ' }, stored)).toMatchObject({
    name: 'Cinema',
    amount: 250,
    nextDue: null,
    priceFrom: null,
    note: 'Family plan',
    categoryId: 'fun',
    walletId: 'card',
    color: 'sky',
  });
});

// In the second case 180 equals the amount the form opened with. It counts as no change, so the
// typed date is dropped and the stored 200 is sent. In the third, a new cycle makes the amount
// count as changed too, and today's 180 goes along.
test.each<[string, Partial<SubscriptionForm>, object]>([
  [
    'another price holds from its date',
    { amount: 220, priceFrom: '2025-04-01' },
    { amount: 220, priceFrom: '2025-04-01' },
  ],
  [
    'the price of today typed again leaves the planned one alone',
    { amount: 180, priceFrom: '2025-04-01' },
    { amount: 200, priceFrom: null },
  ],
  [
    'another cycle begins with the date shown',
    { cycle: 'yearly' },
    { cycle: 'yearly', nextDue: '2025-03-31', amount: 180 },
  ],
  ['another date begins the schedule anew', { nextDue: '2025-04-02' }, { nextDue: '2025-04-02' }],
  ['names go with the sharing', { shareKind: 'family' }, { shareKind: 'family', sharedWith: '' }],
])('%s', (_, typed, expected) => {
  expect(sent(typed)).toMatchObject(expected);
});

// The limit of 31 days before `TODAY` is 2025-02-07. A price since 2025-03-07 is recent enough,
// and the due date of 2025-03-20 or 2025-03-08 decides. The price since 2024-10-01 is too old,
// although nothing was due under it either.
test.each([
  ['since the one it replaces, if nothing was due at that', '2025-03-07', '2025-03-20', '2025-03-07'],
  ['from today on, if that has been paid', '2025-03-07', '2025-03-08', TODAY],
  ['from today on, if that has held for months', '2024-10-01', '2025-09-01', TODAY],
])('another price holds %s', (_, since, due, from) => {
  const stored = subscription('news', 5, due, { cycle: 'yearly' });
  const prices = [{ subscription_id: 'news', amount: 5, effective_from: since }];
  expect(subscriptionFormOf(stored, prices, TODAY).priceFrom).toBe(from);
});

test('a planned price that gets lost is named before', () => {
  const opened = subscriptionFormOf(films, PRICES, TODAY);
  const lost = (typed: Partial<SubscriptionForm>) =>
    replacedPrice({ ...opened, ...typed }, opened, PRICES, TODAY)?.effective_from;
  // Without a change nothing is lost. A price from 2025-06-02 leaves the planned one of 2025-06-01
  // standing, as that begins a day earlier.
  expect([opened.amount, lost({}), lost({ amount: 190, priceFrom: '2025-06-02' })]).toEqual([
    180,
    undefined,
    undefined,
  ]);
  // Here the new price holds from the form's own date, 2025-03-10, and so runs over the planned
  // one. A new cycle takes it away whatever that date is.
  expect([lost({ amount: 190 }), lost({ cycle: 'yearly' })]).toEqual(['2025-06-01', '2025-06-01']);
});

test('a new subscription keeps the colour it was shown in', () => {
  // There is no stored record and no look is chosen, so the colour handed in is the only one left
  // to send.
  const opened = subscriptionFormOf(null, [], TODAY);
  const form = { ...opened, name: 'Films', amount: 90, cycle: 'yearly' as const, nextDue: '2025-04-20' };
  expect(
    subscriptionInputOf({ form, opened, stored: null, prices: [], color: 'mint', today: TODAY }),
  ).toMatchObject({
    id: null,
    nextDue: '2025-04-20',
    priceFrom: null,
    icon: null,
    color: 'mint',
  });
});
