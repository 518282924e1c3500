import type { Session } from '@supabase/supabase-js';
import { renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { AppStandIn } from '@/core/app-stand-in';
import type { FamilyMember } from '@/core/records';

import { eligibleParents, inCategory, orderTree, parentMap, rollUpCategories } from './category-tree';
import { HfStandIn } from './hf-stand-in';
import { budget, category, txn, wallet } from './jest-rows';
import {
  useBudgetLabel,
  useCategoryItems,
  useCategoryLabel,
  usePrivateWalletNote,
  useWalletItems,
} from './labels';
import type { Wallet } from './records';
import { useReportRows, useSystemIds } from './system-categories';

const food = category('food', { name: null, default_key: 'food' });
const coffee = category('coffee', { name: 'Cà phê', parent_id: 'food' });
const trips = category('trips', { hidden: true });
const flights = category('flights', { parent_id: 'trips' });
const borrow = category('borrow', { name: 'Mine', kind: 'income', system_key: 'borrow', owner_id: null });
const repay = category('repay', { name: null, system_key: 'debt_repay', owner_id: null });
const categories = [coffee, food, trips, flights, borrow, repay];

const wallets = [
  wallet('Card', { owner_id: 'gone', shared: true, my_role: 'add' }),
  wallet('Joint', { owner_id: 'bo', shared: true, my_role: 'view', kind: 'cash' }),
  wallet('Purse', { kind: 'cash', balance: 1250000 }),
  wallet('Home', { shared: true }),
];

function Household({ children, held = wallets }: PropsWithChildren<{ held?: readonly Wallet[] }>) {
  return (
    <AppStandIn
      session={{ user: { id: 'me' } } as Session}
      members={[{ id: 'm1', user_id: 'bo', name: 'Bo' } as FamilyMember]}
    >
      <HfStandIn categories={categories} wallets={held}>
        {children}
      </HfStandIn>
    </AppStandIn>
  );
}

async function hook<T>(use: () => T, held?: readonly Wallet[]): Promise<T> {
  const wrapper = (props: PropsWithChildren) => <Household {...props} held={held} />;
  return (await renderHook(use, { wrapper })).result.current;
}

test('a category is named by its key in the app, by the person, or by its default', async () => {
  const label = await hook(useCategoryLabel);
  const unknown = category('x', { name: '', default_key: 'toString', system_key: 'from_a_newer_app' });
  expect([borrow, coffee, food, unknown].map(label)).toEqual([
    'Borrow',
    'Cà phê',
    'Food and drink',
    'Other spending',
  ]);
  expect(label({ ...unknown, name: 'New' })).toBe('New');
});

test('pickers offer categories in tree order, hidden ones only when chosen', async () => {
  const items = await hook(useCategoryItems);
  const lines = (selected?: string) =>
    items(categories, selected).map(({ title, sub, indent }) => [indent ? `- ${title}` : title, sub ?? '']);
  expect(lines()).toEqual([
    ['Food and drink', ''],
    ['- Cà phê', 'Food and drink'],
    ['flights', ''],
    ['Borrow', ''],
    ['Debt repayment', ''],
  ]);
  expect(lines('trips').slice(2, 4)).toEqual([
    ['trips', 'Hidden'],
    ['- flights', 'trips'],
  ]);
  expect(items(categories)[1]).toMatchObject({ group: 'expense', keywords: 'Food and drink' });
});

test('of two categories of one name each says whether money comes or goes', async () => {
  const items = await hook(useCategoryItems);
  const adjusted = (['in', 'out'] as const).map((way) =>
    category(way, { system_key: `adjust_${way}`, kind: way === 'in' ? 'income' : 'expense' }),
  );
  expect(items(adjusted).map(({ title, sub }) => [title, sub])).toEqual([
    ['Balance adjustment', 'Money in'],
    ['Balance adjustment', 'Money out'],
  ]);
});

test('wallets stand under whoever shares them', async () => {
  const items = (await hook(useWalletItems))(wallets);
  expect(items.map(({ section, title, sub }) => `${section}: ${title}, ${sub}`)).toEqual([
    'Private wallets: Purse, Cash',
    'Shared by you: Home, Bank',
    'A family member: Card, Bank\u00a0· Add expenses',
    'Shared by Bo: Joint, Cash\u00a0· View only',
  ]);
  expect(items[0]?.right.replace('\u00a0', ' ')).toBe('1,250,000 ₫');
});

test('a budget is named after what it covers', async () => {
  const labels = await hook(useBudgetLabel);
  const meals = { ...budget('b', 5, ['coffee', 'gone', 'food'], 'Purse'), name: '  ' };
  expect([labels.name(meals), labels.scope(meals), labels.firstCat(meals)]).toEqual([
    'Food and drink, Cà phê',
    'Purse',
    food,
  ]);
  const lost = budget('b', 5, ['gone'], 'gone');
  expect([labels.name(lost), labels.scope(lost), labels.firstCat(lost)]).toEqual([
    'Total spending',
    'Wallet you can no longer see',
    null,
  ]);
  expect([labels.name({ ...lost, name: ' Fun ' }), labels.scope(budget('b', 5))]).toEqual([
    'Fun',
    'All wallets',
  ]);
});

test('reports leave out borrowed money and repaid principal by the categories’ keys', async () => {
  const rows = [
    txn('2025-03-02', 900, { kind: 'income', category_id: 'borrow' }),
    txn('2025-03-02', 100, { category_id: 'repay', debt_interest: 4 }),
    txn('2025-03-02', 5, { category_id: 'food' }),
  ];
  const [report, { otherIn, invest }] = await hook(() => [useReportRows(rows), useSystemIds()] as const);
  expect(report.map(({ amount }) => amount)).toEqual([4, 5]);
  expect([otherIn, invest]).toEqual([new Set(['borrow']), new Set()]);
});

test('reports are not reckoned anew when a screen is only drawn again', async () => {
  const rows = [
    txn('2025-03-02', 5, { category_id: 'food' }),
    txn('2025-03-02', 900, { category_id: 'borrow' }),
  ];
  const { result, rerender } = await renderHook(() => useReportRows(rows), { wrapper: Household });
  const before = result.current;
  await rerender(undefined);
  expect(result.current).toBe(before);
});

test('the tree has one level', () => {
  const parents = parentMap(categories, 'me');
  const [one, other, plain] = ['coffee', 'food', null].map((category_id) =>
    txn('2025-03-02', 5, { category_id }),
  );
  if (!one || !other || !plain) throw new Error();
  const rolled = rollUpCategories([one, other, plain], parents);
  expect(rolled).toEqual([{ ...one, category_id: 'food' }, other, plain]);
  expect([
    inCategory('coffee', 'food', parents),
    inCategory('food', 'coffee', parents),
    inCategory(null, 'food', parents),
  ]).toEqual([true, false, false]);
  expect(orderTree([flights, coffee, food]).map(({ cat, depth }) => `${depth} ${cat.id}`)).toEqual([
    '0 flights',
    '0 food',
    '1 coffee',
  ]);
  const parentsFor = (child: Parameters<typeof eligibleParents>[1]) =>
    eligibleParents(categories, child).map(({ id }) => id);
  expect(parentsFor({ id: null, kind: 'expense', owner_id: 'me' })).toEqual(['food']);
  expect([parentsFor(food), parentsFor(repay), parentsFor(coffee)]).toEqual([[], [], ['food']]);
});

test('who sees private wallets is told until a shared one stands beside them', async () => {
  expect(await hook(usePrivateWalletNote, [wallet('Purse')])).toMatch(
    /^Only the owner sees a private wallet/,
  );
  expect(await hook(usePrivateWalletNote)).toBeUndefined();
});
