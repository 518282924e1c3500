import assert from 'node:assert/strict';
import { test } from 'node:test';

import { day } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import { asset, debt, household, remove, update } from './wealth-household.ts';

test('the health score follows its pillars', async () => {
  const home = await household();
  await update(home.owner, 'families', home.family, { monthly_income: 100, monthly_expense: 50 });
  await asset(home, { value: 600, category: 'Savings' });
  await asset(home, { value: 300, category: 'EmergencyFund' });
  await asset(home, { value: 100, category: 'Stock' });
  await db.admin(`update assets set liquidity = 'Low' where family_id = $1 and category = 'Stock'`, [
    home.family,
  ]);
  await debt(home, 400, { category: 'Mortgage', interest_rate: 8 });
  type Health = {
    overall_score: number;
    sub_scores: Record<string, { score: number }>;
    status_label: string;
  };
  const health = await db.call<Health>(home.owner, 'get_health_score', {
    p_family: home.family,
    p_as_of: day(),
  });
  assert.deepEqual([health.overall_score, health.status_label], [81, 'Rất khoẻ mạnh']);
  const scores = Object.fromEntries(
    Object.entries(health.sub_scores).map(([key, { score }]) => [key, +score.toFixed(2)]),
  );
  assert.deepEqual(scores, {
    stability: 84,
    liquidity: 100,
    resilience: 100,
    diversification: 5.49,
    savings: 100,
  });
});

test('a household has one retirement goal at a time, and its markets move', async () => {
  const home = await household();
  const retire = {
    p_family_id: home.family,
    p_name: 'Retire',
    p_type: 'Retirement',
    p_target_amount: 0,
    p_target_date: '2050-05-01',
    p_rt_retire_age: 60,
  };
  assert.match(await hintOf(db.call(home.owner, 'save_goal', retire)), /^Mục tiêu nghỉ hưu cần/);
  const complete = { ...retire, p_rt_monthly_spending: 10 };
  for (const age of ['p_rt_current_age', 'p_rt_retire_age', 'p_rt_life_expectancy'])
    assert.equal(await hintOf(db.call(home.owner, 'save_goal', { ...complete, [age]: 61.5 })), '23514', age);
  await db.call(home.owner, 'save_goal', complete);
  assert.equal(await hintOf(db.call(home.owner, 'save_goal', complete)), 'goal_singleton_open');
  const [plan] = await db.admin<{ goal_id: string }>(
    'select goal_id, volatility, life_expectancy, retirement_return from retirement_plans where family_id = $1',
    [home.family],
  );
  assert.deepEqual(
    { ...plan, goal_id: '' },
    { goal_id: '', volatility: 12, life_expectancy: 85, retirement_return: null },
  );

  const archive = (id: string, archived: boolean) =>
    db.call(home.owner, 'set_goal_archived', { p_goal: id, p_archived: archived });
  await archive(plan!.goal_id, true);
  assert.equal(
    await hintOf(db.call(home.owner, 'save_goal', { ...complete, p_goal_id: plan!.goal_id })),
    'goal_archived',
  );
  await db.call(home.owner, 'save_goal', complete);
  assert.equal(await hintOf(archive(plan!.goal_id, false)), 'goal_singleton_open');
  const [fund] = await db.admin<{ id: string }>(
    `select id from goals where family_id = $1 and type = 'EmergencyFund'`,
    [home.family],
  );
  assert.equal(await hintOf(archive(fund!.id, true)), 'bad_goal');
  assert.deepEqual(await remove(home.owner, 'goals', fund!.id), []);
});

test('a goal is as it was typed last, and gives its assets free once it is put away', async () => {
  const home = await household();
  const add = `insert into goals (family_id, name, type, target_date) values ($1, 'New', 'SaveUp', '2030-01-01') returning id`;
  const [{ id } = { id: '' }] = await db.admin<{ id: string }>(add, [home.family]);
  const typed = {
    ...{ name: 'Trip', target_date: '2040-01-01', target_amount: 900, owner_id: home.ownerMember },
    ...{ template: 'travel', illustration_id: 'boat', monthly_contribution: 5, expected_return: 3 },
    ...{ start_date: '2025-01-01', inflation: 2, target_in_today_money: false, note: 'By the sea' },
  };
  const sent = Object.fromEntries(Object.entries(typed).map(([name, value]) => [`p_${name}`, value]));
  await db.call(home.owner, 'save_goal', {
    p_family_id: home.family,
    p_goal_id: id,
    p_type: 'SaveUp',
    ...sent,
  });
  const [stored] = await db.admin(`select ${Object.keys(typed).join()} from goals where id = $1`, [id]);
  assert.deepEqual(stored, typed);

  const share = { p_goal_id: id, p_asset_ids: [await asset(home, { value: 5 })], p_percentages: [100] };
  await db.call(home.owner, 'set_goal_allocations', share);
  await db.call(home.owner, 'set_goal_archived', { p_goal: id, p_archived: true });
  assert.deepEqual(await db.admin('select 1 from goal_allocations where goal_id = $1', [id]), []);
});

test('only emergency-fund assets stand behind the emergency goal, as far as no other goal has them', async () => {
  const home = await household();
  const [goal] = await db.admin<{ id: string }>('select id from goals where family_id = $1', [home.family]);
  const add = `insert into goals (family_id, name, type, target_date) values ($1, 'Trip', 'SaveUp', '2030-01-01') returning id`;
  const [trip] = await db.admin<{ id: string }>(add, [home.family]);
  const shares = (assetId: string, { id } = goal!, percentage = 100) =>
    db.call(home.owner, 'set_goal_allocations', {
      p_goal_id: id,
      p_asset_ids: [assetId],
      p_percentages: [percentage],
    });
  const [savings, reserve] = [
    await asset(home, { value: 5, category: 'Savings' }),
    await asset(home, { value: 5, category: 'EmergencyFund' }),
  ];
  assert.match(await hintOf(shares(savings)), /^Mục tiêu Quỹ dự phòng chỉ nhận/);
  const behind = () =>
    db.admin('select goal_id, percentage from goal_allocations where asset_id = $1 order by 2', [reserve]);
  const all = [{ goal_id: goal!.id, percentage: 100 }];
  assert.deepEqual(await behind(), all);
  await shares(reserve);
  const merge = { p_target: savings, p_sources: [reserve] };
  assert.equal(await hintOf(db.call(home.owner, 'merge_assets', merge)), 'merge_ef_source');
  await update(home.owner, 'assets', reserve, { category: 'Cash' });
  assert.deepEqual(await behind(), []);
  await shares(reserve, trip, 30);
  await update(home.owner, 'assets', reserve, { category: 'EmergencyFund' });
  assert.deepEqual(await behind(), [
    { goal_id: trip!.id, percentage: 30 },
    { goal_id: goal!.id, percentage: 70 },
  ]);
});
