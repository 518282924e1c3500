/*
 * Runs the household ledger against one real database and compares what it stores with figures
 * worked out by hand: values, principals, debts, closings, goals, invitations and account
 * deletion. Each test makes its own household, acts through database calls as some person, and
 * reads the result back through an administrator's connection that goes around that person's role.
 * Small helpers turn rows into short strings such as "50 / 10", so that one assertion shows both
 * sides of an entry. The tests share the database and a counter for addresses, and keep apart by
 * working in separate households. Within a test the steps build on each other, so that an expected
 * figure often depends on each entry before it.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { day, openDatabase, refusalOf, send, type Row, type TestDatabase } from './database.ts';

/**
 * Filled once by the hook below and then used by every helper and test. Nothing may touch it while
 * the file is being loaded, because it has no value until the hook has run; that is why the
 * helpers read it inside functions.
 */
let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

let people = 0;
const person = () => db.addPerson(`person${++people}@example.com`);

/**
 * Two different ids stand for the owner. `owner` is the account, which the calls are made as;
 * `ownerMember` is that account's row in family_members, which owners and contributors refer to.
 * Both are plain strings, so the compiler does not notice when they are swapped.
 */
type Household = { owner: string; family: string; ownerMember: string };

/**
 * The family has to exist before the member can be looked up, since it is create_family that gives
 * the account its row there. Each call makes a new person, so two households never share an owner.
 */
async function household(): Promise<Household> {
  const owner = await person();
  const family = await db.call<string>(owner, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Owner',
  });
  return { owner, family, ownerMember: await memberOf(owner) };
}

/**
 * Looks by account alone and takes the first row, so it presumes that the person is in one
 * household at the moment. For somebody who is in none, the destructured row is undefined and
 * reading its id throws.
 */
async function memberOf(user: string): Promise<string> {
  const [member] = await db.admin<{ id: string }>('select id from family_members where user_id = $1', [user]);
  return member!.id;
}

/**
 * Goes straight into the table, without an invitation, so that a test about money does not depend
 * on how people join. The role serves as the display name too ($2 stands twice). What comes back
 * is the account's id; where the member is needed, memberOf has to follow.
 */
async function joinAs(role: string, family: string): Promise<string> {
  const user = await person();
  await db.admin(
    `insert into family_members (family_id, name, family_role, user_id) values ($1, $2, $2, $3)`,
    [family, role, user],
  );
  return user;
}

/**
 * `value` is what the asset is worth at its start. `principal` is given only where it is to differ
 * from that, so that a gain or a loss exists before the first entry.
 */
type AssetOptions = { value: number; principal?: number; category?: string; name?: string; start?: string };

/**
 * The start lies 100 days back unless a test says otherwise, which leaves room for entries on
 * earlier days such as day(-21). The default name "Fund" appears again in expected messages and in
 * the activity log, and the default category is one whose value may be corrected upwards, unlike
 * cash.
 */
async function asset(home: Household, options: AssetOptions): Promise<string> {
  const id = await db.call<string>(home.owner, 'create_asset', {
    p_family: home.family,
    p_name: options.name ?? 'Fund',
    p_category: options.category ?? 'MutualFund',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: options.start ?? day(-100),
    p_owner_ids: [],
    p_initial_amount: options.value,
  });
  // A new asset has paid as much as it is worth, so a different principal needs a second call. The
  // comparison is with undefined and not with falsehood, so that a principal of 0 would be set as
  // well.
  if (options.principal !== undefined) {
    await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: id, p_principal: options.principal });
  }
  return id;
}

/**
 * Written as a row by the owner, not through a call of its own as with assets. `more` is spread
 * last and therefore wins, which is how a test gets a credit card or a start date out of the same
 * helper.
 */
async function debt(home: Household, balance: number, more: Row = {}): Promise<string> {
  const values = {
    family_id: home.family,
    name: 'Loan',
    category: 'PersonalLoan',
    current_balance: balance,
    ...more,
  };
  const [row] = await insert(home.owner, 'liabilities', values);
  return row!.id;
}

// Written straight to a table; each gives the ids of the rows it reached.
type Reached = { id: string }[];
/**
 * The verb and the table travel in the call's name and the values as its arguments, so a direct
 * write is made as the given person and is held to what that person may do.
 */
const insert = (user: string, table: string, values: Row) =>
  db.call<Reached>(user, `insert ${table}`, values);
/**
 * A row that the person may not change is not reached and gives an empty list, without an error. A
 * test that needs the write to have happened must therefore look at the length or at the stored
 * figure.
 */
const update = (user: string, table: string, id: string, values: Row) =>
  db.call<Reached>(user, `update ${table}`, { id, ...values });
const remove = (user: string, table: string, id: string) => db.call<Reached>(user, `delete ${table}`, { id });

/** The last and the first day that is today somewhere, and how one person writes on a device that is there. */
async function atBothEnds(user: string) {
  // The database itself says which days these are. They can differ by a day or more from day(), so
  // tests about time zones take both from here and do not count from day().
  const [days] = await db.admin<{ ahead: string; behind: string }>(
    'select private.latest_today() as ahead, private.earliest_today() as behind',
  );
  // The header has to be set in the same callback as the call. The last argument of set_config,
  // true, keeps the setting to the current transaction, so the next call starts without it and can
  // be made from another day.
  const where = (today: string, name: string, args: Row) =>
    db.asPerson(user, async (ask) => {
      await ask(`select set_config('request.headers', $1, true)`, [JSON.stringify({ 'x-today': today })]);
      return send(ask, name, args);
    });
  return { ...days!, where };
}

/** "value / principal" as it is stored. */
async function worth(id: string): Promise<string> {
  // The order of the columns in the query is the order in the string: value first, principal
  // second. An asset of 50 that cost 10 reads "50 / 10". The read goes through the administrator,
  // so it works whoever the test is acting as.
  const [row] = await db.admin('select current_value, principal from assets where id = $1', [id]);
  return Object.values(row!).join(' / ');
}

/**
 * Gives the stored balance, from which repayments that are still to come are already taken off.
 * What is owed today can therefore be more than this number.
 */
async function owed(id: string): Promise<number> {
  const [row] = await db.admin<{ current_balance: number }>(
    'select current_balance from liabilities where id = $1',
    [id],
  );
  return row!.current_balance;
}

/** "cost_basis_delta, realized_pnl" of a cash flow. */
async function effect(id: string): Promise<string> {
  // The first figure is negative for a sale, since it is what the sale took from the principal.
  // For 450 out of 500 with a principal of 100 it is "-90, 360": nine tenths of 100 are gone, and
  // 450 - 90 is the gain.
  const [row] = await db.admin('select cost_basis_delta, realized_pnl from cashflows where id = $1', [id]);
  return Object.values(row!).join(', ');
}

/**
 * P0001 is what a plain RAISE EXCEPTION carries, so such refusals are the ledger's own. They are
 * told apart by their hint, or by their text where the hint is empty. Other codes come back as
 * they are, for instance 42501 for a missing privilege or 23514 for a broken check.
 */
const hintOf = async (call: Promise<unknown>) => {
  const { code, hint, message } = await refusalOf(call);
  return code === 'P0001' ? hint || message : code;
};

// The fund is worth 300 and cost 100. The same sale comes first without and then with the value of
// that moment, and is then changed and deleted; the principal is worked out afresh each time from
// 100, not from what the last version left.
test('a sale takes its part of the principal, and its edits and deletion put things right', async () => {
  const home = await household();
  const fund = await asset(home, { value: 300, principal: 100 });
  const sale = { asset_id: fund, type: 'Out', amount: 450, date: day() };

  // 450 out of 300 is more than there is. The refusal must leave both figures as they were, since
  // the next steps count on 300 / 100.
  assert.equal(await hintOf(insert(home.owner, 'cashflows', sale)), 'asset_overdraw');
  assert.equal(await worth(fund), '300 / 100');

  // With 500 said to have been there, 450 is nine tenths of it: 90 of the principal go, 10 stay,
  // and 500 - 450 leaves 50.
  const [row] = await insert(home.owner, 'cashflows', { ...sale, value_before: 500 });
  const id = row!.id;
  assert.deepEqual([await worth(fund), await effect(id)], ['50 / 10', '-90, 360']);
  // 400 of 500 is four fifths. The 500 typed at first still holds although this update does not
  // repeat it, so 100 / 20 is left and the gain is 400 - 80.
  await update(home.owner, 'cashflows', id, { amount: 400 });
  assert.deepEqual([await worth(fund), await effect(id)], ['100 / 20', '-80, 320']);
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  // Deleting gives back the sale and not the value that was typed with it. The fund returns to
  // 500, not to the 300 it had before.
  assert.equal(await worth(fund), '500 / 100');

  // The first line sells all of an asset that is said to be worth 120, which takes the full
  // principal of 100. The second says nothing of the value, so the stored 200 counts: 50 is a
  // quarter and takes 25.
  for (const [value, principal, amount, before, after, figures] of [
    [110, 100, 120, 120, '0 / 0', '-100, 20'],
    [200, 100, 50, null, '150 / 75', '-25, 25'],
  ] as const) {
    const other = await asset(home, { value, principal });
    const [out] = await insert(home.owner, 'cashflows', {
      ...sale,
      asset_id: other,
      amount,
      value_before: before,
    });
    assert.deepEqual([await worth(other), await effect(out!.id)], [after, figures]);
  }

  // What is sold completely for a higher price was worth more, whatever was typed on the way; money never is.
  const [car, cash] = [
    await asset(home, { value: 300 }),
    await asset(home, { value: 300, category: 'Cash' }),
  ];
  // Sells for exactly the 300 on file, so nothing is left and nothing is gained. The steps below
  // then correct the price of this one sale, again and again.
  const sellAll = async (of: string) =>
    (await insert(home.owner, 'cashflows', { ...sale, asset_id: of, amount: 300 }))[0]!.id;
  const [sold, spent] = [await sellAll(car), await sellAll(cash)];
  // The first amount has a zero too many, the second is the right one, and both are above 300. The
  // asset stays empty each time, and the gain follows the price: 3100, then 40.
  for (const amount of [3400, 340]) {
    await update(home.owner, 'cashflows', sold, { amount });
    assert.deepEqual([await worth(car), await effect(sold)], ['0 / 0', `-300, ${amount - 300}`]);
  }
  // For a lower one, only a person knows whether a part is left, or the asset was worth less.
  await update(home.owner, 'cashflows', sold, { amount: 270 });
  // Nothing was said about the value this time, so the 300 from before holds, 30 of it is left,
  // and the sale made no loss.
  assert.deepEqual([await worth(car), await effect(sold)], ['30 / 30', '-270, 0']);
  for (const amount of [250, 300, 270]) {
    // Below 300 the price is sent as the value too, which says that everything was sold for less:
    // 250 leaves nothing and loses 50. For 300 the condition is false, and spreading false adds no
    // field.
    await update(home.owner, 'cashflows', sold, { amount, ...(amount < 300 && { value_before: amount }) });
    assert.deepEqual([await worth(car), await effect(sold)], ['0 / 0', `-300, ${amount - 300}`]);
  }
  await update(home.owner, 'cashflows', spent, { amount: 270 });
  assert.equal(await worth(cash), '30 / 30');
  // Puts the cash back to its first payment, so that the last line of this test can ask what
  // happens when 340 is taken from an account that had 300.
  await update(home.owner, 'cashflows', spent, { amount: 300 });
  // Unless somebody said that it was less, as of a deposit that was ended early.
  const deposit = await asset(home, { value: 300, principal: 280, category: 'Savings' });
  // `raised` corrects the value by -15, from 300 to 285, in the same step as the payout. So 285
  // empties the deposit, although 300 was on file and nobody typed a value before.
  const ended = { ...sale, asset_id: deposit, amount: 285, raised: -15 };
  const [end] = await insert(home.owner, 'cashflows', ended);
  // A higher payout needs no further word and leaves the deposit empty; a lower one says the value
  // again. The principal of 280 goes in full both times, so the results are 10 and 2.
  for (const [amount, more] of [
    [290, {}],
    [282, { value_before: 282 }],
  ] as const) {
    await update(home.owner, 'cashflows', end!.id, { amount, ...more });
    assert.deepEqual([await worth(deposit), await effect(end!.id)], ['0 / 0', `-280, ${amount - 280}`]);
  }
  // Or it was taken with its interest, whether that was in its value before or typed with the payout.
  for (const [value, typed] of [
    [310, {}],
    [300, { value_before: 310 }],
  ] as const) {
    // Both books reach 310 with a principal of 300, one on file and one by what was typed. Each
    // payout of 310 must then behave alike when it becomes 312 or 309: nothing left, and the
    // difference from 300 as interest.
    const book = await asset(home, { value, principal: 300, category: 'Savings' });
    const paidOut = { ...sale, asset_id: book, amount: 310, ...typed };
    const [payout] = await insert(home.owner, 'cashflows', paidOut);
    for (const [amount, more] of [
      [312, {}],
      [309, { value_before: 309 }],
    ] as const) {
      await update(home.owner, 'cashflows', payout!.id, { amount, ...more });
      assert.deepEqual([await worth(book), await effect(payout!.id)], ['0 / 0', `-300, ${amount - 300}`]);
    }
  }
  // What is bought afterwards has nothing to do with it.
  const bought = await insert(home.owner, 'cashflows', {
    ...sale,
    asset_id: car,
    type: 'In',
    amount: 500,
  });
  // The corrected price of 350 belongs to the sale that had emptied the car before. The 500 bought
  // since must neither grow nor pay for the difference.
  await update(home.owner, 'cashflows', sold, { amount: 350 });
  assert.equal(await worth(car), '500 / 500');
  // The purchase goes first and then the sale, which leaves the car as it was made. It shows that
  // the many corrections of the sale have left no trace in either figure.
  await db.call(home.owner, 'delete_cashflow', { p_id: bought[0]!.id });
  await db.call(home.owner, 'delete_cashflow', { p_id: sold });
  assert.equal(await worth(car), '300 / 300');
  // What is to leave later is still there.
  const part = (await insert(home.owner, 'cashflows', { ...sale, asset_id: car, amount: 100 }))[0]!.id;
  // After 100 were sold today, 200 are left and all of them are promised for the fifth day from
  // now. Raising today's sale to 150 would leave 150 for it, which is refused under another name
  // than plain overdrawing.
  await insert(home.owner, 'cashflows', { ...sale, asset_id: car, amount: 200, date: day(5) });
  assert.equal(await hintOf(update(home.owner, 'cashflows', part, { amount: 150 })), 'asset_scheduled');
  // For the car a higher price means that it was worth more. Cash has no such excuse: 340 out of
  // 300 is more than there was.
  assert.equal(await hintOf(update(home.owner, 'cashflows', spent, { amount: 340 })), 'asset_overdraw');
});

// 50 of 300 would take 16.67 of the principal and 100 would take 33.33. They are rounded to 17 and
// 33, and the gain takes up the rest, so that the two parts still add up to the amount: 17 + 33
// and 33 + 67.
test('where there are no cents, a sale takes whole units of the principal', async () => {
  const home = await household();
  const fund = await asset(home, { value: 300, principal: 100 });
  const [sale] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'Out',
    amount: 50,
    date: day(),
  });
  assert.equal(await effect(sale!.id), '-17, 33');
  await update(home.owner, 'cashflows', sale!.id, { amount: 100 });
  assert.equal(await effect(sale!.id), '-33, 67');
});

