/*
 * Checks how closing a household's books on a date freezes its assets and debts, and what may
 * still change afterwards. Each test sets up its own household, acts through database calls as one
 * of its people, then compares worth(), which gives value / principal now, with the stored
 * snapshot rows read through db.admin. Most scenarios repeat one cycle: close a date, delete its
 * snapshot to open it again, correct something, and close once more. The steps within a test build
 * on each other, so the expected numbers hold just in the order written. Several tests also act
 * from two calendar dates at once, through atBothEnds.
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
  owed,
  type Reached,
  remove,
  update,
  worth,
} from './wealth-household.ts';

// Three moments are kept apart here: money already paid in, a sale five days ahead, and the
// closing of today. The current figures include the scheduled sale, while a snapshot must leave it
// out.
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
  // The sale is already taken off although it lies ahead. It takes principal in proportion to
  // value: 200 of 1000 is a fifth, so 160 of the 800 goes and 640 stays.
  assert.equal(await worth(fund), '800 / 640');
  assert.equal(await db.call(home.owner, 'asset_realized_pnl', { p_asset: fund }), 0); // Not before its day.

  const close = (date: string, values: Row[] = []) =>
    db.call<string>(home.owner, 'close_month', { p_family: home.family, p_as_of: date, p_values: values });
  // Joins the asset's row to its snapshot's total. The household has one asset, so exactly one row
  // comes back and value must equal total_assets.
  const rowOf = async (closing: string) => {
    const [row] = await db.admin(
      'select value, principal, total_assets from asset_snapshots join snapshots on id = snapshot_id where id = $1',
      [closing],
    );
    return row;
  };
  // The typed 900 is the current figure, with the coming sale already off. The snapshot puts that
  // sale back: 900 + 200 = 1100 for value, and 640 + 160 = 800 for principal.
  const today = await close(day(), [{ asset_id: fund, value: 900 }]);
  assert.equal(await worth(fund), '900 / 640');
  assert.deepEqual(await rowOf(today), { value: 1100, principal: 800, total_assets: 1100 });

  // Whatever would alter a figure up to the closed day is refused with this hint: a new flow on
  // the day itself, a later flow moved back into it, a changed amount, a deletion, or removing the
  // whole asset.
  const locked = 'wealth_period_closed';
  assert.equal(
    await hintOf(insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 1, date: day() })),
    locked,
  );
  assert.equal(await hintOf(update(home.owner, 'cashflows', sale!.id, { date: day(-1) })), locked);
  assert.equal(await hintOf(update(home.owner, 'cashflows', paidIn!.id, { amount: 99 })), locked);
  assert.equal(await hintOf(db.call(home.owner, 'delete_cashflow', { p_id: paidIn!.id })), locked);
  assert.equal(await hintOf(remove(home.owner, 'assets', fund)), locked);
  // A note changes no figure, so it stays editable in closed books. The length of 1 proves that
  // the row was really updated and not silently skipped.
  assert.equal((await update(home.owner, 'cashflows', paidIn!.id, { note: 'bonus' })).length, 1);

  // Working back to before the payment of day -21 undoes both flows: 900 + 200 - 100 = 1000 and
  // 640 + 160 - 100 = 700. Closing an earlier date must leave today's figures alone, which the
  // next line checks.
  assert.deepEqual(await rowOf(await close(day(-31))), { value: 1000, principal: 700, total_assets: 1000 });
  assert.equal(await worth(fund), '900 / 640');
  // Closing a date that has a snapshot returns the same id, so the row is redone in place and no
  // second one appears for that day.
  assert.equal(await close(day()), today);

  // A year that is over can be closed once. After that its last day can be neither closed again
  // nor opened by deleting the snapshot.
  const old = await close('2020-12-31');
  assert.equal(await hintOf(close('2020-12-31')), 'closed_year_locked');
  assert.equal(await hintOf(db.call(home.owner, 'delete_snapshot', { p_id: old })), 'closed_year_locked');
  assert.match(await hintOf(close(day(3))), /^Không chốt sổ cho ngày chưa tới/);
  // With today's snapshot gone, the latest closing left is day -31. The payment of day -21 is then
  // in open books, so the change refused above must now go through without an error.
  await db.call(home.owner, 'delete_snapshot', { p_id: today });
  await update(home.owner, 'cashflows', paidIn!.id, { amount: 90 });
});

test('a new balance may come from money that was put in or taken out, and is no gain or loss then', async () => {
  const home = await household();
  const bank = await asset(home, { value: 10, category: 'Cash' });
  const closing = { p_family: home.family, p_as_of: day(-2) };
  // The argument is spread last, so a caller can replace p_as_of as well as add values. Both
  // closing figures come back as one string in the same form that worth() uses.
  const close = async (values: Row) => {
    const id = await db.call<string>(home.owner, 'close_month', { ...closing, ...values });
    const [row] = await db.admin('select value, principal from asset_snapshots where snapshot_id = $1', [id]);
    return { id, said: Object.values(row!).join(' / ') };
  };
  // With moved set, the rise from 10 to 220 counts as money put in, so principal follows to 220.
  // Without it principal would stay at 10 and 210 would look like a gain.
  const { id, said } = await close({ p_values: [{ asset_id: bank, value: 220, moved: true }] });
  assert.deepEqual([said, await worth(bank)], ['220 / 220', '220 / 220']);

  // One digit too many.
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 22, p_moved: true });
  // The day had been closed with the mistyped 220. After opening it, p_corrected states the right
  // figure for that day, and both the new snapshot and the asset must show 22.
  await db.call(home.owner, 'delete_snapshot', { p_id: id });
  const corrected = { p_values: [], p_corrected: [{ asset_id: bank, value: 22 }] };
  assert.deepEqual([(await close(corrected)).said, await worth(bank)], ['22 / 22', '22 / 22']);
  // A correction is of one asset on one day.
  const purse = await asset(home, { value: 7, category: 'Cash' });
  // This closes the day before the corrected one, while the purse still holds 7 and the bank 22.
  // That makes the 29 expected first below.
  await close({ p_as_of: day(-3), p_values: [] });
  const both = [
    { asset_id: bank, value: 21 },
    { asset_id: purse, value: 0 },
  ];
  await close({ p_values: [], p_corrected: both });
  const totals = await db.admin<{ held: number }>(
    `select sum(value) as held from asset_snapshots join snapshots on id = snapshot_id
     where family_id = $1 group by as_of order by as_of`,
    [home.family],
  );
  // Ordered by date, day -3 keeps 22 + 7 = 29, and day -2 has the corrected 21 + 0 = 21. A
  // correction that leaked to the earlier day, or a zero taken as no answer, would break one of
  // them.
  assert.deepEqual(
    totals.map(({ held }) => held),
    [29, 21],
  );

  const withdrawal = { asset_id: bank, type: 'Out', amount: 11, date: day() };
  const [taken] = await insert(home.owner, 'cashflows', withdrawal);
  // The two numbers are the change of principal and the realized gain. Cash taken out gives back
  // principal one for one, so 11 leaves with a gain of 0.
  assert.equal(await effect(taken!.id), '-11, 0');
  // The first new value is a plain revaluation and leaves principal as it is. The second says that
  // money left, so principal goes down too and ends at 3.
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 12 });
  await db.call(home.owner, 'revalue_asset', { p_asset: bank, p_new_value: 4, p_moved: true });
  assert.equal(await worth(bank), '4 / 3');

  // The car falls to 300 against a principal of 400 before all of it is said to have been moved
  // out. That clears both figures, yet the 400 must be remembered for the sale recorded further
  // down.
  const car = await asset(home, { value: 400, category: 'Business' });
  await db.call(home.owner, 'revalue_asset', { p_asset: car, p_new_value: 300 });
  await db.call(home.owner, 'revalue_asset', { p_asset: car, p_new_value: 0, p_moved: true });
  assert.equal(await worth(car), '0 / 0');
  const deposit = await asset(home, { value: 40, category: 'Savings' });
  // The bank and the deposit are emptied the same way, so that all three assets stand at 0 / 0
  // before any proceeds are recorded.
  for (const p_asset of [bank, deposit])
    await db.call(home.owner, 'revalue_asset', { p_asset, p_new_value: 0, p_moved: true });
  // Where the money went is recorded after all.
  for (const [asset_id, amount, said] of [
    [car, 350, '-400, -50'],
    [bank, 2, '-2, 0'],
    [deposit, 42, '-40, 2'],
  ] as const) {
    // Using the amount as value_before means that the sale empties the asset. The car's 350
    // against 400 paid is a loss of 50, and the deposit's 42 against 40 a gain of 2. The bank is
    // cash, so its 2 gives neither.
    const sale = { ...withdrawal, asset_id, amount, value_before: amount };
    const [sold] = await insert(home.owner, 'cashflows', sale);
    assert.deepEqual([await effect(sold!.id), await worth(asset_id)], [said, '0 / 0']);
  }
});

// Everything dated on the closing day counts in it, and everything dated today does not. One of
// each is set up for assets and for debts, so a comparison that is off by one day shows in the
// totals.
test('the day of a closing belongs to it', async () => {
  const home = await household();
  const date = day(-1);
  const [child] = await insert(home.owner, 'family_members', { family_id: home.family, name: 'Child' });
  const fund = await asset(home, { value: 5, start: date });
  const loan = await debt(home, 100, { start_date: date });
  // Begins a day after the closing. If it were counted, the liabilities would be 1070 instead of
  // 70.
  await debt(home, 1000, { start_date: day() });
  const repaid = { p_liability: loan, p_amount: 30, p_date: date, p_contributor: child!.id };
  await db.call(home.owner, 'pay_debt', repaid);
  const [added] = await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount: 7, date });
  const gold = await asset(home, { value: 100, principal: 50, start: date });
  // Bought today but entered before the sale of yesterday. The sale's gain must not depend on this
  // later purchase, which the change of its amount further down puts to the test.
  const [bought] = await insert(home.owner, 'cashflows', {
    asset_id: gold,
    type: 'In',
    amount: 60,
    date: day(),
  });
  const [sold] = await insert(home.owner, 'cashflows', { asset_id: gold, type: 'Out', amount: 100, date });
  const gain = await effect(sold!.id);
  const closing = await db.call<string>(home.owner, 'close_month', {
    p_family: home.family,
    p_as_of: date,
    p_values: [],
  });
  const [row] = await db.admin('select total_assets, total_liabilities from snapshots where id = $1', [
    closing,
  ]);
  // Assets are the fund's 5 + 7; gold adds nothing, since its 100 was sold that day and the 60
  // came later. Liabilities are 100 - 30.
  assert.deepEqual(row, { total_assets: 12, total_liabilities: 70 });
  // The purchase lies after the closed day, so it may change. The sale before it is in closed
  // books, so its principal and gain have to stay the same.
  await update(home.owner, 'cashflows', bought!.id, { amount: 20 });
  assert.deepEqual(await effect(sold!.id), gain);

  const locked = 'wealth_period_closed';
  assert.equal(await hintOf(remove(home.owner, 'assets', fund)), locked);
  assert.equal(await hintOf(remove(home.owner, 'liabilities', loan)), locked);
  // Who paid is part of the closed record, even though changing it would move no total.
  const other = { contributor_id: home.ownerMember };
  assert.equal(await hintOf(update(home.owner, 'cashflows', added!.id, other)), locked);
  // The child is named as contributor of the payment in closed books, so the profile cannot go
  // either. Just the start of the message is compared, because this refusal is matched by its text
  // and not by the shared hint.
  assert.match(await hintOf(remove(home.owner, 'family_members', child!.id)), /^Không xoá được hồ sơ/);
});

test('an opening amount never lands in closed books, and a closing keeps a debt as it stood', async () => {
  const home = await household();
  const loan = await debt(home, 300);
  // Lies two days ahead, so neither closing below may count it. The loan stays at 300 in both.
  await db.call(home.owner, 'pay_debt', { p_liability: loan, p_amount: 120, p_date: day(2), p_interest: 20 });
  const car = await debt(home, 90);
  await db.call(home.owner, 'pay_debt', { p_liability: car, p_amount: 90, p_date: day() });
  await db.call(home.owner, 'set_liability_closed', { p_liability: car, p_closed: true });
  // Yesterday the car loan was still owed, so 300 + 90 = 390. Today it is paid, which leaves 300.
  // That it is marked as closed by now must not remove it from the earlier day.
  for (const p_as_of of [day(-1), day()])
    await db.call(home.owner, 'close_month', { p_family: home.family, p_as_of, p_values: [] });
  const closings = 'select total_liabilities, net_worth from snapshots where family_id = $1 order by as_of';
  assert.deepEqual(await db.admin(closings, [home.family]), [
    { total_liabilities: 390, net_worth: -390 },
    { total_liabilities: 300, net_worth: -300 },
  ]);

  // The start of 40 days ago lies in books that are closed up to today. The opening entry is
  // therefore dated tomorrow, the first open day.
  const gold = await asset(home, { value: 50, start: day(-40) });
  const [opening] = await db.admin('select date, is_opening from cashflows where asset_id = $1', [gold]);
  assert.deepEqual(opening, { date: day(1), is_opening: true });
  // What paid for it can be recorded for that day at the earliest.
  const transfer = { p_from: await asset(home, { value: 60 }), p_to: gold, p_amount: 50, p_date: day(1) };
  // The transfer says where the opening 50 came from, so it takes the opening's place. Were both
  // kept, gold would be worth 100 and two entries would be waiting.
  await db.call(home.owner, 'create_transfer', transfer);
  assert.equal(await worth(gold), '50 / 50');
  const toCome = 'select amount from cashflows where asset_id = $1 and not happened';
  assert.deepEqual(await db.admin(toCome, [gold]), [{ amount: 50 }]);
});

test('a beginning that closed books put off is in the value that somebody types meanwhile', async () => {
  const home = await household();
  // The later of the two calendar dates is closed, so the openings of the assets made next have to
  // wait beyond it.
  const { ahead } = await atBothEnds(home.owner);
  const closing = { p_family: home.family, p_as_of: ahead };
  await db.call(home.owner, 'close_month', { ...closing, p_values: [] });
  const [gold, coin, ring, twin, other] = await Promise.all(
    [50, 5, 7, 20, 10].map((value) => asset(home, { value, start: day(-40 - value) })),
  );

  // The app shows 0, and adds what lies ahead to the value that is typed.
  await db.call(home.owner, 'revalue_asset', { p_asset: gold, p_new_value: 50 + 60 });
  // The opening of 50 is still ahead, so a person who means 60 sends 110. The call must see that
  // the 60 already includes the opening, or gold would end at 110 with 50 counted twice.
  assert.equal(await worth(gold!), '60 / 50');
  // The merge brings 20 and 10 together as 30, all of it still ahead. Resetting principal to 25 is
  // therefore sent as 30 + 25 and must come out as 25.
  await db.call(home.owner, 'merge_assets', { p_target: twin, p_sources: [other] });
  await db.call(home.owner, 'reset_asset_cost_basis', { p_asset: twin, p_principal: 30 + 25 });
  assert.equal(await worth(twin!), '30 / 25');
  const typed = { asset_id: coin, value: 5 + 6 };
  // Sends exactly what lies ahead, which means nothing was typed. The ring must keep its opening
  // waiting, whereas the coin's 5 + 6 settles its own at 6 / 5.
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
  // Opening the books removes the reason for the delay, so the ring's opening no longer waits.
  await db.call(home.owner, 'delete_snapshot', { p_id: id });
  assert.deepEqual(await waiting(), []);
  // All of it has been there on the days before, too, also what has become part of an older asset.
  await db.call(home.owner, 'close_month', { ...closing, p_as_of: day(-3), p_values: [] });
  // An earlier day closed now finds the merged asset with its full 30 / 25, because the openings
  // count from their real start dates again.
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
  // Closes the same day every time and returns the id, needed to open it again, along with what
  // that day owes.
  const close = async () => {
    const args = { p_family: home.family, p_as_of: day(-1), p_values: [] };
    const id = await db.call<string>(home.owner, 'close_month', args);
    const [row] = await db.admin('select total_liabilities from snapshots where id = $1', [id]);
    return { id, owed: row!.total_liabilities };
  };
  const first = await close();
  // Changed while the day is closed, so this is about today and not about day -1. The second
  // closing must still say 14000 - 5000 = 9000.
  await update(home.owner, 'liabilities', loan, { current_balance: 8000 });
  await db.call(home.owner, 'delete_snapshot', { p_id: first.id });
  const second = await close();
  await db.call(home.owner, 'delete_snapshot', { p_id: second.id });
  // Cutting the payment from 5000 to 500 corrects the day itself, so it owes 4500 more: 9000 +
  // 4500 = 13500.
  await db.call(home.owner, 'edit_debt_payment', { ...payment, p_id: paid, p_amount: 500 });
  const third = await close();
  await db.call(home.owner, 'delete_snapshot', { p_id: third.id });
  // Said while the day is open, it is meant for the day.
  await update(home.owner, 'liabilities', loan, { current_balance: 13_000 });
  assert.deepEqual([first.owed, second.owed, third.owed, (await close()).owed], [9000, 9000, 13_500, 13_000]);
});

test('what has happened elsewhere is in a value that somebody gives a day behind', async () => {
  const home = await household();
  const fund = await asset(home, { value: 100 });
  const { ahead, behind, where } = await atBothEnds(home.owner);
  const paid = { asset_id: fund, type: 'In', amount: 50, date: ahead };
  const [flow] = (await where(ahead, 'insert cashflows', paid)) as Reached;
  // Somebody whose date is still a day behind types 180 after the payment of 50 was made. The 180
  // already holds that payment, so lowering it to 5 later changes principal to 100 + 5 and leaves
  // the value.
  await where(behind, 'revalue_asset', { p_asset: fund, p_new_value: 180 });
  await where(behind, 'update cashflows', { id: flow!.id, amount: 5 });
  assert.equal(await worth(fund), '180 / 105');

  // So it is in a value that is typed with a sale.
  const sold = { asset_id: fund, type: 'Out', amount: 20, date: behind, value_before: 200 };
  await where(behind, 'insert cashflows', sold);
  await where(behind, 'update cashflows', { id: flow!.id, amount: 40 });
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
  await where(ahead, 'hf_save_transaction', {
    ...{ p_id: null, p_kind: 'transfer', p_wallet_id: bank, p_to_wallet_id: visa, p_amount: 40 },
    ...{ p_category_id: null, p_note: null, p_tags: [], p_occurred_on: ahead },
  });
  // Asks for the figures as of the earlier date, on which the transfer still seems to lie ahead.
  // Each pair must nevertheless show it as done, with nothing to come.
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
  // Counting 60 in the bank has to agree with the books. If the transfer were left out, the wallet
  // would stand at 100 and the difference would be 40.
  const counted = { p_wallet: bank, p_actual: 60, p_on: behind };
  assert.equal(((await where(behind, 'hf_rebalance_wallet', counted)) as Row).diff, 0);
  // Unlinking hands the card's debt back to the liability. It must take over 460, the 500 less the
  // 40 paid, and not the amount from before the transfer.
  await where(behind, 'hf_unlink_card_wallet', { p_wallet: visa });
  const [left] = await db.admin('select current_balance from liabilities where family_id = $1', [
    home.family,
  ]);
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
  // The 47 is the household's 40 plus the 7 entered from the closing person's own side. The loan
  // and the savings of 500 each, entered from the date ahead, do not count.
  assert.deepEqual(await totals(), [{ total_assets: 0, total_liabilities: 47 }]);
  // Closed again a day later, that day is still the same.
  await where(ahead, 'close_month', closing);
  assert.deepEqual(await totals(), [{ total_assets: 0, total_liabilities: 47 }]);
});

test('a date that is closed again after a correction has what its assets held on it', async () => {
  const home = await household();
  // The bonds of 1 go into every sum below, and later take over the fund when the two are merged.
  const [fund, bonds] = [await asset(home, { value: 100 }), await asset(home, { value: 1 })];
  const flow = async (amount: number, date: string) =>
    (await insert(home.owner, 'cashflows', { asset_id: fund, type: 'In', amount, date }))[0]!.id;
  const [first, second] = [await flow(40, day(-2)), await flow(7, day(-2))];
  const closing = (values: Row[] = [], on = day(-5)) =>
    db.call<string>(home.owner, 'close_month', { p_family: home.family, p_as_of: on, p_values: values });
  const held = async (id: string) => {
    const [row] = await db.admin(
      'select sum(value), sum(principal) as paid from asset_snapshots where snapshot_id = $1',
      [id],
    );
    return Object.values(row!).join(' / ');
  };
  // Closed some days late, with what the fund is worth by then.
  const late = await closing([{ asset_id: fund, value: 200 }]);
  // The typed 200 holds both payments of day -2, which are later than day -5. So the fund had 200
  // - 47 = 153 on that day, and with the bonds the sums are 154 and 100 + 1 = 101.
  assert.equal(await held(late), '154 / 101');

  await db.call(home.owner, 'delete_snapshot', { p_id: late });
  // Moved before the closing date, the 40 now belongs to it. Just the second payment, now 10,
  // remains to be taken off: 200 - 10 + 1 = 191, and principal is 100 + 40 + 1 = 141.
  await update(home.owner, 'cashflows', first, { date: day(-6) });
  await update(home.owner, 'cashflows', second, { amount: 10 });
  assert.equal(await worth(fund), '200 / 150');
  const again = await closing();
  assert.equal(await held(again), '191 / 141');

  // What was said of it holds on that day, too, when it has become part of another one.
  await db.call(home.owner, 'delete_snapshot', { p_id: again });
  await db.call(home.owner, 'merge_assets', { p_target: bonds, p_sources: [fund] });
  // Deleting the 10 lowers principal from 151 to 141 but leaves the stated value at 200 + 1.
  // Nothing lies after day -5 any more, so the closing equals the current figures.
  await db.call(home.owner, 'delete_cashflow', { p_id: second });
  assert.equal(await worth(bonds), '201 / 141');
  const merged = await closing();
  assert.equal(await held(merged), '201 / 141');

  // Closing an earlier day first changes nothing about it.
  await db.call(home.owner, 'delete_snapshot', { p_id: merged });
  // The 900 is today's value. Neither it nor the closing of day -8, which comes first, may replace
  // the 201 known for day -5.
  await db.call(home.owner, 'revalue_asset', { p_asset: bonds, p_new_value: 900 });
  await closing([], day(-8));
  const last = await closing();
  assert.equal(await held(last), '201 / 141');
  // Nor does it hold against a value that somebody types.
  await db.call(home.owner, 'delete_snapshot', { p_id: last });
  assert.equal(await held(await closing([{ asset_id: bonds, value: 905 }])), '905 / 141');
});

test('a date keeps that an asset was worth nothing on it, however often it is closed again', async () => {
  const home = await household();
  // The second asset of 50 is there to be the whole total at the end, so any value that comes back
  // for the fund shows as an excess.
  const [fund] = [await asset(home, { value: 100 }), await asset(home, { value: 50 })];
  const close = (on: string, values: Row[] = []) =>
    db.call<string>(home.owner, 'close_month', { p_family: home.family, p_as_of: on, p_values: values });
  const isWorth = (value: number) =>
    db.call(home.owner, 'revalue_asset', { p_asset: fund, p_new_value: value });

  await isWorth(0);
  await close(day(-9));
  // A later date is given 112 for the fund. This is the figure that could wrongly be carried back
  // to day -9, where the fund was stated as 0.
  await close(day(-6), [{ asset_id: fund, value: 112 }]);
  await isWorth(0);
  await db.call(home.owner, 'set_asset_closed', { p_asset: fund, p_closed: true });
  // Empty and closed by now, it is no part of the closing any more.
  const again = await close(day(-9));
  await db.call(home.owner, 'delete_snapshot', { p_id: again });
  const last = await close(day(-9));
  const [closing] = await db.admin('select total_assets from snapshots where id = $1', [last]);
  assert.deepEqual(closing, { total_assets: 50 });
});

test('a date that is closed again after a correction has what was owed on it', async () => {
  const home = await household();
  const loan = await debt(home, 1000);
  const paid = { p_liability: loan, p_amount: 100, p_date: day(-2) };
  const repayment = await db.call<string>(home.owner, 'pay_debt', paid);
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
  // The balance typed as 850 includes the payment of 100 made on day -2, so day -5 owed 950. Dated
  // day -6 instead, the payment is already in that day and 850 remains, as it does today.
  assert.deepEqual([first.owed, await owed(loan), second.owed], [950, 850, 850]);

  // What a card wallet says is owed holds for the day as what somebody types does.
  const card = await debt(home, 70, { category: 'CreditCard' });
  await db.call(home.owner, 'delete_snapshot', { p_id: second.id });
  const third = await closing();
  await db.call(home.owner, 'delete_snapshot', { p_id: third.id });
  // The wallet starts without a debt and says 90. Linking it with p_keep set to the wallet makes
  // that 90 replace the card's 70, so the open day goes from 850 + 70 to 850 + 90.
  const visa = { p_name: 'Visa', p_mode: 'none', p_balance: 90 };
  const { id } = await db.call<{ id: string }>(home.owner, 'hf_create_card_wallet', visa);
  const link = { p_wallet: id, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
  await db.call(home.owner, 'hf_link_card_wallet', link);
  assert.deepEqual([third.owed, (await closing()).owed], [920, 940]);
});
