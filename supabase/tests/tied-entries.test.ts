/*
 * Checks what happens when a spending entry is tied to an asset or a loan: one save has to move
 * the wallet and, with it, the asset's value, principal and foreign quantity or the balance owed,
 * and an edit or removal has to take back what was moved before. Each test sets up its own
 * household, saves, edits or removes entries through the shared helpers and compares the state
 * after the steps. Those steps build on one another, so their order matters to the expected
 * numbers. Entries saved without a date fall on 2025-03-12, which several expectations rely on.
 * Where worth gives a pair, it is value first, then principal.
 */
import assert from 'node:assert/strict';
import { it } from 'node:test';

import { day } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import { household, reconcile, remove, save, todayOf, withdraw } from './spending-household.ts';

it('puts an older entry into an asset that was valued since, as money that is in its value', async () => {
  const home = await household();
  const { anna } = home;
  const [wrong, right] = [await home.asset('Fund', 200), await home.asset('Gold', 200)];
  const entry = { category: 'invest', p_wallet_id: await home.wallet(anna, 'Bank', 0), p_amount: 50 };
  const id = await save(anna, { ...entry, p_link_asset: true, p_asset_id: wrong });
  await db.call(anna, 'revalue_asset', { p_asset: right, p_new_value: 270 });
  await db.admin('update assets set foreign_amount = 22 where id = $1', [right]);
  // Moving the entry takes its 50 out of the wrong asset again, 250 back to 200. The right one was
  // valued at 270 after the entry's day, so that value holds the 50 already: it stays, and the
  // principal alone grows from 200 to 250. The quantity is scaled by the value with and without
  // this money, 22 * 270 / 220 = 27.
  await save(anna, { ...entry, p_id: id, p_link_asset: true, p_asset_id: right });
  // Without this money 220 were 22.
  assert.equal(await home.one('select foreign_amount from assets where id = $1', right), 27);
  assert.deepEqual(
    [await home.worth(wrong), await home.worth(right)],
    [
      [200, 200],
      [270, 250],
    ],
  );
  // Moving a tie from one asset to another leaves no line in the log, whereas an entry that stops
  // being an investment logs the deletion of its cash flow.
  assert.equal(await home.one(`select count(*)::int from activity_log where family_id = $1`, home.family), 0);

  // Money that was missing in the wallet by then had gone into the asset before it was valued.
  await save(anna, { ...entry, p_occurred_on: day(-9) });
  // Two entries of 50 have brought the wallet from 0 to -100. Counting it at -180 leaves another
  // 80 that no entry explains yet.
  await reconcile(anna, entry.p_wallet_id, -180, day(0));
  await db.call(anna, 'revalue_asset', { p_asset: right, p_new_value: 300 });
  // This day lies before both the count and the valuation, so the wallet stays at -180 and the
  // value at 300. The principal still rises by the 50, from 250 to 300.
  await save(anna, { ...entry, p_occurred_on: day(-4), p_link_asset: true, p_asset_id: right });
  assert.deepEqual([await home.balance(entry.p_wallet_id), await home.worth(right)], [-180, [300, 300]]);
});

