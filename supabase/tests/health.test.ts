import assert from 'node:assert/strict';
import { test } from 'node:test';

import { computeHealthScoreLocal, GOOD_DEBT_CATEGORIES, RISK_GROUP } from '../../src/core/health.ts';
import type { Asset, Liability } from '../../src/core/records.ts';
import { mulberry32 } from '../../src/goals/simulated-markets.ts';
import { day, type Row } from './database.ts';
import { db } from './fresh-database.ts';

const asOf = '2025-06-30';
const random = mulberry32(2025);
const pick = <T>(choices: readonly T[]): T => choices[Math.floor(random() * choices.length)]!;
const amount = (most: number) =>
  pick([0, Math.round(random() * most), Math.round(random() * most * 100) / 100]);
const many = (most: number, make: () => Row) =>
  Array.from({ length: Math.floor(random() * (most + 1)) }, make);

/** Open and closed, begun before, on and after the day that counts. */
const life = () => ({
  status: pick(['Active', 'Active', 'Active', 'Closed']),
  start_date: pick([null, '2020-01-15', asOf, '2025-07-01']),
});

async function fill(table: string, family: string, rows: Row[]) {
  await db.admin(`delete from ${table} where family_id = $1`, [family]);
  const columns = ['family_id', ...Object.keys(rows[0] ?? {})].join(', ');
  await db.admin(
    `insert into ${table} (${columns}) select ${columns} from jsonb_populate_recordset(null::${table}, $1)`,
    [JSON.stringify(rows.map((row) => ({ family_id: family, ...row })))],
  );
}

/** Numbers to nine digits; the history, which only the database knows, left out. */
function comparable(value: unknown): unknown {
  if (typeof value === 'number') return Number(value.toPrecision(9));
  if (typeof value !== 'object' || value === null) return value;
  const known = Object.entries(value).filter(
    ([key]) => !['previous_score', 'previous_as_of', 'delta'].includes(key),
  );
  return Object.fromEntries(known.map(([key, inner]) => [key, comparable(inner)]));
}

test('the database and the device score a hundred households alike', async () => {
  const owner = await db.addPerson('owner@example.com');
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Owner',
  });
  const available = new Set<number>();

  for (let round = 0; round < 100; round++) {
    const [income, expense] = [pick([null, 0, amount(5000)]), pick([null, 0, amount(3000), amount(3000)])];
    await db.admin('update families set monthly_income = $2, monthly_expense = $3 where id = $1', [
      family,
      income,
      expense,
    ]);
    await fill(
      'assets',
      family,
      many(9, () => ({
        name: 'Asset',
        currency: 'VND',
        category: pick(Object.keys(RISK_GROUP)),
        current_value: amount(50_000),
        liquidity: pick(['High', 'High', 'Medium', 'Low']),
        do_not_sell: random() < 0.2,
        ...life(),
      })),
    );
    await fill(
      'liabilities',
      family,
      many(5, () => ({
        name: 'Debt',
        category: pick([...GOOD_DEBT_CATEGORIES, 'CreditCard', 'PersonalLoan']),
        current_balance: amount(30_000),
        interest_rate: pick([null, 0, 4.5, 8, 12.25, 30]),
        ...life(),
      })),
    );

    const stored = await db.call(owner, 'get_health_score', { p_family: family, p_as_of: asOf });
    const assets = await db.admin<Asset>('select * from assets where family_id = $1', [family]);
    const debts = await db.admin<Liability>('select * from liabilities where family_id = $1', [family]);
    const computed = computeHealthScoreLocal(assets, debts, expense, asOf, income);
    assert.deepEqual(comparable(computed), comparable(stored), `household ${round}`);
    available.add(computed.metrics_available);
  }
  assert.deepEqual(available, new Set([0, 2, 4, 5]));
});

test('a score is compared with the last closing only where the same pillars were scored', async () => {
  const owner = await db.addPerson('declares@example.com');
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Me',
  });
  await db.admin(
    `insert into assets (family_id, name, category, currency, liquidity, current_value, principal)
     values ($1, 'Savings', 'Savings', 'VND', 'High', 500, 500)`,
    [family],
  );
  const close = (date: string) =>
    db.call(owner, 'close_month', { p_family: family, p_as_of: date, p_values: '[]' });
  const change = async () => {
    const score = await db.call<{ overall_score: number; delta: number | null }>(owner, 'get_health_score', {
      p_family: family,
      p_as_of: day(),
    });
    return [score.overall_score, score.delta];
  };
  await close(day(-2));
  assert.deepEqual(await change(), [60, 0]);
  await db.admin('update families set monthly_income = 30, monthly_expense = 28 where id = $1', [family]);
  assert.deepEqual(await change(), [43, null]);
  await close(day(-1));
  assert.deepEqual(await change(), [43, 0]);
});
