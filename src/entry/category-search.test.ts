import { categoryLook } from '@/spending/looks';
import { category } from '@/spending/jest-rows';

import { searchCategories } from './category-search';

const categories = [
  category('Ăn uống', { default_key: 'food' }),
  category('Đi chợ', { default_key: 'groceries' }),
  category('Xe công nghệ', { default_key: 'ride_hailing' }),
  category('Sửa chữa', { default_key: 'repairs' }),
  category('Thú cưng', { default_key: 'pets' }),
  category('Trả nợ', { system_key: 'debt_repay' }),
  category('Làm đẹp'),
  category('Xe'),
  category('Lương', { system_key: 'salary', kind: 'income' }),
];
const items = categories.map((each) => ({
  id: each.id,
  title: each.name ?? '',
  group: each.kind,
  indent: false,
  look: categoryLook(each),
  keywords: each.default_key ?? '',
}));

test.each([
  ['grab', ['Xe công nghệ', 'Ăn uống']],
  ['xe', ['Xe', 'Xe công nghệ', 'Sửa chữa', 'Ăn uống']],
  ['Trà s', ['Ăn uống']],
  ['tra s', ['Ăn uống']],
  ['trả', ['Trả nợ']],
  // Its own accents come before others.
  ['sữa', ['Đi chợ', 'Ăn uống', 'Sửa chữa']],
  ['chó', ['Thú cưng', 'Đi chợ']],
  ['cắt tóc', ['Làm đẹp']],
  ['thưởng', ['Lương']],
  ['pets', ['Thú cưng']],
  ['xyz', []],
])('categories are found by what people pay for: %s', (typed, found) => {
  expect(searchCategories(items, categories, typed).map(({ title }) => title)).toEqual(found);
});
