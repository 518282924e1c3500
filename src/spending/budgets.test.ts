/*
 * Tests which expenses a budget counts and what follows from them: the sum, the projection to the
 * period's end and the status. Further tests cover the rules that keep budgets of one wallet apart
 * from those over all wallets, and the choice of budgets to show first.
 */
import {
  budgetIncludes,
  budgetProgress,
  hasTotalIn,
  takenCategories,
  topBudgets,
  usedPercentOf,
} from './budgets';
import { parentMap } from './category-tree';
import { budget, category, txn } from './jest-rows';
import type { Txn } from './records';

const april = { start: '2025-04-01', end: '2025-04-30' };

// On 10 April ten of 30 days have gone, so 400 becomes 400 / 10 × 30 = 1200, and 200 still to come
// is added once: 1400. On the 5th the projection is 2400, but fewer than seven days give no
// warning. After the period it is simply what was spent.
test.each([
  // Spent up to today, still to come, limit, today → projection and status
  [400, 0, 1000, '2025-04-10', 1200, 'pace'],
  [400, 0, 1000, '2025-04-05', 2400, 'ok'],
  [400, 200, 1000, '2025-04-10', 1400, 'pace'],
  [800, 0, 1000, '2025-04-10', 2400, 'near'],
  [1001, 0, 1000, '2025-04-10', 3003, 'over'],
  [400, 0, 1000, '2025-05-01', 400, 'ok'],
  [0, 0, 0, '2025-04-10', 0, 'ok'],
  [1, 0, 0, '2025-04-10', 3, 'over'],
  // 2.40 of 3.00 is 80 %, though not in binary fractions.
  [2.4, 0, 3, '2025-04-30', 2.4, 'near'],
])('%d spent and %d to come of %d, on %s', (spent, coming, amount, today, projected, status) => {
  const others = txn('2025-04-01', 7, { owner_id: 'bo' });
  // Two equal halves count as repeated spending. A single payment would outweigh the rest of its
  // group, and nothing would be projected from it.
  const halves = [txn('2025-04-01', spent / 2), txn('2025-04-02', spent / 2)];
  const rows = [...halves, txn('2025-04-20', coming), others, txn('2025-05-01', 99)];
  expect(budgetProgress(rows, [budget('b', amount)], april, 'me', today)).toMatchObject([
    { spent: spent + coming, projected, status },
  ]);
});

test.each([
  ['alone', 0, 750],
  ['with a light bulb in its category', 20, 810],
])('rent paid early in the month is no pace, %s', (_case, bulb, projected) => {
  const food = ['2025-04-02', '2025-04-09'].map((date) => txn(date, 50, { category_id: 'food' }));
  const home = [450, bulb].map((amount) => txn('2025-04-05', amount, { category_id: 'home' }));
  // Only the food, 100 in ten days, is projected: 300 + 450 = 750. The bulb is repeated spending
  // too, the rent beside it is not: 120 × 3 + 450 = 810.
  expect(budgetProgress([...home, ...food], [budget('b', 1000)], april, 'me', '2025-04-10')).toMatchObject([
    { spent: 550 + bulb, projected, status: 'ok' },
  ]);
});

test('1.10 and 2.20 use up 3.30 and no more', () => {
  const rows = [txn('2025-04-01', 1.1), txn('2025-04-02', 2.2)];
  expect(budgetProgress(rows, [budget('b', 3.3)], april, 'me', '2025-04-30')).toMatchObject([
    { spent: 3.3, ratio: 1, left: 0, status: 'near' },
  ]);
});

test('a hundred percent are used only when nothing is left and nothing over', () => {
  // 0.996 and 1.004 both round to 100 and are then moved a point to their own side of the limit.
  expect([0.284, 0.996, 1, 1.004, 1.25].map(usedPercentOf)).toEqual([28, 99, 100, 101, 125]);
});

test('each expense counts where it belongs', () => {
  const budgets = {
    total: budget('total', 1),
    food: budget('food', 1, ['food']),
    saving: budget('saving', 1, ['invest']),
    cardTotal: budget('cardTotal', 1, [], 'card'),
    bankFood: budget('bankFood', 1, ['food'], 'bank'),
  };
  const context = {
    me: 'me',
    budgets: Object.values(budgets),
    excludeFromTotal: new Set(['invest']),
    parentOf: parentMap([category('coffee', { parent_id: 'food' })], 'me'),
  };
  const countedBy = (more: Partial<Txn>) =>
    context.budgets
      .filter((each) => budgetIncludes(each, txn('2025-04-01', 5, more), context))
      .map(({ id }) => id);
  expect(countedBy({ category_id: 'coffee' })).toEqual(['total', 'food']);
  // The card has a total budget of its own, which takes the entry from the total over all wallets
  // but not from "food".
  expect(countedBy({ category_id: 'coffee', wallet_id: 'card' })).toEqual(['food', 'cardTotal']);
  // In the bank it is the other way round: "bankFood" claims the category, and the total still
  // counts the entry.
  expect(countedBy({ category_id: 'coffee', wallet_id: 'bank' })).toEqual(['total', 'bankFood']);
  // A wallet's budget counts whoever spends there; those over all wallets count only the person's
  // own expenses.
  expect(countedBy({ category_id: 'coffee', wallet_id: 'bank', owner_id: 'bo' })).toEqual(['bankFood']);
  expect(countedBy({ category_id: 'coffee', inherited: true })).toEqual([]); // Spent by somebody who has gone.
  expect(countedBy({ category_id: 'invest', wallet_id: 'card' })).toEqual(['saving']);
  expect(countedBy({})).toEqual(['total']);
  expect(countedBy({ kind: 'income', category_id: 'food' })).toEqual([]);
});

test('the sheet keeps scopes apart, and category budgets show first', () => {
  const budgets = [
    budget('all', 10),
    budget('food', 10, ['food', 'fuel']),
    budget('card', 10, ['food'], 'card'),
  ];
  expect(takenCategories(budgets, null, null)).toEqual(
    new Map([
      ['food', 'food'],
      ['fuel', 'food'],
    ]),
  );
  // The budget being edited does not block its own categories.
  expect(takenCategories(budgets, 'card', 'card').size).toBe(0);
  expect([
    hasTotalIn(budgets, null, 'food'),
    hasTotalIn(budgets, null, 'all'),
    hasTotalIn(budgets, 'card', null),
  ]).toEqual([true, false, false]);
  const rows = [txn('2025-04-01', 9, { category_id: 'fuel' }), txn('2025-04-01', 9, { wallet_id: 'card' })];
  const progress = budgetProgress(rows, budgets, april, 'me', '2025-04-10');
  // "all" has used 18 of 10, "food" 9 of 10. The card's entry has no category, so the card's
  // budget stays at 0.
  expect(progress.map(({ id }) => id)).toEqual(['all', 'food', 'card']);
  expect(topBudgets(progress, 1)).toMatchObject([{ id: 'food' }]);
  expect(topBudgets(progress.slice(0, 1), 5)).toMatchObject([{ id: 'all' }]);
});
