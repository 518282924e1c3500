import { budget, category } from '@/spending/jest-rows';
import type { Budget, Category } from '@/spending/records';

import { categoryLists } from './category-list';
import { sameWallets, scopeToSave } from './category-scope';
import { mergeTargets } from './merge-targets';
import { losesBudget } from './merged-budgets';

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
  const saved = (everywhere: boolean, ...ticked: string[]) => scopeToSave({ everywhere, ticked }, writable);
  expect(saved(true, 'cash')).toEqual([]);
  expect(saved(false, 'cash', 'archived')).toEqual(['cash']);
  expect(saved(false, 'archived')).toBeNull();
  expect([sameWallets(['a', 'b'], ['b', 'a']), sameWallets(['a', 'b'], ['a'])]).toEqual([true, false]);
});

test('what was spent is merged with other spending, never into what a wallet was said to hold', () => {
  const appOwn = (key: string) => category(key, { owner_id: null, system_key: key });
  const all = [...rows, appOwn('adjust_out'), appOwn('card_charge'), appOwn('lend')];
  expect(mergeTargets(all, rows[1]!).map(({ id }) => id)).toEqual(['food', 'home', 'invest', 'lend']);
});

test('a merged category loses its own budget where the other has one for the same wallets', () => {
  const [food, cafe, invest] = [
    category('food'),
    category('cafe'),
    category('invest', { system_key: 'invest' }),
  ];
  const own = budget('own', 5, ['cafe']);
  const loses = (into: Category, ...others: Budget[]) => losesBudget([own, ...others], cafe, into);
  expect([
    loses(food),
    loses(food, budget('wide', 9, ['food', 'fun'])),
    loses(food, budget('other wallet', 9, ['food'], 'cash')),
    loses(invest),
    losesBudget([budget('both', 9, ['cafe', 'food'])], cafe, food),
  ]).toEqual([false, true, false, true, false]);
});
