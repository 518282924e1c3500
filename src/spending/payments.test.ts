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
  ['power', 'điện', 'Tiền điện'],
  ['power', 'điện tháng 2', 'Tiền điện'],
  ['power', 'đóng tiền điện', 'Tiền điện'],
  ['power', 'T12', 'Tiền điện'],
  ['power', null, 'Tiền điện'],
  ['power', 'điện nhà mẹ', undefined],
  ['food', 'nước', undefined],
  ['canteen', 'ăn', undefined],
])('under "%s" the note %p may pay the bill %p', (category_id, note, bill) => {
  const [payment] = namedBills([txn('2025-03-09', 500, { category_id, note })], categories, t);
  expect(payment?.bill).toBe(bill);
});
