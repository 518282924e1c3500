/*
 * Lets calls compete for the same rows in a running Postgres and asserts which of them succeed,
 * which are refused and what is stored in the end. The server is started once, gets the migrations
 * and is shared, so tests work in households of their own. Contested calls are handed over as
 * functions, because a helper queues them behind a lock, lets them go and returns one string per
 * call. Figures read afterwards show that a loser left nothing behind. The tests at the end also
 * let devices follow the changes and check what they have gathered.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';

import { readMigrations } from '../../local-backend/database.ts';
import { type Access, day, send, type Refusal, type Row } from './database.ts';
import { follow } from './follower.ts';
import { foundHome, storm } from './ledger-walk.ts';
import { startPostgres, type Postgres } from './postgres.ts';

let db: Postgres;
// Each migration is awaited before the next is sent, as a later one may build on what an earlier
// one made.
before(async () => {
  db = await startPostgres();
  for (const { text } of readMigrations()) await db.admin(text);
});
after(() => db.stop());

/**
 * Yields the first column of the first row, whatever it is called, and undefined if there is no
 * row. T is a bare cast, so a wrong type would go unnoticed here.
 */
const one = async <T>(text: string, ...values: unknown[]) =>
  Object.values((await db.admin<Row>(text, values))[0] ?? {})[0] as T;
const write = (who: string, text: string, ...values: unknown[]) =>
  db.asPerson(who, (ask) => ask(text, values));

/**
 * Starts every call while somebody else writes in these households, so that none has seen what the others do; then they
 * go on in the order given. An outcome is "done", or the hint or sentence of the refusal.
 */
async function atOnce(households: string[], ...calls: (() => Promise<unknown>)[]): Promise<string[]> {
  const outcomes: Promise<string>[] = [];
  let over = 0; // A call may be refused before it comes to wait.
  // The locks last as long as this transaction, which ends once the last call has been seen
  // waiting or has finished.
  await db.transaction(async (ask) => {
    // Sorted, so that locks are taken in one order however the caller lists the households.
    for (const id of households.toSorted()) await ask('select private.lock_books($1)', [id]);
    for (const call of calls) {
      // P0001 is the code of a plain RAISE EXCEPTION. Other errors keep their code in front, so
      // that a deadlock or a broken constraint shows in the compared list and cannot pass for an
      // expected refusal.
      const refused = ({ code, hint, message }: Refusal) =>
        code === 'P0001' ? hint || message : `${code} ${message}`;
      outcomes.push(
        call()
          .then(() => 'done', refused)
          .finally(() => over++),
      );
      // Counts ungranted locks of the whole server, so nothing else may be waiting for one
      // meanwhile.
      const waiting = `select count(*)::int from pg_locks where not granted`;
      // The next call starts after the earlier ones wait or are over, which gives the queue its
      // order. With three calls started and one refused early, two waiters and over = 1 make 3,
      // and the loop ends.
      while ((await one<number>(waiting)) + over < outcomes.length) await wait(2);
    }
  });
  // Awaited outside the transaction: inside it, the calls would wait for locks that it still
  // holds. The strings keep the order of the calls, not that of finishing.
  return Promise.all(outcomes);
}

let homes = 0;
async function household() {
  const { family, people, members } = await foundHome(db, `race${++homes}`);
  const [anna, ben, child] = people as [string, string, string];
  return { family, anna, ben, child, members };
}

/**
 * Worth 100, with 100 as principal: the amounts and percentages in the tests below are measured
 * against this.
 */
const fund = (family: string) =>
  one<string>(
    `insert into assets (family_id, name, category, currency, liquidity, current_value, principal)
     values ($1, 'Fund', 'MutualFund', 'VND', 'High', 100, 100) returning id`,
    family,
  );

