import type { Asset, FamilyMember, Liability } from '@/core/records';
import { makeDemo } from '@/demo/household';
import { FILTER_ALL, holdersOf, OWNER_SHARED } from '@/household/owner-selection';
import { t } from '@/i18n/text';

import {
  activeFilterCount,
  assetPnl,
  type HoldingsFilter,
  listAssets,
  listDebts,
  listTypes,
  NO_FILTER,
} from './holdings-lists';
import { computeNetWorth, filterAssetsByOwner } from './net-worth';

const { household } = makeDemo('2025-06-30');
const { members, assetOwners } = household;
const [minh, lan] = members as readonly [FamilyMember, FamilyMember];
const ownersOf = (id: string) => assetOwners[id] ?? [];
const ownerLabel = (id: string) =>
  ownersOf(id)
    .map((owner) => members.find((member) => member.id === owner)?.name)
    .join(', ') || 'Shared';

const closed: Asset = {
  ...household.assets[0]!,
  id: 'sold',
  name: 'Sold gold',
  category: 'Gold',
  status: 'Closed',
};
const assets = [...household.assets, closed];
const filterOf = (more: Partial<HoldingsFilter>) => ({ ...NO_FILTER, ...more });
const named = (more: Partial<HoldingsFilter>) =>
  listAssets(t, assets, filterOf(more), { ownersOf, ownerLabel }).active.map(({ name }) => name);

it.each([
  ['an accent left out', { query: 'co phieu' }, ['Cổ phiếu ngân hàng']],
  ['words of name, type and owner', { query: 'stocks minh' }, ['Cổ phiếu ngân hàng']],
  ['a brand', { query: 'dong xanh' }, ['Tiết kiệm 12 tháng']],
  ['losses', { profit: 'loss' as const }, ['Quỹ mở cân bằng', 'Đất nền ở tỉnh', 'Bitcoin']],
  ['a holder and a type', { holder: lan.id, category: 'RealEstate' as const }, ['Căn hộ đang ở']],
  ['what nobody holds alone', { holder: OWNER_SHARED, query: 'vang' }, ['Vàng miếng']],
])('finds assets by %s', (_case, filter, names) => {
  expect(named(filter)).toEqual(names);
});

it('keeps closed assets apart, whatever they gained', () => {
  const lists = (more: Partial<HoldingsFilter>) =>
    listAssets(t, assets, filterOf(more), { ownersOf, ownerLabel }).closed.length;
  expect([
    lists({}),
    lists({ profit: 'profit' }),
    lists({ query: 'cash' }),
    lists({ holder: minh.id }),
  ]).toEqual([1, 1, 0, 0]);
  expect([
    assetPnl({ current_value: 0.3, principal: 0.1 }),
    assetPnl({ current_value: 9, principal: 0 }),
  ]).toEqual([0.2, null]);
});

it('adds the types up to the net worth of whoever is chosen', () => {
  for (const holder of [FILTER_ALL, OWNER_SHARED, minh.id, lan.id]) {
    const sum = listTypes(t, assets, filterOf({ holder }), ownersOf, 0).reduce(
      (total, { value }) => total + value,
      0,
    );
    expect(sum).toBe(computeNetWorth(filterAssetsByOwner(assets, holder, ownersOf, 0), []).totalAssets);
  }
  expect(listTypes(t, assets, filterOf({ query: 'real' }), ownersOf, 0)).toEqual([
    { category: 'RealEstate', value: 3_970_000_000, count: 2 },
  ]);
  expect(listTypes(t, assets, filterOf({ query: 'real', holder: lan.id }), ownersOf, 0)).toEqual([
    { category: 'RealEstate', value: 1_575_000_000, count: 1 },
  ]);
});

it('lists closed debts in full while a search narrows the others', () => {
  const paid: Liability = { ...household.liabilities[0]!, id: 'paid', status: 'Closed', owner_id: minh.id };
  const debts = [...household.liabilities, paid];
  const found = listDebts(t, debts, filterOf({ query: 'ben song', holder: OWNER_SHARED }));
  expect(found.active.map(({ name }) => name)).toEqual(['Vay mua ô tô']);
  expect(found.closed).toEqual([paid]);
  expect(listDebts(t, debts, filterOf({ holder: minh.id })).active).toEqual([]);
});

it('offers who holds something, and who is chosen', () => {
  expect(holdersOf([[lan.id], [lan.id, minh.id]], members, FILTER_ALL)).toEqual([minh.id, lan.id]);
  expect(holdersOf([[]], members, lan.id)).toEqual([OWNER_SHARED, lan.id]);
  expect(holdersOf([], members, OWNER_SHARED)).toEqual([OWNER_SHARED]);
  const everything = filterOf({ holder: lan.id, category: 'Gold', profit: 'loss', query: 'x' });
  expect([activeFilterCount(everything, 'layer'), activeFilterCount(everything, 'debt')]).toEqual([3, 1]);
});
