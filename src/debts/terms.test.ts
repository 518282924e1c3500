/*
 * Checks the month arithmetic of loans: time elapsed and left, typed terms, due dates, the list of
 * coming dues and the prefill for calculators. The current day is passed in as a fixed date, so
 * results do not depend on when the tests run. Due dates are compared with an independent
 * day-by-day count, the rest with worked-out figures.
 */
import { addDays } from '@/core/calendar';
import { debt } from '@/core/jest-rows';

import { nextDebtDue, upcomingDebtDues } from './due-dates';
import { loanPrefillFrom } from './loan-prefill';
import { elapsedTermMonths, lastDueDate, monthsRemaining, remainingTermMonths, termToMonths } from './terms';

// On 2025-06-20, 15 months of 12 have passed, so -3 are left but 1 still counts for calculations.
// February 2024 has 29 days, so a loan from the 31st completes its month on the 29th, not the
// 28th. A start in 2030 counts as nothing elapsed, and 11.6 rounds to 12.
test.each([
  ['2024-01-31', 12, '2024-02-28', 12, 12],
  ['2024-01-31', 12, '2024-02-29', 11, 11],
  ['2024-01-15', 12, '2025-01-14', 1, 1],
  ['2024-03-15', 12, '2025-03-15', 0, 1],
  ['2024-03-15', 12, '2025-06-20', -3, 1],
  ['2030-01-15', 11.6, '2025-03-15', 12, 12],
  [null, 12, '2025-03-15', null, null],
  ['2024-01-15', null, '2025-03-15', null, null],
])('a loan of %s over %s months has on %s still %s to go', (start, term, now, left, payable) => {
  expect([monthsRemaining(start, term, now), remainingTermMonths(start, term, now)]).toEqual([left, payable]);
});

// 0.04 years is 0.48 months, which rounds to 0 and so gives null. The point in 1.500 groups
// thousands, while in 2.5 it marks decimals.
test.each([
  ['2.5', 'year', 30],
  ['1,5', 'year', 18],
  ['0.04', 'year', null],
  ['7.6', 'month', 8],
  ['1.500', 'month', 1500],
  ['0', 'month', null],
  ['abc', 'year', null],
] as const)('a term of "%s" in %ss is %s months', (text, unit, months) => {
  expect(termToMonths(text, unit)).toBe(months);
});

test('a term typed far too long has no end', () => {
  expect(lastDueDate('2024-01-15', termToMonths('9999999999', 'year'))).toBeNull();
});

test.each(['2023-01-31', '2023-10-30', '2024-02-29', '2023-12-01'])(
  'a loan of %s is due as a calendar says that is turned day by day',
  (start) => {
    const term = 14;
    const startDay = Number(start.slice(8));
    const dues: string[] = [];
    // From 2023-01-31 the first due is 2023-02-28, as that month ends too early, and the next
    // 2023-03-31.
    for (let day = addDays(start, 1); dues.length < term; day = addDays(day, 1)) {
      const monthEnds = addDays(day, 1).endsWith('-01');
      const reached = Number(day.slice(8)) === startDay || (monthEnds && Number(day.slice(8)) < startDay);
      if (reached && day.slice(0, 7) !== start.slice(0, 7)) dues.push(day);
    }
    const last = dues.at(-1) ?? '';
    expect(lastDueDate(start, term)).toBe(last);
    for (let day = addDays(start, -40); day <= addDays(last, 3); day = addDays(day, 1)) {
      expect([day, nextDebtDue(start, term, day)]).toEqual([day, dues.find((due) => due >= day) ?? null]);
      // Before the start the elapsed count is below zero while no due has passed, so the two are
      // compared only within the term.
      if (day >= start && day <= last)
        expect([day, elapsedTermMonths(start, day)]).toEqual([day, dues.filter((due) => due <= day).length]);
    }
  },
);

test('what is due within the horizon, the next first', () => {
  const loan = (id: string, start_date: string, more = {}) =>
    debt(id, 100, { start_date, term_months: 24, ...more });
  // Day 33 is 2024-06-04, the last one included. A payment on 05-01 settles the due of 05-04 but
  // leaves the one of 05-05 open.
  const dues = upcomingDebtDues(
    [
      loan('next month', '2024-01-01'),
      loan('today', '2023-12-02', { paid_on: '2024-04-02' }),
      loan('paid today', '2023-12-02', { paid_on: '2024-05-02' }),
      loan('paid early, on the last day', '2023-12-04', { paid_on: '2024-05-01' }),
      loan('paid more before', '2023-12-05', { paid_on: '2024-05-01' }),
      loan('paid', '2024-01-03', { current_balance: 0 }),
      loan('closed', '2024-01-03', { status: 'Closed' }),
      loan('over', '2020-01-03'),
      loan('card', '2024-01-03', { term_months: null }),
      loan('too late', '2024-06-03'),
    ],
    '2024-05-02',
    33,
  );
  expect(dues).toEqual([
    { id: 'over', due: '2022-01-03', days: -850 },
    { id: 'today', due: '2024-05-02', days: 0 },
    { id: 'paid more before', due: '2024-05-05', days: 3 },
    { id: 'next month', due: '2024-06-01', days: 30 },
    { id: 'paid today', due: '2024-06-02', days: 31 },
    { id: 'paid early, on the last day', due: '2024-06-04', days: 33 },
  ]);
});

test('calculators start with what a loan costs on its present balance', () => {
  const flat = debt('flat', 60e6, {
    original_amount: 120e6,
    interest_rate: 10,
    interest_type: 'Flat',
    start_date: '2024-01-15',
    term_months: 24,
  });
  const prefill = (more = {}) => loanPrefillFrom({ ...flat, ...more }, '2025-01-20');
  // Flat interest runs on the original amount: 10% of 120 million is 12 million a year, which is
  // 20% of the 60 million still owed.
  expect(prefill()).toEqual({
    balance: 60e6,
    remainingMonths: 12,
    annualRate: 20,
    quotedRate: 10,
    method: 'FlatRate',
    flat: true,
  });
  // With nothing owed there is no balance to relate the interest to, so the quoted 10 stays.
  expect(prefill({ current_balance: 0 })).toMatchObject({ balance: 0, annualRate: 10 });
  expect(prefill({ interest_rate: 0 })).toMatchObject({ annualRate: 0, quotedRate: 0 });
  expect(prefill({ interest_rate: null })).toMatchObject({ annualRate: null, quotedRate: null });
  expect(prefill({ category: 'CreditCard' })).toMatchObject({ annualRate: 10, method: null, flat: false });
});
