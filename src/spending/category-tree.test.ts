/*
 * Checks that entries of two people in shared wallets meet in one set of categories. One
 * `parentMap` is built for 'me', and counting, roll-up, filtering and budget sums all read it, so
 * they must agree on where each of the other member's entries belongs.
 */
import { budgetProgress } from './budgets';
import { countCategories, inCategory, parentMap, rollUpCategories } from './category-tree';
import { budget, category, txn } from './jest-rows';
import { filterableCategories } from './wallets';

test("another member's category counts as one's own of the same key, else of the same name", () => {
  const others = [
    category('their food', { default_key: 'food', name: 'Chợ', owner_id: 'bo' }),
    category('their snacks', { name: ' snacks', owner_id: 'bo', parent_id: 'their food' }),
    category('their noodles', { name: 'Phở', owner_id: 'bo', parent_id: 'their food' }),
    category('their snack money', { name: 'Snacks', kind: 'income', owner_id: 'bo' }),
  ];
  // The nameless category can match by its starter key only, while the snacks match by name once
  // the picture is left out.
  const own = [
    category('my food', { default_key: 'food', name: null }),
    category('my snacks', { name: 'Snacks 🍿', parent_id: 'my food' }),
  ];
  const parents = parentMap([...others, ...own], 'me');
  const rows = others.map(({ id }) => txn('2025-03-02', 5, { category_id: id, owner_id: 'bo' }));
  const categoriesOf = (counted: readonly { category_id: string | null }[]) =>
    counted.map(({ category_id }) => category_id);
  // The noodles have no counterpart and stay themselves; the snack money shares a name but is of
  // another kind, so it isn't merged.
  expect(categoriesOf(countCategories(rows, parents))).toEqual([
    'my food',
    'my snacks',
    'their noodles',
    'their snack money',
  ]);
  // The noodles' parent is the other member's food, which `parentMap` has already replaced by 'my
  // food'.
  expect(categoriesOf(rollUpCategories(rows, parents))).toEqual([
    'my food',
    'my food',
    'my food',
    'their snack money',
  ]);
  expect(inCategory('their snacks', 'my snacks', parents)).toBe(true);
  expect(
    filterableCategories([...others, ...own], 'me', categoriesOf(rows), null, new Map()).map(({ id }) => id),
  ).toEqual(['their noodles', 'their snack money', 'my food', 'my snacks']);
  const [progress] = budgetProgress(
    rows,
    [budget('b', 50, ['my food'], 'cash')],
    { start: '2025-03-01', end: '2025-03-31' },
    'me',
    '2025-03-02',
    new Set(),
    parents,
  );
  // Three entries of 5 roll up into 'my food'; the fourth stays outside the budget.
  expect(progress?.spent).toBe(15);
});
