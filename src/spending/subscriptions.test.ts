/*
 * Checks the due dates and the costs of subscriptions against worked dates and amounts. Rows come
 * from `subscription(id, amount, next_due, more)` and are monthly unless a case says otherwise.
 * Where the present day matters it is passed in as a string, so the results do not depend on the
 * day of the run. Expected sums are exact, even those of fractions.
 */
import { subscription } from './jest-rows';
import type { SubscriptionCycle } from './records';
import {
  duesBetween,
  priceChanges,
  priceOn,
  subscriptionSlices,
  subscriptionSummary,
  withCurrentPrices,
} from './subscription-costs';
import {
  dueAt,
  dueDatesBetween,
  monthlyEquivalent,
  nearestDue,
  nextDueOnOrAfter,
  yearlyEquivalent,
} from './subscription-schedule';

// The columns are anchor, cycle, first and last date, and the dues. The rows cover short months, a
// range before the anchor, a leap day that returns in 2028, quarters, weeks, and a range that ends
// the day before the next due date.
test.each<[string, SubscriptionCycle, string, string, string[]]>([
  [
    '2025-01-31',
    'monthly',
    '2025-02-01',
    '2025-05-31',
    ['2025-02-28', '2025-03-31', '2025-04-30', '2025-05-31'],
  ],
  ['2025-01-31', 'monthly', '2024-12-31', '2025-01-30', ['2024-12-31']],
  [
    '2024-02-29',
    'yearly',
    '2025-01-01',
    '2028-12-31',
    ['2025-02-28', '2026-02-28', '2027-02-28', '2028-02-29'],
  ],
  ['2025-11-30', 'quarterly', '2025-12-01', '2026-05-30', ['2026-02-28', '2026-05-30']],
  ['2025-01-01', 'weekly', '2024-12-30', '2025-01-20', ['2025-01-01', '2025-01-08', '2025-01-15']],
  ['2025-01-15', 'monthly', '2025-01-16', '2025-02-14', []],
])('%s %s falls due between %s and %s', (anchor, cycle, from, to, dues) => {
  expect(dueDatesBetween(anchor, cycle, from, to)).toEqual(dues);
});

test('the series never drifts and has an end', () => {
  // Each date is counted from the anchor and not from the due before it, so the 31st is back in
  // March although February ended on the 28th.
  expect([
    dueAt('2025-01-31', 'monthly', -1),
    nextDueOnOrAfter('2025-01-31', 'monthly', '2025-03-01'),
  ]).toEqual(['2024-12-31', '2025-03-31']);
  for (const cycle of ['monthly', 'yearly', 'quarterly', 'weekly'] as const) {
    for (const date of ['2025-01-31', '2025-02-01', '2031-11-30']) {
      const next = nextDueOnOrAfter('2025-01-31', cycle, date);
      // Two functions reach the same date by different ways: from the anchor on, the first of the
      // list has to be the next due, and the second has to lie after it.
      const [first, second] = dueDatesBetween('2025-01-31', cycle, date, '2040-01-01');
      expect(first).toBe(next);
      expect(next >= date && second && second > next).toBe(true);
    }
  }
  // Thirty years of weeks would be more than 1,500 dates; the list stops at `MOST_DUES`.
  expect(dueDatesBetween('2025-01-01', 'weekly', '2025-01-01', '2055-01-01')).toHaveLength(401);
});

test('nothing falls due between today and a first payment that was named for later', () => {
  const trial = subscription('films', 9, '2025-06-10');
  const today = '2025-03-10';
  expect(nextDueOnOrAfter(trial.next_due, trial.cycle, today)).toBe('2025-06-10');
  expect(nearestDue([trial], today)).toBe('2025-06-10');
  // The series also has the 10th of March, April and May, but these lie from today up to the named
  // payment and drop out. February is before today and stays.
  expect(duesBetween([trial], [], '2025-01-15', '2025-07-15', today).map(({ date }) => date)).toEqual([
    '2025-02-10',
    '2025-06-10',
    '2025-07-10',
  ]);
});

