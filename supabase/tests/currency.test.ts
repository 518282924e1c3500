/*
 * Changes the base currency of whole households and checks that amounts, balances and quantities
 * still fit together. The first test compares the sums of all money columns before and after, with
 * a second household as a control. The other two follow single wallets, assets and debts through
 * rounding and through a currency that is first foreign and then the household's own. In those,
 * entries are deleted after the change, because undoing them shows whether the converted parts
 * still add up to the converted whole.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';

import { day } from './database.ts';
import { db } from './fresh-database.ts';
import { fullHousehold } from './full-household.ts';

/** Numbers that are the same in every currency. */
const noMoney = /rate|age$|expectancy|return|inflation|volatility|health|foreign/;

// The columns are read from the database itself, so a new numeric column is covered at once. It
// must then hold an amount in the test data, or have a name that noMoney matches.
test('a change of the currency converts every amount of the household, and none of another', async () => {
  // Both households get the same data, which makes each of them exactly half of every sum. The
  // expected factor below rests on that.
  async function settle(place: string) {
    const person = (role: string) => db.addPerson(`${role}@${place}.example.com`);
    const owner = await person('owner');
    const others = {
      full: await person('full'),
      basic: await person('basic'),
      viewer: await person('viewer'),
    };
    const { spareAsset, flow } = await fullHousehold(db, { owner, ...others }, place);
    await db.call(owner, 'delete_cashflow', { p_id: flow }); // The activity log names its amount.
    // Sold with a gain, of twice what it was worth.
    const sale = { asset_id: spareAsset, type: 'Out', amount: 120, date: day(), value_before: 600 };
    await db.call(owner, 'insert cashflows', sale);
    return owner;
  }
  // Both are created, but just the first owner is kept, as the one who changes the currency.
  const [owner] = [await settle('home'), await settle('next')];
  // Fills amounts that would otherwise stay empty or zero. The updates are not limited to one
  // household, so the two remain equal.
  for (const more of [
    'goals set monthly_contribution = 40, ef_monthly_expense = 60, target_amount = 80',
    'families set monthly_income = 90, monthly_expense = 50',
    'liabilities set original_amount = 800',
    'debt_payments set interest = 2, owed_before = 4',
    'cashflows set raised = 6',
    'hf_transactions set debt_interest = 2 where asset_cashflow_id is null',
  ])
    await db.admin(`update ${more}`);

  const columns = await db.admin<{ table: string; column: string }>(
    `select table_schema || '.' || table_name as table, column_name as column from information_schema.columns
     join information_schema.tables using (table_schema, table_name)
     where table_schema in ('public', 'private') and table_type = 'BASE TABLE' and data_type = 'numeric'
       and table_name !~ '^(market|explained_gaps|deleted_entries)'`,
  );
  // This amount sits inside JSON, where the search for numeric columns cannot find it, so it is
  // added by hand.
  columns.push({ table: 'activity_log', column: `(details ->> 'amount')::numeric` });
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
  // At a rate of 2 the owner's half of each sum is halved and the other half stays: 0.25 + 0.5 =
  // 0.75. A column that was missed would remain at 1, and one converted for both households would
  // drop to 0.5.
  await db.call(owner, 'change_base_currency', { p_to: 'USD', p_rate: 2 });
  // One household's amounts are half of what they were, the other's are the same.
  assert.deepEqual(
    await sums(),
    Object.fromEntries(Object.entries(stored).map(([name, sum]) => [name, sum * 0.75])),
  );
  // Zero times 0.75 is still zero, so a column without data would pass the comparison unnoticed.
  // This makes sure that each one was really tested.
  assert.ok(Object.values(stored).every((sum) => sum !== 0));
});

