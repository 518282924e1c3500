import { asset } from '@/core/jest-rows';

import { holderShares, valueTrend } from './category-figures';

test('assets of several people count in equal parts, and the percentages make 100', () => {
  const owners: Record<string, string[]> = { joint: ['lan', 'minh'], ring: ['lan'] };
  const assets = [asset('joint', 200), asset('ring', 50), asset('home', 100)];
  const shares = holderShares(assets, (id) => owners[id] ?? [], 0);
  expect(shares.map(({ ownerId, value, share }) => [ownerId, value, share])).toEqual([
    ['lan', 150, 43],
    ['minh', 100, 29],
    [null, 100, 28],
  ]);
});

test('of more than nine holders the smallest are summed', () => {
  const assets = Array.from({ length: 10 }, (_, place) => asset(`a${place}`, 100 - place));
  const shares = holderShares(assets, (id) => [id], 0);
  expect(shares).toHaveLength(9);
  expect(shares.at(-1)).toMatchObject({ ownerId: undefined, count: 2, value: 92 + 91 });
});

test('a closing without such assets is no point of the chart, which ends today', () => {
  const closings = ['01', '02', '03'].map((month) => ({ id: month, as_of: `2025-${month}-28` }));
  const row = (snapshot_id: string, asset_id: string, value: number) => ({
    snapshot_id,
    asset_id,
    value,
    principal: 0.1,
  });
  const rows = [row('01', 'ring', 10.1), row('01', 'bar', 10.2), row('02', 'home', 500), row('03', 'bar', 9)];
  const today = { date: '2025-03-31', value: 12, cost: 11 };
  expect(valueTrend(closings, rows, new Set(['ring', 'bar']), today)).toEqual([
    { date: '2025-01-28', value: 20.3, cost: 0.2 },
    { date: '2025-03-28', value: 9, cost: 0.1 },
    today,
  ]);
});
