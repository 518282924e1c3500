/*
 * Fixes the arithmetic behind the overview with worked numbers: totals and ratios, the split among
 * owners, the allocation by category, the trend and the comparison with a month ago. Most cases
 * share one small household, declared at the top, whose amounts add up to 1000 in active assets.
 * Changing one of these rows shifts the expected values in several tests at once.
 */
import { asset as assetRow, debt } from '@/core/jest-rows';
import { pctChange } from '@/core/pct-change';
import type { Asset, AssetCategory, Snapshot } from '@/core/records';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import { chartCategorical } from '@/ui/theme';

import { buildAllocationSlices, computeAllocation, computeContribution } from './allocation';
import {
  assetPnlPct,
  assetShareOfTotal,
  buildNetWorthTrend,
  computeNetWorth,
  coverageOf,
  filterAssetsByOwner,
  filterLiabilitiesByOwner,
  fromClosingBefore,
  monthAgoISO,
  oneMonthComparison,
  unrealizedPnlPct,
} from './net-worth';

/**
 * The principal is 0 unless a test gives one, so a plain asset takes no part in gains.
 */
const asset = (id: string, value: number, more: Partial<Asset> = {}) =>
  assetRow(id, value, { principal: 0, ...more });

/**
 * Total assets are derived, which keeps net worth equal to assets minus debts: 500 with debts of
 * 300.3 gives 800.3.
 */
const closing = (as_of: string, net_worth: number, total_liabilities = 0): Snapshot => ({
  id: `${as_of}/${net_worth}`,
  family_id: 'home',
  as_of,
  total_assets: net_worth + total_liabilities,
  total_liabilities,
  net_worth,
  health_overall: null,
  health_stability: null,
  health_liquidity: null,
  health_resilience: null,
  health_diversification: null,
  health_savings: null,
  health_is_complete: false,
  health_scoring_version: 3,
  created_at: '',
  created_by: null,
  updated_by: null,
});

/**
 * An id that is missing here has no owners, and so counts as shared.
 */
const owners: Record<string, string[]> = { flat: ['ann', 'bob', 'cem'], fund: ['ann'] };
const ownersOf = (id: string) => owners[id] ?? [];

/**
 * 0.1 and 0.2 don't add up to exactly 0.3 in floating point, which the totals must hide. 'owed'
 * has a negative principal, and 'sold' is closed, so its 5000 must stay out of the totals.
 */
const assets = [
  asset('cash', 0.1),
  asset('gold', 0.2, { category: 'Gold', principal: 0.1 }),
  asset('flat', 900, { category: 'RealEstate', principal: 600 }),
  asset('fund', 99.7, { category: 'MutualFund', principal: 150 }),
  asset('owed', 0, { principal: -50 }),
  asset('sold', 5000, { status: 'Closed', principal: 1 }),
];
const debts = [
  debt('card', 100.3),
  debt('loan', 300, { owner_id: 'ann' }),
  debt('paid', 77, { status: 'Closed' }),
];

it('adds up what the household has and owes, to the cent', () => {
  // Invested capital is 0.1 + 600 + 150 - 50 = 700.1. The gain leaves out 'cash' and 'owed', which
  // have no positive principal: 0.1 + 300 - 50.3 = 249.8.
  const figures = computeNetWorth(assets, debts);
  expect(figures).toEqual({
    totalAssets: 1000,
    totalLiabilities: 400.3,
    netWorth: 599.7,
    investedCapital: 700.1,
    holdingsCount: 5,
    unrealizedPnl: 249.8,
  });
  // 1000 / 400.3 is about 2.498 and is cut to 2.4, not rounded up to 2.5.
  expect(coverageOf(figures)).toEqual({ ratio: 2.4, decimals: 1 });
  // Assets as a part of assets plus debts: 1000 / 1400.3.
  expect(assetShareOfTotal(figures)).toBeCloseTo(71.4133, 4);
  expect(unrealizedPnlPct(figures)).toBeCloseTo(35.6806, 4);
  expect(assets.map(assetPnlPct)).toEqual([null, 100, 50, expect.closeTo(-33.5333, 4), null, 499900]);

  // Nothing at all must not divide by zero: coverage is null, the assets' share is 100 and the
  // gain 0.
  const nothing = computeNetWorth([], []);
  expect(Object.values(nothing)).toEqual([0, 0, 0, 0, 0, 0]);
  expect([coverageOf(nothing), assetShareOfTotal(nothing), unrealizedPnlPct(nothing)]).toEqual([
    null,
    100,
    0,
  ]);
});

