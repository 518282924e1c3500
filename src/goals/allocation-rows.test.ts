/*
 * Checks which assets candidatesOf offers a goal, in what order and with which shares. The tests
 * read one small set of records and vary the goal or the typed changes.
 */
import { asset, goal } from '@/core/jest-rows';

import { candidatesOf } from './allocation-rows';

const owners: Record<string, string[]> = { own: ['lan'], joint: ['lan', 'minh'], his: ['minh'], fund: [] };
const share = (goal_id: string, asset_id: string, percentage: number) => ({
  goal_id,
  asset_id,
  percentage,
  created_at: '',
});

const records = {
  assets: [
    asset('own', 100),
    asset('joint', 100),
    asset('his', 100),
    asset('fund', 100, { category: 'EmergencyFund' }),
    asset('sold', 100, { status: 'Closed' }),
  ],
  allocations: [share('trip', 'his', 20), share('car', 'own', 70), share('trip', 'sold', 5)],
  ownersOf: (id: string) => owners[id] ?? [],
  changes: {},
};

// The trip already holds 20 of 'his', so that asset stays, first and as a misfit, though minh owns
// it. The car takes 70 of 'own', which leaves 30. 'sold' drops out for its status in spite of its
// stored 5.
it("offers a member's goal that member's assets, and what it has already", () => {
  const rows = candidatesOf(goal('trip', { owner_id: 'lan' }), records);
  expect(rows.map(({ asset: { id }, typed, free, misfit }) => [id, typed, free, misfit])).toEqual([
    ['his', '20', 100, true],
    ['own', '', 30, false],
    ['joint', '', 100, false],
  ]);
});

it('offers an emergency fund nothing but emergency funds', () => {
  const fund = goal('safety', { type: 'EmergencyFund', owner_id: 'minh' });
  expect(candidatesOf(fund, records).map((row) => row.asset.id)).toEqual(['fund']);
});

// The emptied 'his' counts as 0 yet stays first: the order goes by stored shares.
it('keeps its order while shares are typed', () => {
  const changes = { his: '', joint: '35' };
  const rows = candidatesOf(goal('trip'), { ...records, changes });
  expect(rows.map((row) => [row.asset.id, row.percentage])).toEqual([
    ['his', 0],
    ['own', 0],
    ['joint', 35],
    ['fund', 0],
  ]);
});