it('takes a corrected day as if it had been typed at once, in the wallet as in what the money went to', async () => {
  const home = await household();
  const { anna } = home;
  const today = await todayOf(anna);
  for (const [on, left] of [
    [day(-4), [1000, 500, 900]], // All was counted since, with the money gone.
    [today, [900, 550, 850]],
  ] as const)
    for (const typed of [on, on === today ? day(-4) : today]) {
      // A new wallet, fund and loan for each pair of days keep one correction out of the next
      // one's numbers.
      const bank = await home.wallet(anna, `Bank ${typed} ${on}`, 1000, { p_said: true });
      const [fund, loan] = [await home.asset('Fund', 400), await home.debt('Loan', 900)];
      await db.call(anna, 'revalue_asset', { p_asset: fund, p_new_value: 500 });
      for (const tie of [
        { category: 'invest', p_link_asset: true, p_asset_id: fund },
        { category: 'debt_repay', p_debt_link: true, p_debt_liability: loan },
      ]) {
        const paid = { ...tie, p_wallet_id: bank, p_amount: 50 };
        const id = await save(anna, { ...paid, p_occurred_on: typed });
        // Where both days are the same this save changes nothing, and that run gives the result
        // that the corrected one has to match.
        await save(anna, { ...paid, p_id: id, p_occurred_on: on });
      }
      // Paid four days ago, both entries lie before the wallet's count, the value of 500 and the
      // loan's balance, so nothing moves. Paid today, the wallet loses 2 * 50, the fund rises from
      // 500 to 550 and the loan falls from 900 to 850.
      const held = [await home.balance(bank), (await home.worth(fund))[0], await home.owed(loan)];
      assert.deepEqual(held, left, `${typed} → ${on}`);
    }

  // The purchase of a new asset stays in its first value.
  const [bank, p_asset_id] = [
    await home.wallet(anna, 'Bank', 1000, { p_said: true }),
    await db.call<string>(anna, 'create_asset', {
      p_family: home.family,
      p_name: 'Gold',
      p_category: 'Gold',
      p_currency: 'VND',
      p_liquidity: 'High',
      p_start_date: today,
      p_owner_ids: [],
      p_initial_amount: 300,
    }),
  ];
  const bought = { p_wallet_id: bank, category: 'invest', p_amount: 300, p_link_asset: true, p_asset_id };
  const id = await save(anna, { ...bought, p_occurred_on: day(-4) });
  // The day moves from before the wallet's count to after it, so the wallet now pays, 1000 - 300 =
  // 700. The asset's first value is this very purchase; adding the entry on top would make it 600.
  await save(anna, { ...bought, p_id: id, p_occurred_on: today });
  assert.deepEqual([await home.balance(bank), await home.worth(p_asset_id)], [700, [300, 300]]);
});

it('moves money into an asset and back, seen from both spaces', async () => {
  const home = await household();
  const { anna } = home;
  const bank = await home.wallet(anna, 'Bank', 1000);
  const fund = await home.asset('Fund', 200);
  const state = async () => [await home.balance(bank), ...(await home.worth(fund))];
  const invested = { p_wallet_id: bank, category: 'invest' };

  const entry = await save(anna, { ...invested, p_amount: 300, p_link_asset: true, p_asset_id: fund });
  const flow = `select asset_cashflow_id from hf_transactions where id = $1`;
  const first = await home.one<string>(flow, entry);
  assert.deepEqual(await state(), [700, 500, 500]);
  const link = { txn_id: entry, mine: true, dir: 'invest' };
  assert.deepEqual(await db.call(anna, 'hf_cashflow_link', { p_cashflow: first }), link);
  // The edit names no asset, yet the tie holds: the cash flow is rewritten from 300 to 250 in
  // place, as its unchanged id shows.
  await save(anna, { ...invested, p_id: entry, p_amount: 250 });
  assert.deepEqual([await state(), await home.one(flow, entry)], [[750, 450, 450], first]);
  // An entry that is lent money cannot stay tied to an asset. Its cash flow is deleted and the
  // fund returns to 200, while the wallet still misses the 250.
  await save(anna, { p_id: entry, p_wallet_id: bank, p_amount: 250, category: 'lend' });
  assert.deepEqual([await state(), await home.one(flow, entry)], [[750, 200, 200], null]);
  const log = `select action || ' ' || entity || ' ' || details from activity_log where family_id = $1`;
  assert.equal(await home.one(log, home.family), 'delete cashflows {"date": "2025-03-12", "amount": 250.00}');

  await db.call(anna, 'revalue_asset', { p_asset: fund, p_new_value: 250 });
  // Principal leaves in proportion to value: 100 of 250 is 40 percent, so 200 falls to 120.
  // Without the revaluation just before, value and principal would fall alike and the proportion
  // would go untested.
  const withdrawal = await withdraw(anna, fund, bank, 100, '2025-03-20');
  assert.deepEqual(await state(), [850, 150, 120]);
  // A change made to the cash flow itself has to reach the wallet too. Counted from before the
  // withdrawal, the wallet has 750 + 125 = 875, the value is 250 - 125 = 125 and the principal 200
  // * 125 / 250 = 100.
  await db.asPerson(anna, (ask) => ask(`update cashflows set amount = 125 where id = $1`, [withdrawal]));
  assert.deepEqual(await state(), [875, 125, 100]);

  const income = await home.one<string>(
    `select id from hf_transactions where asset_cashflow_id = $1`,
    withdrawal,
  );
  // The wallet's side of a withdrawal refuses edits. It follows its cash flow instead, and
  // deleting that removes this income and restores 750, 250 and 200.
  const edit = { p_id: income, p_kind: 'income', category: 'withdraw', p_wallet_id: bank, p_amount: 1 };
  assert.equal(await hintOf(save(anna, edit)), 'hf_withdraw_locked');
  await db.call(anna, 'delete_cashflow', { p_id: withdrawal });
  assert.deepEqual(await state(), [750, 250, 200]);
  assert.equal(await home.one(`select id from hf_transactions where id = $1`, income), undefined);
});

