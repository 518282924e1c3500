import { subscription, txn } from './jest-rows';
import { nextOpenDue, paymentDue } from './payment-due';
import type { Payment } from './payments';
import type { Subscription } from './records';

const paidOn = (date: string) => txn(date, 900, { note: 'rent #home' });
const says = (pays: string, date: string, note = 'Rent') => txn(date, 900, { pays, note });

type Case = Partial<Subscription> & {
  today: string;
  begun?: string;
  paid?: (string | Payment)[];
  last?: string;
};

test.each<[string, string, Case]>([
  ['two days early', '2025-06-30', { today: '2025-06-28', paid: ['2025-05-30'] }],
  ['two days late', '2025-06-30', { today: '2025-07-02', paid: ['2025-05-30'] }],
  [
    'once more',
    '2025-07-30',
    { today: '2025-06-30', paid: ['2025-05-30', '2025-06-27'], last: '2025-06-27' },
  ],
  [
    'once more, when it is planned',
    '2025-06-30',
    { today: '2025-05-28', paid: ['2025-04-30', '2025-05-30'], last: '2025-05-30' },
  ],
  [
    'late, though an earlier one was refunded',
    '2025-06-30',
    { today: '2025-07-02', paid: ['2025-05-30', txn('2025-06-30', 900, { kind: 'income', note: 'Rent' })] },
  ],
  [
    'after one moved to a card that it pays off',
    '2025-07-30',
    {
      today: '2025-06-30',
      paid: [txn('2025-06-30', 900, { kind: 'transfer', note: 'Rent' })],
      last: '2025-06-30',
    },
  ],
  [
    'late, after one entered twice',
    '2025-06-30',
    { today: '2025-07-02', paid: ['2025-05-30', '2025-05-30'] },
  ],
  [
    'on the day of the recording',
    '2025-06-30',
    { today: '2025-06-02', begun: '2025-06-02', next_due: '2025-06-30' },
  ],
  [
    'late, with entries older than the subscription',
    '2025-06-30',
    { today: '2025-07-02', begun: '2025-06-28', next_due: '2025-06-30', paid: ['2025-05-30'] },
  ],
  [
    'late, after a trial that had a fee',
    '2025-08-30',
    { today: '2025-09-02', begun: '2025-06-02', next_due: '2025-08-30', paid: ['2025-06-02'] },
  ],
  [
    'late, as last year',
    '2025-02-28',
    { today: '2025-05-06', begun: '2024-02-29', cycle: 'yearly', paid: ['2024-04-10'] },
  ],
  [
    'after one whose note was reworded',
    '2025-07-30',
    { today: '2025-06-30', paid: [says('Rent 2025-06-30', '2025-06-28', 'Flat')], last: '2025-06-28' },
  ],
  [
    'a third time on one day',
    '2025-08-30',
    {
      today: '2025-06-28',
      begun: '2025-06-28',
      next_due: '2025-06-30',
      paid: [says('Rent 2025-06-30', '2025-06-28'), says('Rent 2025-07-30', '2025-06-28')],
      last: '2025-06-28',
    },
  ],
  [
    'after one that was moved to the month before',
    '2025-06-30',
    { today: '2025-07-02', paid: [says('Rent', '2025-05-29')] },
  ],
  [
    'after one of somebody else',
    '2025-06-30',
    { today: '2025-06-30', paid: ['2025-05-30', { ...paidOn('2025-06-30'), owner_id: 'minh' }] },
  ],
  [
    'after one of somebody else for the whole family',
    '2025-07-30',
    {
      today: '2025-06-30',
      share_kind: 'family',
      paid: ['2025-05-30', { ...says('theirs 2025-06-30', '2025-06-30'), owner_id: 'minh' }],
      last: '2025-06-30',
    },
  ],
  [
    'after one of another subscription of this name',
    '2025-06-30',
    { today: '2025-06-30', paid: ['2025-05-30', says('other 2025-06-30', '2025-06-30')] },
  ],
])('a payment %s is for %s', (_, due, { today, begun = '2025-01-30', paid = [], last, ...more }) => {
  const rent = subscription('Rent', 900, begun, { created_at: `${begun}T03:00:00Z`, ...more });
  const prices = [{ subscription_id: 'Rent', amount: 900, effective_from: begun }];
  const entries = paid.map((entry) => (typeof entry === 'string' ? paidOn(entry) : entry));
  expect(paymentDue(rent, prices, entries, today)).toMatchObject({ due, paidOn: last });
});

test('a payment of another day is for what is due next to that day and not paid yet', () => {
  const rent = subscription('Rent', 900, '2025-01-30', { created_at: '2025-01-30T03:00:00Z' });
  const { date, dueOn } = paymentDue(rent, [], [paidOn('2025-04-30')], '2025-06-28');
  expect([date, '2025-06-27', '2025-05-02', '2022-05-02'].map(dueOn)).toEqual([
    '2025-06-30',
    '2025-06-30',
    '2025-05-30',
    '2022-04-30',
  ]);
  // One that is late is taken to have been paid on its day, one that is early today.
  expect([date, paymentDue(rent, [], [], '2025-07-02').date]).toEqual(['2025-06-28', '2025-06-30']);
});

