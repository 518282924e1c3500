/*
 * Checks against a running backend that a write whose answer got lost is stored once although it
 * is sent again, and that a new write is not mistaken for such a repeat. A wrapper around the
 * global `fetch` drops, replaces or delays answers as `losses`, `stranger` and `hold` tell it, and
 * the next request uses these up, so they are set right before the write they are meant for. The
 * usual course is to lose a write, let something happen, send it again, then compare the hint with
 * the rows that SQL finds.
 */
import { supabase } from './backend';
import { forgetPerson } from './departure';
import { classifyDbError } from './errors';
import { sheetOpened } from './form-in-front';
import { given, startHousehold, type TestHousehold } from './jest-backend';
import type { Outcome } from './outcome';
import { ask, expected, order, send } from './server-functions';
import { deleteRow, insertRow, updateRow } from './table-writes';
import { endReturns, knowTries, nameBaseCurrency, unansweredKeys } from './write-keys';

/**
 * Nothing clears its rows between the tests, so they count by names of their own.
 */
let home: TestHousehold;
/** How many of the next answers get lost after the server has given them. */
let losses = 0;
/** What answers next in the server's place. */
let stranger: Response | undefined;
/** What the next request waits for on its way there, or its answer on the way back. */
let hold: { there?: Promise<void>; back?: Promise<void> } = {};
beforeAll(async () => {
  home = await startHousehold();
  const connected = globalThis.fetch;
  globalThis.fetch = async (...request) => {
    // Taken before the rest, so a stranger's answer uses up neither a loss nor a hold, and the
    // server hears nothing of that request.
    const answer = stranger;
    stranger = undefined;
    if (answer) return answer;
    // Later requests count on below zero, which changes nothing: `lose` sets the number to 1 and
    // does not add to it.
    const lost = losses-- > 0;
    const { there, back } = hold;
    // Emptied before the wait and not after it. A request sent meanwhile goes straight through,
    // and a test that polls `hold` learns that the held one is under way.
    hold = {};
    await there;
    const response = await connected(...request);
    await back;
    if (!lost) return response;
    // The answer is read to its end first, so the failure falls after the server's work: the row
    // is stored, and just the sender does not know.
    await response.text();
    throw new TypeError('The connection was cut');
  };
});
beforeEach(() => (losses = 0));
afterAll(() => home.close());

/**
 * Searches the text of the whole row, so a name, a note or an id will do. `table` becomes part of
 * the statement as it stands and has to be a plain table name.
 */
const count = async (table: string, name: string) =>
  (
    await home.sql<{ n: number }>(`select count(*)::int as n from ${table} as r where r::text like $1`, [
      `%${name}%`,
    ])
  )[0]?.n;

/**
 * Also makes sure that the loss took place: an error without a code and with this message is the
 * cut connection, not a refusal by the server.
 */
async function lose(write: () => Promise<Outcome<unknown>>) {
  losses = 1;
  const { error } = await write();
  expect(error?.code).toBeFalsy();
  expect(error?.message).toContain('Network request failed');
}

/**
 * Gives a function that sends the write, so that calling it again repeats it with equal values.
 */
const insert = (name: string) => () =>
  insertRow('family_members', { family_id: home.familyId, name, type: 'Adult' });
const createAsset = (name: string, form?: string, key?: string) => () => {
  const asset = {
    p_family: home.familyId,
    p_name: name,
    p_category: 'Savings',
    p_currency: 'EUR',
    p_liquidity: 'High',
    p_start_date: '2026-01-05',
    p_owner_ids: [],
    p_initial_amount: 50,
  };
  return send('create_asset', asset, form, key);
};
/**
 * Makes the wallet and the category beforehand, so that a loss set afterwards falls on the
 * transaction itself.
 */