test('costs a month and a year', () => {
  // 120 / 12 = 10, 90 / 3 = 30 and 30 * 52 / 12 = 130: a week is reckoned as a 52nd of a year, not
  // as a quarter of a month.
  expect([
    monthlyEquivalent(120, 'yearly'),
    monthlyEquivalent(90, 'quarterly'),
    monthlyEquivalent(30, 'weekly'),
  ]).toEqual([10, 30, 130]);
  expect([yearlyEquivalent(90, 'quarterly'), yearlyEquivalent(30, 'weekly')]).toEqual([360, 1560]);
});

/**
 * Shared with the next test. The newer price of 'music' stands first, so the results need the
 * sorting in `oldestFirst`; 'gone' matches no subscription and must not show up.
 */
const prices = [
  { subscription_id: 'music', amount: 120, effective_from: '2025-06-01' },
  { subscription_id: 'music', amount: 100, effective_from: '2025-01-01' },
  { subscription_id: 'gone', amount: 5, effective_from: '2025-01-01' },
];

test('a price holds from its date on, the first also before', () => {
  const music = prices.slice(0, 2);
  expect(['2024-12-01', '2025-05-31', '2025-06-01'].map((date) => priceOn(music, date, 7))).toEqual([
    100, 100, 120,
  ]);
  expect(priceOn([], '2025-06-01', 7)).toBe(7);
  const subscriptions = [subscription('music', 100, '2025-05-10'), subscription('gym', 30, '2025-05-10')];
  const current = withCurrentPrices(subscriptions, prices, '2025-07-01');
  // 'gym' has no prices, so its own amount holds and the very same object comes back.
  expect([current[0]?.amount, current[1] === subscriptions[1]]).toEqual([120, true]);
  expect(priceChanges(subscriptions, prices)).toEqual([
    { id: 'music', name: 'music', from: 100, to: 120, on: '2025-06-01' },
  ]);
});

test('the overview of a month tells what the next one adds', () => {
  const today = '2025-05-10';
  const subscriptions = [
    subscription('music', 100, '2025-05-09'),
    subscription('domain', 120, '2025-06-20', { cycle: 'yearly' }),
    subscription('paper', 0.1, '2025-04-09', { cancelled_on: today }),
    subscription('games', 9, '2025-05-11', { cancelled_on: '2025-05-11' }),
  ];
  const summary = subscriptionSummary(subscriptions, prices, today);
  // 'paper' ends today and no longer counts; 'games' ends tomorrow and does. That makes 100 + 120
  // / 12 + 9 = 119 a month and 1200 + 120 + 108 = 1428 a year.
  expect(summary).toMatchObject({ activeCount: 3, monthlyAvg: 119, yearlyTotal: 1428 });
  expect(summary.thisMonth).toEqual({
    items: [
      { id: 'music', name: 'music', date: '2025-05-09', amount: 100, paid: true },
      { id: 'paper', name: 'paper', date: '2025-05-09', amount: 0.1, paid: true },
      { id: 'games', name: 'games', date: '2025-05-11', amount: 9, paid: false },
    ],
    total: 109.1,
  });
  // 'music' at its new price of 120 and the yearly 120 of 'domain'; the June dates of 'paper' and
  // 'games' fall after their cancellation.
  expect(summary.nextMonth.total).toBe(240);
  expect(summary.nextMonthExtra.map(({ id }) => id)).toEqual(['domain']);
  expect(summary.nextMonthPricier).toEqual([{ id: 'music', name: 'music', from: 100, to: 120 }]);
  // 'games' is due on the day it ends. `nearestDue` passes over such a date and gives that of
  // 'music', while `duesBetween` below lists it.
  expect([nearestDue(subscriptions, today), nearestDue([], today)]).toEqual(['2025-06-09', null]);
  expect(duesBetween(subscriptions, [], today, '2025-05-31', today).map(({ id }) => id)).toEqual(['games']);
});