test.each<[string, string, Case]>([
  ['unpaid', '2025-06-30', { today: '2025-06-30', paid: ['2025-05-30'] }],
  ['paid today', '2025-07-30', { today: '2025-06-30', paid: ['2025-06-30'] }],
  ['paid two days early', '2025-07-30', { today: '2025-06-29', paid: ['2025-06-28'] }],
  [
    'paid by a sentence',
    '2025-07-30',
    { today: '2025-06-30', paid: [txn('2025-06-30', 900, { note: 'Pay for rent' })] },
  ],
  [
    'paid by a sentence with the first word of its name',
    '2025-07-30',
    { today: '2025-06-30', name: 'YouTube Premium', paid: [txn('2025-06-30', 900, { note: 'trả youtube' })] },
  ],
  [
    'paid by its very price, near to its day',
    '2025-07-30',
    { today: '2025-06-30', paid: [{ ...txn('2025-06-28', 900), bill: 'Bills', untold: true }] },
  ],
  [
    'unpaid, with its price on another day',
    '2025-06-30',
    { today: '2025-06-30', paid: [{ ...txn('2025-06-23', 900), bill: 'Bills', untold: true }] },
  ],
  [
    'unpaid, with something else that begins like it',
    '2025-06-30',
    { today: '2025-06-30', name: 'YouTube Premium', paid: [txn('2025-06-30', 850, { note: 'youtube' })] },
  ],
  [
    'paid together with power and water',
    '2025-07-30',
    {
      today: '2025-06-30',
      name: 'Tiền nhà',
      paid: [txn('2025-06-30', 950, { note: 'tiền nhà + điện nước' })],
    },
  ],
  [
    'paid under a category that calls it otherwise',
    '2025-07-30',
    { today: '2025-06-30', name: 'Tiền nhà', paid: [{ ...txn('2025-06-30', 900), bill: 'Thuê nhà' }] },
  ],
  [
    'unpaid, with a drink that has a part of the name',
    '2025-06-30',
    { today: '2025-06-30', name: 'Tiền nước', paid: [txn('2025-06-30', 15, { note: 'nước' })] },
  ],
  [
    'unpaid, with a drink of its name',
    '2025-06-30',
    { today: '2025-06-30', name: 'Nước', paid: [txn('2025-06-30', 15, { note: 'nước' })] },
  ],
  [
    'unpaid, with another payment that has the name in it',
    '2025-06-30',
    { today: '2025-06-30', paid: [txn('2025-06-30', 900, { note: 'Pay rent deposit' })] },
  ],
  [
    'unpaid, with a purchase whose name ends like it',
    '2025-06-30',
    { today: '2025-06-30', name: 'Điện thoại', paid: [txn('2025-06-30', 900, { note: 'mua điện thoại' })] },
  ],
  [
    'paid for two months',
    '2025-08-30',
    { today: '2025-06-30', paid: ['2025-06-30', says('Rent 2025-07-30', '2025-06-30')] },
  ],
  [
    'paid before another date was named as the next',
    '2025-07-10',
    { today: '2025-06-30', next_due: '2025-07-10', paid: [says('Rent 2025-06-30', '2025-06-30')] },
  ],
  [
    'paid by hand before another date was named as the next',
    '2025-07-10',
    {
      today: '2025-06-30',
      next_due: '2025-07-10',
      earlier: [{ next_due: '2025-01-30', cycle: 'monthly', until: '2025-06-30' }],
      paid: ['2025-06-30'],
    },
  ],
  [
    'paid late, and only then added with its next date',
    '2025-07-01',
    {
      today: '2025-06-20',
      created_at: '2025-06-20T12:00:00Z',
      next_due: '2025-07-01',
      paid: ['2025-06-20'],
    },
  ],
  [
    'paid two days early, and only then added with its date',
    '2025-07-22',
    {
      today: '2025-06-20',
      created_at: '2025-06-20T12:00:00Z',
      next_due: '2025-06-22',
      paid: ['2025-06-20'],
    },
  ],
  [
    'paid two weeks early, after it was added with its date',
    '2025-08-10',
    { today: '2025-06-28', created_at: '2025-06-01T12:00:00Z', next_due: '2025-07-10', paid: ['2025-06-27'] },
  ],
  [
    'paid long before',
    '2025-07-30',
    { today: '2025-06-29', paid: [says('Rent 2025-06-30', '2025-04-30'), '2025-04-30'] },
  ],
  [
    'yearly, after something else of its name',
    '2025-09-30',
    { today: '2025-06-30', next_due: '2025-09-30', cycle: 'yearly', paid: ['2025-06-30'] },
  ],
])('%s, the next payment is that of %s', (_, due, { today, paid = [], ...more }) => {
  const rent = subscription('Rent', 900, '2025-01-30', more);
  const entries = paid.map((entry) => (typeof entry === 'string' ? paidOn(entry) : entry));
  expect(nextOpenDue(rent, entries, today)).toBe(due);
});