async function spend(from = 'Bank') {
  const wallet = await given(
    send('hf_save_wallet', { p_id: null, p_name: from, p_kind: 'bank', p_opening_balance: 0 }),
  );
  const [category] = await home.sql<{ id: string }>(
    `insert into hf_categories (owner_id, kind, name) values ($1, 'expense', 'Bus') returning id`,
    [home.userId],
  );
  return (note: string, p_device?: { today: string; at: number }) => async () => {
    const answer = await send('hf_save_transaction', {
      p_id: null,
      p_kind: 'expense',
      p_wallet_id: String(Object(wallet).id),
      p_to_wallet_id: null,
      p_amount: 2.5,
      p_category_id: category!.id,
      p_note: note,
      p_tags: [],
      p_occurred_on: '2026-01-05',
      p_device,
    });
    return expected(answer, (id) => (typeof id === 'string' ? id : null));
  };
}

test('a write whose answer was lost is stored once, and a later equal one is a new one', async () => {
  const writes: [table: string, write: (name: string) => () => Promise<Outcome<string>>][] = [
    ['family_members', insert],
    ['assets', createAsset],
    ['hf_transactions', await spend()],
  ];
  for (const [table, named] of writes) {
    const write = named('Lan');
    await lose(write);
    expect(await count(table, 'Lan')).toBe(1);
    // The repeat may get lost as well. Three sendings, two of them unanswered, leave one row; the
    // answer to the third settles the write, so the fourth makes row two.
    await lose(write);
    const id = await given(write());
    expect(await count(table, 'Lan')).toBe(1);
    // The id stands in the row's text, so this shows that the repeat was given the id of the
    // stored row and not a fresh one.
    expect(await count(table, id)).toBe(1);
    expect(await given(write())).not.toBe(id);
    expect(await count(table, 'Lan')).toBe(2);

    const twice = named('Mai');
    // Equal writes under way at the same moment, like a double tap, share one id. Sent after an
    // answer, as above, they would be two.
    const [first, second] = await Promise.all([given(twice()), given(twice())]);
    expect(second).toBe(first);
    expect(await count(table, 'Mai')).toBe(1);
  }

  // Whoever repeats it is not asked again whether their card owed as much.
  const [{ id: card } = {}] = await home.sql<{ id: string }>(
    `insert into liabilities (family_id, name, category, current_balance) values ($1, 'Visa', 'CreditCard', 5) returning id`,
    [home.familyId],
  );
  // The card owes 5 and the bill is 50. The first try confirms this with `p_was_owed`, the repeat
  // leaves it out and must still be known as the same payment.
  const payBill = (p_was_owed?: boolean) =>
    send('pay_debt', { p_liability: card!, p_amount: 50, p_date: '2026-01-05', p_note: 'Bill', p_was_owed });
  await lose(() => payBill(true));
  await given(payBill());
  expect(await count('debt_payments', 'Bill')).toBe(1);

  const [p_from, p_to] = [await given(createAsset('Jar')()), await given(createAsset('Box')())];
  const transfer = () =>
    send('create_transfer', {
      p_from: String(p_from),
      p_to: String(p_to),
      p_amount: 5,
      p_date: '2026-01-06',
      p_note: 'Into the box',
    });
  // Stored twice, the transfer would leave four rows instead of two.
  await lose(transfer);
  await given(transfer());
  expect(await count('cashflows', 'Into the box')).toBe(2); // One a side.
});

test('a new record that somebody else deleted before the repeat is not said to be saved', async () => {
  const plan = { p_name: 'Hoa', p_amount: 9 };
  const subscription = { ...plan, p_id: null, p_cycle: 'monthly', p_next_due: '2026-01-05' };
  const spendFromTin = await spend('Tin');
  await given(spendFromTin('An')());
  // `spend` keeps the wallet that it makes to itself, so its id is looked up by name.
  const [tin] = await home.sql<{ id: string }>("select id from hf_wallets where name = 'Tin'");
  const counted = { p_wallet: tin!.id, p_actual: 7, p_on: '2026-01-06', p_note: 'Hoa' };
  for (const [table, write] of [
    ['family_members', insert('Hoa')],
    ['assets', createAsset('Hoa')],
    ['hf_transactions', spendFromTin('Hoa')],
    ['hf_transactions', () => order('hf_rebalance_wallet', counted)],
    ['hf_budgets', () => order('hf_save_budget', plan)],
    ['hf_subscriptions', () => order('hf_save_subscription', subscription)],
  ] as const) {
    await lose(write);
    // Also removes what the round before left in the same table: `hf_transactions` comes twice,
    // and the count below has to start from 0.
    await home.sql(`delete from ${table} as r where r::text like '%Hoa%'`);
    // The key is known but its row is gone. Giving back the old id would pass for saved, so the
    // repeat is refused once, and the next sending stores a new row.
    expect((await write()).error?.hint).toBe('deleted_since');
    expect(await count(table, 'Hoa')).toBe(0);
    await given(write());
    expect(await count(table, 'Hoa')).toBe(1);
  }

  // Nor does it keep out what the person has made of it.
  await lose(insert('Sen 45'));
  // With this row still there, the changed name would be answered with `earlier_try_stored`, as
  // for Kim further down.
  await home.sql("delete from family_members where name = 'Sen 45'");
  await given(insert('Sen 54')());
});