it('buys as much foreign money as somebody says, at once or in a correction', async () => {
  const home = await household();
  const { anna } = home;
  const bank = await home.wallet(anna, 'Bank', 1000);
  const [dollars, uncounted] = [await home.asset('Dollars', 200), await home.asset('Euros', 200)];
  await db.admin('update assets set foreign_amount = 20 where id = $1', [dollars]);
  const held = (asset = dollars) =>
    home.one<number>('select foreign_amount from assets where id = $1', asset);
  const bought = { p_wallet_id: bank, category: 'invest', p_amount: 50 };
  const into = { ...bought, p_link_asset: true, p_asset_id: dollars };

  // At 200 for 20 units, 50 would buy 5, but the stated 4 counts. Removal has to take out the same
  // 4, not what the rate gives.
  const id = await save(anna, { ...into, p_foreign_amount: 4 });
  assert.equal(await held(), 24);
  await remove(anna, id);
  assert.equal(await held(), 20);
  // Nobody says it, then somebody does. Later corrections of the amount, also by older apps, leave that alone.
  const again = { ...into, p_id: await save(anna, { ...into, p_amount: 40 }) };
  // The edits run in this order on one entry, and those without an amount go back to the 50 in
  // again. Unstated, the quantity follows the rate before the purchase, 20 * 250 / 200 = 25. Once
  // 4 is stated, raising the amount to 60 leaves 24. A stated 0 withdraws the statement, so 40
  // gives 20 * 240 / 200 = 24.
  for (const [edit, quantity] of [
    [{ p_amount: 50 }, 25],
    [{ p_foreign_amount: 4 }, 24],
    [{ p_amount: 60 }, 24],
    [{ p_foreign_amount: 5.5 }, 25.5],
    // Taken back, it is what the rate so far gives, again.
    [{ p_amount: 40, p_foreign_amount: 0 }, 24],
    [{ p_foreign_amount: 0 }, 25],
  ] as const) {
    await save(anna, { ...again, ...edit });
    assert.equal(await held(), quantity);
  }
  assert.deepEqual(await home.worth(dollars), [250, 250]);
  // Dollars gets its 20 back. Euros has no quantity to derive a rate from, so it stays null rather
  // than becoming 0 until somebody states one.
  await save(anna, { ...again, p_asset_id: uncounted });
  assert.deepEqual([await held(), await held(uncounted)], [20, null]);
  await save(anna, { ...again, p_asset_id: uncounted, p_foreign_amount: 4 });
  assert.equal(await held(uncounted), 4);
  // Once a quantity was stated the asset counts as holding some, so taking the 4 back leaves 0 and
  // not null.
  await remove(anna, again.p_id);
  assert.equal(await held(uncounted), 0);
});

