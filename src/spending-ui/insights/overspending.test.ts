/*
 * Checks isOverspending on small made-up households, without a screen or real entries. Each case
 * lists days with income and spending, and splitOf adds up those within whatever span it is asked
 * for, so the function can look at single months and at the time before the range. A case changes
 * only the range, the start of the books or the payday that it is about; the rest comes from the
 * defaults.
 */
import { type DateSpan, isWithin } from '@/core/calendar';

import { isOverspending } from './overspending';

/**
 * The order matters: splitOf reads the income at index 1 and the spending at index 2.
 */
type Day = [date: string, income: number, spend: number];

const salaries = (...dates: string[]) => dates.map((date): Day => [date, 30, 0]);
/**
 * One just below and one just above a salary of 30, so that February alone decides.
 */
const [thrifty, lavish]: [Day, Day] = [
  ['2025-02-20', 0, 28],
  ['2025-02-20', 0, 31],
];
/**
 * Falls in the running month. With one salary and the thrifty 28, the period has 30 against 38,
 * yet February has 30 against 28 and clears it; with the lavish 31 February is short as well.
 */
const rent: Day = ['2025-03-01', 0, 10];
/**
 * Three months at 28 cost 84. A single payment of 70 counts as 210 over three months and so is no
 * sign of overspending. Three salaries of 30 make 90, which falls short once another 20 raise the
 * cost to 104.
 */
const winter: Day[] = [['2024-12-20', 0, 28], ['2025-01-20', 0, 28], thrifty];

// A household paid 30 at the end of a month, seen on 8 March.
test.each<[string, boolean, Day[], Partial<DateSpan & { since: string; payday: number }>]>([
  ['nothing of who lives on the income', false, [...salaries('2025-02-28', '2025-03-07'), thrifty, rent], {}],
  ['nothing without an income', false, [thrifty, rent], {}],
  ['nothing while the salary is to come', false, [...salaries('2025-02-28'), thrifty, rent], {}],
  [
    'nothing once the running month has brought enough',
    false,
    [...salaries('2025-02-28', '2025-03-07'), lavish, rent],
    {},
  ],
  [
    'nothing where what came in before the first whole month paid for it',
    false,
    [['2025-01-25', 30, 5], ...salaries('2025-02-28'), lavish, ['2025-03-01', 0, 30]],
    { start: '2025-01-01', since: '2025-01-20' },
  ],
  ['what the month that is over shows', true, [...salaries('2025-02-28'), lavish, rent], {}],
  ['the same of a period long over', true, [...salaries('2025-02-28'), lavish], { end: '2025-02-28' }],
  [
    'nothing where only the running month had an income',
    false,
    [...salaries('2025-03-07'), thrifty, rent],
    {},
  ],
  ['nothing by a part of a month', false, [...salaries('2025-02-28'), lavish], { start: '2025-02-10' }],
  [
    'nothing by the month of the first entry',
    false,
    [...salaries('2025-02-28'), lavish],
    { since: '2025-02-03' },
  ],
  [
    'what a month from payday to payday shows',
    true,
    [...salaries('2025-01-25'), lavish, rent],
    { start: '2025-01-25', end: '2025-03-24', payday: 25 },
  ],
  [
    'nothing where a salary came just before the period',
    false,
    [...salaries('2024-12-31', '2025-02-01', '2025-03-01'), ...winter, rent],
    { start: '2025-01-01', since: '2024-11-05' },
  ],
  [
    'nothing of a dear month for which a bonus had come',
    false,
    [...salaries('2025-01-31', '2025-02-28'), ['2025-01-20', 30, 28], lavish],
    { since: '2025-01-01' },
  ],
  [
    'what also the months before show',
    true,
    [...salaries('2025-01-31', '2025-02-28'), ['2025-01-20', 0, 31], lavish],
    { since: '2025-01-01' },
  ],
  [
    'what the whole months show, whatever came in just before the books began',
    true,
    [['2025-01-25', 30, 5], ...salaries('2025-02-28'), lavish],
    { since: '2025-01-20' },
  ],
  [
    'nothing of who is paid by the project',
    false,
    [['2024-12-10', 70, 0], ...winter],
    { start: '2024-12-01', since: '2024-11-05' },
  ],
  [
    'what one dear month among several salaries costs',
    true,
    [...salaries('2024-12-01', '2025-01-01', '2025-02-01'), ...winter, ['2025-01-25', 0, 20]],
    { start: '2024-12-01', since: '2024-11-05' },
  ],
])(
  'says %s',
  (_, said, days, { start = '2025-02-01', end = '2025-03-31', since = '2025-01-05', payday = 1 }) => {
    // Days outside the range are kept and can be asked for, as when a salary came the day before
    // it.
    const splitOf = (span: DateSpan) => {
      const within = days.filter(([date]) => isWithin(span, date));
      const sum = (of: 1 | 2) => within.reduce((total, day) => total + day[of], 0);
      return { income: sum(1), spend: sum(2) };
    };
    // By default the books begin on 5 January, so January is no whole month and February is the
    // first that can prove anything.
    const range = { start, end };
    expect(isOverspending(splitOf(range), { range, today: '2025-03-08', since, payday }, splitOf)).toBe(said);
  },
);