test.each([
  ['a hotel', 200, 'text/html', '<html>Your token for the network, please</html>', 'errors.offline'],
  ['a gateway', 502, 'text/html', '<html>Bad token</html>', 'errors.busy'],
  ['a gatekeeper', 429, 'text/plain', 'Too many requests', 'errors.busy'],
  ['a gatekeeper in the backend’s form', 429, 'application/json', '{"message":"Slow down"}', 'errors.busy'],
] as const)(
  '%s that answers between two attempts does not double a write',
  async (who, status, type, body, told) => {
    const write = insert(who);
    await lose(write);
    stranger = new Response(body, { status, headers: { 'Content-Type': type } });
    // The row is stored already, and this answer says nothing about it, not even the one with
    // status 200. The write has to stay open, or the next sending would count as new and make a
    // second row.
    expect(classifyDbError((await write()).error)).toEqual({ key: told });
    await given(write());
    expect(await count('family_members', who)).toBe(1);
  },
);

test('a session that has to be renewed between two attempts does not double a write', async () => {
  await supabase.auth.refreshSession(); // Tokens of one second are the same.
  const write = insert('An expired one');
  await lose(write);
  stranger = new Response('{"code":"PGRST303","message":"JWT expired"}', {
    status: 401,
    headers: { 'Content-Type': 'application/json' },
  });
  // A single call meets the 401 and still succeeds, so the write is sent once more within it and
  // has to be recognised there too.
  await given(write());
  // Shows that the 401 was really met.
  expect(stranger).toBeUndefined();
  expect(await count('family_members', 'An expired one')).toBe(1);
});

test('what a device has read since makes no other write', async () => {
  const bus = await spend('Cash');
  // Differs between the two tries, 1 and then 2, and must not count when they are compared.
  const device = (at: number) => ({ today: '2026-01-05', at });
  await lose(bus('Number 14', device(1)));
  await bus('Number 14', device(2))();
  expect(await count('hf_transactions', 'Number 14')).toBe(1);
});

test('a change tells again whether it reached a row', async () => {
  const id = await given(insert('Minh')());
  const rename = () => updateRow('family_members', id, { name: 'Minh Anh' });
  const remove = () => deleteRow('family_members', id);
  await lose(rename);
  expect(await rename()).toEqual({ data: null, error: null });
  await lose(remove);
  // The row is gone by now, yet the repeat reports what the first try did: it reached a row.
  expect(await remove()).toEqual({ data: null, error: null });
  // The earlier rename was answered, so this is a new one. It meets no row at its first try, and
  // its repeat has to say so.
  await lose(rename);
  expect((await rename()).error?.code).toBe('PGRST116');
});

test('only the repeat of one attempt is taken for stored', async () => {
  // After each of these the same name is a new record, hence two rows. What `pass` itself answers
  // is not looked at, since the write for somebody else may be told of the earlier try.
  for (const [name, pass] of [
    ['Tam', forgetPerson],
    ['Tuan', insert('Somebody else')],
    ['Thao', () => deleteRow('assets', home.familyId)],
  ] as const) {
    await lose(insert(name));
    await pass();
    await given(insert(name)());
    expect(await count('family_members', name)).toBe(2);
  }
});