test('an amount corrected and put back leaves nothing behind, and a correction leaves alone what was said since', async () => {
  const home = await household();
  const flow = async (id: string, type: string, amount: number) =>
    (await insert(home.owner, 'cashflows', { asset_id: id, type, amount, date: day() }))[0]!.id;
  const fund = await asset(home, { value: 10, principal: 9 });
  const sale = await flow(fund, 'Out', 5);
  await flow(fund, 'In', 100);
  // Read here and not written as numbers, because half of 9 has to be rounded. What matters is
  // that the same figures come back, not which way the half went.
  const before = [await worth(fund), await effect(sale)];
  await update(home.owner, 'cashflows', sale, { amount: 50 });
  // 10 - 50 + 100 is 60. On its day the sale was larger than the asset, so it took all of the 9
  // that were paid and nothing of the 100 that came later.
  assert.equal(await worth(fund), '60 / 100');
  await update(home.owner, 'cashflows', sale, { amount: 5 });
  assert.deepEqual([await worth(fund), await effect(sale)], before);

  // A salary that two people entered; the first one goes after most of it has been spent.
  for (const category of ['Cash', 'Savings', 'EmergencyFund']) {
    const bank = await asset(home, { value: 5, category });
    const [twice, spent] = [await flow(bank, 'In', 25), await flow(bank, 'Out', 20)];
    await flow(bank, 'In', 25);
    await db.call(home.owner, 'delete_cashflow', { p_id: twice });
    // Without the first salary the account would have gone to 5 - 20 on the way. It ends at 5 - 20
    // + 25, and the spending still takes its full 20 with no gain, since money has none.
    assert.deepEqual([await worth(bank), await effect(spent)], ['10 / 10', '-20, 0'], category);
  }

  // A purchase that was entered twice goes after both sales; then the last price is lowered, and lowered again.
  const coins = await asset(home, { value: 100 });
  const double = await flow(coins, 'In', 100);
  await flow(coins, 'Out', 120);
  const last = await flow(coins, 'Out', 80);
  await flow(coins, 'In', 100);
  await db.call(home.owner, 'delete_cashflow', { p_id: double });
  for (const amount of [70, 60]) {
    // All was sold, although earlier entries have left less than nothing for it since.
    await update(home.owner, 'cashflows', last, { amount, value_before: amount - 100 });
    // The first sale had already taken the whole principal of 100. This one finds none left, so
    // its price is all gain, and the 100 that remain were paid by the last purchase.
    assert.deepEqual([await worth(coins), await effect(last)], ['0 / 100', `0, ${amount}`]);
  }

  // Shares with a zero too many, sold at a profit; their value is put right first.
  const shares = await asset(home, { value: 0 });
  const [tenfold, all] = [await flow(shares, 'In', 1000), await flow(shares, 'Out', 120)];
  await db.call(home.owner, 'revalue_asset', { p_asset: shares, p_new_value: 0 });
  await update(home.owner, 'cashflows', tenfold, { amount: 100 });
  assert.deepEqual([await worth(shares), await effect(all)], ['0 / 0', '-100, 20']);

  // The same where the value is put right before the entry.
  const gold = await asset(home, { value: 1 });
  const [bought, ahead] = [await flow(gold, 'In', 300), await flow(gold, 'In', 20)];
  // Moving the 20 to a later day takes them out of what is there today. The value given next
  // includes them all the same, because stored values count what lies ahead: 32 today and 20 to
  // come make 52.
  await update(home.owner, 'cashflows', ahead, { date: day(5) });
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 52 });
  await update(home.owner, 'cashflows', bought, { amount: 30 });
  // Correcting 300 to 30 leaves the 52, since that was said afterwards. The principal is counted
  // anew as 1 + 30 + 20.
  assert.equal(await worth(gold), '52 / 51');
  await update(home.owner, 'cashflows', ahead, { amount: 25 });
  // The entry still to come was no part of what was said of today. Its 5 more therefore count in
  // both figures.
  assert.equal(await worth(gold), '57 / 56');
  await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: gold, p_principal: 0 });
  await update(home.owner, 'cashflows', bought, { amount: 10 });
  // The principal has been set by hand since, so a correction of the older purchase leaves it
  // alone, just as the value was left before.
  assert.equal(await worth(gold), '57 / 0');
});

// The sale is dated ten days back with a value of 1000 for that day, while other entries five days
// back are already there. The value typed must count for its own day and then be carried through
// the later ones.
test('a value typed for the day of a sale leaves what later days did to the asset', async () => {
  const home = await household();
  const wallet = await db.call<{ id: string }>(home.owner, 'hf_save_wallet', {
    p_id: null,
    p_name: 'Bank',
    p_kind: 'bank',
    p_opening_balance: 0,
  });
  // The empty asset id only gives the object its shape. Each use spreads it and names the real
  // asset.
  const sellOn = { asset_id: '', type: 'Out', amount: 100, date: day(-10), value_before: 1000 };
  const withdrawal = (id: string) => ({
    p_asset_id: id,
    p_amount: 100,
    p_date: day(-10),
    p_note: null,
    p_contributor: null,
    p_foreign_amount: null,
    p_value_before: 1000,
    p_wallet_id: wallet.id,
  });
  // The same sale made in two ways, as a bare entry and as a payout into a wallet. They share one
  // list of expected figures, and the name of the way is the message when one of them differs.
  const ways: [string, (id: string) => Promise<string>][] = [
    [
      'a cash flow',
      async (id) => (await insert(home.owner, 'cashflows', { ...sellOn, asset_id: id }))[0]!.id,
    ],
    ['a withdrawal', (id) => db.call<string>(home.owner, 'wealth_withdraw_to_wallet', withdrawal(id))],
  ];
  // What is recorded later: into or out of an asset of 800 / 400; after the sale of 100 at 1000; after its deletion.
  const cases = [
    [{ type: 'In', amount: 500 }, '1400 / 860', '1500 / 900'],
    [{ type: 'Out', amount: 200 }, '700 / 260', '800 / 300'],
  ] as const;
  for (const [way, sell] of ways) {
    for (const [later, sold, deleted] of cases) {
      // Starts from 800 / 400 each time. With 500 paid in later, the sale gives 1000 - 100 + 500
      // and 400 - 40 + 500, hence 1400 / 860. With 200 taken out later, which had cost a quarter
      // or 100, it gives 700 / 260.
      const fund = await asset(home, { value: 800, principal: 400 });
      await insert(home.owner, 'cashflows', { asset_id: fund, date: day(-5), ...later });
      const sale = await sell(fund);
      assert.deepEqual([await worth(fund), await effect(sale)], [sold, '-40, 60'], way);
      await db.call(home.owner, 'delete_cashflow', { p_id: sale });
      // The sale is gone, but the 1000 it was entered with stays. So 1500 and 800 remain, not the
      // 1300 and 600 from before the sale.
      assert.equal(await worth(fund), deleted, way);
    }
  }

  // More than it was worth that day is refused, whatever came later; so is what later sales need.
  const fund = await asset(home, { value: 800 });
  await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 500, date: day(-5) });
  // On that day there were 1000, so 1001 is one too many. The 500 that arrived five days later
  // cannot pay for it.
  const tooMuch = { ...sellOn, asset_id: fund, amount: 1001 };
  assert.equal(await hintOf(insert(home.owner, 'cashflows', tooMuch)), 'asset_overdraw');
  await insert(home.owner, 'cashflows', { asset_id: fund, type: 'Out', amount: 1300, date: day(-1) });
  // 850 - 100 + 500 is 1250, and the sale of yesterday needs 1300. The entry would be fine for its
  // own day and is refused for the sake of a later one.
  const tooLittle = { ...sellOn, asset_id: fund, value_before: 850 };
  assert.equal(await hintOf(insert(home.owner, 'cashflows', tooLittle)), 'asset_overdraw');
  assert.equal(await worth(fund), '0 / 0');
});

// Three ways of bringing 50 into the fund are tried, each followed by spending 30. Taking the 50
// back would leave -30, so the refusal has to hold for a deposit, for borrowed money and for a
// transfer.
test('nothing is deleted that the asset has spent since, from whichever side', async () => {
  const home = await household();
  const [fund, other] = [await asset(home, { value: 0 }), await asset(home, { value: 100 })];
  const loan = await debt(home, 0);
  const spend = async () =>
    (await insert(home.owner, 'cashflows', { asset_id: fund, type: 'Out', amount: 30, date: day() }))[0]!.id;
  const added = async () =>
    (await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 50, date: day() }))[0]!.id;
  const borrowed = () =>
    db.call<string>(home.owner, 'charge_debt', {
      p_liability: loan,
      p_amount: 50,
      p_date: day(),
      p_asset: fund,
    });
  const moved = async () => {
    await db.call(home.owner, 'create_transfer', { p_from: other, p_to: fund, p_amount: 50, p_date: day() });
    // Gives the leg of the asset that the money came from. Deleting that one also has to notice
    // that the receiving fund lacks the money. A single row fits because each round deletes its
    // transfer before the next begins.
    const [leg] = await db.admin<{ id: string }>(
      `select id from cashflows where asset_id = $1 and kind = 'Transfer'`,
      [other],
    );
    return leg!.id;
  };
  for (const [record, name] of [
    [added, 'delete_cashflow'],
    [borrowed, 'delete_debt_payment'],
    [moved, 'delete_cashflow'],
  ] as const) {
    const id = await record();
    const spent = await spend();
    assert.equal(await hintOf(db.call(home.owner, name, { p_id: id })), 'asset_overdraw');
    assert.deepEqual([await worth(fund)], ['20 / 20']);
    // Once the spending is gone the same deletion goes through, which shows that it was refused
    // for the money alone. It also empties the fund for the next round.
    await db.call(home.owner, 'delete_cashflow', { p_id: spent });
    await db.call(home.owner, name, { p_id: id });
  }
  // The loan is back at 0 and the other asset at 100, so each deletion undid both sides of its
  // record.
  assert.deepEqual([await worth(fund), await worth(other), await owed(loan)], ['0 / 0', '100 / 100', 0]);
});

test('a purchase put right after a sale puts the gain of the sale right, and a deleted one moves nothing said since', async () => {
  const home = await household();
  const flow = async (id: string, type: string, amount: number, more: Row = {}) =>
    (await insert(home.owner, 'cashflows', { asset_id: id, type, amount, date: day(-5), ...more }))[0]!.id;
  // Gold for 30 typed as 300, worth 30 since; a third of it is sold, then half of the rest for twice its worth.
  const gold = await asset(home, { value: 0 });
  const bought = await flow(gold, 'In', 300);
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 30 });
  // One after the other, since the second sale works on what the first one left. 10 of 30 take a
  // third of the mistaken 300, and 20 of the typed 40 take half of the remaining 200; both look
  // like heavy losses.
  const sales = [await flow(gold, 'Out', 10), await flow(gold, 'Out', 20, { value_before: 40 })];
  const figures = async () => [await worth(gold), ...(await Promise.all(sales.map(effect)))];
  assert.deepEqual(await figures(), ['20 / 100', '-100, -90', '-100, -80']);
  await update(home.owner, 'cashflows', bought, { amount: 30 });
  // With 30 paid, the first sale takes 10 and gains nothing, the second takes half of the
  // remaining 20 and gains 10. The value stays at 20, because the asset was valued after the
  // purchase.
  const right = ['20 / 10', '-10, 0', '-10, 10'];
  assert.deepEqual(await figures(), right);
  // Moving a sale by one day makes the ledger work it out again. The order of the entries is the
  // same, so no figure may change.
  await update(home.owner, 'cashflows', sales[1]!, { date: day(-4) });
  assert.deepEqual(await figures(), right);

  // Entered twice, and noticed after the bank's letter.
  const again = await flow(gold, 'In', 30);
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 21 });
  await db.call(home.owner, 'delete_cashflow', { p_id: again });
  // The value of 21 was said when the double entry was already there, so deleting it takes only
  // its 30 from the principal.
  assert.deepEqual([await worth(gold)], ['21 / 10']);
});

test('what is typed anew for what was deleted is in the value that somebody has said since', async () => {
  const home = await household();
  const fund = await asset(home, { value: 500 });
  const bank = await asset(home, { value: 500, category: 'Savings' });
  const loan = await debt(home, 300);
  const entry = { p_amount: 100, p_date: day(-8) };
  const record = (type: string) =>
    insert(home.owner, 'cashflows', { asset_id: bank, type, amount: 100, date: day(-8) });
  const ways: [string, () => Promise<unknown>][] = [
    ['money in', () => record('In')],
    ['money out', () => record('Out')],
    ['moved', () => db.call(home.owner, 'create_transfer', { ...entry, p_from: bank, p_to: fund })],
    ['repaid', () => db.call(home.owner, 'pay_debt', { ...entry, p_liability: loan, p_asset: bank })],
  ];
  // The steps build on one another and use up the bank on the way: 600, 500, 400, 300. Each round
  // compares with what it read itself and not with a fixed number.
  for (const [way, add] of ways) {
    await add();
    const [said, paid] = [await worth(bank), await worth(fund)];
    for (const id of [bank, fund]) {
      const [row] = await db.admin<{ value: number }>(
        'select current_value as value from assets where id = $1',
        [id],
      );
      // Gives each asset the value that it already has. No figure changes, but from now on the
      // value counts as said by a person, with the new entry in it.
      await db.call(home.owner, 'revalue_asset', { p_asset: id, p_new_value: row!.value });
    }
    // The latest entry of the bank is the one that add() has just made, whichever of the four ways
    // made it. For a transfer or a repayment, deleting this side takes the other along.
    const [flow] = await db.admin<{ id: string }>(
      'select id from cashflows where asset_id = $1 order by created_at desc limit 1',
      [bank],
    );
    await db.call(home.owner, 'delete_cashflow', { p_id: flow!.id });
    await add();
    // An equal entry takes the place of the deleted one. The value already had it in it and must
    // not move a second time, while the principal gets back what the deletion had taken.
    assert.deepEqual([await worth(bank), await worth(fund)], [said, paid], way);
  }
  await record('In'); // another one
  // Nothing deleted is waiting to be typed again, so an equal entry now is a new one: 300 + 100.
  assert.equal(await worth(bank), '400 / 400');

  // Sales take the part that they took, whatever the asset is worth now, and whether or not the value then is typed again.
  const sale = { type: 'Out', amount: 50, date: day(-8) };
  // Each pair tells whether a value was typed with the first sale and with its repetition. Without
  // one, 50 is a quarter of 200 and takes 25; with 250 it is a fifth and takes 20. The middle pair
  // leaves it out the second time and still has to take 20.
  for (const [first, again] of [
    [{}, {}],
    [{ value_before: 250 }, {}],
    [{ value_before: 250 }, { value_before: 250 }],
  ]) {
    const gold = await asset(home, { value: 200, principal: 100 });
    const sell = async (more: Row) =>
      (await insert(home.owner, 'cashflows', { ...sale, ...more, asset_id: gold }))[0]!.id;
    const sold = await sell(first!);
    await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 300 });
    const figures = [await worth(gold), await effect(sold)];
    await db.call(home.owner, 'delete_cashflow', { p_id: sold });
    // The value of 300 was said after the sale and stays, while the principal is whole again.
    // Reckoned from the 300, the repeated sale would take another part than the first one did.
    assert.equal(await worth(gold), '300 / 100');
    const resold = await sell(again!);
    assert.deepEqual([await worth(gold), await effect(resold)], figures);
  }

  // Whoever is told that there is too little for it, and says first what there was, has not counted it yet.
  const before = { p_liability: loan, p_amount: 190, p_date: day(-8), p_asset: bank };
  const payment = await db.call<string>(home.owner, 'pay_debt', before);
  await update(home.owner, 'liabilities', loan, { current_balance: 20 });
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 200 });
  await db.call(home.owner, 'delete_debt_payment', { p_id: payment });
  // This is where it differs: both sides are given again after the deletion. The 210 and the 390
  // are meant without the payment, so the same payment has to count when it is typed anew.
  await update(home.owner, 'liabilities', loan, { current_balance: 210 });
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 390 });
  await db.call(home.owner, 'pay_debt', before);
  // 210 - 190 is 20 and 390 - 190 is 200. Of the principal of 400 the payment takes 190/390,
  // rounded to 195, and 205 stay.
  assert.deepEqual([await owed(loan), await worth(bank)], [20, '200 / 205']);
});

