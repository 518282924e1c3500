/*
 * Checks against a fresh database how assets behave when they are merged, transferred, renewed and
 * closed, and what becomes of their cost, goals, owners and closings. Each test makes a household
 * of its own, acts in it through inserts, updates and database functions, and compares what is
 * read back. `worth` answers with value and cost as one text, so '150 / 75' is 150 that cost 75.
 * Within a test the steps build on each other's figures, so their order matters, and a refusal is
 * recognised by its hint. `saveFor` and `savedFor` link goals to assets and read the links back
 * for the later renewal tests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';

import { day } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import {
  asset,
  debt,
  effect,
  type Household,
  household,
  insert,
  joinAs,
  memberOf,
  update,
  worth,
} from './wealth-household.ts';

test('merged assets keep what was said of each', async () => {
  const home = await household();
  const flow = async (id: string, amount: number) =>
    (await insert(home.owner, 'cashflows', { asset_id: id, type: 'In', amount, date: day() }))[0]!.id;
  const [fund, savings] = [await asset(home, { value: 1 }), await asset(home, { value: 1 })];
  const [bought, paid] = [await flow(fund, 99), await flow(savings, 500)];
  // Said after the 99 came in, so the 120 contains it: from here on a change to that cash flow
  // moves the cost of the fund, but not its value.
  await db.call(home.owner, 'revalue_asset', { p_asset: fund, p_new_value: 120 });
  await db.call(home.owner, 'merge_assets', { p_target: fund, p_sources: [savings] });
  await update(home.owner, 'cashflows', paid, { amount: 50 });
  // The fund brings 120 / 100 and the savings 501 / 501, together 621 / 601. Lowering 500 to 50
  // takes 450 off both figures, which leaves 171 / 151. Lowering 99 to 9 takes 90 off the cost
  // alone, since the 120 was said with that money in it: 171 / 61.
  await update(home.owner, 'cashflows', bought, { amount: 9 });
  assert.equal(await worth(fund), '171 / 61');

  const all = await asset(home, { value: 1 });
  await db.call(home.owner, 'merge_assets', { p_target: all, p_sources: [fund] });
  // A second merge puts 1 / 1 on top, 172 / 62, and the correction from 50 to 40 must still reach
  // both figures through two merges.
  await update(home.owner, 'cashflows', paid, { amount: 40 });
  assert.equal(await worth(all), '162 / 52');

  // What is deleted and typed anew is in what was said of its own one, and not in what was said of the other.
  const typeAnew = async (id: string, amount: number) => {
    await db.call(home.owner, 'delete_cashflow', { p_id: id });
    // Read between the two steps, so that a deletion which changes too much cannot be hidden by
    // the new entry that makes up for it.
    const without = await worth(all);
    await flow(all, amount);
    return [without, await worth(all)];
  };
  // The 9 is in the 120 that was said of the fund, so deleting it lowers the cost alone, from 52
  // to 43, and typing it anew on the merged asset raises the cost alone.
  assert.deepEqual(await typeAnew(bought, 9), ['162 / 43', '162 / 52']);
  // Nothing was said of the savings after their 40 came in, so it counts in both figures: 162 - 40
  // = 122 and 52 - 40 = 12, and back again.
  assert.deepEqual(await typeAnew(paid, 40), ['122 / 12', '162 / 52']);
});

test('merged assets keep totals, closings, owners and the money behind each goal', async () => {
  const home = await household();
  const [child] = await insert(home.owner, 'family_members', {
    family_id: home.family,
    name: 'Child',
    type: 'Child',
  });
  const target = await asset(home, { value: 550, principal: 500 });
  const source = await asset(home, { value: 380, principal: 300 });
  await db.call(home.owner, 'set_asset_owners', { p_asset: target, p_owner_ids: [home.ownerMember] });
  await db.call(home.owner, 'set_asset_owners', {
    p_asset: source,
    p_owner_ids: [child!.id, home.ownerMember],
  });
  // The closing keeps 550 and 380 as they stood before the two new values below. The merge has to
  // add up these rows of the past as well, not only what the assets are worth now.
  await db.call(home.owner, 'close_month', { p_family: home.family, p_as_of: day(-1), p_values: [] });
  await db.call(home.owner, 'revalue_asset', { p_asset: target, p_new_value: 600 });
  await db.call(home.owner, 'revalue_asset', { p_asset: source, p_new_value: 400 });
  const goal = (name: string) =>
    db.asPerson(home.owner, async (ask) => {
      const [row] = await ask<{ id: string }>(
        `select id from save_goal(p_family_id => $1, p_name => $2, p_type => 'SaveUp', p_target_amount => 1000, p_target_date => '2040-01-01')`,
        [home.family, name],
      );
      return row!.id;
    });
  const [a, b, c] = [await goal('A'), await goal('B'), await goal('C')];
  const allocate = (id: string, assets: string[], shares: number[]) =>
    db.call(home.owner, 'set_goal_allocations', {
      p_goal_id: id,
      p_asset_ids: assets,
      p_percentages: shares,
    });
  await allocate(a, [target, source], [50, 25]);
  await allocate(b, [source], [75]);
  // Goal A already has 25% of the source, so 75% is the most that B can have. B's own 75% does not
  // count against it when its share is set again, or the hint would speak of 0%.
  assert.match(await hintOf(allocate(b, [source], [76])), /^Tài sản "Fund" chỉ còn 75% chưa dành/);
  assert.match(await hintOf(allocate(c, [source], [1])), /^Tài sản "Fund" chỉ còn 0% chưa dành/);

  await db.call(home.owner, 'merge_assets', { p_target: target, p_sources: [source] });
  assert.equal(await worth(target), '1000 / 800');
  // Nobody is to think that the money is gone.
  const log = 'select actor_name, details from activity_log where family_id = $1';
  // Exactly one row is expected: the source with the 400 it was worth at the merge, and the name
  // of the asset it went into. Both names are 'Fund' here.
  assert.deepEqual(await db.admin(log, [home.family]), [
    { actor_name: 'Owner', details: { name: 'Fund', value: 400, into: 'Fund' } },
  ]);
  // One row is left for the two that were closed: 550 + 380 = 930 and 500 + 300 = 800. The later
  // values 600 and 400 must not get into it.
  assert.deepEqual(
    await db.admin('select asset_id, value, principal from asset_snapshots where asset_id in ($1, $2)', [
      target,
      source,
    ]),
    [{ asset_id: target, value: 930, principal: 800 }],
  );
  // Shares are weighed by value, so that each goal keeps its money. A had 50% of 600 and 25% of
  // 400, together 400 of 1000, hence 40%. B had 75% of 400, which is 300, hence 30%.
  assert.deepEqual(
    await db.admin(
      'select goal_id, percentage from goal_allocations where asset_id = $1 order by percentage desc',
      [target],
    ),
    [
      { goal_id: a, percentage: 40 },
      { goal_id: b, percentage: 30 },
    ],
  );
  const owners = 'select member_id from asset_contributors where asset_id = $1 order by place';
  // The target's owner stays first and the child follows. The owner of both is listed once,
  // although the source named that member too.
  assert.deepEqual(await db.admin(owners, [target]), [
    { member_id: home.ownerMember },
    { member_id: child!.id },
  ]);
  assert.deepEqual(await db.admin('select 1 from assets where id = $1', [source]), []);
});

test('merged assets keep their foreign money and what they paid', async () => {
  const home = await household();
  const [target, source] = [await asset(home, { value: 250 }), await asset(home, { value: 250 })];
  // Set by hand as admin, ten for either asset, so that the merged one must have 20.
  await db.admin('update assets set foreign_amount = 10 where family_id = $1', [home.family]);
  const paid = await db.call<string>(home.owner, 'pay_debt', {
    p_liability: await debt(home, 5),
    p_amount: 5,
    p_date: day(),
    p_asset: source,
  });
  await db.call(home.owner, 'merge_assets', { p_target: target, p_sources: [source] });
  const [merged] = await db.admin(
    'select foreign_amount, debt_payments.id from assets join debt_payments on asset_id = assets.id where assets.id = $1',
    [target],
  );
  // The payment keeps its id and now points to the target. The join would find no row if it still
  // belonged to the source or had gone with it.
  assert.deepEqual(merged, { foreign_amount: 20, id: paid });
});

test('a lower price for what was sold completely takes nothing back once the asset has become one with another', async () => {
  const home = await household();
  // Run both ways, since the sold bar can be the asset that stays or the one that is merged away,
  // and the sale must behave the same.
  for (const isTarget of [true, false]) {
    const [bar, gold] = [await asset(home, { value: 100 }), await asset(home, { value: 500 })];
    const sale = { asset_id: bar, type: 'Out', amount: 100, date: day(-10) };
    const [row] = await insert(home.owner, 'cashflows', sale);
    const [kept, gone] = isTarget ? [bar, gold] : [gold, bar];
    await db.call(home.owner, 'merge_assets', { p_target: kept, p_sources: [gone] });
    // By this the form knows that what there is now says nothing of what was left.
    const [{ part } = {}] = await db.admin('select part from cashflows where id = $1', [row!.id]);
    // The sale remembers the asset it was made from, whichever of the two was kept.
    assert.equal(part, bar);
    await update(home.owner, 'cashflows', row!.id, { amount: 80, value_before: 80 });
    // The bar was gone completely at 100. With a price of 80 and a worth of 80 before the sale, it
    // still takes 100 off and loses 80 - 100 = -20. The 20 must not turn up in the gold, which
    // stays at 500 / 500.
    assert.deepEqual([await worth(kept), await effect(row!.id)], ['500 / 500', '-100, -20']);
  }
});

test('a small asset merged into a large one takes its goals along, and its beginning is paid into that one, not into the household', async () => {
  const home = await household();
  const [deposit, trip, spent] = [
    await asset(home, { value: 5000 }),
    await asset(home, { value: 40, start: day(-9) }),
    await asset(home, { value: 0 }),
  ];
  // The goals come back in the order of the names in the array, and the indexes below rely on
  // that: 0 is Home, 1 is Trip, 2 is Car.
  const goals = await db.asPerson(home.owner, (ask) =>
    ask<{ id: string }>(
      `select (save_goal(p_family_id => $1, p_name => name, p_type => 'SaveUp', p_target_amount => 9, p_target_date => '2040-01-01')).id
       from unnest(array['Home', 'Trip', 'Car']) as name`,
      [home.family],
    ),
  );
  const share = (goal: string, of: string, percentage: number) =>
    db.call(home.owner, 'set_goal_allocations', {
      p_goal_id: goal,
      p_asset_ids: [of],
      p_percentages: [percentage],
    });
  await share(goals[0]!.id, deposit, 100);
  await share(goals[1]!.id, trip, 80);
  await share(goals[2]!.id, spent, 80);
  // Until its day comes, what is to leave is still there for the trip.
  await db.call(home.owner, 'create_transfer', {
    p_from: trip,
    p_to: await asset(home, { value: 1 }),
    p_amount: 40,
    p_date: day(5),
  });
  await db.call(home.owner, 'merge_assets', { p_target: deposit, p_sources: [trip, spent] });
  const shares = (of: string) =>
    db.admin('select percentage from goal_allocations where asset_id = $1 order by 1', [of]);
  // Home has all of 5000 and Trip 80% of 40, which is 32, out of 5040 together: about 99.2% and
  // 0.6%, kept as whole numbers 99 and 1. Had the small share become 0, the trip would have lost
  // its link. Car had 80% of nothing and gets no share.
  assert.deepEqual(await shares(deposit), [{ percentage: 1 }, { percentage: 99 }]);
  // What the trip began with becomes an ordinary payment into the deposit that remembers its first
  // day in `began`. Only the deposit's own 5000 stays an opening, so the household does not seem
  // to have begun with the 40 twice.
  assert.deepEqual(
    await db.admin(
      `select amount, is_opening, began from cashflows where asset_id = $1 and type = 'In' order by 1`,
      [deposit],
    ),
    [
      { amount: 40, is_opening: false, began: day(-9) },
      { amount: 5000, is_opening: true, began: null },
    ],
  );
  const empty = await asset(home, { value: 0 });
  await share(goals[2]!.id, empty, 80);
  await db.call(home.owner, 'merge_assets', {
    p_target: empty,
    p_sources: [await asset(home, { value: 0 })],
  });
  // Two empty assets give no values to weigh the shares by, so the target's 80% stays as it is.
  assert.deepEqual(await shares(empty), [{ percentage: 80 }]);
  await db.call(home.owner, 'merge_assets', { p_target: empty, p_sources: [deposit] });
  // As soon as there is money on one side, it alone decides: the 80% of the empty target falls
  // away and the deposit's 1 and 99 come along unchanged.
  assert.deepEqual(await shares(empty), [{ percentage: 1 }, { percentage: 99 }]);
});

test('a transfer moves as a whole', async () => {
  const home = await household();
  const [from, to] = [await asset(home, { value: 200, principal: 100 }), await asset(home, { value: 10 })];
  const transfer = { p_from: from, p_to: to, p_amount: 50, p_date: day() };
  assert.match(
    await hintOf(db.call(home.owner, 'create_transfer', { ...transfer, p_to: from })),
    /^Nguồn và đích/,
  );
  await db.call(home.owner, 'create_transfer', transfer);
  // A quarter of the value leaves, 50 of 200, and takes a quarter of the cost with it, 25 of 100.
  // The receiving asset counts the full 50 as cost.
  assert.deepEqual([await worth(from), await worth(to)], ['150 / 75', '60 / 60']);
  // Finds the transfer by the side that receives. Each transfer here is deleted before the next
  // one is made, so the first row is the right one. After the merge further down both sides lie in
  // this asset, and either will do.
  const leg = async () => {
    const legs = `select id from cashflows where asset_id = $1 and kind = 'Transfer'`;
    return (await db.admin<{ id: string }>(legs, [to]))[0]!.id;
  };
  // Changing one side alone would let the two differ, so it is refused, while deleting either side
  // takes back both.
  assert.equal(
    await hintOf(update(home.owner, 'cashflows', await leg(), { amount: 5 })),
    'transfer_leg_locked',
  );
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  assert.deepEqual([await worth(from), await worth(to)], ['200 / 100', '10 / 10']);

  // Sold for less than on file, with nothing left, until the sale is taken back.
  await db.call(home.owner, 'create_transfer', { ...transfer, p_amount: 180, p_raised: -20 });
  // The 180 and the 20 lost on the price empty the asset together, 200 - 20 - 180 = 0, so the
  // whole cost of 100 leaves too. The other asset gets only the 180.
  assert.deepEqual([await worth(from), await worth(to)], ['0 / 0', '190 / 190']);
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  assert.deepEqual([await worth(from), await worth(to)], ['200 / 100', '10 / 10']);

  // A part of gold that is worth twice as much as on file.
  await db.call(home.owner, 'create_transfer', { ...transfer, p_amount: 100, p_value_before: 400 });
  // The asset is first taken to be worth 400, so 100 is a quarter of it: 300 stay, and 75 of the
  // cost.
  assert.deepEqual([await worth(from), await worth(to)], ['300 / 75', '110 / 110']);
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  // Deleting this one does not lead back to 200. That the asset was worth 400 is still said after
  // the transfer is gone, which is why the value is set by hand for the next part.
  assert.deepEqual([await worth(from), await worth(to)], ['400 / 100', '10 / 10']);
  await db.call(home.owner, 'revalue_asset', { p_asset: from, p_new_value: 200 });

  const p_liability = await debt(home, 180);
  const sold = { p_liability, p_asset: from, p_amount: 180, p_date: day(), p_raised: -20 };
  const p_id = await db.call<string>(home.owner, 'pay_debt', sold);
  assert.equal(await worth(from), '0 / 0');
  // Whatever price is typed later, the asset was sold completely. What the sale lost against the
  // 200 has to follow the new price, or 190 and 170 would leave a remainder or go below zero.
  for (const p_amount of [190, 170]) {
    await db.call(home.owner, 'edit_debt_payment', { p_id, p_amount, p_interest: 20, p_date: day() });
    assert.equal(await worth(from), '0 / 0', `sold for ${p_amount}`);
  }
  await db.call(home.owner, 'delete_debt_payment', { p_id });
  assert.equal(await worth(from), '200 / 100');

  // Within one asset it moved nothing, so that it can go from an empty one too.
  await db.call(home.owner, 'create_transfer', transfer);
  await db.call(home.owner, 'merge_assets', { p_target: to, p_sources: [from] });
  // After the merge the asset holds 150 + 60 = 210, and this takes all of it. Both sides of the
  // transfer now lie in one asset and cancel out, so deleting them must not fail for want of
  // money.
  await insert(home.owner, 'cashflows', { asset_id: to, type: 'Out', amount: 210, date: day() });
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  assert.equal(await worth(to), '0 / 0');
});

// The entries after the value are what the new asset should be worth after each transfer of 20 in
// turn. One test is registered for each category.
for (const [category, value, ...worths] of [
  ['Savings', 22, '22 / 22', '42 / 42'], // The interest was renewed with it.
  ['RealEstate', 50, '50 / 50', '50 / 50', '70 / 70'], // A loan paid the rest.
] as const)
  test(`transfers that paid for new ${category} are in its first value, and what is more comes on top`, async () => {
    const home = await household();
    const account = await asset(home, { value: 100 });
    const bought = await asset(home, { category, value, start: day() });
    // A transfer is taken as part of the first value while it still fits. In 50 there is room for
    // two of 20. The third finds only 10 left and comes on top as a whole, hence 70 and not 60. In
    // 22 only the first fits, hence 42.
    for (const [made, worthNow] of worths.entries()) {
      const transfer = { p_from: account, p_to: bought, p_amount: 20, p_date: day() };
      await db.call(home.owner, 'create_transfer', transfer);
      // `made` counts from 0, so the account has 80 after the first transfer. It pays in full,
      // also when the new asset does not grow.
      const left = 80 - 20 * made;
      assert.deepEqual([await worth(account), await worth(bought)], [`${left} / ${left}`, worthNow]);
    }
  });

test('a deposit renewed as a new asset still stands behind its goal, until the transfer is taken back', async () => {
  const home = await household();
  const [old, fund] = [await asset(home, { value: 40 }), await asset(home, { value: 5 })];
  const [renewed, given] = [await asset(home, { value: 0 }), await asset(home, { value: 0 })];
  const partner = await memberOf(await joinAs('full', home.family));
  await db.call(home.owner, 'set_asset_owners', { p_asset: given, p_owner_ids: [partner] });
  const [goal] = await db.asPerson(home.owner, (ask) =>
    ask<{ id: string }>(
      `select (save_goal(p_family_id => $1, p_name => 'Trip', p_type => 'SaveUp', p_target_amount => 40,
        p_target_date => '2040-01-01', p_owner_id => $2)).id`,
      [home.family, home.ownerMember],
    ),
  );
  const share = { p_goal_id: goal!.id, p_asset_ids: [old], p_percentages: [80] };
  await db.call(home.owner, 'set_goal_allocations', share);
  /** Today, and once all that lies ahead has come. */
  const behind = async () => {
    // Both sums run over each asset linked to the goal, so a share that has moved, or been spread
    // over several, still counts.
    const [sum] = await db.admin(
      `select sum(private.held_today(assets) * percentage / 100)::int as today, sum(current_value * percentage / 100)::int as later
       from goal_allocations join assets on assets.id = asset_id where goal_id = $1`,
      [goal!.id],
    );
    return [sum!.today, sum!.later];
  };
  const chosen = async () => {
    const shares = await db.admin('select asset_id from goal_allocations where goal_id = $1', [goal!.id]);
    return shares.map(({ asset_id }) => asset_id);
  };
  // Receiving asset, amount, what the goal has afterwards out of its 80% of 40, which is 32, and
  // the days until the transfer. With 30 gone from the old deposit, 80% of the remaining 10 is 8.
  for (const [p_to, p_amount, left, ahead] of [
    [renewed, 30, 8], // A part of it stays.
    [fund, 40, 0], // Other money is there.
    [given, 40, 0], // It belongs to somebody else.
    [renewed, 40, 32],
    [renewed, 38, 32], // The interest is paid out.
    [renewed, 40, 32, 5], // It matures some days from now.
  ] as const) {
    await db.call(home.owner, 'create_transfer', { p_from: old, p_to, p_amount, p_date: day(ahead) });
    // A transfer that lies ahead leaves today's 32 where it is, so the two figures may differ
    // until its day. Without a fourth entry `ahead` is undefined and `day` falls back to its
    // default.
    assert.deepEqual(await behind(), [ahead ? 32 : left, left]);
    const [leg] = await db.admin<{ id: string }>(
      `select id from cashflows where asset_id = $1 and kind = 'Transfer'`,
      [p_to],
    );
    await db.call(home.owner, 'delete_cashflow', { p_id: leg!.id });
    assert.deepEqual(await behind(), [32, 32]);
    // Not just the sum but the link itself has to return to the old deposit, since the next round
    // starts from it.
    assert.deepEqual(await chosen(), [old]);
  }

  // What was meant for the goal while it was still empty stays with it: the transfer took no goal along.
  await db.call(home.owner, 'set_goal_allocations', { ...share, p_asset_ids: [renewed] });
  await db.call(home.owner, 'create_transfer', { p_from: old, p_to: renewed, p_amount: 40, p_date: day() });
  const [leg] = await db.admin<{ id: string }>('select id from cashflows where asset_id = $1', [renewed]);
  await db.call(home.owner, 'delete_cashflow', { p_id: leg!.id });
  // Taking the transfer back returns only links that it had moved itself. This one was made by
  // hand before, so it must not jump to the old deposit.
  assert.deepEqual(await chosen(), [renewed]);

  // Others add the new deposit with its first value and take the old one's money out, or the other way round.
  await db.call(home.owner, 'set_goal_allocations', share);
  const take = (from: string, amount: number) =>
    db.asPerson(home.owner, (ask) =>
      ask(`insert into cashflows (asset_id, type, amount, date) values ($1, 'Out', $2, $3)`, [
        from,
        amount,
        day(),
      ]),
    );
  const next = await asset(home, { value: 50, start: day(-1) }); // They think of the old one on the day after.
  await take(old, 40);
  // The new deposit began a day before the old one was emptied and still counts as its successor,
  // with 80% of 50.
  assert.deepEqual(await behind(), [40, 40]);
  await take(next, 50);
  const last = await asset(home, { value: 40, start: day() });
  // The other order: the money leaves first, and the new deposit is typed afterwards. 80% of 40 is
  // 32.
  assert.deepEqual(await behind(), [32, 32]);

  // In two parts
  for (const p_amount of [25, 15]) {
    const p_to = await asset(home, { value: 0 });
    await db.call(home.owner, 'create_transfer', { p_from: last, p_to, p_amount, p_date: day() });
  }
  // Checked only after the second part, when the deposit is empty: 80% of 25 and of 15 make 20 +
  // 12 = 32.
  assert.deepEqual(await behind(), [32, 32]);
});