it('leaves alone what an edit of an entry does not name', async () => {
  const { anna, family, ...home } = await household();
  const spent = { p_wallet_id: await home.wallet(anna, 'Bank', 100), p_amount: 10 };
  const goal = await home.one<string>(
    `insert into goals (family_id, name, type, target_date) values ($1, 'Trip', 'SaveUp', '2050-01-01') returning id`,
    family,
  );
  const kept = { p_location: 'Huế', p_goal_id: goal, p_goal_set: true, p_in_wealth: false };
  const id = await save(anna, { ...spent, ...kept });
  // The fields in kept are absent here, not null. If absence were read as clearing, this edit
  // would wipe the place and the goal and lose the false flag.
  await save(anna, { ...spent, p_id: id, p_amount: 11 });
  assert.deepEqual(
    await db.admin(`select amount, location, goal_id, in_wealth from hf_transactions where id = $1`, [id]),
    [{ amount: 11, location: 'Huế', goal_id: goal, in_wealth: false }],
  );
});

it('keeps the money of a goal behind it when a deposit is renewed through a wallet', async () => {
  const home = await household();
  const { anna, family } = home;
  const today = await todayOf(anna);
  const bank = await home.wallet(anna, 'Bank', 100);
  const newAsset = { name: 'Deposit', category: 'Savings', liquidity: 'Medium', owner_ids: [] };
  // Each call makes another asset named Deposit, so the id of the old one has to be read before
  // the next call.
  const put = (amount: number) =>
    save(anna, {
      ...{ p_wallet_id: bank, category: 'invest', p_amount: amount, p_occurred_on: today },
      ...{ p_link_asset: true, p_new_asset: newAsset },
    });
  await put(100);
  const old = await home.one<string>('select id from assets where family_id = $1', family);
  const [goal] = await db.asPerson(anna, (ask) =>
    ask<{ id: string }>(
      `select (save_goal(p_family_id => $1, p_name => 'Trip', p_type => 'SaveUp', p_target_amount => 40, p_target_date => '2040-01-01')).id`,
      [family],
    ),
  );
  const share = { p_goal_id: goal!.id, p_asset_ids: [old], p_percentages: [80] };
  await db.call(anna, 'set_goal_allocations', share);
  // The 104 is given as the value just before, so the 100 that went in has earned 4 and the old
  // deposit ends at 0.
  await withdraw(anna, old, bank, 104, today, { p_value_before: 104 });
  // Adds up the whole values of the assets that the goal has a share in, without weighing them by
  // percentage: an 80 percent share of 100 counts as 100. Over no shares the sum would be null, so
  // a 0 also shows that the goal still has one.
  const behind = () =>
    home.one<number>(
      `select sum(current_value)::int from goal_allocations join assets on assets.id = asset_id where goal_id = $1`,
      goal!.id,
    );
  await put(4); // Something else is bought with the interest.
  assert.equal(await behind(), 0);
  // Ten is too little to pass for the renewed deposit, so the goal gets nothing yet. Corrected to
  // 100, the same entry does pass, and the goal's share reaches the asset it made.
  const renewed = await put(10);
  assert.equal(await behind(), 0);
  await save(anna, {
    ...{ p_id: renewed, p_wallet_id: bank, category: 'invest', p_amount: 100, p_occurred_on: today },
  });
  assert.equal(await behind(), 100);
});

it('makes a new asset together with the entry, or neither', async () => {
  const home = await household();
  const { anna } = home;
  const bank = await home.wallet(anna, 'Bank', 1000);
  const member = await home.one(`select id from family_members where user_id = $1`, anna);
  // This looks through all families, so it needs some other member with an account in the
  // database.
  const stranger = await home.one(`select id from family_members where user_id <> $1 limit 1`, anna);
  const gold = { name: 'Gold', category: 'Gold', liquidity: 'Medium' };
  const invested = { p_wallet_id: bank, category: 'invest', p_amount: 300, p_link_asset: true };
  const count = () => home.one<number>(`select count(*)::int from assets where family_id = $1`, home.family);

  const foreignOwner = save(anna, { ...invested, p_new_asset: { ...gold, owner_ids: [stranger] } });
  assert.equal(await hintOf(foreignOwner), 'bad_contributor');
  assert.equal(await count(), 0);
  await save(anna, { ...invested, p_new_asset: { ...gold, owner_ids: [member] } });
  // The new asset is given neither a value nor a start: value and principal come from the entry's
  // amount, the start from its day.
  const [asset] = await db.admin(
    `select name, current_value, principal, start_date, owner_id from assets where family_id = $1`,
    [home.family],
  );
  assert.deepEqual(asset, {
    name: 'Gold',
    current_value: 300,
    principal: 300,
    start_date: '2025-03-12',
    owner_id: member,
  });
});

