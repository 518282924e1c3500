/*
 * Checks the rules for asset values, debts and closed books with figures close to their limits.
 * Most cases build a record, override the few fields that a rule reads, and compare the answers
 * for several days or amounts at once. Days are ISO text, so their order as strings is their order
 * in time.
 */
import { asset, debt } from '@/core/jest-rows';

import { isLedgerLocked, lastClosedDate, openingDateFor } from './ledger-lock';
import {
  canCloseAsset,
  mayBeMoved,
  mayIncludePayment,
  mergedOwnerIds,
  mostHeld,
  overdrawsAsset,
  seemsMoved,
  toldSince,
} from './value-rules';

// 100 − 100.004 leaves −0.004, within the tolerance of 0.005; 100 − 100.006 leaves −0.006, beyond
// it. For closing, the limit itself still passes, as −0.005 shows, and one value that is off is
// enough to prevent it.
test('half a cent too much is no overdraw, and half a cent left over is nothing', () => {
  expect([100.004, 100.006].map((amount) => overdrawsAsset(100, amount))).toEqual([false, true]);
  expect([canCloseAsset(0.004, -0.005), canCloseAsset(0, 0.01), canCloseAsset(0.01, 0)]).toEqual([
    true,
    false,
    false,
  ]);
});

// The row with the larger value wins, whichever of the two lists it comes from.
test('a correction may take what is there today, or what is still to come', () => {
  const worth = (current_value: number) => [{ id: 'a', current_value }];
  expect(mostHeld('a', worth(50), worth(80))?.current_value).toBe(80);
  expect(mostHeld('a', worth(80), worth(50))?.current_value).toBe(80);
});

test('the value of what is new may have a payment in it, that of land or a flat also a later part of its price', () => {
  const bought = { start_date: '2025-03-05' };
  const told = { ...bought, revalued_at: '2025-03-31', revalued_on: '2025-03-31' };
  const home = { category: 'RealEstate' } as const;
  const assets = [
    asset('a', 9, bought),
    asset('a', 9, told),
    asset('a', 9, { ...told, ...home }),
    asset('a', 0, home),
  ];
  // Answers come in the order of `assets`: new, revalued, revalued home, home worth 0. The last is
  // false on each day, as nothing can be in a value of 0.
  const includedOn = (date: string) => assets.map((held) => mayIncludePayment(held, date));
  // Thirty days before 1 April is 2 March, so what started on 5 March still counts as new.
  expect(includedOn('2025-04-01')).toEqual([true, false, true, false]);
  // Now the thirty days reach back only to 2 May. The home stays true because its value was said
  // on 31 March, before the payment.
  expect(includedOn('2025-06-01')).toEqual([false, false, true, false]);
  // A payment of 20 March is older than the home's value of 31 March, which may have it already.
  expect(includedOn('2025-03-20')).toEqual([true, false, false, false]);
});

test('a figure that somebody said may contain what is older, and so may what a new debt begins with', () => {
  const made = { created_at: '2025-03-05' };
  // Said at the moment of recording: as `revalued_at` equals `created_at`, its own day does not
  // count, only those before it.
  const begun = { ...made, revalued_at: '2025-03-05', revalued_on: '2025-03-05' };
  const told = { ...made, revalued_at: '2025-03-07', revalued_on: '2025-03-07' };
  // With a sale that was typed late, or of a card's last statement
  const toldOfThen = { ...told, revalued_on: '2025-03-04' };
  const records = [
    asset('a', 9, made),
    asset('a', 9, told),
    asset('a', 9, toldOfThen),
    debt('d', 9, begun),
    debt('d', 9, told),
    debt('d', 9, { ...toldOfThen, category: 'CreditCard' }),
  ];
  // A figure covers the earlier days too, so each count tells how far it reaches: 3 is up to and
  // including 7 March, 1 is 4 March alone. The card gets 0, since a figure for 4 March does not
  // cover that same day on a card.
  const days = ['2025-03-04', '2025-03-05', '2025-03-07', '2025-03-08'];
  expect(records.map((record) => days.filter((day) => toldSince(record, day)).length)).toEqual([
    0, 3, 1, 1, 3, 0,
  ]);
});