test('a new record that was changed or typed again after its answer got lost is not stored beside the first try', async () => {
  // Undefined stands for a write that went through, but also for an error without a hint.
  const hintOf = async (write: () => Promise<Outcome<unknown>>) => (await write()).error?.hint;
  const goal = (p_name: string) => () =>
    send('save_goal', {
      p_family_id: home.familyId,
      p_name,
      p_type: 'SaveUp',
      p_target_amount: 900,
      p_target_date: '2999-01-01',
      p_goal_id: null,
    });
  // The changed try may differ in a value or go to another table altogether. Being told ends the
  // matter, so the second sending carries no hint.
  for (const [first, changed] of [
    [insert('Kim 45'), insert('Kim 54')],
    [insert('Kim 45'), createAsset('Kim 54')],
    [goal('Kim 45'), goal('Kim 54')],
  ] as const) {
    await lose(first);
    expect(await hintOf(changed)).toBe('earlier_try_stored');
    expect(await hintOf(changed)).toBeUndefined(); // They were told.
  }
  const subscribe = (p_color: string) => () =>
    order('hf_save_subscription', {
      p_id: null,
      p_name: 'Music',
      p_amount: 9,
      p_cycle: 'monthly',
      p_next_due: '2026-01-05',
      p_color,
    });
  const loan = {
    family_id: home.familyId,
    name: 'Loan',
    category: 'PersonalLoan',
    current_balance: 90,
  } as const;
  const p_liability = await given(insertRow('liabilities', loan));
  // This and the writes below vary in what the form fills in by itself. The person typed the same
  // again, so the difference must not make it a new record.
  const repay = (p_interest: number) => () =>
    order('pay_debt', { p_liability, p_amount: 9, p_date: '2026-01-05', p_interest });
  const asset_id = String(await given(createAsset('Coins')()));
  const sell = (value_before: number | null) => () =>
    insertRow('cashflows', { asset_id, type: 'Out', amount: 9, date: '2026-01-05', value_before });
  const p_to = String(await given(createAsset('Bank')()));
  const move = (more: object) => () =>
    order('create_transfer', { p_from: asset_id, p_to, p_amount: 9, p_date: '2026-01-05', ...more });
  for (const [first, typedAgain] of [
    [insert('Thu 45'), insert('Thu 45')],
    [subscribe('rose'), subscribe('mint')], // Each opened form chooses a colour.
    [repay(4), repay(0)], // Interest is offered once a month.
    [sell(70), sell(null)], // The new value is known by now.
    [move({ p_value_before: 70 }), move({})],
  ] as const) {
    // Closing the sheet between the tries is what makes the second one typed again. With the sheet
    // still open, the equal `Thu 45` would be a repeat and pass without a hint.
    const closeForm = sheetOpened();
    await lose(first);
    closeForm();
    expect(await hintOf(typedAgain)).toBe('earlier_try_stored');
    expect(await hintOf(typedAgain)).toBeUndefined();
  }

  stranger = new Response('', { status: 502 });
  expect((await insert('Ly 45')()).error).not.toBeNull(); // It never got there.
  // The sender cannot know whether the first try arrived. The server has no row for it, so the
  // changed name is stored without a word.
  expect(await hintOf(insert('Ly 54'))).toBeUndefined();

  await lose(insert('Vy 45'));
  stranger = new Response('', { status: 502 });
  expect((await insert('Vy 54')()).error).not.toBeNull();
  // Whoever asks later what became of the form hears of both.
  const answers = await Promise.all(unansweredKeys().map((p_key) => given(ask('stored_answer', { p_key }))));
  expect(answers.filter((answer) => answer !== null)).toHaveLength(1);
  // Asking for the stored answers above did not settle the tries, so the next record is still
  // told.
  expect(await hintOf(insert('Vy 55'))).toBe('earlier_try_stored'); // The first of them was.

  await Promise.all([given(insert('Nam')()), given(insert('Nga')())]); // Two at once are two.
});

