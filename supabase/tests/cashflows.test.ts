/*
 * Runs household wealth entries through the database and checks what each leaves behind, from a
 * plain sale to a withdrawal into a wallet. Every test builds its own household, inserts, edits or
 * deletes as one of its people, and then reads strings back: worth gives "value / principal" of an
 * asset, effect gives "change of principal, gain" of one cash flow. Refusals are recognised by
 * their hint. Within a test the assets carry over from step to step, so most expected figures
 * depend on the steps before them, and moving or dropping a step changes the later ones.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';

import { day, type Row } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import {
  asset,
  atBothEnds,
  debt,
  effect,
  household,
  insert,
  joinAs,
  owed,
  type Reached,
  update,
  worth,
} from './wealth-household.ts';

test('a sale takes its part of the principal, and its edits and deletion put things right', async () => {
  const home = await household();
  // Value and principal differ on purpose: with equal figures a sale at its full share would look
  // the same as one that takes its amount straight from the principal.
  const fund = await asset(home, { value: 300, principal: 100 });
  const sale = { asset_id: fund, type: 'Out', amount: 450, date: day() };

  assert.equal(await hintOf(insert(home.owner, 'cashflows', sale)), 'asset_overdraw');
  // The refused sale has left no trace; the next step starts from the same 300 / 100.
  assert.equal(await worth(fund), '300 / 100');

  // The stated 500 replaces the 300 before the sale is taken out. 450 of 500 is nine tenths, so 90
  // of the 100 principal goes and the other 360 is gain, leaving 50 / 10.
  const [row] = await insert(home.owner, 'cashflows', { ...sale, value_before: 500 });
  const id = row!.id;
  assert.deepEqual([await worth(fund), await effect(id)], ['50 / 10', '-90, 360']);
  // The share is worked out again from the 500 of that moment, not from the 50 now left: 400 / 500
  // of 100 is 80, so the gain is 320.
  await update(home.owner, 'cashflows', id, { amount: 400 });
  assert.deepEqual([await worth(fund), await effect(id)], ['100 / 20', '-80, 320']);
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  // The sale is gone but the stated value stays: the asset returns to 500, not to the 300 from
  // before it.
  assert.equal(await worth(fund), '500 / 100');

  // First a complete sale above the recorded value, where all 100 of principal goes and 20 is
  // gain. Then a quarter sold with nothing stated: 50 / 200 of 100 is 25, and the other 25 is
  // gain.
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
  // Takes the whole 300, so that each later edit starts from an emptied asset. It returns the id
  // of the cash flow, which the edits need.
  const sellAll = async (of: string) =>
    (await insert(home.owner, 'cashflows', { ...sale, asset_id: of, amount: 300 }))[0]!.id;
  const [sold, spent] = [await sellAll(car), await sellAll(cash)];
  // The large price comes first, so 340 also shows that a mistyped 3400 does not linger: the gain
  // falls from 3100 to 40 and the asset stays empty.
  for (const amount of [3400, 340]) {
    await update(home.owner, 'cashflows', sold, { amount });
    assert.deepEqual([await worth(car), await effect(sold)], ['0 / 0', `-300, ${amount - 300}`]);
  }
  // For a lower one, only a person knows whether a part is left, or the asset was worth less.
  await update(home.owner, 'cashflows', sold, { amount: 270 });
  assert.deepEqual([await worth(car), await effect(sold)], ['30 / 30', '-270, 0']);
  // A stated value equal to the amount says that nothing was left, so all 300 of principal goes
  // and 250 gives a loss of 50. At 300 nothing is stated, since spreading false adds no field;
  // that is the recorded value anyway.
  for (const amount of [250, 300, 270]) {
    await update(home.owner, 'cashflows', sold, { amount, ...(amount < 300 && { value_before: amount }) });
    assert.deepEqual([await worth(car), await effect(sold)], ['0 / 0', `-300, ${amount - 300}`]);
  }
  await update(home.owner, 'cashflows', spent, { amount: 270 });
  // Cash has no gain or loss of its own: 270 taken out of 300 leaves 30.
  assert.equal(await worth(cash), '30 / 30');
  // Empties the cash again, so that the attempt with 340 at the end of this test meets a complete
  // withdrawal.
  await update(home.owner, 'cashflows', spent, { amount: 300 });
  // Unless somebody said that it was less, as of a deposit that was ended early.
  const deposit = await asset(home, { value: 300, principal: 280, category: 'Savings' });
  // The fall of 15 is given as a difference, not as a value: 300 - 15 is 285, exactly what is paid
  // out. The deposit is therefore emptied, with 5 gained on a principal of 280.
  const ended = { ...sale, asset_id: deposit, amount: 285, raised: -15 };
  const [end] = await insert(home.owner, 'cashflows', ended);
  // Raising the payout to 290 needs no further statement, because the deposit was already known to
  // end with it. Lowering it to 282 states the value again; the gain is then 2.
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
    // Both cases reach 310 before the payout, one by its recorded value and one by the typed one,
    // so the same corrections must give the same figures: 312 gains 12 and 309 gains 9, with all
    // 300 of principal gone.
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
  // The car was emptied by this sale and bought into again for 500. A higher price for the old
  // sale changes only that sale's gain; the new 500 / 500 stays untouched.
  await update(home.owner, 'cashflows', sold, { amount: 350 });
  assert.equal(await worth(car), '500 / 500');
  await db.call(home.owner, 'delete_cashflow', { p_id: bought[0]!.id });
  await db.call(home.owner, 'delete_cashflow', { p_id: sold });
  // With the purchase and the sale both deleted, the first value is back. None of the prices and
  // values typed during the corrections has stayed in it.
  assert.equal(await worth(car), '300 / 300');
  // What is to leave later is still there.
  const part = (await insert(home.owner, 'cashflows', { ...sale, asset_id: car, amount: 100 }))[0]!.id;
  // 300 less the 100 sold today leaves 200, and this sale in five days needs all of it. Raising
  // today's part to 150 would leave only 150, hence the refusal with its own hint.
  await insert(home.owner, 'cashflows', { ...sale, asset_id: car, amount: 200, date: day(5) });
  assert.equal(await hintOf(update(home.owner, 'cashflows', part, { amount: 150 })), 'asset_scheduled');
  // The same amount was accepted for the car, whose value follows a higher price. Cash held 300,
  // so 340 cannot have left it.
  assert.equal(await hintOf(update(home.owner, 'cashflows', spent, { amount: 340 })), 'asset_overdraw');
});

test('where there are no cents, a sale takes whole units of the principal', async () => {
  const home = await household();
  const fund = await asset(home, { value: 300, principal: 100 });
  const [sale] = await insert(home.owner, 'cashflows', {
    asset_id: fund,
    type: 'Out',
    amount: 50,
    date: day(),
  });
  // 50 of 300 is a sixth of 100, that is 16.67, rounded to 17. The gain is what remains of the
  // amount, 33, so the two parts always add up to what was received.
  assert.equal(await effect(sale!.id), '-17, 33');
  await update(home.owner, 'cashflows', sale!.id, { amount: 100 });
  // Rounded from the full share again, 33.33 to 33, and not by adding to the 17 already rounded.
  assert.equal(await effect(sale!.id), '-33, 67');
});

test('an amount corrected and put back leaves nothing behind, and a correction leaves alone what was said since', async () => {
  const home = await household();
  const flow = async (id: string, type: string, amount: number) =>
    (await insert(home.owner, 'cashflows', { asset_id: id, type, amount, date: day() }))[0]!.id;
  // Small odd figures make rounding matter: half of the principal of 9 is not a whole number, so
  // an edit that adjusted the rounded result could end one unit off.
  const fund = await asset(home, { value: 10, principal: 9 });
  const sale = await flow(fund, 'Out', 5);
  await flow(fund, 'In', 100);
  const before = [await worth(fund), await effect(sale)];
  await update(home.owner, 'cashflows', sale, { amount: 50 });
  // 50 is more than the 10 there was, so the sale takes all 9 of the principal and no more. What
  // remains of it is the later 100. The value moves by the plain difference: 105 - 45 = 60.
  assert.equal(await worth(fund), '60 / 100');
  await update(home.owner, 'cashflows', sale, { amount: 5 });
  assert.deepEqual([await worth(fund), await effect(sale)], before);

  // A salary that two people entered; the first one goes after most of it has been spent.
  for (const category of ['Cash', 'Savings', 'EmergencyFund']) {
    const bank = await asset(home, { value: 5, category });
    const [twice, spent] = [await flow(bank, 'In', 25), await flow(bank, 'Out', 20)];
    await flow(bank, 'In', 25);
    await db.call(home.owner, 'delete_cashflow', { p_id: twice });
    // 5 + 25 - 20 + 25 is 35, and 10 without the first salary. At the time of the spending only 5
    // would then have been there, yet the 20 still counts as 20 of principal with no gain. The
    // category is the message, to show which one failed.
    assert.deepEqual([await worth(bank), await effect(spent)], ['10 / 10', '-20, 0'], category);
  }

  // A purchase that was entered twice goes after both sales; then the last price is lowered, and lowered again.
  const coins = await asset(home, { value: 100 });
  // After this the coins run 200, 80, 0 and then 100. Deleting it later makes the first sale take
  // 120 from 100, so the value before the last sale falls to -20.
  const double = await flow(coins, 'In', 100);
  await flow(coins, 'Out', 120);
  const last = await flow(coins, 'Out', 80);
  await flow(coins, 'In', 100);
  await db.call(home.owner, 'delete_cashflow', { p_id: double });
  // The value before is typed as negative so that the sale still ends at the same point: -30 - 70
  // and -40 - 60 both give -100, and the later 100 brings it to 0.
  for (const amount of [70, 60]) {
    // All was sold, although earlier entries have left less than nothing for it since.
    await update(home.owner, 'cashflows', last, { amount, value_before: amount - 100 });
    // The first sale has already used up all of the principal, so this one takes none and its
    // whole amount is gain. The principal of 100 is the later purchase.
    assert.deepEqual([await worth(coins), await effect(last)], ['0 / 100', `0, ${amount}`]);
  }

  // Shares with a zero too many, sold at a profit; their value is put right first.
  const shares = await asset(home, { value: 0 });
  const [tenfold, all] = [await flow(shares, 'In', 1000), await flow(shares, 'Out', 120)];
  // Somebody states the value after both entries, so correcting the purchase must not move it.
  // Only the principal and the gain are worked out anew: of 100 bought, the sale for 120 takes all
  // and gains 20.
  await db.call(home.owner, 'revalue_asset', { p_asset: shares, p_new_value: 0 });
  await update(home.owner, 'cashflows', tenfold, { amount: 100 });
  assert.deepEqual([await worth(shares), await effect(all)], ['0 / 0', '-100, 20']);

  // The same where the value is put right before the entry.
  const gold = await asset(home, { value: 1 });
  const [bought, ahead] = [await flow(gold, 'In', 300), await flow(gold, 'In', 20)];
  await update(home.owner, 'cashflows', ahead, { date: day(5) });
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 52 });
  await update(home.owner, 'cashflows', bought, { amount: 30 });
  // The stated 52 stays, while the principal becomes 1 + 30 + 20 = 51; the entry moved ahead is
  // still counted in it.
  assert.equal(await worth(gold), '52 / 51');
  await update(home.owner, 'cashflows', ahead, { amount: 25 });
  // This entry is dated after the day on which 52 was stated, so its correction by 5 moves the
  // value as well as the principal.
  assert.equal(await worth(gold), '57 / 56');
  // A principal that somebody sets stays set: the older purchase is corrected again afterwards,
  // and both figures remain as they were stated.
  await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: gold, p_principal: 0 });
  await update(home.owner, 'cashflows', bought, { amount: 10 });
  assert.equal(await worth(gold), '57 / 0');
});

test('a value typed for the day of a sale leaves what later days did to the asset', async () => {
  const home = await household();
  const wallet = await db.call<{ id: string }>(home.owner, 'hf_save_wallet', {
    p_id: null,
    p_name: 'Bank',
    p_kind: 'bank',
    p_opening_balance: 0,
  });
  const sellOn = { asset_id: '', type: 'Out', amount: 100, date: day(-10), value_before: 1000 };
  // The same sale as the cash flow above, through the function that also pays into a wallet. It
  // returns the id of the cash flow, so effect and delete_cashflow work for both ways.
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
      const fund = await asset(home, { value: 800, principal: 400 });
      // The later record goes in first, although its day is after the sale's. The sale is thus
      // entered behind it and has to find its place by date.
      await insert(home.owner, 'cashflows', { asset_id: fund, date: day(-5), ...later });
      const sale = await sell(fund);
      // 100 of 1000 is a tenth, so 40 of the 400 principal goes, whatever came later. Then the
      // later record is applied: 900 + 500 is 1400 with 360 + 500 = 860, or 900 - 200 is 700. The
      // later sale keeps the 100 of principal it took at 200 / 800.
      assert.deepEqual([await worth(fund), await effect(sale)], [sold, '-40, 60'], way);
      await db.call(home.owner, 'delete_cashflow', { p_id: sale });
      // The 1000 stated for that day outlives the sale: 1000 + 500 = 1500, or 1000 - 200 = 800.
      // Only the sale's 100 and its 40 of principal come back.
      assert.equal(await worth(fund), deleted, way);
    }
  }

  // More than it was worth that day is refused, whatever came later; so is what later sales need.
  const fund = await asset(home, { value: 800 });
  await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 500, date: day(-5) });
  // With the later 500 there would be enough today; the limit is the 1000 typed for that day.
  const tooMuch = { ...sellOn, asset_id: fund, amount: 1001 };
  assert.equal(await hintOf(insert(home.owner, 'cashflows', tooMuch)), 'asset_overdraw');
  await insert(home.owner, 'cashflows', { asset_id: fund, type: 'Out', amount: 1300, date: day(-1) });
  // 850 covers the 100 by itself, but 750 + 500 is 1250, and the sale of 1300 that follows needs
  // more.
  const tooLittle = { ...sellOn, asset_id: fund, value_before: 850 };
  assert.equal(await hintOf(insert(home.owner, 'cashflows', tooLittle)), 'asset_overdraw');
  assert.equal(await worth(fund), '0 / 0');
});

test('nothing is deleted that the asset has spent since, from whichever side', async () => {
  const home = await household();
  const [fund, other] = [await asset(home, { value: 0 }), await asset(home, { value: 100 })];
  // The loan starts at nothing owed, so the last check can see that the deleted borrowing has left
  // no debt behind.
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
    // Takes the leg on the side that paid, not the one on the fund. The deletion is then asked for
    // from the asset that has enough, and must still look at the other side.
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
    // 50 came in and 30 of it is spent, so 20 is left. Taking the 50 back would end at -30, which
    // is why all three deletions are refused.
    const spent = await spend();
    assert.equal(await hintOf(db.call(home.owner, name, { p_id: id })), 'asset_overdraw');
    assert.deepEqual([await worth(fund)], ['20 / 20']);
    // The spending goes first; after that the same deletion succeeds. This order also empties the
    // fund again for the next way.
    await db.call(home.owner, 'delete_cashflow', { p_id: spent });
    await db.call(home.owner, name, { p_id: id });
  }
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
  // The principal is still the mistyped 300 here. 10 of 30 takes a third, 100, and 20 of the
  // stated 40 takes half of the other 200, again 100; hence the large losses of 90 and 80.
  const sales = [await flow(gold, 'Out', 10), await flow(gold, 'Out', 20, { value_before: 40 })];
  const figures = async () => [await worth(gold), ...(await Promise.all(sales.map(effect)))];
  assert.deepEqual(await figures(), ['20 / 100', '-100, -90', '-100, -80']);
  // The shares of a third and a half stay, now of 30: each sale takes 10, which gives gains of 0
  // and 10. The value of 20 does not move, as it was stated after the purchase.
  await update(home.owner, 'cashflows', bought, { amount: 30 });
  const right = ['20 / 10', '-10, 0', '-10, 10'];
  assert.deepEqual(await figures(), right);
  // Moving the second sale by a day keeps the order of the two, so the same figures must come out.
  await update(home.owner, 'cashflows', sales[1]!, { date: day(-4) });
  assert.deepEqual(await figures(), right);

  // Entered twice, and noticed after the bank's letter.
  const again = await flow(gold, 'In', 30);
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 21 });
  await db.call(home.owner, 'delete_cashflow', { p_id: again });
  // The value of 21 was said with the double entry in place and stays. The principal loses the 30
  // of that entry: 40 - 30 = 10.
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
  for (const [way, add] of ways) {
    await add();
    const [said, paid] = [await worth(bank), await worth(fund)];
    // Revalues both assets at exactly what they show. The number doesn't change, but from here on
    // it counts as said by a person, with the entry already in it.
    for (const id of [bank, fund]) {
      const [row] = await db.admin<{ value: number }>(
        'select current_value as value from assets where id = $1',
        [id],
      );
      await db.call(home.owner, 'revalue_asset', { p_asset: id, p_new_value: row!.value });
    }
    // The newest cash flow of the bank is the one that add has just made, also where a transfer or
    // a repayment wrote it.
    const [flow] = await db.admin<{ id: string }>(
      'select id from cashflows where asset_id = $1 order by created_at desc limit 1',
      [bank],
    );
    await db.call(home.owner, 'delete_cashflow', { p_id: flow!.id });
    // For money in, the deletion leaves the stated 600 and lowers the principal to 500. Typing it
    // again restores the principal to 600 but must not lift the value to 700.
    await add();
    assert.deepEqual([await worth(bank), await worth(fund)], [said, paid], way);
  }
  await record('In'); // another one
  // Nothing was deleted before this one, so it counts in full although it looks like the first:
  // the four ways left the bank at 300, and it goes to 400.
  assert.equal(await worth(bank), '400 / 400');

  // Sales take the part that they took, whatever the asset is worth now, and whether or not the value then is typed again.
  const sale = { type: 'Out', amount: 50, date: day(-8) };
  // Without a stated value the sale takes 50 / 200 of 100, that is 25; with 250 it takes 20. The
  // retyped sale must take the same, not the 17 that 50 of today's 300 would give.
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
    // The stated 300 remains, and the part of the principal that the sale took is back.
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
  // Here both sides are stated after the deletion, as what was there before the payment. The
  // retyped payment therefore has to lower them, unlike the entries above.
  await update(home.owner, 'liabilities', loan, { current_balance: 210 });
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 390 });
  await db.call(home.owner, 'pay_debt', before);
  // 210 - 190 is 20 owed and 390 - 190 is 200 left. The deletion had brought the principal back to
  // 400, of which 190 / 390 is 195, so 205 stays.
  assert.deepEqual([await owed(loan), await worth(bank)], [20, '200 / 205']);
});

test('the foreign quantity follows cash flows, their edits and their deletion', async () => {
  const home = await household();
  const dollars = await asset(home, { value: 100 });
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
  assert.equal(await quantity(), 10);
  await update(home.owner, 'cashflows', bought!.id, { amount: 100 });
  assert.equal(await quantity(), 12);
  await db.call(home.owner, 'delete_cashflow', { p_id: bought!.id });
  assert.equal(await quantity(), 8);

  const sale = { asset_id: dollars, type: 'Out', date: day() };
  const earlier = { ...sale, date: day(-2) };
  const [sold] = await insert(home.owner, 'cashflows', { ...earlier, amount: 50, foreign_amount: 2 });
  assert.equal(await quantity(), 6);
  // The quantity of this sale was typed, so correcting its price leaves the 2 alone. The value
  // goes from 150 to 120.
  await update(home.owner, 'cashflows', sold!.id, { amount: 80 });
  assert.equal(await quantity(), 6);

  // 120 are left. What nobody typed is the amount's part, also after a correction, and all when the asset empties.
  const sell = async (amount: number, foreign_amount: number | null = null) =>
    (await insert(home.owner, 'cashflows', { ...sale, amount, foreign_amount }))[0]!.id;
  // 20 of 120 is a sixth of the 6, so 1 goes. Corrected to 60 it is half, so 3 go, again counted
  // from the 6 before the sale.
  const part = await sell(20);
  assert.equal(await quantity(), 5);
  await update(home.owner, 'cashflows', part, { amount: 60 });
  assert.equal(await quantity(), 3);
  assert.equal(await hintOf(sell(1, 3.01)), 'foreign_overdraw');
  const [later] = await insert(home.owner, 'cashflows', {
    ...sale,
    amount: 1,
    foreign_amount: 2,
    date: day(3),
  });
  // 3 are held, so this is not too much for today, but a sale in three days is to take 2 of them.
  // Hence a different hint from the one for 3.01.
  assert.equal(await hintOf(sell(1, 3)), 'asset_scheduled');
  await db.call(home.owner, 'delete_cashflow', { p_id: later!.id });
  await sell(60);
  assert.equal(await quantity(), 0);
  await db.call(home.owner, 'delete_cashflow', { p_id: part });
  // Selling 60 emptied the asset and took the last 3. The deleted sale gives back its own 3, and
  // with them 60 of value.
  assert.equal(await quantity(), 3);
  await db.admin(`update assets set currency = 'USD' where id = $1`, [dollars]);
  const exchange = { p_from: dollars, p_to: await asset(home, { value: 1 }), p_amount: 20, p_date: day() };
  // 20 of 60 takes a third of the 3, as no quantity is given.
  await db.call(home.owner, 'create_transfer', exchange);
  assert.equal(await quantity(), 2);
  // Somebody has read off how much it was.
  const [out, back] = [
    { ...exchange, p_amount: 1 },
    { ...exchange, p_from: exchange.p_to, p_to: dollars },
  ];
  // A quantity that is given replaces the one worked out from the amount. The foreign asset may be
  // on either side of the transfer: 2 - 0.5 + 0.7 = 2.2.
  await db.call(home.owner, 'create_transfer', { ...out, p_foreign_amount: 0.5 });
  assert.equal(await quantity(), 1.5);
  await db.call(home.owner, 'create_transfer', { ...back, p_foreign_amount: 0.7 });
  assert.equal(await quantity(), 2.2);
  // Of an exchange for another foreign currency the bank names both.
  const pounds = await asset(home, { value: 100 });
  await db.admin(`update assets set currency = 'GBP', foreign_amount = 5 where id = $1`, [pounds]);
  // With a foreign currency on both sides, p_foreign_amount is what arrives and p_foreign_out what
  // leaves: 5 + 0.4 and 2.2 - 0.2.
  const amounts = { p_amount: 1, p_foreign_amount: 0.4, p_foreign_out: 0.2 };
  await db.call(home.owner, 'create_transfer', { ...exchange, ...amounts, p_to: pounds });
  assert.deepEqual([await quantity(), await quantity(pounds)], [2, 5.4]);

  // An amount typed far too large is put right, however little of the quantity went with it.
  const mistyped = { asset_id: dollars, type: 'In', amount: 1e12, foreign_amount: 0.5, date: day() };
  await insert(home.owner, 'cashflows', mistyped);
  const little = await sell(1);
  // Next to 1e12 the part of the quantity that belongs to 1 is vanishingly small. The edit still
  // has to go through and return its one row.
  assert.equal((await update(home.owner, 'cashflows', little, { amount: 2 })).length, 1);

  // A sale took none of what was never bought, and leaves all of what was bought since.
  const euros = await asset(home, { value: 100 });
  const buy = async (amount: number) =>
    (await insert(home.owner, 'cashflows', { ...money, asset_id: euros, amount, foreign_amount: 8 }))[0]!.id;
  const slip = await buy(100);
  await insert(home.owner, 'cashflows', { ...sale, asset_id: euros, amount: 50 });
  await buy(110);
  await db.call(home.owner, 'delete_cashflow', { p_id: slip });
  // The sale had taken a quarter of the 8, leaving 6, and the next purchase made it 14. Without
  // the first purchase there was no quantity to take from, so the sale takes none and 8 remain,
  // not 14 - 8 = 6.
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
  const purchase = { asset_id: dollars, type: 'In', amount: 500, foreign_amount: 20, date: day() };
  // Brings the dollars to 2500 for 100, the starting point that each case below returns to.
  const [bought] = await insert(home.owner, 'cashflows', purchase);
  const { where } = await atBothEnds(home.owner);
  const transfer = { p_from: dollars, p_to: await asset(home, { value: 1 }) };
  const exchange = async (p_amount: number, p_foreign_amount: number, p_date = day()) => {
    await where(day(), 'create_transfer', { ...transfer, p_amount, p_foreign_amount, p_date });
    const ofDollars = `select id from cashflows where asset_id = $1 and type = 'Out'`;
    // Every sale is deleted before the next one, so at most one row matches and the query needs no
    // order.
    return (await db.admin<{ id: string }>(ofDollars, [dollars]))[0]!.id;
  };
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
      const sold = await leave(amount, quantity, date);
      assert.deepEqual([await worth(dollars), await effect(sold)], after);
      await db.call(home.owner, 'delete_cashflow', { p_id: sold });
      // The value told by the rate leaves with the sale; otherwise the next case would start from
      // a different sum.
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
  // The value drops by the 500 deleted, from 1300 to 800. The sale is then 1300 out of 2100, which
  // takes 1238 of the 2000 principal.
  assert.equal(await worth(dollars), '800 / 762');
  // Once something else has changed the rest, a lower price leaves it as it is.
  await insert(home.owner, 'cashflows', { ...purchase, amount: 100, foreign_amount: 4 });
  await where(day(), 'update cashflows', { id: mistyped, amount: 1250 });
  // The purchase of 100 made it 900, and that stays. Only the sale's share changes: 1250 of 1250 +
  // 800 takes 1220 of 2000, and with the new 100 the principal is 880.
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
  const figures = async () => {
    // Read as the owner and not as administrator, so this is the balance that person gets to see.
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
  assert.deepEqual([await figures(), await effect(id)], [[850, '150 / 120'], '-80, 20']);
  assert.deepEqual(await entry(), { amount: 100, note: 'for the car' });

  const partner = await joinAs('full', home.family);
  // Full access to the family's wealth is not enough to change an amount that also stands in
  // another person's wallet. The note may be changed, and the next check finds it in the wallet's
  // entry too.
  assert.equal(await hintOf(update(partner, 'cashflows', id, { amount: 110 })), 'hf_withdraw_locked');
  assert.equal(await hintOf(db.call(partner, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  await update(partner, 'cashflows', id, { note: 'for the roof' });

  await update(home.owner, 'cashflows', id, { amount: 125 });
  // The one edit moves both sides: the wallet gets 25 more, and the sale takes 125 of 250, half of
  // the 200 principal.
  assert.deepEqual([await figures(), await effect(id)], [[875, '125 / 100'], '-100, 25']);
  assert.deepEqual(await entry(), { amount: 125, note: 'for the roof' });
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  assert.deepEqual(await figures(), [750, '250 / 200']);

  await db.call(home.owner, 'hf_archive_wallet', { p_id: wallet.id });
  const late = { p_asset_id: fund, p_amount: 100, p_date: day(), p_note: null, p_contributor: null };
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
  // Makes the record itself two days old, not just its date, so that the correction really comes
  // late.
  await db.admin(`update cashflows set created_at = created_at - interval '2 days' where id = $1`, [id]);
  await update(child, 'cashflows', id, { amount: 500 });
  assert.equal(await worth(fund), '8500 / 8500');
  // While the child can still put it right, even the owner of the household is refused.
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  // As a viewer the child can no longer do it. That opens the deletion to the household's owner
  // alone; another member with basic access is still refused.
  await db.admin(`update family_members set family_role = 'viewer' where user_id = $1`, [child]);
  const sister = await joinAs('basic', home.family);
  assert.equal(await hintOf(db.call(sister, 'delete_cashflow', { p_id: id })), 'hf_withdraw_locked');
  await db.call(home.owner, 'delete_cashflow', { p_id: id });
  // Deleting the cash flow has also removed its entry from the child's wallet.
  assert.deepEqual(await db.admin('select id from hf_transactions where wallet_id = $1', [wallet]), []);
});
