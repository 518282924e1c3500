import { subscription, txn } from '@/spending/jest-rows';

import { paymentDue } from './payment-due';

const rent = subscription('Rent', 900, '2025-01-30');
const since = (effective_from: string) => [{ subscription_id: 'Rent', amount: 900, effective_from }];
const paidOn = (date: string) => txn(date, 900, { note: 'rent #home' });

test.each([
  ['two days before the next one', '2025-06-28', '2025-01-30', ['2025-05-30'], '2025-06-30'],
  ['two days after one that was forgotten', '2025-07-02', '2025-01-30', ['2025-05-30'], '2025-06-30'],
  ['when the nearest is paid', '2025-06-28', '2025-01-30', ['2025-05-30', '2025-06-27'], '2025-07-30'],
  ['on the day it was recorded', '2025-06-02', '2025-06-02', [], '2025-06-30'],
])('a payment %s', (_, today, begun, paid, due) => {
  expect(paymentDue(rent, since(begun), paid.map(paidOn), today)).toBe(due);
});