test('a new record that is typed again while its first try is on its way is stored once', async () => {
  async function typeTwice(name: string, way: 'there' | 'back') {
    // Sends the same asset from two forms while the first request is held, either before it
    // reaches the server or on its way back.
    const { promise, resolve } = Promise.withResolvers<void>();
    hold = { [way]: promise };
    const first = createAsset(name, 'closed')();
    // Waits until the held request is under way and, for its way back, until its row is there.
    // Otherwise the second could overtake it and the outcome would be left to chance.
    while (hold[way] || (way === 'back' && (await count('assets', name)) === 0))
      await new Promise((soon) => setTimeout(soon));
    const second = await createAsset(name)();
    resolve();
    const hints = [await first, second].map(({ error }) => error?.hint);
    expect(await count('assets', name)).toBe(1);
    return hints;
  }
  expect(await typeTwice('Ring', 'back')).toEqual([undefined, 'earlier_try_stored']);
  // The first request arrives after the second has been stored, and is turned away by the server.
  expect(await typeTwice('Watch', 'there')).toEqual(['write_stored', undefined]); // The second one was faster.

  // The first request takes the loss as it sets out, before its wait, so the second one is
  // answered.
  losses = 1;
  expect(await typeTwice('Chain', 'back')).toEqual(['', 'earlier_try_stored']);
  // The same form name and values make this a repeat of the lost try. Without the name, the
  // sending after it is a new record and the second row.
  await given(createAsset('Chain', 'closed')()); // The closed form has come back.
  expect(await count('assets', 'Chain')).toBe(1);
  await given(createAsset('Chain')());
  expect(await count('assets', 'Chain')).toBe(2);
});

test('a form with a name goes on after its sheet was closed, and a write is found by the key that it was given', async () => {
  const save = (p_name: string, form?: string, key?: string) => () =>
    send('hf_save_wallet', { p_id: null, p_name, p_kind: 'cash', p_opening_balance: 0 }, form, key);
  const closeForm = sheetOpened();
  await lose(save('Piggy bank', 'piggy'));
  closeForm();
  // Without a name this would be answered with `earlier_try_stored`, because the sheet was closed
  // in between.
  await given(save('Piggy bank', 'piggy')());
  const made = await given(save('Drawer', undefined, 'the key of the drawer')());
  expect(await given(ask('stored_answer', { p_key: 'the key of the drawer' }))).toEqual(made);
});

test('a form that comes back until it is stored waits beside its like, whatever is deleted meanwhile', async () => {
  const [first, second] = ['first', 'second'].map((form) => createAsset('Coupon', form, `of the ${form}`));
  await lose(first!);
  // The first form is still waiting to come back, so its like is stored beside it and not told of
  // an earlier try.
  await given(second!());
  expect(await count('assets', 'Coupon')).toBe(2);
  // This is the household's id, so no coupon goes. What counts is that a delete was sent in
  // between, which makes the next equal write a new one where the form has no name.
  await deleteRow('assets', home.familyId);
  await given(first!());
  expect(await count('assets', 'Coupon')).toBe(2);

  // Found stored after its sheet was closed, it does not come back, and is typed again.
  await lose(createAsset('Voucher', 'closed', 'of the closed'));
  // From here nobody will repeat the lost voucher, so the next form with the same values has to
  // hear of it.
  endReturns('closed');
  expect((await createAsset('Voucher', 'next', 'of the next')()).error?.hint).toBe('earlier_try_stored');
});

test('a try of an earlier run that is still on its way is not stored beside its repeat', async () => {
  const box = { p_id: null, p_name: 'Tin box', p_kind: 'cash', p_opening_balance: 0 };
  const { promise: there, resolve } = Promise.withResolvers<void>();
  hold = { there };
  // Not awaited, since it cannot end before `resolve` is called.
  const first = send('hf_save_wallet', box, 'box', 'the first try');
  // The first try has to be on its way with its key before that key is forgotten.
  while (hold.there) await new Promise((soon) => setTimeout(soon));
  forgetPerson(); // As another run begins.
  // Hands the forgotten key back under the form's name, so that the repeat is tied to the first
  // try, which then finds itself overtaken when it arrives.
  knowTries('box', ['the first try']);
  await given(send('hf_save_wallet', box, 'box'));
  resolve();
  expect((await first).error?.hint).toBe('write_stored');
  expect(await count('hf_wallets', 'Tin box')).toBe(1);
});