test('merged assets keep what was said of each', async () => {
  const home = await household();
  const flow = async (id: string, amount: number) =>
    (await insert(home.owner, 'cashflows', { asset_id: id, type: 'In', amount, date: day() }))[0]!.id;
  const [fund, savings] = [await asset(home, { value: 1 }), await asset(home, { value: 1 })];
  const [bought, paid] = [await flow(fund, 99), await flow(savings, 500)];
  // Only the first of the two is valued by hand, and its purchase of 99 is in that value. For the
  // other nothing was said, so its entry still moves the value, even after the two are one.
  await db.call(home.owner, 'revalue_asset', { p_asset: fund, p_new_value: 120 });
  await db.call(home.owner, 'merge_assets', { p_target: fund, p_sources: [savings] });
  await update(home.owner, 'cashflows', paid, { amount: 50 });
  await update(home.owner, 'cashflows', bought, { amount: 9 });
  // Together they were 621 / 601. Lowering 500 to 50 takes 450 from both figures. Lowering 99 to 9
  // takes 90 from the principal only, because it was in the 120.
  assert.equal(await worth(fund), '171 / 61');

  const all = await asset(home, { value: 1 });
  // Merges the merged one once more. 172 / 62 lose 10 through the correction below, so each entry
  // still knows which asset it first belonged to.
  await db.call(home.owner, 'merge_assets', { p_target: all, p_sources: [fund] });
  await update(home.owner, 'cashflows', paid, { amount: 40 });
  assert.equal(await worth(all), '162 / 52');

  // What is deleted and typed anew is in what was said of its own one, and not in what was said of the other.
  const typeAnew = async (id: string, amount: number) => {
    await db.call(home.owner, 'delete_cashflow', { p_id: id });
    const without = await worth(all);
    await flow(all, amount);
    return [without, await worth(all)];
  };
  // The entry of 9 was in the value given by hand: the value stays at 162 throughout, and the
  // principal alone drops and returns. The entry of 40 on the next line was not, so it moves both.
  assert.deepEqual(await typeAnew(bought, 9), ['162 / 43', '162 / 52']);
  assert.deepEqual(await typeAnew(paid, 40), ['122 / 12', '162 / 52']);
});

test('the foreign quantity follows cash flows, their edits and their deletion', async () => {
  const home = await household();
  const dollars = await asset(home, { value: 100 });
  // Uses the dollars unless another asset is named, and gives the number as it is stored. Null
  // means that nobody has counted, which is different from 0.
  const quantity = async (of = dollars) =>
    (await db.admin('select foreign_amount from assets where id = $1', [of]))[0]!.foreign_amount;
  await insert(home.owner, 'cashflows', {
    asset_id: dollars,
    type: 'In',
    amount: 100,
    foreign_amount: 8,
    date: day(),
  });

  // 200 are 8. Money without a quantity, as it comes from a wallet, buys it at that rate.
  const money = { asset_id: dollars, type: 'In', amount: 50, date: day() };
  const [bought] = await insert(home.owner, 'cashflows', money);
  // At 8 for 200, the 50 buy 2, and after the correction to 100 they buy 4. The quantity is worked
  // out from the rate before the purchase and not from one that the purchase itself has shifted.
  assert.equal(await quantity(), 10);
  await update(home.owner, 'cashflows', bought!.id, { amount: 100 });
  assert.equal(await quantity(), 12);
  await db.call(home.owner, 'delete_cashflow', { p_id: bought!.id });
  assert.equal(await quantity(), 8);

  const sale = { asset_id: dollars, type: 'Out', date: day() };
  const earlier = { ...sale, date: day(-2) };
  const [sold] = await insert(home.owner, 'cashflows', { ...earlier, amount: 50, foreign_amount: 2 });
  assert.equal(await quantity(), 6);
  // The 2 were typed with the sale, so a corrected amount leaves them alone. Only a quantity that
  // was worked out follows the amount.
  await update(home.owner, 'cashflows', sold!.id, { amount: 80 });
  assert.equal(await quantity(), 6);

  // 120 are left. What nobody typed is the amount's part, also after a correction, and all when the asset empties.
  const sell = async (amount: number, foreign_amount: number | null = null) =>
    (await insert(home.owner, 'cashflows', { ...sale, amount, foreign_amount }))[0]!.id;
  // 20 of 120 take a sixth of the 6. After the correction to 60 it is half of them, and 3 are
  // left.
  const part = await sell(20);
  assert.equal(await quantity(), 5);
  await update(home.owner, 'cashflows', part, { amount: 60 });
  assert.equal(await quantity(), 3);
  // 3 are there, so 3.01 is refused by quantity, although 1 of the 60 in money would be easy to
  // take.
  assert.equal(await hintOf(sell(1, 3.01)), 'foreign_overdraw');
  const [later] = await insert(home.owner, 'cashflows', {
    ...sale,
    amount: 1,
    foreign_amount: 2,
    date: day(3),
  });
  // Today there are 3, but 2 of them are to leave in three days. Taking all 3 now is refused for
  // that reason and not as an overdraft.
  assert.equal(await hintOf(sell(1, 3)), 'asset_scheduled');
  await db.call(home.owner, 'delete_cashflow', { p_id: later!.id });
  // Nobody typed a quantity, and the amount takes all the money that is left. So all of the
  // quantity goes too, and no remainder from rounding stays behind.
  await sell(60);
  assert.equal(await quantity(), 0);
  await db.call(home.owner, 'delete_cashflow', { p_id: part });
  assert.equal(await quantity(), 3);
  await db.admin(`update assets set currency = 'USD' where id = $1`, [dollars]);
  const exchange = { p_from: dollars, p_to: await asset(home, { value: 1 }), p_amount: 20, p_date: day() };
  await db.call(home.owner, 'create_transfer', exchange);
  // 60 in money with a quantity of 3 are left, and a third of it is exchanged. The quantity falls
  // by 1 to 2, without anybody having typed it.
  assert.equal(await quantity(), 2);
  // Somebody has read off how much it was.
  const [out, back] = [
    { ...exchange, p_amount: 1 },
    { ...exchange, p_from: exchange.p_to, p_to: dollars },
  ];
  await db.call(home.owner, 'create_transfer', { ...out, p_foreign_amount: 0.5 });
  assert.equal(await quantity(), 1.5);
  await db.call(home.owner, 'create_transfer', { ...back, p_foreign_amount: 0.7 });
  assert.equal(await quantity(), 2.2);
  // Of an exchange for another foreign currency the bank names both.
  const pounds = await asset(home, { value: 100 });
  await db.admin(`update assets set currency = 'GBP', foreign_amount = 5 where id = $1`, [pounds]);
  // The 0.2 leave the dollars and the 0.4 reach the pounds: 2.2 becomes 2, and 5 becomes 5.4.
  // Neither can be worked out from the other.
  const amounts = { p_amount: 1, p_foreign_amount: 0.4, p_foreign_out: 0.2 };
  await db.call(home.owner, 'create_transfer', { ...exchange, ...amounts, p_to: pounds });
  assert.deepEqual([await quantity(), await quantity(pounds)], [2, 5.4]);

  // An amount typed far too large is put right, however little of the quantity went with it.
  const mistyped = { asset_id: dollars, type: 'In', amount: 1e12, foreign_amount: 0.5, date: day() };
  await insert(home.owner, 'cashflows', mistyped);
  const little = await sell(1);
  assert.equal((await update(home.owner, 'cashflows', little, { amount: 2 })).length, 1);

  // A sale took none of what was never bought, and leaves all of what was bought since.
  const euros = await asset(home, { value: 100 });
  const buy = async (amount: number) =>
    (await insert(home.owner, 'cashflows', { ...money, asset_id: euros, amount, foreign_amount: 8 }))[0]!.id;
  // This purchase was a mistake. A sale of 50 follows, which takes 2 of the 8 it brought, and then
  // a real purchase of another 8.
  const slip = await buy(100);
  await insert(home.owner, 'cashflows', { ...sale, asset_id: euros, amount: 50 });
  await buy(110);
  await db.call(home.owner, 'delete_cashflow', { p_id: slip });
  // Without the mistaken purchase there was no quantity to take 2 from at the time of the sale.
  // The answer is therefore 8, not 6.
  assert.equal(await quantity(euros), 8);

  // Where nobody has said how much there is, a sale leaves it unknown, not below nothing.
  const uncounted = await asset(home, { value: 100 });
  const [taken] = await insert(home.owner, 'cashflows', {
    ...sale,
    asset_id: uncounted,
    amount: 50,
    foreign_amount: 2,
  });
  assert.equal(await quantity(uncounted), null);
  await db.call(home.owner, 'delete_cashflow', { p_id: taken!.id });
  assert.equal(await quantity(uncounted), null);
});

test('what is sold or exchanged today of a currency shows what the rest is worth', async () => {
  const home = await household();
  const dollars = await asset(home, { value: 2000 });
  await db.admin(`update assets set currency = 'USD', foreign_amount = 80 where id = $1`, [dollars]);
  // Completes a round figure: 100 dollars for 2500, a rate of 25. The cases below are measured
  // against it.
  const purchase = { asset_id: dollars, type: 'In', amount: 500, foreign_amount: 20, date: day() };
  const [bought] = await insert(home.owner, 'cashflows', purchase);
  const { where } = await atBothEnds(home.owner);
  const transfer = { p_from: dollars, p_to: await asset(home, { value: 1 }) };
  // Returns the leg that left the dollars. It takes the first one found, which works because each
  // sale or exchange on this asset is deleted before the next is made.
  const exchange = async (p_amount: number, p_foreign_amount: number, p_date = day()) => {
    await where(day(), 'create_transfer', { ...transfer, p_amount, p_foreign_amount, p_date });
    const ofDollars = `select id from cashflows where asset_id = $1 and type = 'Out'`;
    return (await db.admin<{ id: string }>(ofDollars, [dollars]))[0]!.id;
  };
  // The insert goes through `where`, so that the person's device names its own today. Whether a
  // sale is of today decides below if its rate counts for the rest.
  const sell = async (amount: number, foreign_amount: number | null, date = day()) => {
    const sale = { asset_id: dollars, type: 'Out', amount, foreign_amount, date };
    const [sold] = (await where(day(), 'insert cashflows', sale)) as Reached;
    return sold!.id;
  };

  // A hundred were bought at 25. Neither another day's rate nor a slip of the finger says what they are worth today.
  for (const [amount, quantity, date, after] of [
    [1300, 50, day(), ['1300 / 1250', '-1250, 50']],
    [2600, 100, day(), ['0 / 0', '-2500, 100']],
    [2600, 100, day(-1), ['0 / 0', '-2500, 100']],
    [2400, 100, day(-1), ['0 / 0', '-2500, -100']],
    [1300, 50, day(-1), ['1200 / 1200', '-1300, 0']],
    [1300, 5, day(), ['1200 / 1200', '-1300, 0']],
  ] as const)
    for (const leave of [exchange, sell]) {
      // 1300 for 50 is a rate of 26, so the other 50 are worth 1300 while they cost 1250. Made
      // yesterday, the same sale leaves 2500 - 1300. With 5 in place of 50 the rate would be 260,
      // far from 25, and is not believed.
      const sold = await leave(amount, quantity, date);
      assert.deepEqual([await worth(dollars), await effect(sold)], after);
      await db.call(home.owner, 'delete_cashflow', { p_id: sold });
      assert.equal(await worth(dollars), '2500 / 2500');
    }

  // Without a quantity a sale has no rate, corrected or not.
  const uncounted = await sell(1250, null);
  await where(day(), 'update cashflows', { id: uncounted, amount: 1300 });
  assert.equal(await worth(dollars), '1200 / 1200');
  await db.call(home.owner, 'delete_cashflow', { p_id: uncounted });

  // A corrected price tells it anew. Nobody has said the new value: it follows what else is corrected later.
  const mistyped = await sell(130, 50);
  for (const [amount, after] of [
    [1200, '1200 / 1250'],
    [1300, '1300 / 1250'],
  ] as const) {
    await where(day(), 'update cashflows', { id: mistyped, amount });
    assert.equal(await worth(dollars), after);
  }
  await db.call(home.owner, 'delete_cashflow', { p_id: bought!.id });
  // The value falls by the purchase's 500, from 1300 to 800. The sale is then 1300 out of 2100 and
  // takes 1238 of the 2000 that are left as principal, so 762 remain.
  assert.equal(await worth(dollars), '800 / 762');
  // Once something else has changed the rest, a lower price leaves it as it is.
  await insert(home.owner, 'cashflows', { ...purchase, amount: 100, foreign_amount: 4 });
  await where(day(), 'update cashflows', { id: mistyped, amount: 1250 });
  // The new purchase has made it 900, and the price of 1250 no longer moves that. The principal is
  // counted again: 1250 of 2050 take 1220 of the 2000, and 780 + 100 is 880.
  assert.equal(await worth(dollars), '900 / 880');
});