it('repays and raises a loan, and never lets it fall below zero', async () => {
  const home = await household();
  const { anna } = home;
  const bank = await home.wallet(anna, 'Bank', 2000);
  const loan = await home.debt('Loan', 1000);
  const state = async () => [await home.balance(bank), await home.owed(loan)];
  const repaid = { p_wallet_id: bank, category: 'debt_repay' };
  const tied = { p_debt_link: true, p_debt_liability: loan };

  // Interest is paid but repays nothing: the wallet loses 600, the loan falls by 600 - 100 = 500.
  const entry = await save(anna, { ...repaid, ...tied, p_amount: 600, p_debt_interest: 100 });
  assert.deepEqual(await state(), [1400, 500]);
  // Tie and interest are not named and stay, so 700 repays 600 and leaves 400.
  await save(anna, { ...repaid, p_id: entry, p_amount: 700 });
  assert.deepEqual(await state(), [1300, 400]);
  // The limit is what would be owed without this entry, 1000. An amount of 1200 less 100 interest
  // repays 1100, and the refusal must leave wallet and loan as they were.
  assert.equal(await hintOf(save(anna, { ...repaid, p_id: entry, p_amount: 1200 })), 'hf_debt_overpay');
  assert.deepEqual(await state(), [1300, 400]);
  // Two ways to untie are tried, another category here and p_debt_link false below. Both give the
  // loan its 1000 back while the wallet still misses the 700.
  await save(anna, { ...repaid, p_id: entry, p_amount: 700, category: 'lend' });
  assert.deepEqual(await state(), [1300, 1000]);
  await save(anna, { ...repaid, ...tied, p_id: entry, p_amount: 700 });
  await save(anna, { ...repaid, p_id: entry, p_amount: 700, p_debt_link: false });
  assert.deepEqual(await state(), [1300, 1000]);

  const borrowed = { p_kind: 'income', p_wallet_id: bank, category: 'borrow', p_amount: 300 };
  await db.admin('update liabilities set original_amount = 1000 where id = $1', [loan]);
  const income = await save(anna, { ...repaid, ...tied, p_amount: 300 });
  // As a repayment it had brought the wallet to 1000 and the loan to 700. Turned into a borrowing,
  // both are undone and 300 is added to each, 1300 to 1600 and 1000 to 1300. The original amount
  // grows by the borrowed 300 as well.
  await save(anna, { ...borrowed, ...tied, p_id: income }); // it was no repayment
  assert.deepEqual(await state(), [1600, 1300]);
  assert.equal(await home.one('select original_amount from liabilities where id = $1', loan), 1300);
  // This payment goes past the wallet, which stays at 1600. With nothing owed any more, removing
  // the borrowed 300 would leave the loan at -300.
  await db.call(anna, 'pay_debt', { p_liability: loan, p_amount: 1300, p_date: '2025-03-20' });
  assert.equal(await hintOf(remove(anna, income)), 'hf_debt_negative');
  assert.deepEqual(await state(), [1600, 0]);
  // A closed loan refuses a smaller borrowing with a hint of its own.
  await db.call(anna, 'set_liability_closed', { p_liability: loan, p_closed: true });
  assert.equal(await hintOf(save(anna, { ...borrowed, p_id: income, p_amount: 200 })), 'hf_debt_paid_off');
});

