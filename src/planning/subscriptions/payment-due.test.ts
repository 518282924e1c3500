import { subscription, txn } from '@/spending/jest-rows';
import type { Subscription } from '@/spending/records';

import { paymentDue } from './payment-due';

const paidOn = (date: string) => txn(date, 900, { note: 'rent #home' });

type Case = Partial<Subscription> & { today: string; begun?: string; paid?: string[]; last?: string };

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
])('a payment %s is for %s', (_, due, { today, begun = '2025-01-30', paid = [], last, ...more }) => {
  const rent = subscription('Rent', 900, begun, { created_at: `${begun}T03:00:00Z`, ...more });
  const prices = [{ subscription_id: 'Rent', amount: 900, effective_from: begun }];
  expect(paymentDue(rent, prices, paid.map(paidOn), today)).toEqual({ due, paidOn: last });
});