async function saveFor(name: string, home: Household, saved: string) {
  // Makes a new goal at each call, even under a name already used, and gives it the whole of one
  // asset.
  const [goal] = await db.asPerson(home.owner, (ask) =>
    ask<{ id: string }>(
      `select (save_goal(p_family_id => $1, p_name => $2, p_type => 'SaveUp', p_target_amount => 90,
        p_target_date => '2040-01-01')).id`,
      [home.family, name],
    ),
  );
  const share = { p_goal_id: goal!.id, p_asset_ids: [saved], p_percentages: [100] };
  await db.call(home.owner, 'set_goal_allocations', share);
}

/** "goal: asset" of all that is not empty. */
async function savedFor({ family }: Household) {
  // Emptied assets are left out, since a link may stay with them. Equal names give equal lines,
  // and duplicates are kept so that tests can count them.
  const shares = await db.admin<{ share: string }>(
    `select goals.name || ': ' || assets.name as share from goal_allocations
     join goals on goals.id = goal_id join assets on assets.id = asset_id
     where goals.family_id = $1 and current_value > 0 order by 1`,
    [family],
  );
  return shares.map(({ share }) => share);
}

test('a deposit that is renewed as a new asset keeps its goal also when the old one is only said to be empty', async () => {
  const home = await household();
  const renewals = [
    (old: string) => db.call(home.owner, 'revalue_asset', { p_asset: old, p_new_value: 0, p_moved: true }),
    () => asset(home, { value: 42, name: 'Renewed', start: day() }),
  ];
  // The second round runs the steps the other way round. `toReversed` makes a copy: reversing in
  // place would turn both rounds around, as they would share one array.
  for (const steps of [renewals, renewals.toReversed()]) {
    const old = await asset(home, { value: 40, category: 'Savings' });
    await saveFor('Trip', home, old);
    // The second step ignores its argument. Nothing ties the new asset to the old one, so the
    // database must find out by itself that they belong together.
    for (const step of steps) await step(old);
  }
  assert.deepEqual(await savedFor(home), ['Trip: Renewed', 'Trip: Renewed']);
});