test('wallets keep their balance in another currency, and whatever was recorded can still be deleted', async () => {
  const owner = await db.addPerson('rounding@example.com');
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Me',
  });
  // Returns the first column of the first row, so the query has to find at least one row.
  const one = async <T>(text: string, id: string) => Object.values((await db.admin(text, [id]))[0]!)[0] as T;

  // Each entry is rounded by itself: three of 1.67 are a cent more than the 5.00 that they took.
  const { id: wallet } = await db.call<{ id: string }>(owner, 'hf_save_wallet', {
    p_id: null,
    p_name: 'Bank',
    p_kind: 'bank',
    p_opening_balance: 125_000,
  });
  const spend = (amount: number, date: string) =>
    db.admin(
      `insert into hf_transactions (owner_id, kind, amount, wallet_id, occurred_on) values ($1, 'expense', $2, $3, $4)`,
      [owner, amount, wallet, date],
    );
  // Three times 41,666 and then 2 use up the opening 125,000 exactly. The entry on day 9 is still
  // to come, but the balance read below includes it.
  for (let month = 1; month <= 3; month++) await spend(41_666, day(-30 * month));
  await spend(2, day(-1));
  await spend(41_666, day(9));

  const fund = await db.call<string>(owner, 'create_asset', {
    p_family: family,
    p_name: 'Fund',
    p_category: 'MutualFund',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: day(-30),
    p_owner_ids: [],
    p_initial_amount: 41_666,
  });
  const flow = (type: string, amount: number) =>
    db.call(owner, 'insert cashflows', { asset_id: fund, type, amount, date: day(-2) });
  // With the first 41,666 this makes 125,000, all of which is then taken out. In dollars the three
  // parts are 1.67 each, or 5.01 against 5.00 out.
  await flow('In', 41_667);
  await flow('In', 41_667);
  await flow('Out', 125_000);
  const [loan] = (await db.call(owner, 'insert liabilities', {
    family_id: family,
    name: 'Loan',
    category: 'Other',
    current_balance: 0,
  })) as { id: string }[];
  // Two charges make 83,332, which is 3.33 as a balance, while the charges are 1.67 each and add
  // up to 3.34.
  for (let time = 0; time < 2; time++)
    await db.call(owner, 'charge_debt', { p_liability: loan!.id, p_amount: 41_666, p_date: day(-2) });

  await db.call(owner, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
  // Nothing was left, and 41,666 are still to be spent.
  assert.equal(await one('select balance from hf_wallet_balances where wallet_id = $1', wallet), -1.67);

  const flows = `select id from cashflows where asset_id = $1 order by type desc`;
  for (const { id } of await db.admin<{ id: string }>(flows, [fund]))
    await db.call(owner, 'delete_cashflow', { p_id: id });
  // Despite the odd cent, deleting all the entries has to be possible in the new currency and must
  // end at exactly zero, with no remainder in value or principal.
  assert.deepEqual(await db.admin('select current_value, principal from assets where id = $1', [fund]), [
    { current_value: 0, principal: 0 },
  ]);
  for (const { id } of await db.admin<{ id: string }>(
    'select id from debt_payments where liability_id = $1',
    [loan!.id],
  ))
    await db.call(owner, 'delete_debt_payment', { p_id: id });
  // Taking 1.67 twice from a balance of 3.33 would end a cent below zero, so reaching 0 shows that
  // the difference is absorbed.
  assert.equal(await one('select current_balance from liabilities where id = $1', loan!.id), 0);
});

test('a holding in the money that the household moves to counts its quantity anew when the household moves on', async () => {
  const owner = await db.addPerson('abroad@example.com');
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Me',
  });
  const dollars = await db.call<string>(owner, 'create_asset', {
    p_family: family,
    p_name: 'Dollars',
    p_category: 'ForeignCurrency',
    p_currency: 'USD',
    p_liquidity: 'High',
    p_start_date: day(-30),
    p_owner_ids: [],
    p_initial_amount: 25_000_000,
    p_foreign_amount: 1000,
  });
  // Gives value and quantity as a pair. The quantity is null while the holding is in the
  // household's own currency, since the value then says the same.
  const held = async () => {
    const [row] = await db.admin<{ value: number; quantity: number | null }>(
      'select current_value as value, foreign_amount as quantity from assets where id = $1',
      [dollars],
    );
    return [row!.value, row!.quantity];
  };
  const add = (amount: number, type = 'In') =>
    db.call<{ id: string }[]>(owner, 'insert cashflows', {
      asset_id: dollars,
      type,
      amount,
      date: day(),
    });

  await db.call(owner, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
  // 25,000,000 at 25,000 is 1000. The dollars are no longer foreign, so their separate quantity is
  // dropped.
  assert.deepEqual(await held(), [1000, null]);
  const [added] = await add(500);
  // Going back uses the inverse rate. The quantity has to be built anew from the dollar value,
  // including the 500 added while none was kept: 1500, worth 37,500,000.
  await db.call(owner, 'change_base_currency', { p_to: 'VND', p_rate: 1 / 25_000 });
  assert.deepEqual(await held(), [37_500_000, 1500]);
  // The entry made in dollars must have been given a quantity too. Raised to 25,000,000 it stands
  // for 1000 dollars instead of 500, and deleting it afterwards takes exactly that off again.
  await db.call(owner, 'update cashflows', { id: added!.id, amount: 25_000_000 });
  assert.deepEqual(await held(), [50_000_000, 2000]);
  await db.call(owner, 'delete_cashflow', { p_id: added!.id });
  assert.deepEqual(await held(), [25_000_000, 1000]);

  await db.call(owner, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
  // The same for a sale that empties the holding while no quantity is kept. After the move back it
  // must know that it took 1000 dollars, or deleting it could not restore them.
  const [sold] = await add(1000, 'Out');
  await db.call(owner, 'change_base_currency', { p_to: 'VND', p_rate: 1 / 25_000 });
  assert.deepEqual(await held(), [0, 0]);
  await db.call(owner, 'delete_cashflow', { p_id: sold!.id });
  assert.deepEqual(await held(), [25_000_000, 1000]);
});
