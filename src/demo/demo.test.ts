/*
 * Pins the sample household to exact figures, so that a change to its data shows up here. The
 * first tests build it directly for given days; the last goes through the functions of demo-source
 * after loading the provide module. Expected counts and dates follow from the day that is set.
 */
import {
  demoAssetSnapshots,
  demoCashflowById,
  demoCashflows,
  demoDebtPaymentById,
  demoDebtPayments,
  demoHousehold,
} from '@/core/demo-source';
import { fixToday } from '@/core/today';
import { goalRowsOf } from '@/goals/goal-progress';
import { computeNetWorth } from '@/overview/net-worth';

import { dayBackFrom } from './calendar';
import { makeDemo } from './household';

it('shows a household whose figures fit together', () => {
  const { household, assetSnapshots } = makeDemo('2025-06-30');
  const { assets, liabilities, snapshots, assetOwners } = household;
  expect(computeNetWorth(assets, liabilities)).toMatchObject({
    totalAssets: 6_108_000_000,
    totalLiabilities: 1_946_000_000,
    netWorth: 4_162_000_000,
    investedCapital: 5_468_000_000,
  });
  expect(new Set(assets.map(({ category }) => category)).size).toBe(15);
  // With two owners there is no single owner_id, and both stand in assetOwners; demo-a08 has no
  // owners and so no key there at all.
  expect(assets[9]).toMatchObject({ id: 'demo-a10', owner_id: null, start_date: '2020-04-12' });
  expect(assetOwners['demo-a10']).toEqual(['demo-m1', 'demo-m2']);
  expect(assetOwners['demo-a08']).toBeUndefined();

  // The latest closing equals the present totals and the older ones are worked back from them:
  // 5.4% less than 6,108 million is 5,778.168 million.
  expect(
    snapshots.map((row) => [row.id, row.as_of, row.total_assets, row.total_liabilities, row.health_overall]),
  ).toEqual([
    ['demo-sn5', '2024-12-31', 5_778_168_000, 2_121_140_000, 73],
    ['demo-sn4', '2025-01-31', 5_827_032_000, 2_086_112_000, 74],
    ['demo-sn3', '2025-02-28', 5_918_652_000, 2_051_084_000, 76],
    ['demo-sn2', '2025-03-31', 5_961_408_000, 2_016_056_000, 76],
    ['demo-sn1', '2025-04-30', 6_046_920_000, 1_981_028_000, 78],
    ['demo-sn0', '2025-05-31', 6_108_000_000, 1_946_000_000, 79],
  ]);
  for (const { id, total_assets } of snapshots) {
    const parts = assetSnapshots.filter(({ snapshot_id }) => snapshot_id === id);
    // Each asset's value is rounded by itself, and so is the total; the sum matches only while the
    // holdings' amounts leave no rounding difference.
    expect(parts.reduce((sum, { value }) => sum + value, 0)).toBe(total_assets);
  }

  const rows = goalRowsOf({ ...household, allocations: household.goalAllocations }, '2025-06-30');
  expect(rows.map(({ goal, target }) => [goal.id, goal.target_date, Math.round(target / 1e6)])).toEqual([
    ['demo-g1', '2026-06-30', 228],
    ['demo-g2', '2028-12-31', 800],
    ['demo-g3', '2047-06-01', 7399],
  ]);
  for (const { goal, target } of rows) expect(goal.target_amount).toBe(target);
});

// A full year has 28 monthly entries and 6 single ones. On January 4th those of the 5th, 8th and
// 10th are still to come, which leaves 31. The four payments of the 15th are missing until that
// day, hence 44 of 48.
it.each([
  ['2025-01-04', 31, 44],
  ['2025-01-05', 32, 44],
  ['2025-01-08', 33, 44],
  ['2025-01-10', 34, 44],
  ['2025-01-15', 34, 48],
])('holds a year of entries that stop at %s', (now, cashflows, payments) => {
  const demo = makeDemo(now);
  expect([demo.cashflows.length, demo.debtPayments.length]).toEqual([cashflows, payments]);
  for (const rows of [demo.cashflows, demo.debtPayments]) {
    const dates = rows.map(({ date }) => date);
    expect(dates).toEqual(dates.toSorted().toReversed());
    expect(dates[0]! <= now).toBe(true);
  }
});

it('counts back over the turn of the year and in short months', () => {
  expect(dayBackFrom('2025-01-20')(1, 5)).toBe('2024-12-05');
  expect(dayBackFrom('2025-03-31')(1, 31)).toBe('2025-02-28');
  expect(dayBackFrom('2024-03-31')(0, 31)).toBe('2024-03-31');
});

it('answers in place of the database, with the day on which the demo began', () => {
  // The day must be fixed before provide is loaded and the household first asked for. Once it is
  // released, the very same object must come back, so a running demo keeps its dates.
  fixToday('2025-06-03');
  jest.requireActual('./provide');
  const household = demoHousehold();
  fixToday();
  expect(demoHousehold()).toBe(household);

  const savings = demoCashflows(['demo-a02']);
  // Eleven deposits and one transfer: the deposit of June 5th lies after June 3rd, which is also
  // why demo-cf-s0 is not found below.
  expect(savings).toHaveLength(12);
  expect(savings.filter(({ type }) => type === 'Out').map(({ id }) => id)).toEqual(['demo-cf-t1']);
  const march = { from: '2025-03-01', to: '2025-03-31' };
  expect(demoCashflows(['demo-a02', 'demo-a05'], march).map(({ id }) => id)).toEqual([
    'demo-cf-t1',
    'demo-cf-t2',
    'demo-cf-f3',
    'demo-cf-s3',
  ]);
  expect(demoCashflows([])).toEqual([]);
  expect(demoDebtPayments('demo-l1', { from: '2025-05-01', to: '' }).map(({ id }) => id)).toEqual([
    'demo-dp-demo-l1-1',
  ]);
  expect(demoDebtPayments('demo-l3')).toEqual([]);
  expect(demoAssetSnapshots(['demo-sn0'])).toHaveLength(16);
  expect(demoCashflowById('demo-cf-t2')).toMatchObject({ type: 'In', kind: 'Transfer' });
  expect(demoCashflowById('demo-cf-s0')).toBeNull();
  expect(demoDebtPaymentById('demo-dp-demo-l6-11')).toMatchObject({ interest: 570_000 });
});