// Below 1 the ratio keeps two decimals, from 1 on just one. Both are cut: 0.975 becomes 0.97 and
// 1.199 becomes 1.1.
it.each([
  [390, 400, { ratio: 0.97, decimals: 2 }],
  [20, 400, { ratio: 0.05, decimals: 2 }],
  [400, 400, { ratio: 1, decimals: 1 }],
  [1199, 1000, { ratio: 1.1, decimals: 1 }],
])('says of %s against %s no more than is covered', (totalAssets, totalLiabilities, coverage) => {
  expect(coverageOf({ ...computeNetWorth([], []), totalAssets, totalLiabilities })).toEqual(coverage);
});

it('gives each person an equal part of what several own', () => {
  // The principal is split like the value, 900 and 600 by three, so the gain in percent stays the
  // same for each owner.
  const held = filterAssetsByOwner(assets, 'ann', ownersOf, 2);
  expect(held.map(({ id, current_value, principal }) => [id, current_value, principal])).toEqual([
    ['flat', 300, 200],
    ['fund', 99.7, 150],
  ]);
  // 300 + 99.7 less the loan of 300; the card has no owner and is not charged to her.
  expect(computeNetWorth(held, filterLiabilitiesByOwner(debts, 'ann')).netWorth).toBe(99.7);

  // The owner filters don't look at the status, so closed rows come through and callers must drop
  // them.
  const shared = filterAssetsByOwner(assets, OWNER_SHARED, ownersOf, 2);
  expect(shared.map(({ id }) => id)).toEqual(['cash', 'gold', 'owed', 'sold']);
  expect(filterLiabilitiesByOwner(debts, OWNER_SHARED).map(({ id }) => id)).toEqual(['card', 'paid']);
  // `toBe` asks for the very same array, not a copy.
  expect(filterAssetsByOwner(assets, FILTER_ALL, ownersOf, 2)).toBe(assets);

  expect(computeContribution(assets, ownersOf, 2)).toEqual([
    { ownerId: 'ann', value: 399.7, pct: expect.closeTo(39.97, 9) },
    { ownerId: 'bob', value: 300, pct: expect.closeTo(30, 9) },
    { ownerId: 'cem', value: 300, pct: expect.closeTo(30, 9) },
    { ownerId: null, value: expect.closeTo(0.3, 9), pct: expect.closeTo(0.03, 9) },
  ]);
});

it.each([
  ['cents', 100.01, 2, [33.33, 33.33, 33.35]],
  ['yen', 100, 0, [33, 33, 34]],
  ['less than one unit each', 0.02, 2, [0, 0, 0.02]],
])('shares out %s so that the parts make the whole, on every screen', (_, value, decimals, parts) => {
  const flat = [asset('flat', value)];
  expect(
    computeContribution(flat, ownersOf, decimals)
      .map((part) => part.value)
      .sort((a, b) => a - b),
  ).toEqual(parts);
  // Not sorted, unlike above: the last owner listed takes the rest, whichever member is looking.
  expect(
    ['ann', 'bob', 'cem'].map(
      (holder) => filterAssetsByOwner(flat, holder, ownersOf, decimals)[0]?.current_value,
    ),
  ).toEqual(parts);
});

it('shares out the assets by category and gathers what the palette has no colour for', () => {
  expect(computeAllocation(assets).map(({ category, pct }) => [category, Number(pct.toFixed(6))])).toEqual([
    ['RealEstate', 90],
    ['MutualFund', 9.97],
    ['Gold', 0.02],
    ['Cash', 0.01],
  ]);
  // A total of 0 gives 0 percent, not NaN.
  expect(computeAllocation([asset('empty', 0)])).toEqual([{ category: 'Cash', value: 0, pct: 0 }]);

  const categories: AssetCategory[] = [
    'Cash',
    'Savings',
    'MutualFund',
    'ETF',
    'Stock',
    'Gold',
    'RealEstate',
    'Insurance',
    'Crypto',
    'Bond',
  ];
  // Values run from 20 down to 11 and add up to 155.
  const ten = categories.map((category, index) => asset(category, 20 - index, { category }));
  const labels = {
    categoryLabel: (category: string) => `${category}!`,
    otherLabel: (n: number) => `${n} more`,
  };
  // Nine categories just fit the palette. With a tenth, eight keep their colours and the last two,
  // 12 + 11 = 23, are gathered in one slice.
  const nine = buildAllocationSlices(ten.slice(0, 9), labels, 'grey');
  expect(nine.map(({ color }) => color)).toEqual(chartCategorical);
  const slices = buildAllocationSlices(ten, labels, 'grey');
  expect(slices).toHaveLength(9);
  expect(slices[0]).toMatchObject({ key: 'Cash', label: 'Cash!', value: 20 });
  expect(slices[8]).toEqual({
    key: '__other__',
    label: '2 more',
    value: 23,
    pct: expect.closeTo((23 / 155) * 100, 9),
    color: 'grey',
  });
});

