/*
 * Checks how recurring payments are found, listed and dated. Several tests share one run of rent
 * rows from January to July 2025 and change a single thing, such as the person or the kind. Rows
 * are grouped by note, narrowed to amounts near the median, and then counted by month.
 */
import { txn } from './jest-rows';
import {
  findRecurring,
  firstRecurringYear,
  monthsInWindow,
  nextPayment,
  recurringMembers,
  recurringYears,
} from './recurring';

const year = { start: '2025-01-01', end: '2025-12-31' };
/**
 * The median is 100, so the band runs from 80 to 120: June's 300 falls out and July's 120 sits
 * just on the limit.
 */
const amounts = [95, 98, 100, 100, 105, 300, 120];

/** Newest first, one a month from January on. */
const rent = amounts
  .map((amount, month) =>
    txn(`2025-0${month + 1}-05`, amount, { note: month === 6 ? 'Rent ' : 'rent #home', category_id: 'home' }),
  )
  .reverse();

test('a payment recurs when it comes back in six months at a similar amount', () => {
  // Without July the median is still 100, but only January to May fit, one month short of six.
  expect(findRecurring(rent.slice(1), year, 'me')).toEqual([]);
  expect(findRecurring(rent, year, 'me')).toEqual([
    {
      key: 'rent',
      note: 'Rent',
      category_id: 'home',
      amount: 120,
      months: 6,
      count: 6,
      total: 618,
      lastOn: '2025-07-05',
      often: false,
    },
  ]);
  expect(recurringMembers(rent, year, 'me', 'rent').map(({ amount }) => amount)).toEqual([
    120, 105, 100, 100, 98, 95,
  ]);
  expect(recurringMembers(rent, year, 'me', 'gone')).toEqual([]);
});

test('two payments in a month are one month, and others’ payments, income and investments none', () => {
  const extra = txn('2025-07-06', 100, { note: 'rent' });
  // July now has two payments that fit, so the count rises to 7 while the months stay at 6.
  expect(findRecurring([extra, ...rent], year, 'me')).toMatchObject([
    { months: 6, count: 7, lastOn: '2025-07-06' },
  ]);
  expect(findRecurring(rent, year, 'bo')).toEqual([]);
  expect(findRecurring(rent, year, 'me', new Set(['home']))).toEqual([]);
  expect(
    findRecurring(
      rent.map((row) => ({ ...row, kind: 'income' })),
      year,
      'me',
    ),
  ).toEqual([]);
});

test('years to choose from', () => {
  const years = recurringYears('2025-05-20');
  expect(years.slice(0, 2)).toEqual([
    { year: 2025, start: '2025-01-01', end: '2025-05-20', current: true },
    { year: 2024, start: '2024-01-01', end: '2024-12-31', current: false },
  ]);
  expect(years.map(monthsInWindow)).toEqual([5, 12, 12, 12]);
  const firstOn = (today: string, since?: string) => firstRecurringYear(recurringYears(today), since)?.year;
  expect([firstOn('2025-05-31'), firstOn('2025-06-01')]).toEqual([2024, 2025]);
  // As text, 2024-07-31 sorts before "2024-08" and 2024-08-01 after it. Books begun in August have
  // only five months left in that year.
  expect([firstOn('2025-05-31', '2024-07-31'), firstOn('2025-05-31', '2024-08-01')]).toEqual([2024, 2025]);
});

test('a bill is the same whichever month its note names', () => {
  const notes = [
    'Tiền nhà tháng 1',
    'tiền nhà',
    'Tiền nhà T3',
    'Tiền nhà tháng 4/2025',
    'tien nha',
    'Tiền nhà T6',
  ];
  const paid = notes.map((note, month) => txn(`2025-0${month + 1}-05`, 100, { note })).reverse();
  const found = findRecurring(paid, year, 'me');
  expect(found).toMatchObject([{ note: 'Tiền nhà T6', months: 6 }]);
  expect(recurringMembers(paid, year, 'me', found[0]!.key)).toHaveLength(6);
});

test.each([
  ['2025-03-12', '2025-04-12'],
  ['2025-01-31', '2025-02-28'],
  ['2025-12-05', '2026-01-05'],
])('what was last paid on %s is due again on %s', (lastOn, next) => {
  const [paid] = findRecurring(rent, year, 'me');
  expect(nextPayment({ ...paid!, lastOn })).toBe(next);
});

test('what is bought several times a month is due on no certain day, also when few amounts are alike', () => {
  const fruit = rent.flatMap(({ occurred_on: day }) =>
    [100, 30, 240].map((amount) => txn(day, amount, { note: 'Fruit' })),
  );
  // Each of the seven days has three payments. Only the 100s lie near the median, which looks like
  // one a month, but `often` counts the whole group: 21 is at least 1.5 × 7.
  const [bought] = findRecurring(fruit, year, 'me');
  expect(bought).toMatchObject({ count: 7, months: 7 });
  expect(nextPayment(bought!)).toBeNull();
});