it('leaves what a new loan owes alone when an older repayment is tied to it', async () => {
  const home = await household();
  const { anna } = home;
  const repaid = {
    p_wallet_id: await home.wallet(anna, 'Bank', 2000),
    category: 'debt_repay',
    p_amount: 300,
  };
  const entry = await save(anna, repaid);
  const loan = await home.debt('Loan', 1000);
  const tied = { ...repaid, p_debt_link: true, p_debt_liability: loan };
  // The entry was there before the loan, so the 1000 typed for the loan is taken as what is owed
  // after that payment.
  await save(anna, { ...tied, p_id: entry });
  assert.equal(await home.owed(loan), 1000);
  // Without an id this is a new entry, made after the loan, so it does repay: 1000 - 300 = 700.
  await save(anna, tied);
  assert.equal(await home.owed(loan), 700);
});

for (const earlier of ['the payment', 'the asset', 'the asset, and then a slip,'])
  it(`counts a purchase once in a new asset when ${earlier} is recorded first`, async () => {
    const home = await household();
    const { anna } = home;
    const bought = { p_wallet_id: await home.wallet(anna, 'Bank', 2000), category: 'invest', p_amount: 500 };
    // Null means that no entry exists yet; the save with this id further down then creates one.
    let entry = earlier === 'the payment' ? await save(anna, bought) : null;
    const p_asset_id = await db.call<string>(anna, 'create_asset', {
      p_family: home.family,
      p_name: 'Dollars',
      p_category: 'Cash',
      p_currency: 'USD',
      p_liquidity: 'High',
      p_start_date: '2025-03-12',
      p_owner_ids: [],
      p_initial_amount: 510, // at the day's rate
      p_foreign_amount: 20,
    });
    const held = async () => [
      ...(await home.worth(p_asset_id)),
      await home.one('select foreign_amount from assets where id = $1', p_asset_id),
    ];
    const tied = { ...bought, p_link_asset: true, p_asset_id, p_foreign_amount: 20 };
    if (earlier.includes('slip')) entry = await save(anna, { ...tied, p_amount: 50 });
    // Depending on the case this ties an untied payment, records a new one or corrects the slip
    // from 50 to 500. In all three the 500 is found in the first value, so 510 and 20 units stay
    // as they are.
    await save(anna, { ...tied, p_id: entry });
    assert.deepEqual(await held(), [510, 510, 20]);
    // The same data without an id is a second purchase and counts in full, 510 + 500 and 20 + 20
    // units.
    await save(anna, tied);
    assert.deepEqual(await held(), [1010, 1010, 40]);
    // Beside it the first value reads like a duplicate, for which a closing is deleted, too.
    await db.admin(
      `insert into reopened_values (asset_id, as_of, value, principal) values ($1, '2025-03-31', 1010, 1010)`,
      [p_asset_id],
    );
    const first = await home.one('select id from cashflows where asset_id = $1 and is_opening', p_asset_id);
    // Without the first value both entries count for themselves, 2 * 500 = 1000 and 2 * 20 = 40
    // units. The 10 that the day's rate had added goes, from the reopened value as well.
    await db.call(anna, 'delete_cashflow', { p_id: first });
    assert.deepEqual(await held(), [1000, 1000, 40]);
    assert.equal(await home.one('select value from reopened_values where asset_id = $1', p_asset_id), 1000);
  });

