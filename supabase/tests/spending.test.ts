import assert from 'node:assert/strict';
import { describe, it } from 'node:test';

import { day, type Row } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import { household, reconcile, save, systemCategory, todayOf } from './spending-household.ts';

describe('currencies', () => {
  it('moves the whole household to another currency, once', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const fund = await home.asset('Fund', 1_100_000, 880_000);
    const flow = await home.one<string>(
      `insert into cashflows (asset_id, type, amount, date) values ($1, 'Out', 100000, '2025-03-01') returning id`,
      fund,
    );
    const bank = await home.wallet(anna, 'Bank', 1_000_000);
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', {
      p_name: 'Visa',
      p_mode: 'new',
      p_balance: 645_000,
    });
    await db.call(anna, 'pay_debt', {
      ...{ p_amount: 50_000, p_interest: 25_000, p_date: '2025-03-01' },
      p_liability: await home.one(`select liability_id from hf_wallets where id = $1`, visa),
    });
    const small = await save(anna, { p_wallet_id: bank, p_amount: 30 });
    const loan = await home.debt('Loan', 1_000_000);
    const repaid = { p_wallet_id: bank, category: 'debt_repay', p_debt_link: true, p_debt_liability: loan };
    const tied = await save(anna, { ...repaid, p_amount: 100_000 });
    const other = await home.asset('Other', 0);
    // In January there were another 250,000 in an asset that is gone.
    await db.admin(
      `with closing as (
         insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth)
         values ($1, '2025-01-31', 583333, 0, 583333), ($1, '2025-02-28', 666667, 0, 666667) returning id, as_of)
       insert into asset_snapshots (snapshot_id, asset_id, value, principal)
       select id, asset, value, value from closing, (values ($2::uuid, 333333), ($3::uuid, 333334)) as row (asset, value)
       where as_of > '2025-02-01' or value = 333333`,
      [home.family, fund, other],
    );
    const euros = await home.wallet(ben, 'Euros', 50);
    await db.admin(`update hf_user_settings set data_currency = 'EUR' where user_id = $1`, [ben]);

    const change = () => db.call(anna, 'change_base_currency', { p_to: 'USD', p_rate: 25_000 });
    const amountOf = (id: string) => home.one(`select amount from hf_transactions where id = $1`, id);
    for (let run = 0; run < 2; run++) {
      await change();
      assert.deepEqual(await home.worth(fund), [40, 32]);
      const [row] = await db.admin(
        `select amount, cost_basis_delta, realized_pnl from cashflows where id = $1`,
        [flow],
      );
      assert.deepEqual(row, { amount: 4, cost_basis_delta: -3.2, realized_pnl: 0.8 });
      const closings = 'select total_assets, net_worth from snapshots where family_id = $1 order by as_of';
      assert.deepEqual((await db.admin(closings, [home.family])).map(Object.values), [
        [23.33, 23.33],
        [26.66, 26.66],
      ]);
      assert.equal(await home.balance(visa), -24.8);
      assert.equal(await home.one(`select amount from hf_transactions where wallet_id = $1`, visa), 1);
      assert.equal(await home.one(`select foreign_amount from assets where id = $1`, fund), null);
      assert.deepEqual([await amountOf(small), await amountOf(tied), await home.owed(loan)], [0.01, 4, 36]);
      assert.equal(await home.balance(euros), 50);
    }

    const status = () => db.call(ben, 'hf_currency_status');
    assert.deepEqual(await status(), { pending: true, from: 'EUR', to: 'USD' });
    assert.equal(await hintOf(save(ben, { p_wallet_id: euros, p_amount: 1 })), 'hf_currency_pending');
    assert.equal(await hintOf(db.call(ben, 'hf_convert_my_spending', { p_rate: 0 })), 'invalid_rate');
    const changes = () => home.one(`select lists from ledger_pulse where id = $1`, home.family);
    const before = await changes();
    await db.call(ben, 'hf_convert_my_spending', { p_rate: 0.8 });
    assert.notEqual(await changes(), before); // The others see his shared wallets.
    assert.deepEqual(
      [await home.balance(euros), await status()],
      [62.5, { pending: false, from: null, to: null }],
    );
    assert.equal(
      await hintOf(db.call(ben, 'hf_convert_my_spending', { p_rate: 0.8 })),
      'hf_currency_not_pending',
    );
    assert.equal(await home.balance(euros), 62.5);
  });
});

