import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { day, openDatabase, type TestDatabase } from './database.ts';
import { fullHousehold } from './full-household.ts';

let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

/** Numbers that are the same in every currency. */
const noMoney = /rate|age$|expectancy|return|inflation|volatility|health|foreign_amount/;

test('a change of the currency converts every amount that is stored', async () => {
  const person = (role: string) => db.addPerson(`${role}@example.com`);
  const owner = await person('owner');
  const others = { full: await person('full'), basic: await person('basic'), viewer: await person('viewer') };
  const { spareAsset } = await fullHousehold(db, { owner, ...others }, 'Home');
  // Sold with a gain, of twice what it was worth.
  const sale = { asset_id: spareAsset, type: 'Out', amount: 122, date: day(), value_before: 610 };
  await db.call(owner, 'insert cashflows', sale);
  for (const more of [
    'goals set monthly_contribution = 40, ef_monthly_expense = 60, target_amount = 80',
    'families set monthly_income = 90, monthly_expense = 50',
    'liabilities set original_amount = 800',
    'debt_payments set interest = 2',
    'hf_transactions set debt_interest = 4',
  ])
    await db.admin(`update ${more}`);

  const columns = await db.admin<{ table: string; column: string }>(
    `select table_name as table, column_name as column from information_schema.columns
     join information_schema.tables using (table_schema, table_name)
     where table_schema = 'public' and table_type = 'BASE TABLE' and data_type = 'numeric' and table_name !~ '^market'`,
  );
  const sums = async () => {
    const found: Record<string, number> = {};
    for (const { table, column } of columns.filter((one) => !noMoney.test(one.column))) {
      const [row] = await db.admin<{ sum: number }>(
        `select coalesce(sum(${column}), 0) as sum from ${table}`,
      );
      found[`${table}.${column}`] = row!.sum;
    }
    return found;
  };
  const stored = await sums();
  await db.call(owner, 'change_base_currency', { p_to: 'USD', p_rate: 2 });
  assert.deepEqual(
    await sums(),
    Object.fromEntries(Object.entries(stored).map(([name, sum]) => [name, sum / 2])),
  );
  assert.ok(Object.values(stored).every((sum) => sum !== 0));
});