test('money withdrawn into a wallet is one record seen from both spaces', async () => {
  const home = await household();
  const wallet = await db.call<{ id: string }>(home.owner, 'hf_save_wallet', {
    p_id: null,
    p_name: 'Bank',
    p_kind: 'bank',
    p_opening_balance: 750,
  });
  const fund = await asset(home, { value: 250, principal: 200 });
  // The wallet is read as its owner and the asset as the administrator. One call gives both ends
  // of the withdrawal, so a step that reached only one of them shows at once.
  const figures = async () => {
    const [row] = await db.asPerson(home.owner, (ask) => ask('select balance from hf_wallet_balances'));
    return [row!.balance, await worth(fund)];
  };
  const id = await db.call<string>(home.owner, 'wealth_withdraw_to_wallet', {
    p_asset_id: fund,
    p_amount: 100,
    p_date: day(),
    p_note: 'for the car',
    p_contributor: null,
    p_foreign_amount: null,
    p_value_before: null,
    p_wallet_id: wallet.id,
  });
  const entry = async () =>
    (await db.admin('select amount, note from hf_transactions where asset_cashflow_id = $1', [id]))[0];
  // 100 of 250 is two fifths and takes 80 of the 200. The wallet gains the full 100, whatever part
  // of it is profit.
  assert.deepEqual([await figures(), await effect(id)], [[850, '150 / 120'], '-80, 20']);
  assert.deepEqual(await entry(), { amount: 100, note: 'for the car' });

  const partner = await joinAs('full', home.family);
  // The partner has the role "full" and may still not change the amount or delete, since the other
  // end lies in a wallet of the owner. The note may be changed, and it appears in the wallet's
  // entry too.
  assert.equal(await hintOf(update(partner, 'cashflows', id, { amount: 110 })), 'hf_withdraw_locked');
  assert.equal(await hintOf(db.call(partner, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  await update(partner, 'cashflows', id, { note: 'for the roof' });

  await update(home.owner, 'cashflows', id, { amount: 125 });
  assert.deepEqual([await figures(), await effect(id)], [[875, '125 / 100'], '-100, 25']);
  assert.deepEqual(await entry(), { amount: 125, note: 'for the roof' });
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  // Both ends return to where they began, which could not be if the entry in the wallet had
  // stayed.
  assert.deepEqual(await figures(), [750, '250 / 200']);

  await db.call(home.owner, 'hf_archive_wallet', { p_id: wallet.id });
  const late = { p_asset_id: fund, p_amount: 100, p_date: day(), p_note: null, p_contributor: null };
  // An archived wallet takes no more money. The asset has enough for it, so the refusal comes from
  // the wallet.
  const intoOld = { ...late, p_foreign_amount: null, p_value_before: null, p_wallet_id: wallet.id };
  assert.equal(await hintOf(db.call(home.owner, 'wealth_withdraw_to_wallet', intoOld)), 'wallet_archived');
});

test('a mistyped withdrawal can be put right, however late and whatever became of its owner', async () => {
  const home = await household();
  const fund = await asset(home, { value: 9000 });
  const child = await joinAs('basic', home.family);
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0 };
  const { id: wallet } = await db.call<{ id: string }>(child, 'hf_save_wallet', bank);
  const id = await db.call<string>(child, 'wealth_withdraw_to_wallet', {
    p_asset_id: fund,
    p_amount: 5000,
    p_date: day(-2),
    p_note: null,
    p_contributor: null,
    p_foreign_amount: null,
    p_value_before: null,
    p_wallet_id: wallet,
  });
  // The entry is made two days old by hand. Elsewhere a person with the role "basic" may no longer
  // change an entry of their own after 25 hours; a withdrawal into their own wallet stays open to
  // them.
  await db.admin(`update cashflows set created_at = created_at - interval '2 days' where id = $1`, [id]);
  await update(child, 'cashflows', id, { amount: 500 });
  assert.equal(await worth(fund), '8500 / 8500');
  // While the child can still put it right, not even the owner of the household may delete it.
  // Once the child may only look on, the owner can, and another member with the role "basic" still
  // cannot.
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  await db.admin(`update family_members set family_role = 'viewer' where user_id = $1`, [child]);
  const sister = await joinAs('basic', home.family);
  assert.equal(await hintOf(db.call(sister, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  // The wallet belongs to the child and the deletion came from somebody else. Its side of the
  // record is gone all the same.
  assert.deepEqual(await db.admin('select id from hf_transactions where wallet_id = $1', [wallet]), []);
});

test('a repayment from an asset that has lost value moves both sides, whichever side deletes it', async () => {
  const home = await household();
  const loan = await debt(home, 1000);
  const fund = await asset(home, { value: 800, principal: 1000 });
  const pay = { p_liability: loan, p_amount: 500, p_date: day(), p_asset: fund, p_interest: 50 };
  const figures = async () => [await owed(loan), await worth(fund)];

  for (const side of ['debt', 'asset'] as const) {
    const id = await db.call<string>(home.owner, 'pay_debt', pay);
    const [movement] = await db.admin<{ cashflow_id: string }>(
      'select cashflow_id from debt_payments where id = $1',
      [id],
    );
    const flow = movement!.cashflow_id;
    // 50 of the 500 are interest, so the debt falls by 450 to 550 while the fund pays the full
    // 500. That is five eighths of 800 and takes 625 of the principal, a loss of 125.
    assert.deepEqual([await figures(), await effect(flow)], [[550, '300 / 375'], '-625, -125']);
    await db.call(home.owner, 'edit_debt_payment', {
      p_id: id,
      p_amount: 800,
      p_date: day(-1),
      p_interest: 50,
    });
    // 800 with the same interest lowers the debt by 750 in all and empties the fund, with its
    // whole loss of 200. The change starts from the figures before the payment, not from those
    // after it.
    assert.deepEqual([await figures(), await effect(flow)], [[250, '0 / 0'], '-1000, -200']);
    assert.deepEqual(await db.admin('select date from cashflows where id = $1', [flow]), [{ date: day(-1) }]);
    // The first round deletes the payment, the second its entry in the fund. Both have to restore
    // the two sides, and afterwards no payment may be left.
    if (side === 'debt') await db.call(home.owner, 'delete_debt_payment', { p_id: id });
    else await db.call(home.owner, 'delete_cashflow', { p_id: flow });
    assert.deepEqual(await figures(), [1000, '800 / 1000']);
  }
  assert.deepEqual(await db.admin('select 1 from debt_payments where liability_id = $1', [loan]), []);
});

test('a debt never falls below zero, whatever is added, changed or taken away', async () => {
  const home = await household();
  const loan = await debt(home, 100);
  const args = { p_liability: loan, p_date: day() };
  // Compares the beginning of the message only, so that what follows it may vary. The message
  // itself is shown when the comparison fails.
  const begins = async (call: Promise<unknown>, beginning: string) => {
    const refusal = await refusalOf(call);
    assert.ok(refusal.message.startsWith(beginning), refusal.message);
  };
  await begins(
    db.call(home.owner, 'pay_debt', { ...args, p_amount: 101 }),
    'Số tiền trả (đã trừ phần lãi) lớn hơn dư nợ',
  );
  await begins(
    db.call(home.owner, 'pay_debt', { ...args, p_amount: 10, p_interest: 11 }),
    'Phần lãi không hợp lệ',
  );
  // 100 + 50 - 140 leaves 10. Each of the three refusals below would end under zero: 150 - 151,
  // 130 - 140 and 100 - 140.
  const charge = await db.call<string>(home.owner, 'charge_debt', { ...args, p_amount: 50 });
  const payment = await db.call<string>(home.owner, 'pay_debt', { ...args, p_amount: 140 });
  const edit = { p_date: day(), p_interest: null };
  await begins(
    db.call(home.owner, 'edit_debt_payment', { ...edit, p_id: payment, p_amount: 151 }),
    'Sửa như vậy thì số đã trả vượt dư nợ',
  );
  await begins(
    db.call(home.owner, 'edit_debt_payment', { ...edit, p_id: charge, p_amount: 30 }),
    'Hạ số này xuống thì dư nợ thành âm',
  );
  await begins(
    db.call(home.owner, 'delete_debt_payment', { p_id: charge }),
    'Xoá lần ghi thêm này thì dư nợ thành âm',
  );
  // None of the refused changes has left a part of itself behind.
  assert.equal(await owed(loan), 10);

  assert.equal(
    await hintOf(db.call(home.owner, 'set_liability_closed', { p_liability: loan, p_closed: true })),
    'liability_close_not_empty',
  );
  const last = await db.call<string>(home.owner, 'pay_debt', { ...args, p_amount: 10 });
  await db.call(home.owner, 'set_liability_closed', { p_liability: loan, p_closed: true });
  await begins(
    db.call(home.owner, 'charge_debt', { ...args, p_amount: 5 }),
    'Không tìm thấy khoản nợ đang mở',
  );
  await begins(db.call(home.owner, 'delete_debt_payment', { p_id: last }), 'Không tìm thấy khoản nợ đang mở');
  // The settled debt accepts no change to its figures, and 9 in place of 10 is one. The next edit
  // repeats amount, date and interest as they are and changes the note, which is let through.
  const settled = { p_id: last, p_date: day(), p_interest: 0 };
  await begins(
    db.call(home.owner, 'edit_debt_payment', { ...settled, p_amount: 9 }),
    'Không tìm thấy khoản nợ đang mở',
  );
  await db.call(home.owner, 'edit_debt_payment', { ...settled, p_amount: 10, p_note: 'done' });
  const note = await db.admin('select note from debt_payments where id = $1', [last]);
  assert.deepEqual(note, [{ note: 'done' }]);
});

test('a corrected or deleted movement leaves alone what somebody has said since is owed', async () => {
  const home = await household();
  const bank = await asset(home, { value: 20_000, category: 'Cash' });
  const loan = await debt(home, 14_000);
  const pay = (p_amount: number, p_date: string) =>
    db.call<string>(home.owner, 'pay_debt', { p_liability: loan, p_amount, p_date, p_asset: bank });
  const correct = (p_id: string, p_amount: number, p_date = day()) =>
    db.call(home.owner, 'edit_debt_payment', { p_id, p_amount, p_date });
  // A zero too many, put right from the bank's letter before the repayment itself.
  const [mistyped, ahead] = [await pay(5000, day()), await pay(100, day(5))];
  // The bank says 13,500 for today, and the 100 still to come are taken off as in the stored
  // balance.
  await update(home.owner, 'liabilities', loan, { current_balance: 13_400 });
  await correct(mistyped, 500);
  // The debt keeps what was said after the payment. The bank account was not valued by hand, so it
  // follows the correction: 20,000 - 500 - 100.
  assert.deepEqual([await owed(loan), await worth(bank)], [13_400, '19400 / 19400']);
  await correct(ahead, 200, day(5));
  // The payment ahead was not part of what the letter said, so its extra 100 lower the balance.
  assert.equal(await owed(loan), 13_300);
  await db.call(home.owner, 'delete_debt_payment', { p_id: mistyped });
  // The deleted payment was in the balance given by hand, so the debt stays. The account gets its
  // 500 back.
  assert.deepEqual([await owed(loan), await worth(bank)], [13_300, '19800 / 19800']);
  // Typed anew, it is in what was said, too. Another one is not.
  await pay(500, day());
  assert.deepEqual([await owed(loan), await worth(bank)], [13_300, '19300 / 19300']);
  const second = await pay(500, day());
  assert.equal(await owed(loan), 12_800);
  // Nor is it once somebody has said the balance without it, to begin anew.
  await update(home.owner, 'liabilities', loan, { current_balance: 12_700 });
  await db.call(home.owner, 'delete_debt_payment', { p_id: second });
  await update(home.owner, 'liabilities', loan, { current_balance: 13_300 });
  await pay(500, day());
  assert.equal(await owed(loan), 12_800);
});

test('what was to come later and comes early counts, whatever somebody has said meanwhile', async () => {
  const home = await household();
  // The asset, the account and the debt each get money that is dated three days ahead, and then a
  // value for today. The sums in the calls below keep the two apart: what was said first, what
  // lies ahead second.
  const [fund, bank] = [
    await asset(home, { value: 500 }),
    await asset(home, { value: 900, category: 'Cash' }),
  ];
  const loan = await debt(home, 1000);
  const flow = (type: string, amount: number) =>
    insert(home.owner, 'cashflows', { asset_id: fund, type, amount, date: day(3) });
  const [[bought], [sold]] = [await flow('In', 100), await flow('Out', 50)];
  const paid = await db.call<string>(home.owner, 'pay_debt', {
    ...{ p_liability: loan, p_amount: 200, p_interest: 0, p_date: day(3), p_asset: bank },
  });
  // Said of today, and stored with what lies ahead.
  await db.call(home.owner, 'revalue_asset', { p_asset: fund, p_new_value: 700 + 50 });
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 1000 - 200 });
  await update(home.owner, 'liabilities', loan, { current_balance: 950 - 200 });
  // Each entry moves from the future to today or yesterday, after the values were given. The
  // stored figures had it in them already, so they must stay; dropping it as "known when the value
  // was said" would lose 50, -200 and -200.
  await update(home.owner, 'cashflows', bought!.id, { date: day() });
  await update(home.owner, 'cashflows', sold!.id, { date: day(-1) });
  await db.call(home.owner, 'edit_debt_payment', { p_id: paid, p_amount: 200, p_date: day() });
  assert.deepEqual(
    [(await worth(fund)).split(' ')[0], (await worth(bank)).split(' ')[0], await owed(loan)],
    ['750', '800', 750],
  );
});

test('a day that is mistyped and put right changes no figure', async () => {
  const home = await household();
  const [fund, loan] = [await asset(home, { value: 500 }), await debt(home, 1000)];
  const flow = { asset_id: fund, type: 'In', amount: 100, date: day(-3) };
  const [bought] = await insert(home.owner, 'cashflows', flow);
  await insert(home.owner, 'cashflows', { ...flow, type: 'Out', amount: 60, date: day() });
  const paid = { p_amount: 200, p_date: day(-3) };
  const p_id = await db.call<string>(home.owner, 'pay_debt', { ...paid, p_liability: loan });
  const figures = async () => [await worth(fund), await owed(loan)];
  const putOffAndBack = async () => {
    // Thirty days ahead and back to the first day. In between the entry is one that is still to
    // come, which must not change whether a value given by hand has it in it.
    for (const date of [day(30), day(-3)]) {
      await update(home.owner, 'cashflows', bought!.id, { date });
      await db.call(home.owner, 'edit_debt_payment', { ...paid, p_id, p_date: date });
    }
  };
  await putOffAndBack();
  assert.deepEqual(await figures(), ['540 / 540', 800]);
  await db.call(home.owner, 'revalue_asset', { p_asset: fund, p_new_value: 700 });
  await update(home.owner, 'liabilities', loan, { current_balance: 900 });
  await putOffAndBack();
  // The principal of 540 and the two values said since survive the detour. Had the purchase
  // counted as new on its return, 800 would be stored.
  assert.deepEqual(await figures(), ['700 / 540', 900]);
});

test('what is borrowed on top of a debt raises its original amount, interest and fees do not', async () => {
  const home = await household();
  const bank = await asset(home, { value: 500, category: 'Cash' });
  const loan = await debt(home, 155, { original_amount: 155 });
  // Without an account that receives the money and without `p_borrowed`, a charge is interest or a
  // fee. Either of the two makes it money that was lent.
  const charge = (p_amount: number, p_asset: string | null, p_date = day(), p_borrowed = false) =>
    db.call<string>(home.owner, 'charge_debt', { p_liability: loan, p_amount, p_date, p_asset, p_borrowed });
  const figures = async () => {
    const [row] = await db.admin('select current_balance, original_amount from liabilities where id = $1', [
      loan,
    ]);
    return Object.values(row!);
  };
  const [more] = [await charge(120, bank), await charge(5, null)];
  await db.call(home.owner, 'pay_debt', { p_liability: loan, p_amount: 70, p_date: day(), p_asset: bank });
  // 155 + 120 + 5 - 70 is 210 still owed. The original amount has grown by the 120 only.
  assert.deepEqual(await figures(), [210, 275]);
  const [flow] = await db.admin('select cashflow_id as id from debt_payments where id = $1', [more]);
  // The entry in the account belongs to the charge and may not be changed alone, or the two would
  // tell different amounts. The edit through the debt below changes both, and the original amount
  // with them.
  const alone = update(home.owner, 'cashflows', String(flow!.id), { amount: 1 });
  assert.match(await hintOf(alone), /^Giao dịch này là một phần của khoản nợ/);
  await db.call(home.owner, 'edit_debt_payment', { p_id: more, p_amount: 100, p_date: day() });
  assert.deepEqual(await figures(), [190, 255]);
  // Spent at once.
  const spent = await charge(30, null, day(), true);
  assert.deepEqual(await figures(), [220, 285]);
  await db.call(home.owner, 'delete_debt_payment', { p_id: spent });

  // Somebody says how much it was, with the money lent so far in it.
  const ahead = await charge(40, bank, day(5));
  await update(home.owner, 'liabilities', loan, { original_amount: 300 });
  await db.call(home.owner, 'delete_debt_payment', { p_id: more });
  // The 300 were said with the 100 in them, so deleting that charge lowers the balance and not the
  // original amount.
  assert.deepEqual(await figures(), [130, 300]);
  await db.call(home.owner, 'delete_debt_payment', { p_id: ahead });
  // The 40 were still to come when the 300 were said, yet they are stored in the figure. Deleting
  // them takes them off both, from 130 to 90 and from 300 to 260.
  assert.deepEqual(await figures(), [90, 260]);

  // What is bought by card leaves its limit alone.
  await update(home.owner, 'liabilities', loan, { category: 'CreditCard', original_amount: 1000 });
  await charge(30, null, day(), true);
  assert.deepEqual(await figures(), [120, 1000]);
});

test('closed books keep their figures, with scheduled money taken out and put back', async () => {
  const home = await household();
  const fund = await asset(home, { value: 900, principal: 700 });
  const [paidIn] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'In',
    amount: 100,
    date: day(-21),
  });
  assert.equal(await worth(fund), '1000 / 800');
  const [sale] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'Out',
    amount: 200,
    date: day(5),
  });
  // The sale of the fifth day is already taken off, with a fifth of the principal: 800 - 160. The
  // closing of today has to put both back.
  assert.equal(await worth(fund), '800 / 640');
  assert.equal(await db.call(home.owner, 'asset_realized_pnl', { p_asset: fund }), 0); // Not before its day.

  const close = (date: string, values: Row[] = []) =>
    db.call<string>(home.owner, 'close_month', { p_family: home.family, p_as_of: date, p_values: values });
  // Joins the closing to its single asset, so one row shows the asset's figures and the total
  // together. It works as long as the household has this one asset.
  const rowOf = async (closing: string) => {
    const [row] = await db.admin(
      'select value, principal, total_assets from asset_snapshots join snapshots on id = snapshot_id where id = $1',
      [closing],
    );
    return row;
  };
  const today = await close(day(), [{ asset_id: fund, value: 900 }]);
  assert.equal(await worth(fund), '900 / 640');
  // The 900 are stored with the coming sale taken off, so on the closed day itself 1100 were
  // there, and 640 + 160 had been paid for them.
  assert.deepEqual(await rowOf(today), { value: 1100, principal: 800, total_assets: 1100 });

  const locked = 'wealth_period_closed';
  assert.equal(
    await hintOf(insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 1, date: day() })),
    locked,
  );
  // The sale lies after the closing and is still open. Moving it to yesterday would carry it into
  // the closed days, which is refused like a change to an entry that is already there.
  assert.equal(await hintOf(update(home.owner, 'cashflows', sale!.id, { date: day(-1) })), locked);
  assert.equal(await hintOf(update(home.owner, 'cashflows', paidIn!.id, { amount: 99 })), locked);
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: paidIn!.id })), locked);
  assert.equal(await hintOf(remove(home.owner, 'assets', fund)), locked);
  // A note changes no figure, so it may still be written to an entry of a closed day.
  assert.equal((await update(home.owner, 'cashflows', paidIn!.id, { note: 'bonus' })).length, 1);

  // 31 days back the 100 paid in on day -21 were not there: 1100 - 100 and 800 - 100. Looking back
  // must not alter the stored figures, as the next line checks.
  assert.deepEqual(await rowOf(await close(day(-31))), { value: 1000, principal: 700, total_assets: 1000 });
  assert.equal(await worth(fund), '900 / 640');
  // Closing the same day once more gives the same closing and not a second one.
  assert.equal(await close(day()), today);

  // The end of a year that is long over can be closed once. After that it can neither be closed
  // again nor be opened.
  const old = await close('2020-12-31');
  assert.equal(await hintOf(close('2020-12-31')), 'closed_year_locked');
  assert.equal(await hintOf(db.call(home.owner, 'delete_snapshot', { p_id: old })), 'closed_year_locked');
  assert.match(await hintOf(close(day(3))), /^Không chốt sổ cho ngày chưa tới/);
  await db.call(home.owner, 'delete_snapshot', { p_id: today });
  // With the closing of today gone, the entry of day -21 is open again. The closing of day -31
  // remains and does not cover it.
  await update(home.owner, 'cashflows', paidIn!.id, { amount: 90 });
});