it('follows the net worth from the first closing in the range to today', () => {
  const snapshots = [closing('2025-01-31', 0), closing('2025-02-28', 200), closing('2025-03-31', 300)];
  const trendFrom = (from: string | null, to: string | null = null) =>
    buildNetWorthTrend({
      snapshots,
      range: { from, to },
      enabled: true,
      liveNetWorth: 250,
      today: '2025-04-10',
    });
  // The closing of 31 March lies past the end of the range and is left out, yet today's live value
  // is still added. Growth is 250 - 200 = 50, a quarter of 200.
  expect(trendFrom('2025-02-28', '2025-03-30')).toEqual({
    has: true,
    values: [200, 250],
    dates: ['2025-02-28', '2025-04-10'],
    growthAbs: 50,
    growthPct: 25,
    sinceDate: '2025-02-28',
  });
  // The first value is 0, so there is an amount but no percentage.
  expect(trendFrom(null)).toMatchObject({ values: [0, 200, 300, 250], growthAbs: 250, growthPct: null });
  // Without a closing in the range the live value alone makes no trend.
  expect(trendFrom('2025-04-01')).toMatchObject({ has: false, values: [], growthAbs: null, sinceDate: null });
});

test.each([
  ['2026-01-05', '2025-12-31'],
  ['2025-12-31', '2025-12-31'],
  ['2025-12-30', '2025-12-20'],
  ['2026-01-16', '2026-01-16'],
  ['2025-12-19', '2025-12-19'],
  [null, null],
])('a range from %s on begins at %s', (from, first) => {
  // A start 5 or 10 days after a closing moves back to it, one 16 days after stays. A start on a
  // closing, before the first one, or null stays too.
  const snapshots = [closing('2025-12-20', 1), closing('2025-12-31', 2), closing('2026-01-31', 3)];
  expect(fromClosingBefore({ from, to: null }, snapshots)).toEqual({ from: first, to: null });
});

it('compares with the latest closing that is a month old', () => {
  // 31 February does not exist and runs over into March: the 3rd in 2025, the 2nd in the leap year
  // 2024.
  expect(['2025-03-31', '2024-03-31', '2025-01-15'].map(monthAgoISO)).toEqual([
    '2025-03-03',
    '2024-03-02',
    '2024-12-15',
  ]);
  const netWorth = computeNetWorth(assets, debts);
  const snapshots = [closing('2025-02-28', 800), closing('2025-03-03', 500, 300.3), closing('2025-03-04', 1)];
  const compare = (today: string) => oneMonthComparison({ snapshots, netWorth, enabled: true, today });
  // The limit is 3 March, and a closing on that very day counts; the one of 4 March is a day too
  // young.
  expect(compare('2025-03-31')).toEqual({
    base: snapshots[1],
    old: false,
    assetsPct: pctChange(1000, 800.3),
    liabilitiesPct: expect.closeTo(33.3, 2),
  });
  // All three compare with the closing of 4 March, which is then 41, 42 and 77 days old.
  expect(['2025-04-14', '2025-04-15', '2025-05-20'].map((day) => compare(day).old)).toEqual([
    false,
    false,
    true,
  ]);
  // The limit is now 1 March, so the base is 800 without debts: assets are up 25 percent, and
  // debts have nothing to be measured against.
  expect(compare('2025-04-01')).toMatchObject({ base: snapshots[0], assetsPct: 25, liabilitiesPct: null });
  expect(compare('2025-03-20')).toMatchObject({ base: null, assetsPct: null, liabilitiesPct: null });
  // The change is divided by the size of the old value without its sign, so from -100 to 50 is a
  // rise of 150 percent; an old value of 0 gives null.
  expect([pctChange(50, -100), pctChange(-150, -100), pctChange(1, 0)]).toEqual([150, -50, null]);
});