test('a trial has no payments before its first one, a pause none between, and the day of cancelling keeps its own', () => {
  const today = '2025-09-15';
  // Gives the months of the dues from May to November, each on the 10th.
  const months = (more: object, next_due = '2025-05-10') =>
    duesBetween([subscription('films', 9, next_due, more)], [], '2025-05-01', '2025-11-30', today).map(
      ({ date }) => Number(date.slice(5, 7)),
    );
  // One cycle after the recording ends in mid-October. A first payment on 10 November lies beyond
  // that, so a trial is assumed and nothing is due before it; 10 October does not, so the earlier
  // months count.
  expect(months({ created_at: '2025-09-15T03:00:00Z' }, '2025-11-10')).toEqual([11]);
  expect(months({ created_at: '2025-09-15T03:00:00Z' }, '2025-10-10')).toEqual([5, 6, 7, 8, 9, 10, 11]);
  // Both ends of a pause are outside it: the dues of 10 June and 10 September stay, those of July
  // and August go.
  expect(months({ pauses: [{ from: '2025-06-10', to: '2025-09-10' }] })).toEqual([5, 6, 9, 10, 11]);
  expect(months({ cancelled_on: '2025-06-10' })).toEqual([5, 6]);
});

test('a payment moved to another day, and another cycle, leave what was paid before as it was', () => {
  const today = '2025-09-15';
  const rent = subscription('rent', 100, '2025-10-20', {
    cycle: 'yearly',
    created_at: '2024-01-01T03:00:00Z',
    earlier: [
      { next_due: '2024-01-30', cycle: 'monthly', until: '2025-06-30' },
      { next_due: '2025-07-05', cycle: 'monthly', until: '2025-09-15' },
    ],
  });
  const costs = [
    { subscription_id: 'rent', amount: 9, effective_from: '2024-01-01' },
    { subscription_id: 'rent', amount: 10, effective_from: '2025-08-01' },
    { subscription_id: 'rent', amount: 100, effective_from: '2025-09-15' },
  ];
  // 30 June is missing because `until` is exclusive; from 5 July the second schedule takes over,
  // and from 20 October the yearly one. The amounts change with the prices of August and
  // September.
  expect(
    duesBetween([rent], costs, '2025-05-01', '2026-10-31', today).map(({ date, amount }) => [date, amount]),
  ).toEqual([
    ['2025-05-30', 9],
    ['2025-07-05', 9],
    ['2025-08-05', 10],
    ['2025-09-05', 10],
    ['2025-10-20', 100],
    ['2026-10-20', 100],
  ]);
  // The yearly cycle began on 2025-09-15, which leaves the single price of 100 to compare. For the
  // same reason the due of 5 September sets no mark below, and October's payment is extra, not
  // pricier.
  expect(priceChanges([rent], costs)).toEqual([]);
  const { nextMonthExtra, nextMonthPricier } = subscriptionSummary([rent], costs, today);
  expect([nextMonthExtra.length, nextMonthPricier.length]).toEqual([1, 0]);
  // Later it turns out that the payments of the summer had moved back to the 1st.
  const corrected = { ...rent, cycle: 'monthly' as const, next_due: '2025-07-01' };
  // The `until` dates now run 06-30, 09-15, 07-01. A due has to lie before those of all the
  // schedules after it too, so the last one cuts off everything from 5 July on.
  corrected.earlier = [
    ...(rent.earlier ?? []),
    { next_due: '2025-10-20', cycle: 'yearly', until: '2025-07-01' },
  ];
  expect(duesBetween([corrected], [], '2025-05-01', '2025-08-31', today).map(({ date }) => date)).toEqual([
    '2025-05-30',
    '2025-07-01',
    '2025-08-01',
  ]);
});

test('a chart gathers what it has no colour for', () => {
  const nine = Array.from({ length: 9 }, (_, index) => subscription(`s${index}`, 10 + index, '2025-05-10'));
  const slices = subscriptionSlices(nine, '2025-05-01', 8);
  expect(slices.map(({ id }) => id)).toEqual(['s8', 's7', 's6', 's5', 's4', 's3', 's2', 'other']);
  // The two cheapest, 10 and 11.
  expect(slices.at(-1)?.monthly).toBe(21);
  // Added up in whole hundredths, so that binary fractions cannot spoil the comparison with 100
  // percent.
  expect(slices.reduce((sum, { pct }) => sum + Math.round(pct * 100), 0)).toBe(10_000);
  expect(subscriptionSlices(nine, '2025-05-01', 1).map(({ id }) => id)).toEqual(['s8', 'other']);
  const alike = ['a', 'b', 'c'].map((id) => subscription(id, 10, '2025-05-10'));
  expect(subscriptionSlices(alike, '2025-05-01', 8).map(({ wholePct }) => wholePct)).toEqual([34, 33, 33]);
});