test('the day of a closing belongs to it', async () => {
  const home = await household();
  // Everything that is to count carries this one date, the day of the closing. The entries of
  // today stand beside it to show where the line runs.
  const date = day(-1);
  const [child] = await insert(home.owner, 'family_members', { family_id: home.family, name: 'Child' });
  const fund = await asset(home, { value: 5, start: date });
  const loan = await debt(home, 100, { start_date: date });
  await debt(home, 1000, { start_date: day() });
  const repaid = { p_liability: loan, p_amount: 30, p_date: date, p_contributor: child!.id };
  await db.call(home.owner, 'pay_debt', repaid);
  const [added] = await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 7, date });
  const gold = await asset(home, { value: 100, principal: 50, start: date });
  const [bought] = await insert(home.owner, 'cashflows', {
    asset_id: gold,
    type: 'In',
    amount: 60,
    date: day(),
  });
  const [sold] = await insert(home.owner, 'cashflows', { asset_id: gold, type: 'Out', amount: 100, date });
  // Read before the closing, to be compared afterwards. The number itself does not matter here.
  const gain = await effect(sold!.id);
  const closing = await db.call<string>(home.owner, 'close_month', {
    p_family: home.family,
    p_as_of: date,
    p_values: [],
  });
  const [row] = await db.admin('select total_assets, total_liabilities from snapshots where id = $1', [
    closing,
  ]);
  // The fund has 5 + 7, the gold was sold completely on that day, and the debt is 100 - 30. The
  // debt of 1000 and the 60 for gold begin a day later and are in neither total.
  assert.deepEqual(row, { total_assets: 12, total_liabilities: 70 });
  // The purchase is of today and may be changed. It must not reach back and give the sale of the
  // closed day another gain.
  await update(home.owner, 'cashflows', bought!.id, { amount: 20 });
  assert.deepEqual(await effect(sold!.id), gain);

  const locked = 'wealth_period_closed';
  assert.equal(await hintOf(remove(home.owner, 'assets', fund)), locked);
  assert.equal(await hintOf(remove(home.owner, 'liabilities', loan)), locked);
  // Who paid in is part of the closed books too, so another contributor is refused although no
  // amount changes. The same holds for deleting the child's profile, which the repayment names.
  const other = { contributor_id: home.ownerMember };
  assert.equal(await hintOf(update(home.owner, 'cashflows', added!.id, other)), locked);
  assert.match(await hintOf(remove(home.owner, 'family_members', child!.id)), /^Không xoá được hồ sơ/);
});

test('an opening amount never lands in closed books, and a closing keeps a debt as it stood', async () => {
  const home = await household();
  const loan = await debt(home, 300);
  // 100 of the 120 go to the debt, two days from now. Both closings have to show the full 300.
  await db.call(home.owner, 'pay_debt', { p_liability: loan, p_amount: 120, p_date: day(2), p_interest: 20 });
  const car = await debt(home, 90);
  await db.call(home.owner, 'pay_debt', { p_liability: car, p_amount: 90, p_date: day() });
  await db.call(home.owner, 'set_liability_closed', { p_liability: car, p_closed: true });
  for (const p_as_of of [day(-1), day()])
    await db.call(home.owner, 'close_month', { p_family: home.family, p_as_of, p_values: [] });
  const closings = 'select total_liabilities, net_worth from snapshots where family_id = $1 order by as_of';
  // Yesterday the car's 90 were still owed, so 390 are closed. Today they are paid, and the debt
  // is closed as well, which must not take it out of yesterday's sum.
  assert.deepEqual(await db.admin(closings, [home.family]), [
    { total_liabilities: 390, net_worth: -390 },
    { total_liabilities: 300, net_worth: -300 },
  ]);

  const gold = await asset(home, { value: 50, start: day(-40) });
  const [opening] = await db.admin('select date, is_opening from cashflows where asset_id = $1', [gold]);
  // The asset says that it began 40 days ago, but those days are closed. Its first value is
  // therefore put on the first open day, tomorrow.
  assert.deepEqual(opening, { date: day(1), is_opening: true });
  // What paid for it can be recorded for that day at the earliest.
  const transfer = { p_from: await asset(home, { value: 60 }), p_to: gold, p_amount: 50, p_date: day(1) };
  await db.call(home.owner, 'create_transfer', transfer);
  // The 50 that were paid for it are its first value and not another 50 on top. So one entry of 50
  // is waiting, not two.
  assert.equal(await worth(gold), '50 / 50');
  const toCome = 'select amount from cashflows where asset_id = $1 and not happened';
  assert.deepEqual(await db.admin(toCome, [gold]), [{ amount: 50 }]);
});

test('a beginning that closed books put off is in the value that somebody types meanwhile', async () => {
  const home = await household();
  const { ahead } = await atBothEnds(home.owner);
  const closing = { p_family: home.family, p_as_of: ahead };
  // Closes up to the day that is furthest ahead anywhere, so that the beginnings of all assets
  // made next are still to come for everybody.
  await db.call(home.owner, 'close_month', { ...closing, p_values: [] });
  // Each gets its own amount and its own start, so that no two of them can be confused in the
  // figures below. All the starts lie within the closed time.
  const [gold, coin, ring, twin, other] = await Promise.all(
    [50, 5, 7, 20, 10].map((value) => asset(home, { value, start: day(-40 - value) })),
  );

  // The app shows 0, and adds what lies ahead to the value that is typed.
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 50 + 60 });
  // Of the 110, 50 are the beginning that lies ahead and 60 are what was typed. The typed value
  // already has the beginning in it, so 60 are stored and the cost remains 50.
  assert.equal(await worth(gold!), '60 / 50');
  await db.call(home.owner, 'merge_assets', { p_target: twin, p_sources: [other] });
  // The same for the principal: 30 lie ahead in the merged asset, and 25 were typed. Here, too,
  // the beginning must not be counted twice.
  await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: twin, p_principal: 30 + 25 });
  assert.equal(await worth(twin!), '30 / 25');
  const typed = { asset_id: coin, value: 5 + 6 };
  // A closing sends a value for each asset on its form. 7 is what lay ahead already, so nobody has
  // typed anything for this one and its beginning goes on waiting.
  const leftAsItWas = { asset_id: ring, value: 7 };
  await db.call(home.owner, 'close_month', { ...closing, p_values: [typed, leftAsItWas] });
  assert.equal(await worth(coin!), '6 / 5');
  assert.equal(await worth(ring!), '7 / 7');
  const waiting = () =>
    db.admin('select asset_id from cashflows where asset_id = any ($1) and not happened', [
      [gold, coin, ring, twin],
    ]);
  assert.deepEqual(await waiting(), [{ asset_id: ring }]);
  const [{ id } = {}] = await db.admin('select id from snapshots where family_id = $1', [home.family]);
  await db.call(home.owner, 'delete_snapshot', { p_id: id });
  // With the closed books gone, the put-off beginning has no reason to wait and goes back to a day
  // that has come.
  assert.deepEqual(await waiting(), []);
  // All of it has been there on the days before, too, also what has become part of an older asset.
  await db.call(home.owner, 'close_month', { ...closing, p_as_of: day(-3), p_values: [] });
  const [held] = await db.admin('select value, principal from asset_snapshots where asset_id = $1', [twin]);
  assert.deepEqual(held, { value: 30, principal: 25 });
});

test('a day that is opened and closed again owes what it owed, but for what was put right meanwhile', async () => {
  const home = await household();
  const loan = await debt(home, 14_000);
  const payment = { p_date: day(-1), p_interest: 0 };
  const paid = await db.call<string>(home.owner, 'pay_debt', {
    ...payment,
    p_liability: loan,
    p_amount: 5000,
  });
  // Closes yesterday and keeps what it says. The caller deletes the closing before the next call,
  // so that each round is a fresh one.
  const close = async () => {
    const args = { p_family: home.family, p_as_of: day(-1), p_values: [] };
    const id = await db.call<string>(home.owner, 'close_month', args);
    const [row] = await db.admin('select total_liabilities from snapshots where id = $1', [id]);
    return { id, owed: row!.total_liabilities };
  };
  const first = await close();
  // Said while yesterday was closed, the 8000 are about the time after it. The second closing
  // therefore shows 9000 again.
  await update(home.owner, 'liabilities', loan, { current_balance: 8000 });
  await db.call(home.owner, 'delete_snapshot', { p_id: first.id });
  const second = await close();
  await db.call(home.owner, 'delete_snapshot', { p_id: second.id });
  // The payment itself was wrong, and it belongs to the day. 4500 less were paid, so the third
  // closing shows 13,500.
  await db.call(home.owner, 'edit_debt_payment', { ...payment, p_id: paid, p_amount: 500 });
  const third = await close();
  await db.call(home.owner, 'delete_snapshot', { p_id: third.id });
  // Said while the day is open, it is meant for the day.
  await update(home.owner, 'liabilities', loan, { current_balance: 13_000 });
  assert.deepEqual([first.owed, second.owed, third.owed, (await close()).owed], [9000, 9000, 13_500, 13_000]);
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
  // The owner's member stands for both assets and the child for the second one only. After the
  // merger each has to be there once, those of the target first.
  await db.call(home.owner, 'set_asset_owners', { p_asset: target, p_owner_ids: [home.ownerMember] });
  await db.call(home.owner, 'set_asset_owners', {
    p_asset: source,
    p_owner_ids: [child!.id, home.ownerMember],
  });
  // The closing keeps 550 and 380. The values change afterwards, so that the merged closing, 930,
  // can be told from the merged present, 1000.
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
  // The first goal has half of one asset and a quarter of the other, the second goal three
  // quarters of the latter. That uses up the second asset, so one percent more is refused with
  // what is left named in the message.
  await allocate(a, [target, source], [50, 25]);
  await allocate(b, [source], [75]);
  assert.match(await hintOf(allocate(b, [source], [76])), /^Tài sản "Fund" chỉ còn 75% chưa dành/);
  assert.match(await hintOf(allocate(c, [source], [1])), /^Tài sản "Fund" chỉ còn 0% chưa dành/);

  await db.call(home.owner, 'merge_assets', { p_target: target, p_sources: [source] });
  assert.equal(await worth(target), '1000 / 800');
  // Nobody is to think that the money is gone.
  const log = 'select actor_name, details from activity_log where family_id = $1';
  assert.deepEqual(await db.admin(log, [home.family]), [
    { actor_name: 'Owner', details: { name: 'Fund', value: 400, into: 'Fund' } },
  ]);
  assert.deepEqual(
    await db.admin('select asset_id, value, principal from asset_snapshots where asset_id in ($1, $2)', [
      target,
      source,
    ]),
    [{ asset_id: target, value: 930, principal: 800 }],
  );
  // In money the first goal had 300 + 100 and the second 300. Of the merged 1000 that is 40 and 30
  // percent; adding up the percentages would give the first one 75.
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
  assert.deepEqual(await db.admin(owners, [target]), [
    { member_id: home.ownerMember },
    { member_id: child!.id },
  ]);
  assert.deepEqual(await db.admin('select 1 from assets where id = $1', [source]), []);
});

test('merged assets keep their foreign money and what they paid', async () => {
  const home = await household();
  const [target, source] = [await asset(home, { value: 250 }), await asset(home, { value: 250 })];
  // Both assets of this household get a quantity of 10 at once. After the merger the target has to
  // hold 20, and the payment made from the source has to name the target.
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
  assert.deepEqual(merged, { foreign_amount: 20, id: paid });
});

