/*
 * Checks how the change between two closings is explained and how closings are listed. Most tests
 * build a pair of closings and the asset rows of each, pass them to `periodReportOf` and look at
 * one part of the result; the last one tests the sums and differences of `closing-items`. The
 * dates matter as much as the amounts, since they decide what counts as new.
 */
import { assetCategoryList } from '@/core/categories';
import { asset, debt } from '@/core/jest-rows';
import type { Snapshot } from '@/core/records';
import { makeDemo } from '@/demo/household';

import { costByClosing, monthItems } from './closing-items';
import { periodReportOf, type PeriodRows } from './period-change';

/**
 * Gives the fields that the tests do not set. Both closings of a pair take the same
 * `total_liabilities` from it, so debts do not move between them.
 */
const [sample] = makeDemo('2026-12-24').household.snapshots;

const closing = (as_of: string, net_worth: number, created_at: string): Snapshot => ({
  ...sample!,
  id: as_of,
  as_of,
  net_worth,
  total_assets: net_worth,
  created_at,
});

/**
 * Rows all of one asset, whose id must match that of the asset passed beside them.
 */
const row = (value: number, principal: number) => ({ asset_id: 'fund', value, principal });

// Both assets started on 2026-01-15 and are missing from the closing before. The one recorded in
// February was already known then, so its 50 of principal is a contribution and 30 a gain. The one
// recorded on 5 December came into the books after that closing, so all 80 counts as contributed.
test.each([
  // Sold and closed before, opened again and bought for 50.
  ['bought again', '2026-02-01', { contribTotal: 50, revalTotal: 30 }],
  ['held for years and recorded late', '2026-12-05', { contribTotal: 80, revalTotal: 0 }],
])('an asset %s', (_case, created_at, change) => {
  // A total of 0 is needed here: with no rows and any other total, the report would stop at
  // `noPrevDetail`.
  const previous = closing('2026-11-30', 0, '2026-11-30T20:00:00+00:00');
  const pair = { previous, closing: closing('2026-12-31', 80, '2026-12-31T20:00:00+00:00') };
  const rows: PeriodRows = { previous: [], closing: [row(80, 50)], realizedByAsset: new Map() };
  const fund = asset('fund', 80, { start_date: '2026-01-15', created_at: `${created_at}T08:00:00+00:00` });
  expect(periodReportOf(pair, rows, [fund], []).change?.bridge).toMatchObject(change);
});

// The fund brings 50 of new principal. With the bank still at 100, contributions are 50 and can
// hold it all; with the bank down to 70 they are 20, so the fund was paid for from within. The
// loan cases keep the 70, which leaves the answer to the loan alone.
test.each([
  ['there before or paid for from elsewhere', 100, [], true],
  ['paid for by another asset', 70, [], false],
  [
    'bought with a loan before the books of the month before were closed',
    70,
    [debt('loan', 20, { created_at: '2026-12-03T08:00:00+00:00', start_date: '2026-12-03' })],
    true,
  ],
  ['beside an old loan', 70, [debt('loan', 20, { created_at: '2026-01-05T08:00:00+00:00' })], false],
  [
    'of a month closed after a later loan',
    70,
    [debt('loan', 20, { created_at: '2026-12-31T08:00:00+00:00', start_date: '2027-01-05' })],
    false,
  ],
])('a new asset %s: a period’s steps have new records in them', (_case, bank, debts, hasNewRecords) => {
  // Value equals principal, so nothing here gains or loses.
  const rowOf = (asset_id: string, value: number) => ({ asset_id, value, principal: value });
  const rows: PeriodRows = {
    previous: [rowOf('bank', 100)],
    closing: [rowOf('bank', bank), rowOf('fund', 50)],
    realizedByAsset: new Map(),
  };
  // Closed four days late, after the loan of 3 December was recorded. Only the loan's start date
  // tells that it does not belong to November.
  const pair = {
    previous: closing('2026-11-30', 100, '2026-12-04T20:00:00+00:00'),
    closing: closing('2026-12-31', bank + 50, '2026-12-31T20:00:00+00:00'),
  };
  expect(periodReportOf(pair, rows, [], debts).change?.hasNewRecords).toBe(hasNewRecords);
});

test('a report names what gained and what lost most', () => {
  // The largest gain and loss stand in the middle, and neither has the largest value, so picking
  // by place or by size would fail.
  const gains = { Stock: 10, Gold: 30, Savings: 20, Bond: -10, RealEstate: -30, Crypto: -20 } as const;
  const said = Object.entries(gains).map(([id, gain], place) => ({ id, gain, value: 900 - place * 100 }));
  // 0 gives the rows before the gain, 1 those after it; the principal stays, so the whole move is
  // a gain or loss.
  const rowsOf = (share: 0 | 1) =>
    said.map(({ id, gain, value }) => ({ asset_id: id, value: value + share * gain, principal: value }));
  const rows: PeriodRows = { previous: rowsOf(0), closing: rowsOf(1), realizedByAsset: new Map() };
  const assets = assetCategoryList.map((category) => asset(category, 1, { category }));
  const pair = { previous: closing('2026-11-30', 1, ''), closing: closing('2026-12-31', 1, '') };
  expect(periodReportOf(pair, rows, assets, []).change).toMatchObject({
    topGain: { category: 'Gold', revalPnl: 30 },
    topLoss: { category: 'RealEstate', revalPnl: -30 },
  });
});

test('a closing counts the gain of what had cost something, and leaves out a percentage of next to nothing', () => {
  const rows = [row(120, 100), row(900, 0)].map((figures) => ({ ...figures, snapshot_id: 'end' }));
  expect(costByClosing(rows).get('end')).toEqual({ cost: 100, pnl: 20 });
  // Given oldest first and expected newest first. 150 after 100 is 50 and 50%; 100 after 1 is 99,
  // with no percentage on so small a base.
  const items = monthItems([
    closing('2024-12-31', 1, ''),
    closing('2026-11-30', 100, ''),
    closing('2026-12-31', 150, ''),
  ]);
  expect(items.map(({ deltaNet, deltaPct, since }) => [deltaNet, deltaPct, since])).toEqual([
    [50, 50, '2026-11-30'],
    [99, null, '2024-12-31'],
    [null, null, null],
  ]);
});