test('what else is put aside in the week of a renewed deposit does not go to its goal', async () => {
  const home = await household();
  const [trip, school] = [await asset(home, { value: 40 }), await asset(home, { value: 40 })];
  await saveFor('Trip', home, trip);
  await saveFor('School', home, school);
  await asset(home, { value: 35, start: day(-2) });
  for (const [p_from, name] of [
    [trip, 'New trip'],
    [school, 'New school'],
  ] as const) {
    const p_to = await asset(home, { value: 0, name });
    await db.call(home.owner, 'create_transfer', { p_from, p_to, p_amount: 40, p_date: day() });
  }
  // Together with the 35 from two days ago, this is money of similar size at a similar time. Had
  // either got a share, the list below would have another line, as both go by another name than
  // the two renewed ones.
  await asset(home, { value: 45, start: day() });
  assert.deepEqual(await savedFor(home), ['School: New school', 'Trip: New trip']);
});

test('a deposit renewed through an account that has a goal itself keeps its own', async () => {
  const home = await household();
  const [old, account] = [
    await asset(home, { value: 40 }),
    await asset(home, { value: 300, name: 'Account' }),
  ];
  const renewed = await asset(home, { value: 0, name: 'Renewed' });
  await saveFor('Trip', home, old);
  await saveFor('Reserve', home, account);
  // The account has 340 in between and 300 at the end. The trip must pass through it without
  // staying there, and the account's own goal must not leave with the 40.
  for (const [p_from, p_to] of [
    [old, account],
    [account, renewed],
  ]) {
    await db.call(home.owner, 'create_transfer', { p_from, p_to, p_amount: 40, p_date: day() });
  }
  assert.deepEqual(await savedFor(home), ['Reserve: Account', 'Trip: Renewed']);
});