test.each([
  ['a purse', 'Cash', {}, 101, true],
  ['a deposit after a year', 'Savings', {}, 107, false],
  ['a deposit that was paid into', 'Savings', {}, 115, true],
  ['a month’s interest', 'EmergencyFund', { revalued_on: '2025-11-30' }, 100.8, false],
  ['a month’s savings', 'EmergencyFund', { revalued_on: '2025-11-30' }, 105, true],
  ['what was saved since the fund was recorded', 'EmergencyFund', { created_at: '2025-11-30' }, 105, true],
  ['what was spent', 'EmergencyFund', {}, 95, true],
  ['a loan that was paid back in part', 'B2BLending', {}, 60, true],
  ['a loan that grew by more than its interest', 'B2BLending', {}, 140, true],
  ['a month’s interest on money lent', 'B2BLending', { revalued_on: '2025-11-30' }, 101, false],
] as const)('of 100 in %s', (_case, category, told, now, moved) => {
  // From the start to the last day of 2025 are 365 days, in which 100 in an account may earn 10
  // and money lent 33.33. From 30 November it is 31 days, so 10 × 31 / 365, about 0.85, and for
  // money lent about 2.83. More than that, or a fall, seems moved.
  const account = asset('a', 100, { category, start_date: '2024-12-31', ...told });
  expect(mayBeMoved(account, now, 'USD')).toBe(true);
  expect(seemsMoved(account, now, '2025-12-31')).toBe(moved);
});

test.each([
  ['a car that was sold', 'Business', 500, 500, 0, true],
  ['gold recorded without a value', 'Gold', 0, 0, 90, true],
  ['gold after a good month', 'Gold', 80, 50, 90, false],
  ['gold that was a gift, after a good month', 'Gold', 80, 0, 90, false],
  ['savings in euros after a good month', 'Savings', 80, 80, 90, false, 'EUR'],
  ['shares that recover', 'Stock', 0, 50, 30, false],
  ['a policy with its premium', 'Insurance', 300, 300, 320, true],
  ['a policy whose fund has lost', 'Insurance', 300, 300, 290, false],
] as const)(
  '%s: money may have moved',
  (_case, category, value, principal, now, moved, currency: string = 'USD') => {
    // Rows without a currency get the base, `USD`. The savings in euros are therefore no account
    // here, and their rise from 80 to 90 passes for a change of price.
    const thing = asset('a', value, { category, principal, currency, start_date: '2024-12-31' });
    expect(mayBeMoved(thing, now, 'USD')).toBe(moved);
    // For gold that goes from 0 to 90 the interest allowed is a tenth of 0, so the whole rise
    // seems moved.
    if (moved) expect(seemsMoved(thing, now, '2025-12-31')).toBe(true);
  },
);

// The set keeps the order in which owners first appear, and an asset without owners adds nobody.
test('merged assets belong to everybody who owned one of them', () => {
  expect(mergedOwnerIds([['a', 'b'], [], ['b', 'c']])).toEqual(['a', 'b', 'c']);
});

test('the latest closing locks its own day and all before it', () => {
  // The latest date stands in the middle, so it cannot be found by its place in the list.
  const last = lastClosedDate([{ as_of: '2024-01-31' }, { as_of: '2024-02-29' }, { as_of: '2023-12-31' }]);
  expect(last).toBe('2024-02-29');
  expect(['2024-02-29', '2024-03-01'].map((date) => isLedgerLocked(date, last))).toEqual([true, false]);
  expect(isLedgerLocked('2000-01-01', lastClosedDate([]))).toBe(false);
});

// A start after the last closing is kept, as is one with no closing at all. Otherwise the asset
// opens on the day after the closing, also across a leap day or a new year.
test.each([
  ['2024-01-15', '2024-02-28', '2024-02-29', true],
  ['2024-12-31', '2024-12-31', '2025-01-01', true],
  ['2025-01-01', '2024-12-31', '2025-01-01', false],
  ['2024-01-15', null, '2024-01-15', false],
])('an asset held since %s, books closed until %s: opens on %s', (start, lastClosed, date, shifted) => {
  expect(openingDateFor(start, lastClosed)).toEqual({ date, shifted });
});
