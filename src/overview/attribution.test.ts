/*
 * Checks how the change between two closings is split into money that moved and gains or losses. A
 * table first takes single assets through purchases, sales and gaps in the records; then come the
 * order of the rows and what is left out of them. Last, 500 generated steps keep their own totals,
 * which the summed gains, the attribution and the bridge together have to reproduce.
 */
import {
  type AttributionCategory,
  type ClosingRow,
  computePeriodAttributionDetailed,
  computePeriodBridge,
  realizedByAssetOf,
} from './attribution';

/**
 * Value comes before principal: `row('a', 110, 100)` has gained 10 that nobody has taken yet.
 */
const row = (asset_id: string, value: number, principal: number): ClosingRow => ({
  asset_id,
  value,
  principal,
});
const gold = () => 'Gold' as const;
/**
 * Only `book` is an account, for which a principal of 0 is handled differently.
 */
const goldOrBook = (id: string) => (id === 'book' ? 'Savings' : 'Gold');

// The closing stands before the opening, then the gain taken, if any. For the asset sold and still
// listed, 0 − 100 − 20 gives −120 paid in; the value fell by 110, so 10 was gained. The account
// with a gain of 3 would come to −103, but the larger fall of 106 counts.
test.each<[string, ClosingRow[], ClosingRow[], number | null, object, boolean]>([
  [
    'that cost nothing and rose',
    [row('a', 150, 0)],
    [row('a', 100, 0)],
    null,
    { contrib: 0, revalPnl: 50 },
    false,
  ],
  ['kept as it was', [row('a', 9, 7)], [row('a', 9, 7)], 0, { contrib: 0, revalPnl: 0 }, false],
  [
    'paid into',
    [row('a', 1267.89, 1033.43)],
    [row('a', 1234.56, 1000.1)],
    0,
    { contrib: 33.33, revalPnl: 0 },
    false,
  ],
  [
    'sold and still listed',
    [row('a', 0, 0)],
    [row('a', 110, 100)],
    20,
    { contrib: -120, revalPnl: 10 },
    false,
  ],
  [
    'emptied, an account',
    [row('book', 0, 0)],
    [row('book', 106, 100)],
    null,
    { contrib: -106, revalPnl: 0 },
    false,
  ],
  [
    'emptied by a value of nothing after withdrawals, an account',
    [row('book', 0, 0)],
    [row('book', 106, 100)],
    3,
    { contrib: -106, revalPnl: 0 },
    false,
  ],
  [
    'sold, by a value of nothing',
    [row('a', 0, 0)],
    [row('a', 110, 100)],
    null,
    { contrib: -110, revalPnl: 0 },
    false,
  ],
  [
    'sold, after it had lost a part of its worth',
    [row('a', 0, 0)],
    [row('a', 80, 100)],
    null,
    { contrib: -80, revalPnl: 0 },
    false,
  ],
  [
    'sold at its very cost',
    [row('a', 0, 0)],
    [row('a', 110, 100)],
    0,
    { contrib: -100, revalPnl: -10 },
    false,
  ],
  [
    'worth nothing any more',
    [row('a', 0, 100)],
    [row('a', 110, 100)],
    null,
    { contrib: 0, revalPnl: -110 },
    false,
  ],
  ['gone from the records', [], [row('a', 110, 100)], 20, { contrib: -110, revalPnl: 0 }, true],
  ['bought', [row('a', 500, 450)], [], 0, { contrib: 450, revalPnl: 50 }, false],
  ['held before, recorded now', [row('old', 500, 450)], [], 0, { contrib: 500, revalPnl: 0 }, true],
])('an asset %s', (_case, closing, opening, realized, amounts, hasTrackingChange) => {
  // A `null` leaves the map empty, which is not the same as a gain of 0. Without an entry, the
  // fall from 110 to 0 is all money taken out; with 0, only the cost of 100 is, and 10 is lost.
  const result = computePeriodAttributionDetailed(closing, opening, goldOrBook, {
    realizedByAsset: new Map(realized === null ? [] : closing.map(({ asset_id }) => [asset_id, realized])),
    heldBefore: (id) => id === 'old',
  });
  expect(result.rows[0]).toMatchObject(amounts);
  expect(result.hasTrackingChange).toBe(hasTrackingChange);
});