test('an asset closes only when it is empty on every day to come', async () => {
  const home = await household();
  const fund = await asset(home, { value: 100 });
  const close = (closed = true) =>
    db.call(home.owner, 'set_asset_closed', { p_asset: fund, p_closed: closed });
  assert.equal(await hintOf(close()), 'asset_close_not_empty');
  const [sale] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'Out',
    amount: 100,
    date: day(9),
  });
  // The sale empties the fund, but only in nine days. Until then it holds money, so closing is
  // refused with another hint than before.
  assert.equal(await hintOf(close()), 'asset_close_pending');
  await update(home.owner, 'cashflows', sale!.id, { date: day(-2) });
  await close();
  assert.equal(
    await hintOf(insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 1, date: day() })),
    'asset_closed',
  );
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: sale!.id })), 'asset_closed');
  // A note changes no amount, so it can still be edited in a closed asset, while adding and
  // deleting cash flows are refused.
  assert.equal((await update(home.owner, 'cashflows', sale!.id, { note: 'sold' })).length, 1);
  await close(false);

  // What is to be paid off is still owed today.
  const loan = await debt(home, 100);
  await db.call(home.owner, 'pay_debt', { p_liability: loan, p_amount: 100, p_date: day(3) });
  const closed = db.call(home.owner, 'set_liability_closed', { p_liability: loan, p_closed: true });
  assert.equal(await hintOf(closed), 'liability_close_pending');
});