test('a lower price for what was sold completely takes nothing back once the asset has become one with another', async () => {
  const home = await household();
  // The sold asset is once the one that stays and once the one that goes. Both must end alike, so
  // the expected figures do not depend on the round.
  for (const isTarget of [true, false]) {
    const [bar, gold] = [await asset(home, { value: 100 }), await asset(home, { value: 500 })];
    const sale = { asset_id: bar, type: 'Out', amount: 100, date: day(-10) };
    const [row] = await insert(home.owner, 'cashflows', sale);
    const [kept, gone] = isTarget ? [bar, gold] : [gold, bar];
    await db.call(home.owner, 'merge_assets', { p_target: kept, p_sources: [gone] });
    // By this the form knows that what there is now says nothing of what was left.
    const [{ part } = {}] = await db.admin('select part from cashflows where id = $1', [row!.id]);
    assert.equal(part, bar);
    // The bar was sold for 100 and had nothing left; now it was 80. The sale loses 20, and the
    // gold's 500 stay as they are, although the entry now belongs to the same asset.
    await update(home.owner, 'cashflows', row!.id, { amount: 80, value_before: 80 });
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
  // A whole share of 5000, 80 percent of 40, and 80 percent of nothing. The third goal has no
  // money behind it and must not get a part of the merged asset.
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
  // 32 out of 5040 is less than one percent. It is kept as 1 so that the trip does not lose its
  // asset, and the large goal gives way to 99, since together they cannot exceed 100.
  assert.deepEqual(await shares(deposit), [{ percentage: 1 }, { percentage: 99 }]);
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
  // Two empty assets give nothing to reckon shares from, so the goal keeps the share that it had.
  assert.deepEqual(await shares(empty), [{ percentage: 80 }]);
  await db.call(home.owner, 'merge_assets', { p_target: empty, p_sources: [deposit] });
  // Now the target is the empty one, and its 80 percent stood for no money. The shares come from
  // the asset that is merged into it, unchanged.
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
  assert.deepEqual([await worth(from), await worth(to)], ['150 / 75', '60 / 60']);
  const leg = async () => {
    // Finds the receiving leg. The edit and the deletions below go through it, so that the source
    // has to follow from the other end.
    const legs = `select id from cashflows where asset_id = $1 and kind = 'Transfer'`;
    return (await db.admin<{ id: string }>(legs, [to]))[0]!.id;
  };
  assert.equal(
    await hintOf(update(home.owner, 'cashflows', await leg(), { amount: 5 })),
    'transfer_leg_locked',
  );
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  // The source gets back its principal of 100 and not only the money, as if the 50 had never
  // moved.
  assert.deepEqual([await worth(from), await worth(to)], ['200 / 100', '10 / 10']);

  // Sold for less than on file, with nothing left, until the sale is taken back.
  await db.call(home.owner, 'create_transfer', { ...transfer, p_amount: 180, p_raised: -20 });
  assert.deepEqual([await worth(from), await worth(to)], ['0 / 0', '190 / 190']);
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  assert.deepEqual([await worth(from), await worth(to)], ['200 / 100', '10 / 10']);

  const p_liability = await debt(home, 180);
  const sold = { p_liability, p_asset: from, p_amount: 180, p_date: day(), p_raised: -20 };
  const p_id = await db.call<string>(home.owner, 'pay_debt', sold);
  assert.equal(await worth(from), '0 / 0');
  // Of both prices 20 are interest, which keeps 190 within the 180 that are owed. Whether the
  // price goes up or down, the asset was sold completely and stays empty.
  for (const p_amount of [190, 170]) {
    await db.call(home.owner, 'edit_debt_payment', { p_id, p_amount, p_interest: 20, p_date: day() });
    assert.equal(await worth(from), '0 / 0', `sold for ${p_amount}`);
  }
  await db.call(home.owner, 'delete_debt_payment', { p_id });
  assert.equal(await worth(from), '200 / 100');

  // Within one asset it moved nothing, so that it can go from an empty one too.
  await db.call(home.owner, 'create_transfer', transfer);
  // Both legs of the transfer now lie in one asset, which holds 150 + 60 and is then emptied.
  // Removing 50 out and 50 in changes nothing, so it must not be refused for lack of money.
  await db.call(home.owner, 'merge_assets', { p_target: to, p_sources: [from] });
  await insert(home.owner, 'cashflows', { asset_id: to, type: 'Out', amount: 210, date: day() });
  await db.call(home.owner, 'delete_cashflow', { p_id: await leg() });
  assert.equal(await worth(to), '0 / 0');
});

for (const [category, value, ...worths] of [
  ['Savings', 22, '22 / 22', '42 / 42'], // The interest was renewed with it.
  ['RealEstate', 50, '50 / 50', '50 / 50', '70 / 70'], // A loan paid the rest.
] as const)
  test(`transfers that paid for new ${category} are in its first value, and what is more comes on top`, async () => {
    // The list of expected worths also says how many transfers are made. For the savings, the
    // first 20 are part of the 22 and the second 20 come on top.
    const home = await household();
    const account = await asset(home, { value: 100 });
    const bought = await asset(home, { category, value, start: day() });
    for (const [made, worthNow] of worths.entries()) {
      const transfer = { p_from: account, p_to: bought, p_amount: 20, p_date: day() };
      await db.call(home.owner, 'create_transfer', transfer);
      // 100 less 20 for each transfer made so far. For real estate 20 and 40 fit into the 50; the
      // third would make 60 and is added as a whole, hence 70.
      const left = 80 - 20 * made;
      assert.deepEqual([await worth(account), await worth(bought)], [`${left} / ${left}`, worthNow]);
    }
  });

test('a deposit renewed as a new asset still stands behind its goal, until the transfer is taken back', async () => {
  const home = await household();
  const [old, fund] = [await asset(home, { value: 40 }), await asset(home, { value: 5 })];
  const [renewed, given] = [await asset(home, { value: 0 }), await asset(home, { value: 0 })];
  // The partner owns one of the two empty assets. The goal belongs to the owner of the household,
  // so money that goes there no longer stands behind it.
  const partner = await memberOf(await joinAs('full', home.family));
  await db.call(home.owner, 'set_asset_owners', { p_asset: given, p_owner_ids: [partner] });
  const [goal] = await db.asPerson(home.owner, (ask) =>
    ask<{ id: string }>(
      `select (save_goal(p_family_id => $1, p_name => 'Trip', p_type => 'SaveUp', p_target_amount => 40,
        p_target_date => '2040-01-01', p_owner_id => $2)).id`,
      [home.family, home.ownerMember],
    ),
  );
  // 80 percent of 40 puts 32 behind the goal. Where the share moves along with the money, 32 has
  // to come out again.
  const share = { p_goal_id: goal!.id, p_asset_ids: [old], p_percentages: [80] };
  await db.call(home.owner, 'set_goal_allocations', share);
  /** Today, and once all that lies ahead has come. */
  const behind = async () => {
    // The two sums differ only in the value they use: what is held today, and the stored value
    // that has coming entries in it.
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
  // The third figure is what is still behind the goal after the transfer. 30 of 40 leave 10 in the
  // old deposit and 80 percent of that; only a deposit that is left all but empty hands its share
  // on.
  for (const [p_to, p_amount, left, ahead] of [
    [renewed, 30, 8], // A part of it stays.
    [fund, 40, 0], // Other money is there.
    [given, 40, 0], // It belongs to somebody else.
    [renewed, 40, 32],
    [renewed, 38, 32], // The interest is paid out.
    [renewed, 40, 32, 5], // It matures some days from now.
  ] as const) {
    await db.call(home.owner, 'create_transfer', { p_from: old, p_to, p_amount, p_date: day(ahead) });
    // A transfer that lies ahead has moved nothing yet, so 32 are there today whatever follows.
    // Without a fourth figure `ahead` is undefined, and day() means today.
    assert.deepEqual(await behind(), [ahead ? 32 : left, left]);
    const [leg] = await db.admin<{ id: string }>(
      `select id from cashflows where asset_id = $1 and kind = 'Transfer'`,
      [p_to],
    );
    await db.call(home.owner, 'delete_cashflow', { p_id: leg!.id });
    assert.deepEqual(await behind(), [32, 32]);
    // The goal names the old deposit alone again. A share left with the new one would show here
    // even if the sums were right.
    assert.deepEqual(await chosen(), [old]);
  }

  // What was meant for the goal while it was still empty stays with it: the transfer took no goal along.
  await db.call(home.owner, 'set_goal_allocations', { ...share, p_asset_ids: [renewed] });
  await db.call(home.owner, 'create_transfer', { p_from: old, p_to: renewed, p_amount: 40, p_date: day() });
  const [leg] = await db.admin<{ id: string }>('select id from cashflows where asset_id = $1', [renewed]);
  await db.call(home.owner, 'delete_cashflow', { p_id: leg!.id });
  assert.deepEqual(await chosen(), [renewed]);

  // Others add the new deposit with its first value and take the old one's money out, or the other way round.
  await db.call(home.owner, 'set_goal_allocations', share);
  // A plain entry that takes money out, with no link to the new asset. The ledger has to see by
  // itself that one has replaced the other.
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
  // The share of 80 percent has moved to the new deposit with its own 50, which makes 40. In the
  // next step the money leaves first and the new deposit of 40 comes after it.
  assert.deepEqual(await behind(), [40, 40]);
  await take(next, 50);
  const last = await asset(home, { value: 40, start: day() });
  assert.deepEqual(await behind(), [32, 32]);

  // In two parts
  for (const p_amount of [25, 15]) {
    const p_to = await asset(home, { value: 0 });
    await db.call(home.owner, 'create_transfer', { p_from: last, p_to, p_amount, p_date: day() });
  }
  assert.deepEqual(await behind(), [32, 32]);
});

test('an asset closes only when it is empty on every day to come', async () => {
  const home = await household();
  const fund = await asset(home, { value: 100 });
  const close = (closed = true) =>
    db.call(home.owner, 'set_asset_closed', { p_asset: fund, p_closed: closed });
  // Three stages: there is money, then the money has a date to leave, then it has left. The first
  // two are refused under different names.
  assert.equal(await hintOf(close()), 'asset_close_not_empty');
  const [sale] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'Out',
    amount: 100,
    date: day(9),
  });
  assert.equal(await hintOf(close()), 'asset_close_pending');
  await update(home.owner, 'cashflows', sale!.id, { date: day(-2) });
  await close();
  assert.equal(
    await hintOf(insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 1, date: day() })),
    'asset_closed',
  );
  // Deleting the sale would put 100 into a closed asset, so it is refused like a new entry. The
  // note is harmless to the figures and goes through.
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: sale!.id })), 'asset_closed');
  assert.equal((await update(home.owner, 'cashflows', sale!.id, { note: 'sold' })).length, 1);
  await close(false);

  // What is to be paid off is still owed today.
  const loan = await debt(home, 100);
  await db.call(home.owner, 'pay_debt', { p_liability: loan, p_amount: 100, p_date: day(3) });
  // The stored balance is already 0, because the coming payment is taken off. Today the 100 are
  // still owed, and that is what counts for closing.
  const closed = db.call(home.owner, 'set_liability_closed', { p_liability: loan, p_closed: true });
  assert.equal(await hintOf(closed), 'liability_close_pending');
});

test('the health score follows its pillars', async () => {
  const home = await household();
  // Round figures for the score: half of the income is spent, 1000 are in assets of three kinds,
  // and 400 are owed.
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
  // Rounds to two places and turns the text back into a number, so that the comparison does not
  // hang on the last digits of a division.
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

test('each role writes what it may, and nobody reaches a guarded column', async () => {
  const home = await household();
  const [full, basic, viewer] = [
    await joinAs('full', home.family),
    await joinAs('basic', home.family),
    await joinAs('viewer', home.family),
  ];
  // A complete household of its own, so that the stranger is a person with full rights somewhere
  // and is refused because of the place and not for having no role.
  const stranger = await household();
  const fund = await asset(home, { value: 100 });
  const loan = await debt(home, 100);
  const flow = { asset_id: fund, type: 'In', amount: 10, date: day() };
  const [mine] = await insert(basic, 'cashflows', flow);
  const [theirs] = await insert(full, 'cashflows', flow);
  const repayment = await db.call<string>(full, 'pay_debt', {
    p_liability: loan,
    p_amount: 1,
    p_date: day(),
  });
  const fullMember = await memberOf(full);
  const basicMember = await memberOf(basic);

  // The calls are wrapped in functions and run one after the other in the loop below. Were they
  // started here, they would all run at once, and their failures would come before anybody waits
  // for them. A string is compared exactly, an expression with the beginning of a message.
  const refused: [string, () => Promise<unknown>, string | RegExp][] = [
    ['viewer adds money', () => insert(viewer, 'cashflows', flow), 'wealth_no_write'],
    [
      'viewer pays',
      () => db.call(viewer, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() }),
      'wealth_no_write',
    ],
    ['stranger adds money', () => insert(stranger.owner, 'cashflows', flow), 'asset_not_found'],
    [
      'stranger revalues',
      () => db.call(stranger.owner, 'revalue_asset', { p_asset: fund, p_new_value: 0 }),
      'asset_not_found',
    ],
    [
      'stranger pays',
      () => db.call(stranger.owner, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() }),
      /^Không tìm thấy/,
    ],
    [
      'basic edits another entry',
      () => update(basic, 'cashflows', theirs!.id, { amount: 1 }),
      'wealth_entry_locked',
    ],
    [
      'basic deletes another entry',
      () => db.call(basic, 'delete_cashflow', { p_id: theirs!.id }),
      'wealth_entry_locked',
    ],
    [
      'basic edits another repayment',
      () => db.call(basic, 'edit_debt_payment', { p_id: repayment, p_amount: 2, p_date: day() }),
      'wealth_entry_locked',
    ],
    [
      'basic deletes another repayment',
      () => db.call(basic, 'delete_debt_payment', { p_id: repayment }),
      'wealth_entry_locked',
    ],
    [
      'basic merges',
      () => db.call(basic, 'merge_assets', { p_target: fund, p_sources: [fund] }),
      /^Chỉ chủ gia đình hoặc người bạn đời/,
    ],
    [
      'full invites',
      () =>
        db.call(full, 'create_family_invite', {
          p_member_id: null,
          p_family_role: 'full',
          p_email: 'x@y.zz',
        }),
      /^Chỉ chủ gia đình mới/,
    ],
    [
      'full raises their role',
      () => update(full, 'family_members', fullMember, { family_role: 'owner' }),
      'owner_role_guarded',
    ],
    [
      'basic raises their role',
      () => update(basic, 'family_members', basicMember, { family_role: 'full' }),
      'owner_role_guarded',
    ],
    [
      'owner gives ownership away',
      () => update(home.owner, 'family_members', fullMember, { family_role: 'owner' }),
      'owner_role_guarded',
    ],
    [
      'owner adds an account',
      () => insert(home.owner, 'family_members', { family_id: home.family, name: 'X', user_id: viewer }),
      'member_insert_guarded',
    ],
    [
      'owner takes a user id',
      () => update(home.owner, 'family_members', fullMember, { user_id: viewer }),
      '42501',
    ],
    ['owner moves a row', () => update(home.owner, 'assets', fund, { family_id: stranger.family }), '42501'],
    ['owner writes a value', () => update(home.owner, 'assets', fund, { current_value: 1 }), '42501'],
    ['owner writes a gain', () => update(home.owner, 'cashflows', mine!.id, { realized_pnl: 1 }), '42501'],
    [
      'debt for another household',
      () => insert(home.owner, 'liabilities', { family_id: stranger.family, name: 'X', category: 'Other' }),
      '42501',
    ],
    [
      'foreign debt owner',
      () => update(home.owner, 'liabilities', loan, { owner_id: stranger.ownerMember }),
      /^Thành viên không thuộc/,
    ],
    [
      'foreign contributor',
      () => insert(home.owner, 'cashflows', { ...flow, contributor_id: stranger.ownerMember }),
      'contributor_other_family',
    ],
    ['nothing', () => insert(home.owner, 'cashflows', { ...flow, amount: 0.004 }), 'amount_positive'],
    [
      'a member with an account',
      () => remove(home.owner, 'family_members', basicMember),
      /^Thành viên này đang gắn/,
    ],
    ['the owner', () => remove(home.owner, 'family_members', home.ownerMember), /^Không thể xoá chủ/],
  ];
  for (const [what, call, expected] of refused) {
    // 42501 comes from the database's own privileges, which guard single columns; the named hints
    // come from rules of the ledger. The words in front of each case tell which one failed.
    const hint = await hintOf(call());
    if (typeof expected === 'string') assert.equal(hint, expected, what);
    else assert.match(hint, expected, what);
  }
  // 100 with the two entries of 10. Not one of the refused calls has moved the fund.
  assert.equal(await worth(fund), '120 / 120');

  // These writes are not refused with an error. The rows are out of the person's reach, so nothing
  // matches and the lists are empty.
  const untouched = [
    await update(viewer, 'assets', fund, { name: 'X' }),
    await update(basic, 'families', home.family, { name: 'X' }),
    await remove(basic, 'assets', fund),
    await update(stranger.owner, 'assets', fund, { name: 'X' }),
    await update(full, 'family_members', basicMember, { name: 'X' }),
  ];
  assert.deepEqual(untouched, [[], [], [], [], []]);

  // An entry of one's own may be changed while it is fresh. At 25 hours the same person is
  // refused.
  assert.equal((await update(basic, 'cashflows', mine!.id, { amount: 20 })).length, 1);
  await db.admin(`update cashflows set created_at = now() - interval '25 hours' where id = $1`, [mine!.id]);
  assert.equal(await hintOf(update(basic, 'cashflows', mine!.id, { amount: 30 })), 'wealth_entry_locked');
  // What somebody else has deleted and they type anew is their own entry of today, however old it counts as in the ledger.
  await db.call(home.owner, 'delete_cashflow', { p_id: mine!.id });
  // Entered with the amount that the deleted one had after its correction, 20 and not 10, so that
  // it is the same entry typed anew.
  const [again] = await insert(basic, 'cashflows', { ...flow, amount: 20 });
  assert.equal((await update(basic, 'cashflows', again!.id, { amount: 30 })).length, 1);
  await db.admin(`update debt_payments set created_at = now() - interval '25 hours' where id = $1`, [
    repayment,
  ]);
  // The role "full" may delete even after 25 hours. The same repayment is then entered by the
  // person with the role "basic", who has to be able to correct it.
  await db.call(full, 'delete_debt_payment', { p_id: repayment });
  const repaid = await db.call<string>(basic, 'pay_debt', { p_liability: loan, p_amount: 1, p_date: day() });
  await db.call(basic, 'edit_debt_payment', { p_id: repaid, p_amount: 2, p_date: day() });
  assert.equal((await update(home.owner, 'family_members', basicMember, { family_role: 'full' })).length, 1);
});