it('takes an entry for the money that its recorder has put into the asset in Wealth already', async () => {
  const home = await household();
  const { anna } = home;
  const [fund, gold] = [await home.asset('Fund', 130), await home.asset('Gold', 50)];
  // The flows below differ from the later entry in one point each: asset, day, direction or
  // amount. They bring the fund to 130 + 50 - 50 + 70 = 200 and the gold to 100; the couple's two
  // payments then make the fund 300.
  const date = '2025-03-12';
  // Other money
  for (const flow of [{ asset_id: gold }, { date: '2025-03-11' }, { type: 'Out' }, { amount: 70 }])
    await db.call(anna, 'insert cashflows', { asset_id: fund, type: 'In', amount: 50, date, ...flow });
  const paid = { p_wallet_id: await home.wallet(anna, 'Bank', 500), category: 'invest', p_amount: 50 };
  const tied = { ...paid, p_link_asset: true, p_asset_id: fund };
  // Each of a couple puts in as much.
  for (const member of [anna, await home.join('Ben')])
    await db.call(member, 'insert cashflows', { asset_id: fund, type: 'In', amount: 50, date });
  const entry = await save(anna, paid);
  // Anna's own cash flow has the same asset, day and amount, so the entry takes it over and the
  // fund stays at 300 instead of rising to 350.
  await save(anna, { ...tied, p_id: entry });
  assert.deepEqual(await home.worth(fund), [300, 300]);
  // The cash flow now belongs to the entry and follows it from 50 to 60.
  await save(anna, { ...tied, p_id: entry, p_amount: 60 });
  assert.deepEqual(await home.worth(fund), [310, 310]);
  // Ben's equal payment is not taken for Anna's second entry, so this is new money, 310 + 50 =
  // 360.
  await save(anna, tied);
  assert.deepEqual(await home.worth(fund), [360, 360]);
  // What was taken over goes with its entry, 360 - 60 = 300. Ben's 50 and the near misses stay.
  await remove(anna, entry);
  assert.deepEqual(
    [await home.worth(fund), await home.worth(gold)],
    [
      [300, 300],
      [100, 100],
    ],
  );
});

it('takes no money out of a new asset for an entry that may be its purchase', async () => {
  const home = await household();
  const { anna } = home;
  const date = '2025-03-12';
  const flat = await db.call<string>(anna, 'create_asset', {
    p_family: home.family,
    p_name: 'Flat',
    p_category: 'RealEstate',
    p_currency: 'VND',
    p_liquidity: 'Low',
    p_start_date: date,
    p_owner_ids: [],
    p_initial_amount: 1000,
    p_foreign_amount: null,
  });
  for (let paid = 0; paid < 2; paid++)
    await db.call(anna, 'insert cashflows', { asset_id: flat, type: 'In', amount: 300, date });
  const bought = { p_wallet_id: await home.wallet(anna, 'Bank', 500), category: 'invest', p_amount: 300 };
  // The flat stands at 1000 + 2 * 300 = 1600, and tying the entry adds no third 300.
  const entry = await save(anna, { ...bought, p_link_asset: true, p_asset_id: flat });
  assert.deepEqual(await home.worth(flat), [1600, 1600]);
  // Unlike the removal in the test before, this one leaves the value alone, as the money may be
  // part of the first value.
  await remove(anna, entry);
  assert.deepEqual(await home.worth(flat), [1600, 1600]);
});

it('counts an older purchase once when the first value that had it is deleted after a sale of earlier days', async () => {
  const home = await household();
  const { anna } = home;
  const bought = { p_wallet_id: await home.wallet(anna, 'Bank', 2000), category: 'invest', p_amount: 500 };
  const entry = await save(anna, bought);
  const p_asset_id = await db.call<string>(anna, 'create_asset', {
    p_family: home.family,
    p_name: 'Fund',
    p_category: 'MutualFund',
    p_currency: 'VND',
    p_liquidity: 'High',
    p_start_date: '2025-03-12',
    p_owner_ids: [],
    p_initial_amount: 510,
  });
  await save(anna, { ...bought, p_id: entry, p_link_asset: true, p_asset_id });
  // The sale lies before the asset's start and states what the asset was worth then, which leaves
  // 200 - 10 = 190.
  const sale = { asset_id: p_asset_id, type: 'Out', amount: 10, date: '2025-01-01', value_before: 200 };
  await db.call(anna, 'insert cashflows', sale);
  const first = await home.one('select id from cashflows where asset_id = $1 and is_opening', p_asset_id);
  // With the first value gone, the count goes on from the sale: 190 + 500 = 690. Counting the
  // purchase twice would give 1190, losing it 190.
  await db.call(anna, 'delete_cashflow', { p_id: first });
  assert.equal((await home.worth(p_asset_id))[0], 690);
});