describe('wallets', () => {
  it('guards what a used wallet stands for', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    assert.equal(await hintOf(home.wallet(anna, ' bank ', 0)), 'wallet_name_taken');
    await save(anna, { p_wallet_id: wallet, p_amount: 10 });
    const fund = { p_id: null, p_name: 'Trip', p_wallet_id: wallet, p_target: 900 };
    await home.wallet(anna, 'Purse', 5);
    await db.call(anna, 'hf_save_fund', { ...fund, p_exclude_from_total: true });
    await home.wallet(anna, 'Bank', 999, { p_id: wallet, p_kind: 'cash' });
    assert.equal(await home.balance(wallet), 90);
    // Neither the name nor another wallet decides on what counts in the totals.
    const uncounted = 'select id from hf_wallets where owner_id = $1 and exclude_from_total';
    assert.deepEqual(await db.admin(uncounted, [anna]), [{ id: wallet }]);
    assert.equal(
      await hintOf(home.wallet(anna, 'Bank', 0, { p_id: wallet, p_kind: 'credit_card' })),
      'wallet_kind_locked',
    );

    const archive = (archived: boolean) =>
      db.call(anna, 'hf_archive_wallet', { p_id: wallet, p_archived: archived });
    assert.equal(await hintOf(db.call(anna, 'hf_delete_wallet', { p_id: wallet })), 'wallet_not_archived');
    await archive(true);
    assert.equal(await hintOf(db.call(anna, 'hf_delete_wallet', { p_id: wallet })), 'wallet_has_txns');
    assert.equal(await hintOf(save(anna, { p_wallet_id: wallet, p_amount: 1 })), 'wallet_archived');
    await home.wallet(anna, 'BANK', 0);
    await archive(false);
    assert.equal(await home.one(`select name from hf_wallets where id = $1`, wallet), 'Bank (2)');
  });

  it('hold what was said when they were made, whatever is recorded later for days before', async () => {
    const home = await household();
    const { anna } = home;
    const said = { p_said: true };
    const wallets = [
      await home.wallet(anna, 'Bank', 100, said),
      await home.wallet(anna, 'Tin', 100),
      await home.wallet(anna, 'Purse', 0, said), // Its owner typed nothing.
    ];
    const mistyped = await home.wallet(anna, 'Box', 1000, said);
    wallets.push(await home.wallet(anna, 'Box', 100, { ...said, p_id: mistyped }));
    const card = { p_name: 'Visa', p_mode: 'none', p_balance: 100 };
    wallets.push((await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card)).id);
    for (const wallet of wallets) {
      await save(anna, { p_wallet_id: wallet, p_amount: 10 });
      await save(anna, { p_wallet_id: wallet, p_amount: 3, p_occurred_on: await todayOf(anna) });
    }
    assert.deepEqual(await Promise.all(wallets.map(home.balance)), [97, 87, -13, 97, -103]);
    // A mistyped one is put right from a day before the first entry.
    await reconcile(anna, wallets[0]!, 50, '2025-03-11');
    assert.equal(await home.balance(wallets[0]!), 37);
  });
});

