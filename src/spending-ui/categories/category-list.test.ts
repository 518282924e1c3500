import { category } from '@/spending/jest-rows';

import { categoryLists } from './category-list';
import { sameWallets, scopeToSave } from './category-scope';

const rows = [
  category('food', { name: 'Food', default_key: 'food', sort: 1 }),
  category('cafe', { name: 'Café', parent_id: 'food', sort: 2 }),
  category('home', { name: 'Home', sort: 3 }),
  category('old', { name: 'Old', parent_id: 'food', hidden: true, sort: 4 }),
  category('invest', { kind: 'expense', owner_id: null, system_key: 'invest', sort: 5 }),
  category('pay', { kind: 'income', owner_id: 'me', name: 'Pay', sort: 6 }),
];
const counts = new Map([
  ['cafe', 9],
  ['home', 5],
]);
const ids = (query = '', known: typeof counts | null = counts) => {
  const lists = categoryLists(rows, {
    kind: 'expense',
    query,
    counts: known,
    labelOf: ({ id, name }) => name ?? id,
  });
  return [lists.own, lists.hidden, lists.app].map((list) =>
    list.map(({ cat, depth }) => (depth ? `- ${cat.id}` : cat.id)),
  );
};

test('categories are listed by use, children under their parents, hidden ones and the app’s apart', () => {
  expect(ids()).toEqual([['home', 'food', '- cafe'], ['old'], ['invest']]);
  expect(ids('', null)).toEqual([['food', '- cafe', 'home'], ['old'], ['invest']]);
});

test('a search finds keys too and leaves out the tree', () => {
  expect(ids('cafe')).toEqual([['cafe'], [], []]);
  expect(ids('fo')).toEqual([['food'], [], []]);
});

test('a category is limited only to wallets that can still be used', () => {
  const writable = [{ id: 'cash' }, { id: 'bank' }];
  expect(scopeToSave(true, new Set(['cash']), writable)).toEqual([]);
  expect(scopeToSave(false, new Set(['cash', 'archived']), writable)).toEqual(['cash']);
  expect(scopeToSave(false, new Set(['archived']), writable)).toBeNull();
  expect([sameWallets(['a', 'b'], ['b', 'a']), sameWallets(['a', 'b'], ['a'])]).toEqual([true, false]);
});
