import { t } from '@/i18n/text';

import { category, txn } from './jest-rows';
import { paymentsAmong } from './payments';

const categories = [
  category('bills', { default_key: 'bills' }),
  category('power', { name: 'Tiền điện', parent_id: 'bills' }),
  category('shop power', { name: 'Quán: tiền điện', parent_id: 'bills' }),
  category('water', { name: 'Tiền nước', parent_id: 'bills', default_key: 'water' }),
  category('phone', { name: 'Điện thoại', parent_id: 'bills', default_key: 'phone_bill' }),
  category('food', { default_key: 'food' }),
  category('transport', { default_key: 'transport' }),
  category('travel', { default_key: 'travel' }),
  category('canteen', { name: 'Tiền ăn', parent_id: 'food' }),
  category('Gym'),
];

test.each<[string | null, string | null, bill: string | undefined]>([
  ['power', 'điện', 'Tiền điện'],
  ['power', 'điện tháng 2', 'Tiền điện'],
  ['power', 'đã trả điện', 'Tiền điện'],
  ['power', 'T12', 'Tiền điện'],
  ['power', null, 'Tiền điện'],
  ['power', 'điện nhà mẹ', undefined],
  ['shop power', 'điện', 'Quán: tiền điện'],
  ['bills', 'nước', 'Tiền nước'],
  ['phone', 'nạp tiền điện thoại', 'Điện thoại'],
  ['Gym', null, 'Gym'],
  ['food', 'sữa', undefined],
  ['canteen', 'ăn', undefined],
])('under "%s" the note %p may pay the bill %p', (category_id, note, bill) => {
  const [payment] = paymentsAmong([txn('2025-03-09', 500, { category_id, note })], categories, t);
  expect(payment?.bill).toBe(bill);
});

test.each([
  ['food', 'nước'],
  ['transport', 'gas'],
  ['travel', 'tiền phòng'],
])('under "%s" the note "%s" is no bill', (category_id, note) => {
  const entry = txn('2025-03-09', 500, { category_id, note });
  expect(paymentsAmong([entry], categories, t)).toEqual([]);
});

test.each([
  ['bills', null, true],
  ['bills', 'sữa', undefined],
  ['power', null, false],
  ['food', null, false],
])('under "%s" the note %p leaves open what was paid: %p', (category_id, note, untold) => {
  const [payment] = paymentsAmong([txn('2025-03-09', 500, { category_id, note })], categories, t);
  expect(payment?.untold).toBe(untold);
});