it('keeps what a repayment cost in interest once its loan is deleted', async () => {
  const home = await household();
  const { anna } = home;
  const loan = await home.debt('Loan', 1000);
  const repaid = {
    p_wallet_id: await home.wallet(anna, 'Bank', 2000),
    category: 'debt_repay',
    p_amount: 600,
  };
  const tied = { p_debt_link: true, p_debt_liability: loan, p_debt_interest: 100 };
  const entry = await save(anna, { ...repaid, ...tied });
  await db.asPerson(anna, (ask) => ask('delete from liabilities where id = $1', [loan]));
  // Neither loan nor interest is named. The interest has to survive both the deletion of the loan
  // and this later edit.
  await save(anna, { ...repaid, p_id: entry, p_note: 'March' });
  assert.equal(await home.one('select debt_interest from hf_transactions where id = $1', entry), 100);
});

it('keeps closed books closed, except for notes and what was bought by card', async () => {
  const home = await household();
  const { anna } = home;
  const bank = await home.wallet(anna, 'Bank', 2000);
  const fund = await home.asset('Fund', 0);
  const loan = await home.debt('Loan', 1000);
  const invested = {
    p_wallet_id: bank,
    category: 'invest',
    p_link_asset: true,
    p_asset_id: fund,
    p_amount: 100,
  };
  const repaid = {
    p_wallet_id: bank,
    category: 'debt_repay',
    p_debt_link: true,
    p_debt_liability: loan,
    p_amount: 100,
  };
  const [investment, repayment] = [await save(anna, invested), await save(anna, repaid)];
  const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', {
    p_name: 'Visa',
    p_mode: 'new',
    p_balance: 0,
  });
  const bought = { p_wallet_id: visa, p_amount: 30 };
  const purchase = await save(anna, bought);
  // The books are closed after the entries are in place, since the same saves are refused from
  // here on.
  await home.close('2025-03-31');

  // The calls are wrapped in functions so that they run one after the other in the loop, not
  // together while the table is built. Moving an entry to April is refused too, because it would
  // take money out of the closed March.
  for (const [call, hint] of [
    [() => save(anna, invested), 'wealth_period_closed'],
    [() => save(anna, { ...invested, p_id: investment, p_amount: 110 }), 'wealth_period_closed'],
    [() => save(anna, { ...invested, p_id: investment, p_foreign_amount: 4 }), 'wealth_period_closed'],
    [
      () => save(anna, { ...invested, p_id: investment, p_occurred_on: '2025-04-02' }),
      'wealth_period_closed',
    ],
    [() => remove(anna, investment), 'wealth_period_closed'],
    [() => save(anna, repaid), 'hf_debt_closed'],
    [() => save(anna, { ...repaid, p_id: repayment, p_debt_interest: 5 }), 'hf_debt_closed'],
    [() => save(anna, { ...repaid, p_id: repayment, p_debt_link: false }), 'hf_debt_closed'],
    [() => remove(anna, repayment), 'hf_debt_closed'],
  ] as const) {
    assert.equal(await hintOf(call()), hint);
  }
  await db.admin(`update assets set status = 'Closed' where id = $1`, [fund]);
  // A note passes although the period and now the asset itself are closed, and it reaches the cash
  // flow as well.
  await save(anna, { ...invested, p_id: investment, p_note: 'first' });
  await save(anna, { ...repaid, p_id: repayment, p_note: 'second' });
  // Category and tags of a card purchase may still change, and the card keeps its -30.
  await save(anna, { ...bought, p_id: purchase, category: 'lend', p_tags: ['Ben'] });
  assert.equal(await home.balance(visa), -30);
  assert.deepEqual(
    [await home.one(`select note from cashflows where asset_id = $1`, fund), await home.owed(loan)],
    ['first', 900],
  );
  // Plain spending is tied to neither asset nor loan and goes through: 2000 - 100 - 100 - 5 =
  // 1795. The sum also shows that the refused calls took nothing from the wallet.
  await save(anna, { p_wallet_id: bank, p_amount: 5 });
  assert.equal(await home.balance(bank), 1795);
});