test('an invitation brings one person in, once, and only by a fresh code', async () => {
  const home = await household();
  const guest = await person();
  const [{ email }] = (await db.admin<{ email: string }>('select email from auth.users where id = $1', [
    guest,
  ])) as [{ email: string }];
  const [profile] = await insert(home.owner, 'family_members', { family_id: home.family, name: 'Partner' });
  // Sent in capitals and with spaces around it. The invitation must still be recognised as meant
  // for the guest, whose account has the address in small letters.
  const invite = () =>
    db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: profile!.id,
      p_family_role: 'viewer',
      p_email: ` ${email.toUpperCase()} `,
    });
  const token = await invite();
  const spare = await invite();
  const sister = { p_member_id: null, p_family_role: 'viewer', p_email: 'sister@example.com' };
  await db.call(home.owner, 'create_family_invite', sister);
  const status = async (user: string, of = token) =>
    db.asPerson(
      user,
      async (ask) => (await ask('select status from preview_family_invite($1)', [of]))[0]!.status,
    );
  // Builds the claim that tells when the person last proved the address by a code, `age` seconds
  // ago. 0 is fresh; 1900 is too old to be accepted.
  const amr = (age: number) => ({ amr: [{ method: 'otp', timestamp: Math.floor(Date.now() / 1000) - age }] });
  const accept = (user: string, claims: Row, of = token) =>
    db.call(user, 'accept_family_invite', { p_token: of }, claims);

  assert.match(token, /^[0-9a-f]{64}$/);
  assert.deepEqual(
    [await status(guest), await status(await person()), await status(home.owner)],
    ['ok', 'wrong_email', 'already_member'],
  );
  // The right address is asked for before anything else, so the stranger is turned away although
  // their code is fresh. The guest without a fresh code is refused under another name.
  assert.match(await hintOf(accept(await person(), amr(0))), /^Lời mời này dành cho/);
  assert.equal(await hintOf(accept(guest, {})), 'invite_needs_otp');
  assert.equal(await hintOf(accept(guest, amr(1900))), 'invite_needs_otp');
  const expire = (at: string) =>
    db.admin(`update family_invites set expires_at = ${at} where family_id = $1`, [home.family]);
  // now() is already past by the time of the next call. This touches all invitations of the
  // household, so the following line has to give them their time back.
  await expire('now()');
  assert.match(await hintOf(accept(guest, amr(0))), /^Lời mời không còn hiệu lực/);
  await expire(`now() + interval '1 day'`);

  // A household with something in it is never given up for an invitation; an empty one is.
  const former = await db.call<string>(guest, 'create_family', {
    family_name: 'Mine',
    my_display_name: 'Guest',
  });
  // Makes the guest the owner in the shape that the asset helper wants. It does not read the
  // member, so that field can stay empty.
  const theirs = { owner: guest, family: former, ownerMember: '' };
  const savings = await asset(theirs, { value: 1 });
  const warning = 'select current_has_data as warns from preview_family_invite($1)';
  assert.deepEqual(await db.asPerson(guest, (ask) => ask(warning, [token])), [{ warns: true }]);
  assert.equal(await hintOf(accept(guest, amr(0))), 'already_in_family');
  await remove(guest, 'assets', savings);
  for (const [table, columns, values] of [
    ['liabilities', 'name, category', `'Loan', 'Other'`],
    ['goals', 'name, type, target_date', `'Trip', 'SaveUp', '2050-01-01'`],
    ['snapshots', 'as_of, total_assets, total_liabilities, net_worth', `'2020-01-01', 0, 0, 0`],
    ['family_members', 'name', `'Child'`],
  ]) {
    // One kind of thing at a time, each alone in an otherwise empty household. Each has to be
    // enough to keep the guest from leaving it, and is removed again so that the next one is
    // tested by itself.
    const adding = `insert into ${table} (family_id, ${columns}) values ($1, ${values}) returning id`;
    const [held] = await db.admin(adding, [former]);
    assert.equal(await hintOf(accept(guest, amr(0))), 'already_in_family', table);
    await db.admin(`delete from ${table} where id = $1`, [held!.id]);
  }
  // A changed currency and a filled-in emergency goal are settings and not belongings. The
  // invitation is accepted in spite of both.
  await db.call(guest, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
  // The emergency goal can't be deleted, so it keeps nobody back.
  const [fund] = await db.admin<{ id: string }>('select id from goals where family_id = $1', [former]);
  await db.call(guest, 'save_goal', {
    ...{ p_family_id: former, p_goal_id: fund!.id, p_name: 'Reserve', p_type: 'EmergencyFund' },
    ...{ p_target_amount: 60, p_target_date: day(900), p_ef_monthly_expense: 10 },
  });
  await accept(guest, amr(0));
  // The same invitation a second time, as when somebody presses twice. It has to pass quietly and
  // leave one membership.
  await accept(guest, amr(0));
  assert.deepEqual(await db.admin('select 1 from families where id = $1', [former]), []);
  const joined = 'select id, family_role from family_members where user_id = $1';
  // The guest has taken over the prepared profile and its role. A new row beside it would have
  // another id.
  assert.deepEqual(await db.admin(joined, [guest]), [{ id: profile!.id, family_role: 'viewer' }]);
  assert.match(await hintOf(accept(guest, amr(0), spare)), /^Bạn đã ở trong gia đình này/);
  const open =
    'select email from family_invites where family_id = $1 and revoked_at is null and accepted_at is null';
  // Joining has closed the spare invitation to the same address. The one for the sister is still
  // open.
  assert.deepEqual(await db.admin(open, [home.family]), [{ email: sister.p_email }]);

  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile!.id });
  assert.deepEqual(await db.asPerson(guest, (ask) => ask('select id from family_members')), []);
  assert.match(await hintOf(accept(guest, amr(0))), /^Lời mời đã/);

  // The household remembers who came, but not the address of an account that is gone.
  await db.call(guest, 'delete_my_account');
  for (const table of ['family_invites', 'activity_log']) {
    // Turns the whole row into text and looks for the address anywhere in it, so that no column
    // has to be named.
    const naming = `select 1 from ${table} as line where line::text ilike '%' || $1 || '%'`;
    assert.deepEqual(await db.admin(naming, [email]), [], table);
  }
});

test('an address that no mail reaches is refused, and a removed account stays out', async () => {
  const home = await household();
  const invite = (email: string) =>
    db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: null,
      p_family_role: 'full',
      p_email: email,
    });
  for (const email of [
    'guest@example.com,',
    '<guest@example.com>',
    'guest@example.com;',
    'guest@example.com.',
    'guest@example..com',
    'mailto:guest@example.com',
    'guest@example',
    'guest example.com',
  ])
    assert.match(await hintOf(invite(email)), /^Địa chỉ email không hợp lệ/, email);
  // Unusual but valid: an apostrophe, a plus sign, several dots, and letters outside of ASCII.
  // They only have to pass without an error.
  for (const email of ["o'neil+halcyra@mail.example.co.uk", 'tên@ví-dụ.vn']) await invite(email);

  const guest = await person();
  const [{ email }] = (await db.admin<{ email: string }>('select email from auth.users where id = $1', [
    guest,
  ])) as [{ email: string }];
  const elsewhere = await household();
  const theirs = await db.call<string>(elsewhere.owner, 'create_family_invite', {
    p_member_id: null,
    p_family_role: 'full',
    p_email: email,
  });
  // Two invitations from one household, the second in capitals. Removing the person has to close
  // the second one too, though it was written differently.
  const tokens = [await invite(email), await invite(email.toUpperCase())];
  const accept = (token: string) =>
    db.call(
      guest,
      'accept_family_invite',
      { p_token: token },
      { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] },
    );
  await accept(tokens[0]!);
  await db.call(home.owner, 'unlink_member_account', { p_member_id: await memberOf(guest) });
  assert.match(await hintOf(accept(tokens[1]!)), /^Lời mời đã bị thu hồi/);
  // Being removed from one household says nothing about another. Its invitation still works.
  await accept(theirs);
});

test('whoever is invited back finds the profile that they left', async () => {
  const home = await household();
  const email = `back${++people}@example.com`;
  const guest = await db.addPerson(email);
  // The whole way of joining in one function, with a new invitation each time. The result is the
  // id of the profile, which the test compares between visits.
  const come = async () => {
    const invite = { p_member_id: null, p_family_role: 'full', p_email: email };
    const token = await db.call<string>(home.owner, 'create_family_invite', invite);
    const fresh = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
    await db.call(guest, 'accept_family_invite', { p_token: token }, fresh);
    return memberOf(guest);
  };
  const profile = await come();
  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
  assert.equal(await come(), profile);
  const members = await db.admin('select 1 from family_members where family_id = $1', [home.family]);
  // The owner and the guest. A third row would mean that the return had made a second profile.
  assert.equal(members.length, 2);

  // Unless it has gone to another account.
  await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
  const other = await db.addPerson(`other${++people}@example.com`);
  await db.admin(`update family_members set user_id = $1, family_role = 'full' where id = $2`, [
    other,
    profile,
  ]);
  assert.notEqual(await come(), profile);
});

test('a former owner who left does not come back by an invitation of their own', async () => {
  for (const way of ['removed', 'deleted']) {
    const home = await household();
    const heir = await joinAs('full', home.family);
    const again = `again${++people}@example.com`;
    const invite = { p_member_id: null, p_family_role: 'full', p_email: again };
    // The owner invites a second address, then hands the household over and leaves. The invitation
    // is still unused and has to go with them, whether they were removed or deleted their account.
    const token = await db.call<string>(home.owner, 'create_family_invite', invite);
    await db.call(home.owner, 'transfer_family_ownership', { p_new_owner: await memberOf(heir) });
    if (way === 'removed') await db.call(heir, 'unlink_member_account', { p_member_id: home.ownerMember });
    else await db.call(home.owner, 'delete_my_account', { p_role: 'full' });
    const fresh = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
    const accept = db.call(await db.addPerson(again), 'accept_family_invite', { p_token: token }, fresh);
    assert.match(await hintOf(accept), /^Lời mời đã bị thu hồi/, way);
  }
});

test('an invitation that leads nowhere says why before anybody presses', async () => {
  const home = await household();
  const email = `guest${++people}@example.com`;
  const guest = await db.addPerson(email);
  const stranger = await person();
  const invite = async () => {
    const [profile] = await insert(home.owner, 'family_members', {
      family_id: home.family,
      name: 'P\u0007a\nn\u202e',
    });
    const token = await db.call<string>(home.owner, 'create_family_invite', {
      p_member_id: profile!.id,
      p_family_role: 'full',
      p_email: email,
    });
    return { token, profile: profile!.id };
  };
  // The name of the profile is told only where the invitation can be used. In the other cases
  // checked below it is null.
  const told = (user: string, token: string) =>
    db.asPerson(user, async (ask) => {
      const [row] = await ask('select status, member_name from preview_family_invite($1)', [token]);
      return [row!.status, row!.member_name];
    });
  const [good, gone, taken, old] = [await invite(), await invite(), await invite(), await invite()];
  // The control character and the line break become spaces, and the mark at the end that would
  // turn the direction of writing is gone.
  assert.deepEqual(await told(guest, good.token), ['ok', 'P a n']);

  // One profile is deleted, one is given to another account, and one invitation has run out. The
  // first two are told as revoked, the third as expired.
  await remove(home.owner, 'family_members', gone.profile);
  await db.admin(`update family_members set user_id = $2, family_role = 'basic' where id = $1`, [
    taken.profile,
    await person(),
  ]);
  await db.admin(`update family_invites set expires_at = now() where member_id = $1`, [old.profile]);
  assert.deepEqual(await told(guest, gone.token), ['revoked', null]);
  assert.deepEqual(await told(guest, taken.token), ['revoked', null]);
  // Whoever it was not for need not look for the right address first.
  assert.deepEqual(await told(stranger, old.token), ['expired', null]);
  assert.deepEqual(await told(stranger, good.token), ['wrong_email', null]);

  // Joining by one closes the others to the same address.
  const claims = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
  await db.call(guest, 'accept_family_invite', { p_token: good.token }, claims);
  // The query selects no columns at all. The number of rows is enough, and it has to be none.
  const open = `select from family_invites where family_id = $1 and accepted_at is null and revoked_at is null`;
  assert.deepEqual(await db.admin(open, [home.family]), []);
});

test('the limits of a day outlive the account', async () => {
  const email = `back${++people}@example.com`;
  // These settings belong to the whole database and are not put back. A test that counts such
  // calls later in this file would meet the limit of 2.
  await db.admin(`update app_settings set value = '2' where key = 'ai_daily_calls'`);
  await db.admin(`update app_settings set value = 'true' where key = 'ai_enabled'`);
  const asked = async () => {
    // A new account with the same address each time, since the last one has been deleted. The
    // third is refused because the two before it are still counted.
    const user = await db.addPerson(email);
    const consent = {
      p_purpose: 'ai_processing',
      p_granted: true,
      p_policy_version: '1',
      p_app_version: '1',
    };
    await db.call(user, 'record_consent', consent);
    const answer = await db.call<string>(user, 'ai_ticket', { p_policy_version: '1' });
    await db.call(user, 'delete_my_account');
    return answer;
  };
  assert.deepEqual([await asked(), await asked(), await asked()], ['ok', 'ok', 'quota']);
});

test('a person sends 20 invitation mails a day, in whatever household', async () => {
  const home = await household();
  // Each mail goes to a new address, so the count runs up by the sender and not by the recipient.
  const mail = async (user: string) => {
    const token = await db.call<string>(user, 'create_family_invite', {
      p_member_id: null,
      p_family_role: 'full',
      p_email: `friend${++people}@example.com`,
    });
    return (await db.call<{ status: string }>(user, 'invite_mail_ticket', { p_token: token })).status;
  };
  for (let sent = 0; sent < 20; sent++) assert.equal(await mail(home.owner), 'ok');
  assert.equal(await mail(home.owner), 'limit');
  // The next household of the same person, and the next owner of the same household.
  const partner = await joinAs('full', home.family);
  const transfer = { p_new_owner: await memberOf(partner) };
  await db.call(home.owner, 'transfer_family_ownership', transfer);
  await db.call(partner, 'unlink_member_account', { p_member_id: home.ownerMember });
  // The former owner starts another household and is still at the limit. The new owner of the
  // first household has sent nothing and may.
  await db.call(home.owner, 'create_family', { family_name: 'Next', my_display_name: 'Owner' });
  assert.deepEqual([await mail(home.owner), await mail(partner)], ['limit', 'ok']);
  // Moves the sent mails out of the last 24 hours, which frees the limit again.
  await db.admin(`update invite_mails set at = at - interval '24 hours'`);
  assert.equal(await mail(home.owner), 'ok');
});