test('a closing holds every entry of its day, or the entry is refused', async () => {
  const { family, anna, ben } = await household();
  const asset = await fund(family);
  // Returns a function and starts nothing yet, because atOnce decides when a call begins.
  const close = (date: string) => () =>
    db.call(anna, 'close_month', { p_family: family, p_as_of: date, p_values: '[]' });
  const enter = (date: string) => () =>
    write(ben, `insert into cashflows (asset_id, type, amount, date) values ($1, 'In', 10, $2)`, asset, date);
  const total = () =>
    one<number>('select total_assets from snapshots where family_id = $1 order by as_of desc', family);

  // The closing goes first and stores 100, so the entry for the closed day is refused. A day later
  // the entry goes first, and its 10 are in the snapshot: 110.
  assert.deepEqual(await atOnce([family], close(day(-3)), enter(day(-3))), ['done', 'wealth_period_closed']);
  assert.equal(await total(), 100);
  assert.deepEqual(await atOnce([family], enter(day(-2)), close(day(-2))), ['done', 'done']);
  assert.equal(await total(), 110);
});

test('a conversion divides once', async () => {
  const { family, anna, ben } = await household();
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 1000 };
  const { id } = await db.call<{ id: string }>(ben, 'hf_save_wallet', bank);
  const balance = () => one<number>('select balance from hf_wallet_balances where wallet_id = $1', id);

  const toDollars = () => db.call(anna, 'change_base_currency', { p_to: 'USD', p_rate: 10 });
  // Both calls succeed, yet 1000 is divided by 10 once. A second division would leave 10.
  assert.deepEqual(await atOnce([family], toDollars, toDollars), ['done', 'done']);
  assert.equal(await balance(), 100);

  // Makes a conversion pending for Ben's own data. The first call turns 100 into 25 and settles
  // it, so the second is refused and does not leave 6.25.
  await db.admin(`update hf_user_settings set data_currency = 'EUR' where user_id = $1`, [ben]);
  const convert = () => db.call(ben, 'hf_convert_my_spending', { p_rate: 4 });
  assert.deepEqual(await atOnce([family], convert, convert), ['done', 'hf_currency_not_pending']);
  assert.equal(await balance(), 25);
});

test('nothing is promised, spent or repaid twice', async () => {
  const { family, anna, ben } = await household();
  const asset = await fund(family);
  const share = (who: string, goal: string) => () =>
    db.call(who, 'set_goal_allocations', { p_goal_id: goal, p_asset_ids: [asset], p_percentages: [60] });
  const goals = await db.admin<{ id: string }>(
    `insert into goals (family_id, name, type, target_date) select $1, name, 'SaveUp', '2040-01-01'
     from unnest(array['Car', 'Trip']) as name returning id`,
    [family],
  );
  // Twice 60% would exceed the fund. The second call has to see the first one's share, and names
  // the 40% that is left.
  assert.deepEqual(await atOnce([family], share(anna, goals[0]!.id), share(ben, goals[1]!.id)), [
    'done',
    'Tài sản "Fund" chỉ còn 40% chưa dành cho mục tiêu nào.',
  ]);

  const sell = (who: string) => () =>
    write(
      who,
      `insert into cashflows (asset_id, type, amount, date) values ($1, 'Out', 70, $2)`,
      asset,
      day(0),
    );
  // The first sale leaves 30 of 100, too little for another 70.
  assert.deepEqual(await atOnce([family], sell(anna), sell(ben)), ['done', 'asset_overdraw']);

  const loan = await one<string>(
    `insert into liabilities (family_id, name, category, current_balance) values ($1, 'Loan', 'Other', 100) returning id`,
    family,
  );
  const pay = (who: string) => () =>
    db.call(who, 'pay_debt', { p_liability: loan, p_amount: 70, p_date: day(0) });
  // Again 30 are left of 100, and the second payment of 70 is larger than that.
  assert.deepEqual(await atOnce([family], pay(anna), pay(ben)), [
    'done',
    'Số tiền trả (đã trừ phần lãi) lớn hơn dư nợ.',
  ]);

  // Somebody says what is owed while a repayment waits for its turn: the repayment still counts.
  await db.asPerson(ben, async (ask) => {
    // Puts a statement into Ben's transaction before Anna writes, so that her 50 is stored after
    // his work began. The repayment of 20 must still come off it: 30.
    await ask('select now()');
    await write(anna, 'update liabilities set current_balance = 50 where id = $1', loan);
    await send(ask, 'pay_debt', { p_liability: loan, p_amount: 20, p_date: day(0) });
  });
  assert.equal(await one('select current_balance from liabilities where id = $1', loan), 30);
});