test('types are ordered by what they are worth; an empty one and an asset without value say nothing', () => {
  const categories: Record<string, AttributionCategory> = { a: 'Stock', b: 'Gold', c: 'Cash', d: 'Bond' };
  const { rows, hasTrackingChange } = computePeriodAttributionDetailed(
    [row('c', 50, 50), row('b', 10, 10), row('unknown', 90, 90)],
    [row('a', 10, 10), row('b', 10, 10), row('d', 0, 0)],
    (id) => categories[id] ?? 'Other',
  );
  // Stock comes last with a closing value of 0 but is kept, because it opened with 10. Bond has 0
  // in all four amounts and is dropped.
  expect(rows.map(({ category }) => category)).toEqual(['Other', 'Cash', 'Gold', 'Stock']);
  // It is the stock that sets this, gone with a value of 10. The new rows count as bought, since
  // no `heldBefore` is given.
  expect(hasTrackingChange).toBe(true);
  expect(computePeriodAttributionDetailed([], [row('d', 0, 5)], gold)).toEqual({
    rows: [],
    hasTrackingChange: false,
  });
});

test('a year of buying, selling and changing prices comes out as the money that really moved', () => {
  let seed = 7;
  // The fixed seed repeats the same steps in each run, and the products stay small enough to be
  // exact whole numbers.
  const random = (below: number) => (seed = (seed * 48_271) % 2_147_483_647) % below;
  const ids = ['a', 'b', 'c', 'd', 'e'];
  const held = new Map(ids.map((id) => [id, { value: 1000 + random(5000), principal: 1000 + random(5000) }]));
  const closingOf = () => [...held].map(([id, { value, principal }]) => row(id, value, principal));

  // Taken before the loop, as rows with copied numbers, because the steps change the held assets
  // in place.
  const opening = closingOf();
  const flows: { asset_id: string; realized_pnl: number | null }[] = [];
  let [moved, gained] = [0, 0];
  for (let step = 0; step < 500; step++) {
    const asset_id = ids[random(ids.length)] ?? '';
    const asset = held.get(asset_id)!;
    const amount = 1 + random(900);
    if (step % 3 === 0) {
      asset.value += amount;
      asset.principal += amount;
      moved += amount;
    } else if (step % 3 === 1 && amount <= asset.value) {
      // The cost is the sold part of the principal and must be worked out before the value falls.
      // Selling 300 of 1000 with a principal of 800 takes 240 of cost and gains 60.
      const cost = (asset.principal * amount) / asset.value;
      asset.value -= amount;
      asset.principal -= cost;
      flows.push({ asset_id, realized_pnl: amount - cost });
      moved -= amount;
    } else {
      // Takes off at most what the asset is worth, so no value falls below zero. Sales larger than
      // the asset end up here too.
      const change = random(400) - Math.min(200, asset.value);
      asset.value += change;
      gained += change;
    }
  }

  const realizedByAsset = realizedByAssetOf(flows);
  const { rows } = computePeriodAttributionDetailed(closingOf(), opening, gold, { realizedByAsset });
  // Debt grows from 700 to 900, which lowers the net worth by 200 without being money moved or
  // lost.
  const bridge = computePeriodBridge(rows, 700, 900);
  expect(bridge.contribTotal).toBeCloseTo(moved, 6);
  expect(bridge.revalTotal).toBeCloseTo(gained, 6);
  const worth = (closing: ClosingRow[]) => closing.reduce((sum, { value }) => sum + value, 0);
  expect(bridge).toMatchObject({
    openNw: worth(opening) - 700,
    debtChange: 200,
    closeNw: worth(closingOf()) - 900,
  });
  expect(bridge.openNw + moved + gained - 200).toBeCloseTo(bridge.closeNw, 6);
});