test('what is set ends as it was set last', async () => {
  const id = String(await given(createAsset('Silver coins')()));
  const revalue = (value: number) => () => order('revalue_asset', { p_asset: id, p_new_value: value });
  await lose(revalue(180));
  // A form that the phone ended just then asks whether it is stored.
  const [p_key = ''] = unansweredKeys();
  expect(await given(ask('stored_answer', { p_key }))).toBe(id);
  // The last 180 equals the lost one, but 200 was set in between. Taken for a repeat it would
  // change nothing and leave the value at 200.
  for (const value of [200, 180]) await given(revalue(value)());
  expect(await home.sql('select current_value::int from assets where id = $1', [id])).toEqual([
    { current_value: 180 },
  ]);

  const wallet = await given(
    send('hf_save_wallet', { p_id: null, p_name: 'Purse', p_kind: 'cash', p_opening_balance: 0 }),
  );
  const p_id = String(Object(wallet).id);
  const rename = () =>
    send('hf_save_wallet', { p_id, p_name: 'Red purse', p_kind: 'cash', p_opening_balance: 0 });
  await lose(rename);
  await home.sql(`update hf_wallets set name = 'Renamed elsewhere' where id = $1`, [p_id]);
  // Unlike a new record, a name that is set is written again by the repeat, so it replaces the one
  // given elsewhere meanwhile.
  await given(rename());
  expect(await count('hf_wallets', 'Red purse')).toBe(1);
});

test('a value or a balance that is said once keeps what others have recorded since', async () => {
  const asset = String(await given(createAsset('Current account')()));
  const debt = await given(
    insertRow('liabilities', {
      family_id: home.familyId,
      name: 'Car',
      category: 'CarLoan',
      current_balance: 500,
    }),
  );
  const revalue = () => order('revalue_asset', { p_asset: asset, p_new_value: 100 });
  const resetCost = () => order('reset_asset_cost_basis', { p_asset: asset, p_principal: 70 });
  const setBalance = () => updateRow('liabilities', debt, { current_balance: 400 });
  // Both stay open side by side, and the lost change of the debt joins them; one does not settle
  // the other.
  for (const say of [revalue, resetCost]) await lose(say);
  // The form finds the new name stored, and sends what is left.
  await lose(() => updateRow('liabilities', debt, { name: 'Red car', current_balance: 400 }));
  await home.sql(
    'update assets set current_value = current_value - 10, principal = principal - 10 where id = $1',
    [asset],
  );
  await home.sql('update liabilities set current_balance = current_balance - 10 where id = $1', [debt]);
  // The repeats must not set 100, 70 and 400 once more, since that would undo the 10 taken off
  // each meanwhile. The last one sends the balance without the name and is still recognised.
  for (const say of [revalue, resetCost, setBalance]) await given(say());
  expect(
    await home.sql(
      `select current_value::int as value, principal::int as cost, current_balance::int as owed
       from assets, liabilities where assets.id = $1 and liabilities.id = $2`,
      [asset, debt],
    ),
  ).toEqual([{ value: 90, cost: 60, owed: 390 }]);
});

test('an amount in a currency that the household has left is refused', async () => {
  nameBaseCurrency('EUR');
  await given(createAsset('Gold')());
  await given(send('change_base_currency', { p_to: 'USD', p_rate: 0.5 }));
  // The family member holds no amount and is refused too: the currency named by the app decides,
  // not what is in the record.
  for (const write of [createAsset('Silver'), insert('Silver')]) {
    expect((await write()).error).toMatchObject({ hint: 'base_currency_changed' });
  }
  nameBaseCurrency('USD');
  // The asset itself is still in EUR and is stored, as the named currency now matches the
  // household's.
  await given(createAsset('Silver')());
  // The name would otherwise outlast this test and go along with later writes.
  nameBaseCurrency(undefined);
});