test('an account that is deleted takes its own with it and leaves the rest', async () => {
  const home = await household();
  const partner = await joinAs('full', home.family);
  const member = await memberOf(partner);
  await update(partner, 'family_members', member, { avatar_url: `${member}.jpg` });
  const fund = await asset(home, { value: 100 });
  await insert(partner, 'cashflows', {
    asset_id: fund,
    type: 'In',
    amount: 10,
    date: day(),
    contributor_id: member,
  });

  // They agreed to lose what their role loses.
  for (const role of [null, 'owner'])
    assert.equal(await hintOf(db.call(partner, 'delete_my_account', { p_role: role })), 'role_changed');
  await db.call(partner, 'delete_my_account', { p_role: 'full' });
  assert.equal(await worth(fund), '110 / 110');
  assert.deepEqual(
    await db.admin('select user_id, family_role, avatar_url from family_members where id = $1', [member]),
    [{ user_id: null, family_role: null, avatar_url: null }],
  );
  // The files go after the record, while the token still lives.
  await db.admin(`insert into storage.objects (bucket_id, name) values ('avatars', $1)`, [`${member}.jpg`]);
  // Ages the note about the picture and runs the cleaning. The person must still be able to delete
  // the file afterwards.
  await db.admin(`update deleted_avatars set at = now() - interval '40 days'`);
  await db.admin('select private.clear_old_rows()');
  const cleared = await db.asPerson(partner, async (ask) => {
    // The setting lasts for this transaction only, so it has to stand in the same callback as the
    // deletion.
    await ask(`select set_config('storage.allow_delete_query', 'true', true)`);
    return ask(`delete from storage.objects where name = $1 returning name`, [`${member}.jpg`]);
  });
  assert.equal(cleared.length, 1);

  // A household that had removed the person keeps their profile, and no picture of them. Whoever has it by now keeps theirs.
  for (const heir of [null, await db.addPerson(`heir${++people}@example.com`)]) {
    const former = await joinAs('basic', home.family);
    const profile = await memberOf(former);
    const photo = `${profile}.jpg`;
    await update(former, 'family_members', profile, { avatar_url: photo });
    await db.call(home.owner, 'unlink_member_account', { p_member_id: profile });
    const taken = `update family_members set user_id = $1, family_role = 'basic' where id = $2`;
    if (heir) await db.admin(taken, [heir, profile]);
    assert.deepEqual(await db.call(former, 'delete_my_account'), heir ? [] : [photo]);
    const shown = await db.admin('select avatar_url from family_members where id = $1', [profile]);
    // With no heir the expression gives null, with one it gives the photo. The same line thus
    // checks that a picture is taken away or kept.
    assert.deepEqual(shown, [{ avatar_url: heir && photo }]);
  }

  // Naming somebody else's picture as one's own gives no right to it.
  const guest = await joinAs('viewer', home.family);
  await update(guest, 'family_members', await memberOf(guest), { avatar_url: `${fund}.jpg` });
  await db.call(guest, 'delete_my_account', { p_role: 'viewer' });
  // The path names an asset and not the guest's own member, so it is not noted as theirs to
  // delete.
  assert.deepEqual(await db.admin('select 1 from deleted_avatars where path = $1', [`${fund}.jpg`]), []);

  await db.call(home.owner, 'delete_my_account', { p_role: 'owner' });
  for (const table of ['families', 'assets', 'activity_log']) {
    const column = table === 'families' ? 'id' : 'family_id';
    // The last owner takes the household along. The family is found by its own id and the other
    // tables by the column that refers to it.
    assert.deepEqual(await db.admin(`select 1 from ${table} where ${column} = $1`, [home.family]), []);
  }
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
  // Each of the three ages is tried with half a year, one at a time. 23514 is a broken check
  // constraint, so the table itself refuses and not the function.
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
  // Putting the plan away makes room for another one, and brings two refusals: it cannot be edited
  // while it is away, and it cannot return while the new one is open.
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
  // The deletion reaches no row and raises nothing, so the empty list is the sign that the
  // emergency goal is still there.
  assert.deepEqual(await remove(home.owner, 'goals', fund!.id), []);
});

test('a goal is as it was typed last, and gives its assets free once it is put away', async () => {
  const home = await household();
  const add = `insert into goals (family_id, name, type, target_date) values ($1, 'New', 'SaveUp', '2030-01-01') returning id`;
  const [{ id } = { id: '' }] = await db.admin<{ id: string }>(add, [home.family]);
  // Each name is a column of the table and, with p_ in front, an argument of the function. The
  // call and the query are both built from this one object, so a field added here is sent and
  // compared without further change.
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
  // The asset was given to the goal completely. After archiving no share is left, so the asset is
  // free for another goal.
  assert.deepEqual(await db.admin('select 1 from goal_allocations where goal_id = $1', [id]), []);
});

test('a profile that goes leaves its assets with the others, unless closed books name it', async () => {
  const home = await household();
  const profile = async (name: string) =>
    (await insert(home.owner, 'family_members', { family_id: home.family, name }))[0]!.id;
  const [aunt, uncle] = [await profile('Aunt'), await profile('Uncle')];
  const owned = async (...owners: string[]) => {
    const id = await asset(home, { value: 10 });
    await db.call(home.owner, 'set_asset_owners', { p_asset: id, p_owner_ids: owners });
    return id;
  };
  // One asset belongs to the aunt alone and one to both. When she goes, the first has no owner and
  // the second passes to the uncle.
  const [alone, both] = [await owned(aunt), await owned(aunt, uncle)];
  const date = day(-3);
  await insert(home.owner, 'cashflows', {
    asset_id: alone,
    type: 'In',
    amount: 5,
    date,
    contributor_id: uncle,
  });
  await db.call(home.owner, 'close_month', { p_family: home.family, p_as_of: day(-2), p_values: [] });

  // The uncle paid in on a day that is closed, so his profile has to stay. The aunt is named by
  // assets only and can go.
  assert.match(await hintOf(remove(home.owner, 'family_members', uncle)), /^Không xoá được hồ sơ/);
  assert.equal((await remove(home.owner, 'family_members', aunt)).length, 1);
  const left = await db.admin<{ id: string; owner_id: string | null }>(
    'select id, owner_id from assets where family_id = $1',
    [home.family],
  );
  assert.deepEqual(Object.fromEntries(left.map((row) => [row.id, row.owner_id])), {
    [alone]: null,
    [both]: uncle,
  });
});

test('only emergency-fund assets stand behind the emergency goal', async () => {
  const home = await household();
  const [goal] = await db.admin<{ id: string }>('select id from goals where family_id = $1', [home.family]);
  const shares = (assetId: string) =>
    db.call(home.owner, 'set_goal_allocations', {
      p_goal_id: goal!.id,
      p_asset_ids: [assetId],
      p_percentages: [100],
    });
  const [savings, reserve] = [
    await asset(home, { value: 5, category: 'Savings' }),
    await asset(home, { value: 5, category: 'EmergencyFund' }),
  ];
  assert.match(await hintOf(shares(savings)), /^Mục tiêu Quỹ dự phòng chỉ nhận/);
  await shares(reserve);
  const merge = { p_target: savings, p_sources: [reserve] };
  // The reserve counts for the emergency goal because of its category. Merged into savings it
  // would lose that, so it is refused while it is the source.
  assert.equal(await hintOf(db.call(home.owner, 'merge_assets', merge)), 'merge_ef_source');
  await update(home.owner, 'assets', reserve, { category: 'Cash' });
  // A changed category has the same effect on its own, and is allowed. The share in the goal ends
  // with it.
  assert.deepEqual(await db.admin('select 1 from goal_allocations where goal_id = $1', [goal!.id]), []);
});

test('what has happened elsewhere is in a value that somebody gives a day behind', async () => {
  const home = await household();
  const fund = await asset(home, { value: 100 });
  const { ahead, behind, where } = await atBothEnds(home.owner);
  const paid = { asset_id: fund, type: 'In', amount: 50, date: ahead };
  const [flow] = (await where(ahead, 'insert cashflows', paid)) as Reached;
  // For the person who gives the value, the entry is dated tomorrow, but it has already happened.
  // It is in the 180 and does not count as money still to come.
  await where(behind, 'revalue_asset', { p_asset: fund, p_new_value: 180 });
  await where(behind, 'update cashflows', { id: flow!.id, amount: 5 });
  // The correction from 50 to 5 leaves the 180, since the entry was in it. The principal follows:
  // 100 + 5.
  assert.equal(await worth(fund), '180 / 105');

  // So it is in a value that is typed with a sale.
  const sold = { asset_id: fund, type: 'Out', amount: 20, date: behind, value_before: 200 };
  await where(behind, 'insert cashflows', sold);
  await where(behind, 'update cashflows', { id: flow!.id, amount: 40 });
  // 200 - 20 is 180 and stays, although the older entry is corrected again. Only the value matters
  // here, so the principal is left open.
  assert.match(await worth(fund), /^180 /);
});

test('what was paid a day ahead has left its wallet for somebody a day behind', async () => {
  const home = await household();
  const { ahead, behind, where } = await atBothEnds(home.owner);
  type Made = { id: string };
  const wallet = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 100 };
  const { id: bank } = (await where(behind, 'hf_save_wallet', wallet)) as Made;
  const card = { p_name: 'Visa', p_mode: 'new', p_balance: 500 };
  const { id: visa } = (await where(behind, 'hf_create_card_wallet', card)) as Made;
  // The payment of 40 carries the date of the person ahead. It goes from the bank to the card and
  // lowers what is owed there.
  await where(ahead, 'hf_save_transaction', {
    ...{ p_id: null, p_kind: 'transfer', p_wallet_id: bank, p_to_wallet_id: visa, p_amount: 40 },
    ...{ p_category_id: null, p_note: null, p_tags: [], p_occurred_on: ahead },
  });
  const figures = async () => {
    const { wallets } = (await where(behind, 'hf_wallet_figures', { p_today: behind })) as { wallets: Row };
    return [wallets[bank], wallets[visa]];
  };
  // What they hold today, and what is still to come.
  const shown = [
    [60, 0],
    [-460, 0],
  ];
  assert.deepEqual(await figures(), shown);
  const counted = { p_wallet: bank, p_actual: 60, p_on: behind };
  // The bank is counted and has 60. Had the payment been taken for one to come, a difference of 40
  // would be booked here.
  assert.equal(((await where(behind, 'hf_rebalance_wallet', counted)) as Row).diff, 0);
  await where(behind, 'hf_unlink_card_wallet', { p_wallet: visa });
  const [left] = await db.admin('select current_balance from liabilities where family_id = $1', [
    home.family,
  ]);
  // The card gives up its wallet and stays as a debt of 460. The payment must be in that sum and
  // not be taken off it once more.
  assert.deepEqual([await figures(), left], [shown, { current_balance: 460 }]);
});

test('what was borrowed a day ahead is no part of the day that somebody closes a day behind', async () => {
  const home = await household();
  const { ahead, behind, where } = await atBothEnds(home.owner);
  await debt(home, 40);
  const borrowed = { family_id: home.family, name: 'Loan', category: 'PersonalLoan', current_balance: 500 };
  await where(ahead, 'insert liabilities', { ...borrowed, start_date: ahead });
  // One's own that is still to begin counts, as it does on every screen.
  await where(behind, 'insert liabilities', { ...borrowed, current_balance: 7, start_date: ahead });
  // Savings that begin on the day ahead, made by a person who is there. For the day behind they do
  // not exist yet, so the total of the assets is 0.
  await where(ahead, 'create_asset', {
    p_family: home.family,
    p_name: 'Savings',
    p_category: 'Savings',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: ahead,
    p_owner_ids: [],
    p_initial_amount: 500,
  });
  const closing = { p_family: home.family, p_as_of: behind, p_values: [] };
  const id = await where(behind, 'close_month', closing);
  const totals = () => db.admin('select total_assets, total_liabilities from snapshots where id = $1', [id]);
  // 40 from the older debt and 7 from the one that this person entered. The 500 borrowed elsewhere
  // a day later are left out.
  assert.deepEqual(await totals(), [{ total_assets: 0, total_liabilities: 47 }]);
  // Closed again a day later, that day is still the same.
  await where(ahead, 'close_month', closing);
  assert.deepEqual(await totals(), [{ total_assets: 0, total_liabilities: 47 }]);
});

test('a date that is closed again after a correction has what its assets held on it', async () => {
  const home = await household();
  const [fund, bonds] = [await asset(home, { value: 100 }), await asset(home, { value: 1 })];
  const flow = async (amount: number, date: string) =>
    (await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount, date }))[0]!.id;
  const [first, second] = [await flow(40, day(-2)), await flow(7, day(-2))];
  const closing = (values: Row[] = [], on = day(-5)) =>
    db.call<string>(home.owner, 'close_month', { p_family: home.family, p_as_of: on, p_values: values });
  // Adds up all assets of the closing. The total is the same before and after a merger, so the
  // lines below can compare the two.
  const held = async (id: string) => {
    const [row] = await db.admin(
      'select sum(value), sum(principal) as paid from asset_snapshots where snapshot_id = $1',
      [id],
    );
    return Object.values(row!).join(' / ');
  };
  // Closed some days late, with what the fund is worth by then.
  const late = await closing([{ asset_id: fund, value: 200 }]);
  // 200 was said today, and 47 of it came after the day that is closed. That leaves 153, with 1
  // for the bonds; paid were 100 and 1.
  assert.equal(await held(late), '154 / 101');

  await db.call(home.owner, 'delete_snapshot', { p_id: late });
  // One purchase moves to before the closed day, the other grows by 3. Both were in the 200, so
  // the value stays and the principal becomes 150.
  await update(home.owner, 'cashflows', first, { date: day(-6) });
  await update(home.owner, 'cashflows', second, { amount: 10 });
  assert.equal(await worth(fund), '200 / 150');
  const again = await closing();
  // Now only the purchase of 10 lies after that day: 200 - 10 and 150 - 10, each with 1 for the
  // bonds.
  assert.equal(await held(again), '191 / 141');

  // What was said of it holds on that day, too, when it has become part of another one.
  await db.call(home.owner, 'delete_snapshot', { p_id: again });
  await db.call(home.owner, 'merge_assets', { p_target: bonds, p_sources: [fund] });
  // With the later purchase gone, nothing lies between the closed day and today. The 200 that were
  // said hold for that day as well, now within the bonds.
  await db.call(home.owner, 'delete_cashflow', { p_id: second });
  assert.equal(await worth(bonds), '201 / 141');
  const merged = await closing();
  assert.equal(await held(merged), '201 / 141');

  // Closing an earlier day first changes nothing about it.
  await db.call(home.owner, 'delete_snapshot', { p_id: merged });
  // 900 is said after the day had been closed, so it is about the time since. The closing made
  // again still shows 201.
  await db.call(home.owner, 'revalue_asset', { p_asset: bonds, p_new_value: 900 });
  await closing([], day(-8));
  const last = await closing();
  assert.equal(await held(last), '201 / 141');
  // Nor does it hold against a value that somebody types.
  await db.call(home.owner, 'delete_snapshot', { p_id: last });
  // A value sent with the closing itself is meant for that day and replaces what was remembered.
  // The principal is not touched by it.
  assert.equal(await held(await closing([{ asset_id: bonds, value: 905 }])), '905 / 141');
});

test('a date that is closed again after a correction has what was owed on it', async () => {
  const home = await household();
  const loan = await debt(home, 1000);
  const paid = { p_liability: loan, p_amount: 100, p_date: day(-2) };
  const repayment = await db.call<string>(home.owner, 'pay_debt', paid);
  // The balance is given as 850 with the payment of 100 already made. Five days back it was not
  // yet made, so the first closing owes 950.
  await update(home.owner, 'liabilities', loan, { current_balance: 850 });
  const closing = async () => {
    const late = { p_family: home.family, p_as_of: day(-5), p_values: [] };
    const id = await db.call<string>(home.owner, 'close_month', late);
    const [row] = await db.admin('select total_liabilities from snapshots where id = $1', [id]);
    return { id, owed: row!.total_liabilities };
  };
  const first = await closing();
  await db.call(home.owner, 'delete_snapshot', { p_id: first.id });
  await db.call(home.owner, 'edit_debt_payment', { p_id: repayment, p_amount: 100, p_date: day(-6) });
  const second = await closing();
  // Moved to before the closed day, the payment no longer has to be added back. The balance given
  // by hand stays at 850, and the closing now shows the same.
  assert.deepEqual([first.owed, await owed(loan), second.owed], [950, 850, 850]);

  // What a card wallet says is owed holds for the day as what somebody types does.
  const card = await debt(home, 70, { category: 'CreditCard' });
  await db.call(home.owner, 'delete_snapshot', { p_id: second.id });
  const third = await closing();
  await db.call(home.owner, 'delete_snapshot', { p_id: third.id });
  const visa = { p_name: 'Visa', p_mode: 'none', p_balance: 90 };
  const { id } = await db.call<{ id: string }>(home.owner, 'hf_create_card_wallet', visa);
  // Links the wallet to the debt that is already there and keeps the wallet's figure, 90, in place
  // of the 70 on file.
  const link = { p_wallet: id, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
  await db.call(home.owner, 'hf_link_card_wallet', link);
  // 850 + 70 before the link and 850 + 90 after it. The day was open when the wallet's figure
  // came, so it counts for that day too.
  assert.deepEqual([third.owed, (await closing()).owed], [920, 940]);
});
