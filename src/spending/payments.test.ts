import { t } from '@/i18n/text';

import { category, txn } from './jest-rows';
import { namedBills } from './payments';

const categories = [
  category('bills', { default_key: 'bills' }),
  category('power', { name: 'Tiền điện', parent_id: 'bills' }),
  category('water', { name: 'Tiền nước', parent_id: 'bills' }),
  category('food', { default_key: 'food' }),
  category('canteen', { name: 'Tiền ăn', parent_id: 'food' }),
];

test.each([
  ['power', 'điện', ['điện', 'Tiền điện']],
  ['power', 'điện tháng 2', ['điện tháng 2', 'Tiền điện']],
  ['power', null, [null, 'Tiền điện']],
  ['power', 'điện nhà mẹ', ['điện nhà mẹ']],
  ['food', 'nước', ['nước']],
  ['canteen', 'ăn', ['ăn']],
])('under "%s" the note %p may pay %p', (category_id, note, paid) => {
  const payments = namedBills([txn('2025-03-09', 500, { category_id, note })], categories, t);
  expect(payments.map((payment) => payment.note)).toEqual(paid);
});