describe('categories, tags and plans', () => {
  const category = async (user: string, name: string, more: Row = {}) =>
    (
      await db.call<{ id: string }>(user, 'hf_save_category', {
        p_id: null,
        p_kind: 'expense',
        p_name: name,
        ...more,
      })
    ).id;

  it('gives starter categories once, with their parents', async () => {
    const { anna, one } = await household();
    const seed = () => db.call<number>(anna, 'hf_ensure_default_categories');
    assert.deepEqual([await seed(), await seed()], [28, 0]);
    const parent = `select parent.default_key from hf_categories as child join hf_categories as parent on parent.id = child.parent_id
      where child.owner_id = $1 and child.default_key = 'rent'`;
    assert.equal(await one(parent, anna), 'housing');
  });

  it('lets the household know of a changed name, which others see on shared wallets, not of a new category', async () => {
    const { anna, family, one } = await household();
    const pulse = () => one<number>('select lists from ledger_pulse where id = $1', family);
    const before = await pulse();
    const tea = await category(anna, 'Tea');
    assert.equal(await pulse(), before);
    await category(anna, 'Green tea', { p_id: tea });
    assert.notEqual(await pulse(), before);
  });

  it('merges a category with its entries, its subscriptions and its place in budgets', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    const [tea, coffee, cake] = [
      await category(anna, 'Tea'),
      await category(anna, 'Coffee'),
      await category(anna, 'Cake'),
    ];
    const budget = (more: Row) => db.call(anna, 'hf_save_budget', { p_amount: 50, ...more });
    await budget({ p_categories: [tea, cake], p_name: 'Sweet' });
    await budget({ p_category_id: tea, p_categories: [tea], p_wallet_id: wallet });
    await budget({ p_category_id: coffee, p_categories: [coffee] });
    await budget({});
    assert.equal(await hintOf(budget({})), 'budget_total_taken');
    assert.equal(await hintOf(budget({ p_categories: [coffee] })), 'budget_category_taken');
    await save(anna, { p_wallet_id: wallet, p_amount: 5, p_category_id: tea });
    assert.equal(await hintOf(db.call(anna, 'hf_delete_category', { p_id: tea })), 'category_has_txns');

    const plan = { p_id: null, p_name: 'Tea club', p_amount: 9, p_cycle: 'monthly', p_next_due: day() };
    await db.call(anna, 'hf_save_subscription', { ...plan, p_category_id: tea });
    // Whatever is an adjustment holds the balance against what becomes of older entries.
    const adjusted = { p_from: tea, p_into: await systemCategory('adjust_out') };
    assert.equal(await hintOf(db.call(anna, 'hf_merge_category', adjusted)), 'category_kind');
    assert.equal(await db.call(anna, 'hf_merge_category', { p_from: tea, p_into: coffee }), 1);
    assert.equal(
      await home.one(`select category_id from hf_subscriptions where owner_id = $1`, anna),
      coffee,
    );
    const budgets = await db.admin(
      `select wallet_id, category_id, is_total, array(select category_id from hf_budget_categories where budget_id = id) as places
       from hf_budgets where owner_id = $1 order by created_at`,
      [anna],
    );
    assert.deepEqual(budgets, [
      { wallet_id: null, category_id: cake, is_total: false, places: [cake] },
      { wallet_id: wallet, category_id: coffee, is_total: false, places: [coffee] },
      { wallet_id: null, category_id: coffee, is_total: false, places: [coffee] },
      { wallet_id: null, category_id: null, is_total: true, places: [] },
    ]);
    // What other people have budgets for is nobody's business.
    const [repaid, lent] = [await systemCategory('debt_repay'), await systemCategory('lend')];
    const loans = { p_amount: 9, p_name: 'Loans', p_categories: [repaid, lent] };
    await db.call((await household()).anna, 'hf_save_budget', loans);
    await budget({ p_categories: [lent] });
    await budget({ p_wallet_id: wallet }); // Beside that of all wallets.
    await db.call(anna, 'hf_merge_category', { p_from: coffee, p_into: repaid });
    await db.call(anna, 'hf_delete_category', { p_id: cake });
    assert.equal(await home.one(`select count(*)::int from hf_budgets where owner_id = $1`, anna), 5);
  });

  it('takes a name for the same however its accents were typed', async () => {
    const home = await household();
    const name = 'bạnbè';
    const make = (typed: string) =>
      db.call(home.anna, 'hf_save_tag', { p_id: null, p_name: typed, p_color: 'sky' });
    await make(name.normalize('NFD'));
    assert.equal(await hintOf(make(name)), 'tag_name_taken');
    const wallet = await home.wallet(home.anna, name.normalize('NFD'), 0);
    assert.equal(await hintOf(home.wallet(home.anna, name, 0)), 'wallet_name_taken');
    const tags = [name.normalize('NFD'), name];
    const entry = await save(home.anna, { p_wallet_id: wallet, p_amount: 1, p_tags: tags });
    assert.deepEqual(await home.one(`select tags from hf_transactions where id = $1`, entry), [name]);
  });

  it('renames a tag on every entry, once', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    const tag = async (name: string, id: string | null = null) =>
      (await db.call<{ id: string }>(anna, 'hf_save_tag', { p_id: id, p_name: name, p_color: 'mint' })).id;
    const entry = await save(anna, {
      p_wallet_id: wallet,
      p_amount: 5,
      p_tags: ['Work', ' ', 'fun', 'WORK'],
    });
    const made = await db.admin(`select id, name from hf_tags where owner_id = $1 order by lower(name)`, [
      anna,
    ]);
    assert.deepEqual(
      made.map(({ name }) => name),
      ['fun', 'Work'],
    );
    const [fun, work] = made.map(({ id }) => String(id)) as [string, string];
    const tags = () => home.one(`select tags from hf_transactions where id = $1`, entry);
    assert.equal(await hintOf(tag('FUN', work)), 'tag_name_taken');
    await tag('Job', work);
    assert.deepEqual(await tags(), ['Job', 'fun']);
    assert.deepEqual(
      await db.call(anna, 'hf_merge_tags', { p_ids: [work, fun], p_name: 'Job', p_color: 'sky' }),
      { moved: 1 },
    );
    assert.deepEqual(await tags(), ['Job']);
    await db.call(anna, 'hf_delete_tag', { p_id: work });
    assert.deepEqual(await tags(), []);
  });

  it('leaves the tags and the category of an entry to whoever recorded it', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const shared = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: shared, p_user: ben, p_role: 'full' });
    const own = { p_id: null, p_kind: 'expense', p_name: 'Tea' };
    const { id: tea } = await db.call<{ id: string }>(anna, 'hf_save_category', own);
    const entry = { p_wallet_id: shared, p_amount: 5, p_tags: ['trip'], p_category_id: tea };
    await save(ben, { ...entry, p_id: await save(anna, entry) });
    assert.equal(await home.one(`select owner_id from hf_tags where name = 'trip'`), anna);
    assert.equal(await home.one(`select count(*)::int from hf_tags where owner_id = $1`, ben), 0);
    const tag = { p_id: null, p_name: 'Trip', p_color: 'sky' };
    const { id } = await db.call<{ id: string }>(ben, 'hf_save_tag', tag);
    await db.call(ben, 'hf_delete_tag', { p_id: id });
    assert.deepEqual(await home.one(`select tags from hf_transactions where wallet_id = $1`, shared), [
      'trip',
    ]);
  });

  it('keeps the old price of a subscription before the new one counts', async () => {
    const home = await household();
    const { anna } = home;
    const keep = (
      id: string | null,
      amount: number,
      from: string | null,
      due: string | null = '2025-01-10',
    ) =>
      db.call(anna, 'hf_save_subscription', {
        p_id: id,
        p_name: 'Music',
        p_amount: amount,
        p_cycle: 'monthly',
        p_next_due: due,
        p_price_from: from,
      });
    await keep(null, 10, null);
    const id = await home.one<string>(`select id from hf_subscriptions where owner_id = $1`, anna);
    const prices = async () =>
      (
        await db.admin(
          `select effective_from, amount from hf_subscription_prices where subscription_id = $1 order by 1`,
          [id],
        )
      ).map(Object.values);
    await keep(id, 12, '2025-03-01');
    await keep(id, 12, null);
    assert.deepEqual(await prices(), [
      ['2025-01-10', 10],
      ['2025-03-01', 12],
    ]);
    // Dated on or before the first price it corrects that one, and a planned price was never the old one.
    await keep(id, 20, day(40));
    await keep(id, 15, '2025-01-10');
    assert.deepEqual(await prices(), [['2025-01-10', 15]]);
    await keep(id, 16, '2025-01-05');
    assert.deepEqual(await prices(), [['2025-01-05', 16]]);
    await keep(id, 17, day(40));
    // What was paid in another cycle, or on other days, stays as it was, whatever the price is dated.
    const yearly = (more: Row) =>
      db.call(anna, 'hf_save_subscription', { p_id: id, p_name: 'Music', p_cycle: 'yearly', ...more });
    await yearly({ p_amount: 150, p_next_due: '2025-06-01' });
    await yearly({ p_amount: 160, p_price_from: '2025-02-01' });
    assert.deepEqual(await prices(), [
      ['2025-01-05', 16],
      ['2025-06-01', 160],
    ]);
    const earlier = () => home.one<Row[]>(`select earlier from hf_subscriptions where id = $1`, id);
    const monthly = { next_due: '2025-01-10', cycle: 'monthly', until: '2025-06-01' };
    assert.deepEqual(await earlier(), [monthly]);
    // Nobody paid on the day that was named first.
    for (const due of [day(5), day(9)]) await yearly({ p_amount: 160, p_next_due: due });
    assert.deepEqual(
      (await earlier()).map(({ next_due: due }) => due),
      ['2025-01-10', '2025-06-01'],
    );
    assert.ok((await earlier()).every(({ until }) => String(until) <= day(1)));
    const pause = (cancelled: boolean) =>
      db.call(anna, 'hf_cancel_subscription', { p_id: id, p_cancelled: cancelled });
    await pause(true);
    await db.admin(`update hf_subscriptions set cancelled_on = '2025-06-10' where id = $1`, [id]);
    await pause(true);
    await pause(false);
    const [paused] = await home.one<{ from: string; to: string }[]>(
      `select pauses from hf_subscriptions where id = $1`,
      id,
    );
    assert.equal(paused?.from, '2025-06-10');
    assert.ok(paused.to >= day(-1));
    const due = () => home.one(`select next_due from hf_subscriptions where id = $1`, id);
    await keep(id, 16, null, null);
    assert.equal(await due(), day(9));
    assert.equal(await hintOf(keep(null, 16, null, null)), 'due_required');
    // Whatever its first due date is moved to, there is a price for it.
    await keep(null, 16, null, day(40));
    const began = `select min(effective_from) from hf_subscription_prices where subscription_id in
      (select id from hf_subscriptions where owner_id = $1 and id <> $2)`;
    assert.notEqual(await home.one(began, anna, id), day(40));
  });

  const month = (back: number, date: number) => {
    const today = new Date();
    return new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth() - back, date))
      .toISOString()
      .slice(0, 10);
  };

  it('averages what the sharing accounts earned and spent in complete months', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const wallet = await home.wallet(anna, 'Bank', 0);
    const loan = await home.debt('Loan', 1000);
    const add = (back: number, more: Row & { category?: string }, date = 5) =>
      save(anna, { p_wallet_id: wallet, p_occurred_on: month(back, date), ...more });
    const average = async () =>
      (await db.asPerson(anna, (ask) => ask(`select * from hf_family_flow_avg(3)`)))[0];
    const none = { members: 2, opted_in: 0, months: 0, avg_income: 0, avg_expense: 0 };
    // Of the month in which the books begin the first weeks are missing.
    await add(4, { p_amount: 2 }, 20);
    assert.deepEqual(await average(), none);
    await db.call(anna, 'hf_save_settings', { p_include_in_wealth: true });
    assert.deepEqual(await average(), { ...none, opted_in: 1 });
    await add(1, { p_kind: 'income', category: 'salary', p_amount: 300 });
    await add(1, { p_amount: 100 });
    await add(3, { p_amount: 50 });
    await add(3, {
      p_amount: 60,
      category: 'debt_repay',
      p_debt_link: true,
      p_debt_liability: loan,
      p_debt_interest: 10,
    });
    await add(2, { p_amount: 999, category: 'invest' });
    await add(1, { p_amount: 999, p_in_wealth: false });
    await add(-2, { p_amount: 999 });
    assert.deepEqual(await average(), {
      members: 2,
      opted_in: 1,
      months: 2,
      avg_income: 150,
      avg_expense: 80,
    });
    // Before and after months without entries the books are incomplete, too.
    await add(6, { p_amount: 2 }, 20);
    await add(4, { p_amount: 2 }, 1);
    assert.equal((await average())?.months, 2);
    await add(6, { p_amount: 2 });
    assert.equal((await average())?.months, 2);
    // Who began later earned no less before.
    const bens = await home.wallet(ben, 'Own', 0);
    await db.call(ben, 'hf_save_settings', { p_include_in_wealth: true });
    await save(ben, { p_wallet_id: bens, p_amount: 7, p_occurred_on: month(3, 20) });
    await save(ben, { p_wallet_id: bens, p_amount: 40, p_occurred_on: month(1, 20) });
    assert.deepEqual(await average(), {
      members: 2,
      opted_in: 2,
      months: 2,
      avg_income: 150,
      avg_expense: 120,
    });
    // Amounts of two currencies are no sum.
    await db.admin(`update hf_user_settings set data_currency = 'EUR' where user_id in ($1, $2)`, [
      anna,
      ben,
    ]);
    assert.deepEqual(await average(), none);
  });

  it('averages no month that somebody began after its salary had come', async () => {
    for (const [paidOn, months, avg_income] of [
      [3, 1, 1000],
      [20, 2, 505], // Nothing was missing in the month before.
    ] as const) {
      const home = await household();
      const { anna } = home;
      const bank = { p_wallet_id: await home.wallet(anna, 'Bank', 300) };
      await db.call(anna, 'hf_save_settings', { p_include_in_wealth: true });
      for (const p_occurred_on of [month(2, 3), month(2, 28), month(1, 5)])
        await save(anna, { ...bank, p_amount: 100, p_occurred_on });
      const income = { ...bank, p_kind: 'income', category: 'salary' };
      await save(anna, { ...income, p_amount: 10, p_occurred_on: month(2, 12) }); // Something sold, no salary.
      await save(anna, { ...income, p_amount: 300, p_occurred_on: month(1, paidOn) });
      await save(anna, { ...income, p_amount: 700, p_occurred_on: month(1, 28) }); // A bonus.
      const [average] = await db.asPerson(anna, (ask) => ask(`select * from hf_family_flow_avg(3)`));
      assert.deepEqual([average?.['months'], average?.['avg_income']], [months, avg_income]);
    }
  });
});
