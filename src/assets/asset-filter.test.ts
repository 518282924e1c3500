import {
  activeFilterCount,
  type AssetFilterItem,
  editedAssetIds,
  matchesAssetFilter,
  NO_ASSET_FILTER,
  ownerFilterUseful,
  ownerOptionsOf,
} from './asset-filter';

const items: AssetFilterItem[] = [
  { name: 'Tiền mặt', ownerLabel: 'Shared', ownerIds: [], category: 'Cash' },
  { name: 'Ring', ownerLabel: 'Ann, Ben', ownerIds: ['ann', 'ben'], category: 'Gold' },
  { name: 'Bars', ownerLabel: 'Ben', ownerIds: ['ben'], category: 'Gold' },
];

test.each([
  [{}, ['Tiền mặt', 'Ring', 'Bars']],
  [{ owner: { kind: 'shared' } }, ['Tiền mặt']],
  [{ owner: { kind: 'member', memberId: 'ann' } }, ['Ring']],
  [{ category: 'Gold', query: 'ben' }, ['Ring', 'Bars']],
  [{ query: 'tien' }, ['Tiền mặt']],
  [{ category: 'Cash', query: 'ben' }, []],
] as const)('%j leaves %j', (filter, names) => {
  const found = items.filter((item) => matchesAssetFilter(item, { ...NO_ASSET_FILTER, ...filter }));
  expect(found.map(({ name }) => name)).toEqual(names);
});

test('the button counts the filters but not the search', () => {
  expect(activeFilterCount({ ...NO_ASSET_FILTER, query: 'ben' })).toBe(0);
  expect(activeFilterCount({ query: '', owner: { kind: 'shared' }, category: 'Gold' }, 1)).toBe(3);
});

test('owners are offered when there are at least two kinds', () => {
  expect(ownerOptionsOf(items, ['ben', 'kim', 'ann'])).toEqual({
    memberIds: ['ben', 'ann'],
    hasShared: true,
  });
  const useful = (memberIds: string[], hasShared: boolean) => ownerFilterUseful({ memberIds, hasShared });
  expect([useful(['a'], false), useful([], true), useful(['a'], true), useful(['a', 'b'], false)]).toEqual([
    false,
    false,
    true,
    true,
  ]);
});

test('a value counts as edited when its number changed', () => {
  const before = { same: '1000', cleared: '0', typed: '', changed: '5' };
  const now = { same: '1000.', cleared: '', typed: '5', changed: '5.01', other: '3' };
  expect([...editedAssetIds(before, now)]).toEqual(['typed', 'changed']);
});
