import { budget, category } from '@/spending/jest-rows';

import {
  type BudgetForm,
  budgetFormOf,
  budgetInputOf,
  canSaveBudget,
  newBudgetForm,
  withoutLostCategories,
  withCategoryToggled,
  withScope,
  withTotalToggled,
} from './budget-form';

const form = (more: Partial<BudgetForm>): BudgetForm => ({ ...newBudgetForm(null), amount: 1, ...more });

test.each<[saved: boolean, Partial<BudgetForm>]>([
  [true, { covers: 'total' }],
  [true, { covers: ['food'] }],
  [true, { covers: ['food', 'fuel'], name: 'Daily' }],
  [false, { covers: ['food', 'fuel'], name: '  ' }],
  [false, { covers: [] }],
  [false, { covers: 'total', amount: 0 }],
  [false, { covers: 'total', amount: 1e15 }],
])('saved: %s, %j', (saved, more) => {
  expect(canSaveBudget(form(more))).toBe(saved);
});

test('all spending and categories exclude each other', () => {
  const total = withTotalToggled(form({ covers: ['food'] }));
  expect(total.covers).toBe('total');
  expect(withTotalToggled(total).covers).toEqual([]);
  const both = withCategoryToggled(withCategoryToggled(total, 'fuel'), 'food');
  expect(both.covers).toEqual(['fuel', 'food']);
  expect(withCategoryToggled(both, 'fuel').covers).toEqual(['food']);
});

test('categories chosen here and deleted since are no choice any more', () => {
  const [opened, there] = [form({ covers: ['food', 'pets'] }), [category('food'), category('fuel')]];
  const chosen = { ...opened, covers: ['food', 'pets', 'fuel'] };
  expect(withoutLostCategories(chosen, opened, there).covers).toEqual(['food', 'fuel']);
  // What nobody touched is saved as it is stored by then.
  expect(withoutLostCategories(opened, opened, there)).toBe(opened);
});

test('in another scope only what is free there stays chosen', () => {
  const budgets = [budget('a', 1, ['food'], 'card'), budget('b', 1, [], 'card'), budget('c', 1, ['fuel'])];
  const scoped = (covers: BudgetForm['covers'], wallet: string | null, editing: string | null = null) =>
    withScope(form({ covers }), wallet, budgets, editing).covers;
  expect(scoped(['food', 'fuel'], 'card')).toEqual(['fuel']);
  expect(scoped(['food', 'fuel'], null)).toEqual(['food']);
  expect(scoped('total', 'card')).toEqual([]);
  expect(scoped('total', 'card', 'b')).toBe('total');
});

test('an edit sends what was changed, and the rest as it is stored by now', () => {
  const opened = budgetFormOf({ ...budget('a', 100, ['food'], 'card'), name: 'Food', icon: 'g:gift' });
  const stored = {
    ...budget('a', 250, ['food', 'fuel'], 'card'),
    name: 'Daily',
    icon: 'g:car',
    color: 'sky',
  };
  expect(budgetInputOf({ ...opened, note: 'Mornings' }, opened, stored)).toEqual({
    id: 'a',
    walletId: 'card',
    categoryIds: ['food', 'fuel'],
    name: 'Daily',
    amount: 250,
    look: { icon: 'g:car', color: 'sky', note: 'Mornings' },
  });
});