test('a write that is sent twice is stored once, unless it was refused', async () => {
  const { family, anna, ben } = await household();
  const save = (key: string, name: string) => () =>
    db.asPerson(anna, async (ask) => {
      // The last argument keeps the header to this transaction, so setting it, noting the write
      // and saving must go through the same ask.
      await ask(`select set_config('request.headers', $1, true)`, [JSON.stringify({ 'x-write-key': key })]);
      await ask('select private.note_write()');
      return send(ask, 'hf_save_fund', { p_id: null, p_name: name, p_target: 5, p_wallet_id: wallet });
    });
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0 };
  const { id: wallet } = await db.call<{ id: string }>(anna, 'hf_save_wallet', bank);

  const stored = 'PT409 This write is stored already.';
  // All three carry the key 'a'. The refusal for the empty name must not use the key up, so one
  // 'Trip' is stored and the other is turned away. Those two are sorted because either may be the
  // one that wins.
  const [refused, ...others] = await atOnce([family], save('a', ''), save('a', 'Trip'), save('a', 'Trip'));
  assert.deepEqual([refused, ...others.toSorted()], ['fund_name_required', stored, 'done']);
  // An answer belongs to the person who wrote: Ben asks with the same key and gets null.
  const answerFor = async (person: string) =>
    (await db.asPerson(person, (ask) => ask<{ id: string }>(`select stored_answer('a') as id`)))[0]?.id;
  assert.equal(await answerFor(anna), await one('select id from hf_funds where wallet_id = $1', wallet));
  assert.equal(await answerFor(ben), null);

  await db.admin(`update private.write_keys set at = now() - interval '33 days'`);
  await db.admin('select private.clear_old_rows()');
  assert.equal(await one('select count(*)::int from private.write_keys'), 0);
});

test('every function that writes keeps its answer for a repeat', async () => {
  // Asks the catalog, so that a new volatile function in public that returns something fails this
  // test until its source calls private.answered or its name joins the list.
  const forgetful = await db.admin<{ name: string }>(
    `select proname as name from pg_proc where pronamespace = 'public'::regnamespace and provolatile = 'v'
       and prorettype <> 'void'::regtype and prosrc not like '%private.answered(%' order by 1`,
  );
  // Only the server functions call these two, and they send no key.
  assert.deepEqual(
    forgetful.map(({ name }) => name),
    ['ai_ticket', 'invite_mail_ticket'],
  );
});

test('a person founds one household, and an invitation brings one person in', async () => {
  const { family, anna } = await household();
  const claims = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
  const accept = (who: string, token: string) => () =>
    db.call(who, 'accept_family_invite', { p_token: token }, claims);
  const invite = (by: string, email: string, member: string | null = null) =>
    db.call<string>(by, 'create_family_invite', {
      p_member_id: member,
      p_family_role: 'full',
      p_email: email,
    });
  const found = (who: string) => () =>
    db.call<string>(who, 'create_family', { family_name: 'Home', my_display_name: 'Me' });

  const [dora, emil] = [await db.addPerson('dora@example.com'), await db.addPerson('emil@example.com')];
  // Dora has no household yet, so her own id is locked in its place.
  assert.deepEqual(await atOnce([dora], found(dora), found(dora)), ['done', 'already_in_family']);

  const profile = await one<string>(
    `insert into family_members (family_id, name) values ($1, 'Emil') returning id`,
    family,
  );
  const token = await invite(anna, 'emil@example.com', profile);
  const rival = await invite(anna, 'dora@example.com', profile);
  // Both invitations are for one profile. Emil may accept twice and remains one member, while Dora
  // finds the profile gone.
  assert.deepEqual(await atOnce([family], accept(emil, token), accept(emil, token), accept(dora, rival)), [
    'done',
    'done',
    'Hồ sơ được mời không còn. Hãy xin một lời mời mới.',
  ]);
  assert.equal(await one('select count(*)::int from family_members where user_id = $1', emil), 1);

  // Two founders invite each other: one household is left, and a wallet begun in the other one lands in it.
  const founder = async (email: string) => {
    const id = await db.addPerson(email);
    return { id, email, family: await found(id)() };
  };
  const [first, second] = [await founder('fay@example.com'), await founder('gus@example.com')];
  // Which household has the smaller id is not known beforehand, so the names are given by that
  // order. The lock held below is that of the greater id, the household Gus leaves.
  const [fay, gus] = first.family < second.family ? [first, second] : [second, first];
  const [toGus, toFay] = [await invite(fay.id, gus.email), await invite(gus.id, fay.email)];
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0 };
  assert.deepEqual(
    await atOnce(
      [gus.family],
      accept(gus.id, toGus),
      () => db.call(gus.id, 'hf_save_wallet', bank),
      accept(fay.id, toFay),
    ),
    ['done', 'done', 'Lời mời không tồn tại.'],
  );
});

test('a removed account writes nothing more, whatever it had begun', async () => {
  const { family, anna, ben, members } = await household();
  const asset = await fund(family);
  // The removal is first in the queue. The three writes were sent while Ben still belonged to the
  // household, so a right checked just at their start would let them through.
  const outcomes = await atOnce(
    [family],
    () => db.call(anna, 'unlink_member_account', { p_member_id: members[0] }),
    () => write(ben, `update assets set name = 'Mine' where id = $1`, asset),
    () => write(ben, `delete from assets where id = $1`, asset),
    () =>
      write(ben, `insert into liabilities (family_id, name, category) values ($1, 'Loan', 'Other')`, family),
  );
  assert.deepEqual(outcomes, ['done', ...Array.from({ length: 3 }, () => 'Không có quyền làm việc này.')]);
  assert.equal(await one('select name from assets where id = $1', asset), 'Fund');
});

test('an entry that is stored late is not missed', async () => {
  const { anna, ben } = await household();
  const bank = { p_id: null, p_name: 'Bank', p_kind: 'bank', p_opening_balance: 0, p_shared: true };
  const { id } = await db.call<{ id: string }>(ben, 'hf_save_wallet', bank);
  const entry = `insert into hf_transactions (owner_id, kind, amount, wallet_id, occurred_on)
    values ($1, 'expense', 5, $2, $3)`;
  const devices = [follow(db, anna), follow(db, ben)];
  const catchUp = () => Promise.all(devices.map((device) => device.catchUp()));
  await catchUp();

  // Without the lock of the household, as an import by hand would do it.
  let later: Promise<unknown> = Promise.resolve();
  // The first entry is written but not committed when the second is sent outside this transaction.
  // The second either finishes or waits for a lock, and the loop accepts both.
  await db.transaction(async (ask) => {
    await ask(entry, [ben, id, day()]);
    let over = false;
    later = db.admin(entry, [ben, id, day(-1)]).finally(() => (over = true));
    while (!over && !(await one<boolean>('select exists (select from pg_locks where not granted)')))
      await wait(2);
    // The devices move on to what is committed by now, without the open entry. The catch-up after
    // the commit has to bring it all the same.
    await catchUp();
  });
  await later;
  await catchUp();
  for (const device of devices) await device.check();
});

test('eight devices at once leave the ledgers in order, and whoever follows them misses nothing', async () => {
  const devices = new Map<string, ReturnType<typeof follow>>();
  const followed: Access = {
    ...db,
    async addPerson(email) {
      const person = await db.addPerson(email);
      devices.set(person, follow(db, person));
      return person;
    },
    // Whoever calls reads the changes right afterwards, in between the writes of others. A refused
    // call throws before that.
    async call<T>(who: string, name: string, args?: Row) {
      const answer = await db.call<T>(who, name, args);
      await devices.get(who)?.catchUp();
      return answer;
    },
  };
  assert.deepEqual(await storm(followed, 1, 8, 40), []);
  // Others may have written after a person's last call, so each device catches up once more before
  // it is checked.
  for (const device of devices.values()) {
    await device.catchUp();
    await device.check();
  }
});
