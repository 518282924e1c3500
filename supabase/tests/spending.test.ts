import assert from 'node:assert/strict';
import { after, before, describe, it } from 'node:test';

import { day, openDatabase, refusalOf, type Row, type TestDatabase } from './database.ts';

let db: TestDatabase;
before(async () => {
  db = await openDatabase();
});
after(() => db.close());

let people = 0;

/** A household of its own for one test: an owner, further accounts, and short ways to read what is stored. */
async function household(currency = 'VND') {
  const anna = await db.addPerson(`person${++people}@example.com`, 'Anna');
  const family = await db.call<string>(anna, 'create_family', {
    family_name: 'Home',
    my_display_name: 'Anna',
    p_base_currency: currency,
  });
  const one = async <T>(text: string, ...values: unknown[]) =>
    Object.values((await db.admin(text, values))[0] ?? {})[0] as T;

  return {
    anna,
    family,
    one,
    async join(name: string, role = 'full') {
      const user = await db.addPerson(`person${++people}@example.com`, name);
      await db.admin(
        `insert into family_members (family_id, name, user_id, family_role) values ($1, $2, $3, $4)`,
        [family, name, user, role],
      );
      return user;
    },
    /** Somebody who was removed takes the place again that was theirs, or a new one. */
    async comeBack(user: string, member: string | null, role = 'full') {
      const token = await db.call<string>(anna, 'create_family_invite', {
        p_member_id: member,
        p_family_role: role,
        p_email: await one(`select email from auth.users where id = $1`, user),
      });
      const claims = { amr: [{ method: 'otp', timestamp: Date.now() / 1000 }] };
      await db.call(user, 'accept_family_invite', { p_token: token }, claims);
    },
    async wallet(owner: string, name: string, opening: number, more: Row = {}) {
      const { id } = await db.call<{ id: string }>(owner, 'hf_save_wallet', {
        p_id: null,
        p_name: name,
        p_kind: 'bank',
        p_opening_balance: opening,
        ...more,
      });
      return id;
    },
    asset: (name: string, value: number, principal = value) =>
      one<string>(
        `insert into assets (family_id, name, category, currency, liquidity, current_value, principal)
         values ($1, $2, 'MutualFund', $3, 'High', $4, $5) returning id`,
        family,
        name,
        currency,
        value,
        principal,
      ),
    async debt(name: string, current_balance: number, category = 'PersonalLoan', more: Row = {}) {
      const debt = { family_id: family, name, category, current_balance, ...more };
      const [{ id }] = await db.call<[{ id: string }]>(anna, 'insert liabilities', debt);
      return id;
    },
    balance: (wallet: string) =>
      one<number>(`select balance from hf_wallet_balances where wallet_id = $1`, wallet),
    owed: (debt: string) => one<number>(`select current_balance from liabilities where id = $1`, debt),
    async worth(asset: string) {
      const [row] = await db.admin(`select current_value, principal from assets where id = $1`, [asset]);
      return [row!['current_value'], row!['principal']];
    },
    close: (date: string) =>
      db.admin(
        `insert into snapshots (family_id, as_of, total_assets, total_liabilities, net_worth) values ($1, $2, 0, 0, 0)`,
        [family, date],
      ),
  };
}

const systemCategory = async (key: string) =>
  (await db.admin<{ id: string }>(`select id from hf_categories where system_key = $1`, [key]))[0]!.id;

/** Saves an entry; the category is given by its system key. */
async function save(user: string, entry: Row & { category?: string | null }) {
  const { category, ...args } = entry;
  return db.call<string>(user, 'hf_save_transaction', {
    p_id: null,
    p_kind: 'expense',
    p_to_wallet_id: null,
    p_category_id: category === null ? null : await systemCategory(category ?? 'other_transfer'),
    p_note: null,
    p_tags: [],
    p_occurred_on: '2025-03-12',
    ...args,
  });
}
const transfer = (user: string, from: string, to: string, amount: number, more: Row = {}) =>
  save(user, {
    category: null,
    p_kind: 'transfer',
    p_wallet_id: from,
    p_to_wallet_id: to,
    p_amount: amount,
    ...more,
  });
const remove = (user: string, id: string) => db.call(user, 'hf_delete_transaction', { p_id: id });
/** The day on which this person's entries of today are recorded. */
async function todayOf(user: string) {
  const [row] = await db.asPerson(user, (ask) => ask<{ today: string }>('select private.today()'));
  return row!.today;
}
const hintOf = async (call: Promise<unknown>) => (await refusalOf(call)).hint;

describe('cards that show a debt', () => {
  it('keeps wallet and debt in step from the link to its end', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -300, { p_kind: 'credit_card' });
    const cash = await home.asset('Cash', 1000);
    const debt = await home.debt('Visa', 450, 'CreditCard');
    const early = { p_wallet_id: visa, p_occurred_on: '2025-03-09' };
    const old = await save(anna, { ...early, p_amount: 200 });
    const both = async () => [await home.owed(debt), await home.balance(visa)];
    const movements = () =>
      db.admin(
        `select direction, amount, interest from debt_payments where liability_id = $1 order by date`,
        [debt],
      );

    await db.call(anna, 'hf_link_card_wallet', {
      p_wallet: visa,
      p_mode: 'existing',
      p_keep: 'wallet',
      p_liability: debt,
    });
    assert.deepEqual([await both(), await movements()], [[500, -500], []]);

    const spent = await save(anna, { p_wallet_id: visa, p_amount: 120 });
    const spentMovement = await home.one<string>(
      `select debt_payment_id from hf_transactions where id = $1`,
      spent,
    );
    assert.deepEqual(await both(), [620, -620]);
    const paid = await transfer(anna, bank, visa, 400, { p_occurred_on: '2025-03-13' });
    assert.deepEqual([await both(), await home.balance(bank)], [[220, -220], 600]);

    await save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 150 });
    assert.deepEqual(await both(), [250, -250]);
    assert.equal(await home.one(`select amount from debt_payments where id = $1`, spentMovement), 150);

    const repaid = await db.call<string>(anna, 'pay_debt', {
      p_liability: debt,
      p_amount: 100,
      p_date: '2025-03-14',
      p_asset: cash,
      p_interest: 10,
    });
    const [mirrored] = await db.admin<Row & { id: string }>(
      `select entry.id, entry.kind, amount, system_key from hf_transactions as entry
       join hf_categories as category on category.id = category_id where from_wealth and wallet_id = $1`,
      [visa],
    );
    assert.deepEqual(
      [await both(), await home.worth(cash)],
      [
        [160, -160],
        [900, 900],
      ],
    );
    assert.deepEqual(mirrored, { id: mirrored!.id, kind: 'income', amount: 90, system_key: 'card_payment' });
    const withInterest = async (p_interest: number) => {
      const edit = { p_id: repaid, p_amount: 100, p_date: '2025-03-14', p_interest };
      await db.call(anna, 'edit_debt_payment', edit);
      return home.one(`select amount from hf_transactions where id = $1`, mirrored!.id);
    };
    assert.deepEqual([await withInterest(25), await withInterest(10)], [75, 90]);

    await remove(anna, paid);
    assert.deepEqual([await both(), await home.balance(bank)], [[560, -560], 1000]);

    assert.equal(await hintOf(transfer(anna, bank, visa, 600)), 'hf_card_positive');
    const mirror = {
      p_id: mirrored!.id,
      p_kind: 'income',
      category: 'card_payment',
      p_wallet_id: visa,
      p_amount: 95,
    };
    assert.equal(await hintOf(save(anna, mirror)), 'hf_card_locked');
    assert.equal(await hintOf(remove(anna, mirrored!.id)), 'hf_card_locked');
    const wealthEdit = { p_id: spentMovement, p_amount: 1, p_date: '2025-03-12' };
    assert.equal(await hintOf(db.call(anna, 'edit_debt_payment', wealthEdit)), 'hf_debt_locked');
    await save(anna, { ...early, p_id: old, p_amount: 250 });
    assert.deepEqual([await both(), await home.balance(bank)], [[560, -560], 1000]);

    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    assert.deepEqual(await both(), [560, -560]);
    assert.equal(await home.one(`select opening_balance from hf_wallets where id = $1`, visa), -250);
    await save(anna, { p_wallet_id: visa, p_amount: 40 });
    assert.deepEqual(await both(), [560, -600]);
    assert.deepEqual(await movements(), [
      { direction: 'Charge', amount: 150, interest: 0 },
      { direction: 'Payment', amount: 100, interest: 10 },
    ]);
  });

  // Either way both sides owed 500 today, or do from now on.
  for (const [keep, stored] of [
    ['wallet', 450],
    ['wealth', 470],
  ] as const)
    it(`brings records that lie ahead along when it links and keeps the amount of the ${keep}`, async () => {
      const home = await household();
      const { anna } = home;
      const visa = await home.wallet(anna, 'Visa', -500, { p_kind: 'credit_card' });
      const debt = await home.debt('Visa', 450, 'CreditCard');
      await save(anna, { p_wallet_id: visa, p_amount: 50, p_occurred_on: day(5) });
      await db.call(anna, 'pay_debt', { p_liability: debt, p_amount: 30, p_date: day(3) });
      await db.admin(`update liabilities set current_balance = $2 where id = $1`, [debt, stored]);
      await db.call(anna, 'hf_link_card_wallet', {
        p_wallet: visa,
        p_mode: 'existing',
        p_keep: keep,
        p_liability: debt,
      });
      // Devices take their own scheduled entry, 50, out of the wallet's balance again: 500 owed today.
      assert.deepEqual([await home.owed(debt), await home.balance(visa)], [520, -550]);
      // Alone again, the wallet keeps its entry, and the debt its own repayment.
      await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
      assert.deepEqual([await home.owed(debt), await home.balance(visa)], [470, -550]);
    });

  it('owes the same today whatever lies ahead on either side', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -400, { p_kind: 'credit_card' });
    const [card, loan] = [await home.debt('Visa', 500, 'CreditCard'), await home.debt('Loan', 1000)];
    const old = await save(anna, { p_wallet_id: visa, p_amount: 100 });
    const repay = (wallet: string, debt: string, amount: number, on: string) =>
      save(anna, {
        p_wallet_id: wallet,
        category: 'debt_repay',
        p_debt_link: true,
        p_debt_liability: debt,
        p_amount: amount,
        p_occurred_on: on,
      });
    await repay(bank, card, 20, day(3));
    await repay(visa, loan, 50, day(5));
    const link = { p_wallet: visa, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
    await db.call(anna, 'hf_link_card_wallet', link);
    // The repayment by card is a charge now, no longer tied to the loan. Today 500 are owed, the 50 lie ahead.
    assert.deepEqual(
      [await home.owed(card), await home.owed(loan), await home.balance(visa)],
      [530, 1000, -550],
    );
    await save(anna, { p_id: old, p_wallet_id: visa, p_amount: 100, p_occurred_on: day(4) });
    assert.deepEqual([await home.owed(card), await home.balance(visa)], [530, -650]);
    // The card takes its own purchase along, and leaves the bank's repayment.
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    assert.equal(await home.owed(card), 480);
  });

  it('follows its purchases from what its wallet owed, not repayments of another balance', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -500, { p_kind: 'credit_card' });
    const card = await home.debt('Visa', 9500, 'CreditCard');
    const both = async () => [await home.owed(card), await home.balance(visa)];
    const repaid = { p_liability: card, p_amount: 5000, p_date: '2025-03-10' };
    const mistyped = await db.call<string>(anna, 'pay_debt', repaid);
    const shopped = { p_wallet_id: bank, p_amount: 40 };
    const misplaced = await save(anna, shopped);
    const link = { p_wallet: visa, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
    await db.call(anna, 'hf_link_card_wallet', link);
    await db.call(anna, 'edit_debt_payment', { p_id: mistyped, p_amount: 500, p_date: '2025-03-10' });
    assert.deepEqual(await both(), [500, -500]);
    assert.deepEqual(await db.admin(`select 1 from hf_transactions where wallet_id = $1`, [visa]), []);
    await save(anna, { ...shopped, p_id: misplaced, p_wallet_id: visa });
    assert.deepEqual(await both(), [540, -540]);
    // What somebody notes as a difference once the debt decides explains nothing of what changes later.
    await save(anna, { p_wallet_id: visa, category: 'adjust_out', p_amount: 10 });
    await save(anna, { ...shopped, p_id: misplaced, p_wallet_id: visa, p_amount: 30 });
    assert.deepEqual(await both(), [540, -540]);
  });

  it('goes on owing what somebody read off a bill before the link, whatever is put right of older entries', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -500, { p_kind: 'credit_card' });
    const old = { p_occurred_on: day(-9) };
    const mistyped = await save(anna, { ...old, p_wallet_id: visa, p_amount: 300 });
    const misplaced = await save(anna, { ...old, p_wallet_id: bank, p_amount: 40 });
    const misdated = await save(anna, { p_wallet_id: visa, p_amount: 7, p_occurred_on: day(-2) });
    for (const [p_wallet, p_actual] of [
      [visa, -530],
      [bank, 900],
    ])
      await db.call(anna, 'hf_rebalance_wallet', { p_wallet, p_actual, p_on: day(-5) });
    await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const put = (p_id: string, p_wallet_id: string, p_amount: number, p_occurred_on = day(-9)) =>
      save(anna, { p_id, p_wallet_id, p_amount, p_occurred_on });
    for (const [what, change, left] of [
      ['another amount', () => put(mistyped, visa, 50), [-537, 20]],
      ['from the bank', () => put(misplaced, visa, 40), [-537, 60]],
      ['after the bill', () => put(misplaced, visa, 40, day(-2)), [-577, 20]],
      ['to the bank', () => put(mistyped, bank, 50), [-577, -30]],
      ['remembered now', () => save(anna, { ...old, p_wallet_id: visa, p_amount: 30 }), [-577, -30]],
      ['before the bill', () => put(misplaced, visa, 40), [-537, 10]],
      ['also before the bill', () => put(misdated, visa, 7), [-530, 17]],
      ['paid before both bills', () => transfer(anna, bank, visa, 15, old), [-530, 2]],
    ] as const) {
      await change();
      const gap = await home.one(
        `select case entry.kind when 'income' then amount else -amount end from hf_transactions as entry
         join hf_categories as category on category.id = category_id where wallet_id = $1 and system_key like 'adjust%'`,
        visa,
      );
      assert.deepEqual([await home.balance(visa), gap], left, what);
    }
    assert.equal(await home.balance(bank), 900);
  });

  it('closes no debt that owes something once its card has gone', async () => {
    const { anna, ...home } = await household();
    const bank = await home.wallet(anna, 'Bank', 1000);
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 0 };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
    await db.call(anna, 'charge_debt', { p_liability: debt, p_amount: 50, p_date: day(3) });
    await transfer(anna, bank, visa, 50, { p_occurred_on: day(3) });
    const close = db.call(anna, 'set_liability_closed', { p_liability: debt, p_closed: true });
    assert.equal(await hintOf(close), 'liability_close_pending');
  });

  it('turns a charge into a payment, and never ties two cards', async () => {
    const home = await household();
    const { anna } = home;
    const card = (name: string) =>
      db.call<{ id: string }>(anna, 'hf_create_card_wallet', { p_name: name, p_mode: 'new', p_balance: 500 });
    const [visa, other] = [(await card('Visa')).id, (await card('Master')).id];
    const today = { p_occurred_on: await todayOf(anna) };
    const spent = await save(anna, { p_wallet_id: visa, p_amount: 100, ...today });
    const movement = `select debt_payment_id from hf_transactions where id = $1`;
    const before = await home.one(movement, spent);
    assert.equal(await home.balance(visa), -600);
    const refund = { p_kind: 'income', category: 'refund', p_wallet_id: visa, p_amount: 100 };
    await save(anna, { p_id: spent, ...refund, ...today });
    assert.deepEqual([await home.balance(visa), await home.one(movement, spent)], [-400, before]);
    assert.equal(await hintOf(transfer(anna, visa, other, 10)), 'hf_card_to_card');
    const loan = {
      category: 'debt_repay',
      p_debt_link: true,
      p_debt_liability: await home.debt('Loan', 100),
    };
    assert.equal(await hintOf(save(anna, { ...loan, p_wallet_id: visa, p_amount: 10 })), 'hf_card_and_debt');
    const bank = await home.wallet(anna, 'Bank', 100);
    const cardDebt = await home.one(`select liability_id from hf_wallets where id = $1`, visa);
    const byDebt = save(anna, { ...loan, p_wallet_id: bank, p_amount: 10, p_debt_liability: cardDebt });
    assert.equal(await hintOf(byDebt), 'hf_debt_is_card');
    // An entry that leaves the card leaves its debt too, also for a category that can repay one.
    await save(anna, { p_id: spent, category: 'debt_repay', p_wallet_id: bank, p_amount: 100 });
    assert.deepEqual([await home.balance(visa), await home.one(movement, spent)], [-500, null]);
    await db.call(anna, 'hf_archive_wallet', { p_id: visa });
    assert.equal(await home.balance(visa), -500);
  });

  it('owes what was said when it was made, also once an older payment becomes a transfer to it', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const paid = await save(anna, { p_wallet_id: bank, p_amount: 200 });
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 500 };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    await transfer(anna, bank, visa, 200, { p_id: paid });
    assert.deepEqual([await home.balance(bank), await home.balance(visa)], [800, -500]);

    // Nothing typed says nothing.
    const spent = await save(anna, { p_wallet_id: bank, p_amount: 30 });
    const empty = { p_name: 'Master', p_mode: 'new' };
    const { id: master } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', empty);
    await save(anna, { p_id: spent, p_wallet_id: master, p_amount: 30 });
    assert.equal(await home.balance(master), -30);
  });

  for (const [added, mode] of [
    ['in Spending', 'new'],
    ['in Wealth before', 'existing'],
    ['in Spending before it was linked', 'none'],
  ] as const)
    it(`owes what was said when it was added ${added}, whatever its owner then records of the days before`, async () => {
      const home = await household();
      const { anna } = home;
      const today = await todayOf(anna);
      const bank = await home.wallet(anna, 'Bank', 1000);
      const known = mode === 'existing' ? await home.debt('Visa', 500, 'CreditCard') : null;
      const card = { p_name: 'Visa', p_mode: mode, p_liability: known, p_balance: known ? 0 : 500 };
      const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
      if (mode === 'none')
        await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
      const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
      const owed: number[] = [];
      const then = async (step: Promise<unknown>) => {
        await step;
        owed.push(-(await home.balance(visa)));
      };
      const spent = await save(anna, { p_wallet_id: visa, p_amount: 80 });
      await then(transfer(anna, bank, visa, 30));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 90 }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 90, p_occurred_on: today }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70, p_occurred_on: today }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70 }));
      assert.deepEqual(owed.splice(0), [500, 500, 590, 570, 500]);

      await then(save(anna, { p_id: spent, p_wallet_id: bank, p_amount: 70 }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70 }));
      await then(db.call(anna, 'hf_delete_transaction', { p_id: spent }));
      await then(save(anna, { p_wallet_id: visa, p_amount: 70 }));
      await then(db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa }));
      const link = { p_wallet: visa, p_mode: 'existing', p_liability: debt, p_keep: 'wealth' };
      await then(db.call(anna, 'hf_link_card_wallet', link));
      await home.close('2025-03-31');
      const late = await save(anna, { p_wallet_id: visa, p_amount: 60 });
      await then(save(anna, { p_id: late, p_wallet_id: visa, p_amount: 65 }));
      await then(remove(anna, late));
      assert.deepEqual(owed, [500, 500, 500, 500, 500, 500, 500, 500]);
    });

  it('owes what the last statement said and what was bought since, when it was added with that', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const debt = await home.debt('Visa', 500, 'CreditCard', { start_date: day(-5) });
    const card = { p_name: 'Visa', p_mode: 'existing', p_liability: debt };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const buy = (date: string, p_amount: number, p_id: string | null = null) =>
      save(anna, { p_id, p_wallet_id: visa, p_amount, p_occurred_on: date });
    const owed: number[] = [];
    const then = async <T>(step: Promise<T>) => {
      const answer = await step;
      owed.push(await home.owed(debt));
      return answer;
    };
    await then(buy(day(-5), 10));
    const shoes = await then(buy(day(-4), 20));
    await then(buy(day(-3), 30, shoes));
    await then(buy(day(-6), 30, shoes));
    await then(buy(day(-1), 40, shoes));
    await then(transfer(anna, bank, visa, 540, { p_occurred_on: day() }));
    assert.deepEqual(owed, [500, 520, 530, 500, 540, 0]);
    assert.equal(await home.balance(visa), 0);
  });

  it('owes all that is recorded on it when it was added without a balance', async () => {
    const home = await household();
    const { anna } = home;
    const debt = await home.debt('Visa', 0, 'CreditCard', { start_date: day() });
    const card = { p_name: 'Visa', p_mode: 'existing', p_liability: debt };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    await save(anna, { p_wallet_id: visa, p_amount: 120, p_occurred_on: day(-2) });
    assert.deepEqual([await home.owed(debt), await home.balance(visa)], [120, -120]);
  });

  it('leaves a loan alone that was repaid from a card before the card was linked', async () => {
    const home = await household();
    const { anna } = home;
    const visa = await home.wallet(anna, 'Visa', -500, { p_kind: 'credit_card' });
    const loan = await home.debt('Loan', 1000);
    const repaid = { p_wallet_id: visa, category: 'debt_repay', p_amount: 100 };
    const id = await save(anna, { ...repaid, p_debt_link: true, p_debt_liability: loan });
    await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wealth' });
    await save(anna, { ...repaid, p_id: id, p_note: 'March' });
    assert.deepEqual([await home.owed(loan), await home.balance(visa)], [900, -600]);
  });

  it('takes over a repayment without its interest, also a corrected one, and goes with a paid-off debt', async () => {
    const { anna, ...home } = await household();
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 70 };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
    const pay = (p_amount: number) =>
      db.call<string>(anna, 'pay_debt', { p_liability: debt, p_amount, p_date: day() });
    const corrected = { p_id: await pay(20), p_amount: 30, p_date: day(), p_interest: 4 };
    await db.call(anna, 'edit_debt_payment', corrected);
    assert.deepEqual([await home.owed(debt), await home.balance(visa)], [44, -44]);
    await pay(44);
    await db.call(anna, 'set_liability_closed', { p_liability: debt, p_closed: true });
    assert.ok(await home.one(`select archived_at from hf_wallets where id = $1`, visa));
    // On a card that shows a closed debt nothing could be recorded.
    const another = { p_name: 'New', p_mode: 'existing', p_liability: debt };
    assert.equal(await hintOf(db.call(anna, 'hf_create_card_wallet', another)), 'hf_debt_missing');
  });

  it('leaves nothing behind on the debt when a card is linked anew, or an old purchase moved away and back', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -500, { p_kind: 'credit_card' });
    const card = await home.debt('Visa', 700, 'CreditCard');
    const today = { p_occurred_on: await todayOf(anna) };
    const old = await save(anna, { p_wallet_id: visa, p_amount: 200, ...today });
    const lunch = { p_wallet_id: visa, p_amount: 20, p_occurred_on: day(-3) };
    const taxi = { ...lunch, p_amount: 25, ...today };
    const eaten = await save(anna, lunch);
    await remove(anna, await save(anna, taxi));
    const link = () =>
      db.call(anna, 'hf_link_card_wallet', {
        p_wallet: visa,
        p_mode: 'existing',
        p_keep: 'wealth',
        p_liability: card,
      });
    const both = async () => [await home.owed(card), await home.balance(visa)];
    await link();
    await save(anna, { p_id: old, p_wallet_id: bank, p_amount: 200, ...today });
    assert.deepEqual(await both(), [500, -500]);
    await save(anna, { p_id: old, p_wallet_id: visa, p_amount: 200, ...today });
    assert.deepEqual(await both(), [700, -700]);
    await remove(anna, eaten);
    await save(anna, lunch); // typed anew
    assert.deepEqual(await both(), [700, -700]);

    // One purchase is scheduled in Spending, two equal ones in Wealth.
    await save(anna, { p_wallet_id: visa, p_amount: 50, p_occurred_on: day(5) });
    for (let ticket = 0; ticket < 2; ticket++)
      await db.call(anna, 'charge_debt', { p_liability: card, p_amount: 30, p_date: day(6) });
    assert.deepEqual(await both(), [810, -810]);
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    assert.deepEqual(await both(), [760, -810]);
    await link();
    assert.deepEqual(await both(), [810, -810]);
    // The purchase stays on the debt for a repayment that needs it there.
    await db.call(anna, 'pay_debt', { p_liability: card, p_amount: 800, p_date: day(8) });
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    await link();
    assert.deepEqual(await both(), [10, -10]);
    await save(anna, taxi); // The debt never had it.
    assert.deepEqual(await both(), [35, -35]);
  });

  it('takes a purchase that managers deleted in Wealth off the debt only once', async () => {
    const home = await household();
    const kim = await home.join('Kim', 'basic');
    const role = (name: string) =>
      db.admin('update family_members set family_role = $1 where user_id = $2', [name, kim]);
    const bank = await home.wallet(kim, 'Bank', 1000);
    const card = { p_name: 'Visa', p_mode: 'none', p_balance: 490 };
    const { id: visa } = await db.call<{ id: string }>(kim, 'hf_create_card_wallet', card);
    const old = await save(kim, { p_wallet_id: visa, p_amount: 10, p_occurred_on: await todayOf(kim) });
    await db.call(kim, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const id = await save(kim, { p_wallet_id: visa, p_amount: 200 });
    await role('viewer');
    const moved = save(kim, { p_id: old, p_wallet_id: bank, p_amount: 10 });
    assert.equal(await hintOf(moved), 'hf_debt_no_write');
    await db.call(home.anna, 'delete_debt_payment', {
      p_id: await home.one('select debt_payment_id from hf_transactions where id = $1', id),
    });
    await role('basic');
    await save(kim, { p_id: id, p_wallet_id: bank, p_amount: 200 });
    assert.deepEqual([await home.balance(visa), await home.balance(bank)], [-500, 800]);
  });

  it('leaves the debt alone once the owner has gone to another household', async () => {
    const [former, next] = [await household(), await household()];
    const ben = await former.join('Ben');
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 300 };
    const { id: visa } = await db.call<{ id: string }>(ben, 'hf_create_card_wallet', card);
    const debt = await former.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
    const member = await former.one(`select id from family_members where user_id = $1`, ben);
    await db.call(former.anna, 'unlink_member_account', { p_member_id: member });
    await next.comeBack(ben, null);
    await save(ben, { p_wallet_id: visa, p_amount: 10 });
    assert.deepEqual([await former.owed(debt), await next.balance(visa)], [300, -310]);
  });

  it('shows the household the notes of a card only while the card is shared', async () => {
    const home = await household();
    const { anna } = home;
    const debt = await home.debt('Visa', 100, 'CreditCard');
    const repaid = {
      category: 'debt_repay',
      p_wallet_id: await home.wallet(anna, 'Bank', 500),
      p_note: 'March',
      p_debt_link: true,
      p_debt_liability: debt,
    };
    const repayment = await save(anna, { ...repaid, p_amount: 10 });
    const card = { p_name: 'Visa', p_mode: 'existing', p_liability: debt };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const gift = { p_wallet_id: visa, p_amount: 20, p_note: 'Ring for Ben' };
    const entry = await save(anna, gift);
    const paid = await transfer(anna, repaid.p_wallet_id, visa, 5, { p_note: 'from my bonus' });
    const fee = { p_liability: debt, p_amount: 1, p_date: day(), p_note: 'Fee' };
    const charged = await db.call<string>(anna, 'charge_debt', fee);
    const note = (id = entry) =>
      home.one(
        `select movement.note from debt_payments as movement join hf_transactions as entry
           on entry.debt_payment_id = movement.id where entry.id = $1`,
        id,
      );
    const share = (p_shared: boolean) =>
      home.wallet(anna, 'Visa', 0, { p_id: visa, p_kind: 'credit_card', p_shared });
    const seen = [await note(), await note(paid)];
    await share(true);
    seen.push(await note());
    await save(anna, { ...gift, p_id: entry, p_note: 'Ring' });
    seen.push(await note());
    await share(false);
    seen.push(await note());
    assert.deepEqual(seen, [null, null, 'Ring for Ben', 'Ring', null]);
    assert.equal(await home.one(`select note from debt_payments where id = $1`, charged), 'Fee');

    // What went there from another wallet is no purchase.
    await save(anna, { ...repaid, p_id: repayment, p_amount: 15 });
    assert.equal(await note(repayment), 'March');

    // With the link the way back to the notes ends: whoever stops sharing later would leave them behind.
    await share(true);
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    const left = 'select note from debt_payments where liability_id = $1 and note is not null order by note';
    assert.deepEqual(await db.admin(left, [debt]), [{ note: 'Fee' }, { note: 'March' }]);
  });
});

it('puts an older entry into an asset that was valued since, as money that is in its value', async () => {
  const home = await household();
  const { anna } = home;
  const [wrong, right] = [await home.asset('Fund', 200), await home.asset('Gold', 200)];
  const entry = { category: 'invest', p_wallet_id: await home.wallet(anna, 'Bank', 0), p_amount: 50 };
  const id = await save(anna, { ...entry, p_link_asset: true, p_asset_id: wrong });
  await db.call(anna, 'revalue_asset', { p_asset: right, p_new_value: 270 });
  await db.admin('update assets set foreign_amount = 22 where id = $1', [right]);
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
  assert.equal(await home.one(`select count(*)::int from activity_log where family_id = $1`, home.family), 0);

  // Money that was missing in the wallet by then had gone into the asset before it was valued.
  await save(anna, { ...entry, p_occurred_on: day(-9) });
  await db.call(anna, 'hf_rebalance_wallet', { p_wallet: entry.p_wallet_id, p_actual: -180, p_on: day(0) });
  await db.call(anna, 'revalue_asset', { p_asset: right, p_new_value: 300 });
  await save(anna, { ...entry, p_occurred_on: day(-4), p_link_asset: true, p_asset_id: right });
  assert.deepEqual([await home.balance(entry.p_wallet_id), await home.worth(right)], [-180, [300, 300]]);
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
  await save(anna, { ...invested, p_id: entry, p_amount: 250 });
  assert.deepEqual([await state(), await home.one(flow, entry)], [[750, 450, 450], first]);
  await save(anna, { p_id: entry, p_wallet_id: bank, p_amount: 250, category: 'lend' });
  assert.deepEqual([await state(), await home.one(flow, entry)], [[750, 200, 200], null]);
  const log = `select action || ' ' || entity || ' ' || details from activity_log where family_id = $1`;
  assert.equal(await home.one(log, home.family), 'delete cashflows {"date": "2025-03-12", "amount": 250.00}');

  await db.call(anna, 'revalue_asset', { p_asset: fund, p_new_value: 250 });
  const withdrawal = await db.call<string>(anna, 'wealth_withdraw_to_wallet', {
    p_asset_id: fund,
    p_amount: 100,
    p_date: '2025-03-20',
    p_note: null,
    p_contributor: null,
    p_foreign_amount: null,
    p_value_before: null,
    p_wallet_id: bank,
  });
  assert.deepEqual(await state(), [850, 150, 120]);
  await db.asPerson(anna, (ask) => ask(`update cashflows set amount = 125 where id = $1`, [withdrawal]));
  assert.deepEqual(await state(), [875, 125, 100]);

  const income = await home.one<string>(
    `select id from hf_transactions where asset_cashflow_id = $1`,
    withdrawal,
  );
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

  const id = await save(anna, { ...into, p_foreign_amount: 4 });
  assert.equal(await held(), 24);
  await remove(anna, id);
  assert.equal(await held(), 20);
  // Nobody says it, then somebody does. Later corrections of the amount, also by older apps, leave that alone.
  const again = { ...into, p_id: await save(anna, { ...into, p_amount: 40 }) };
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
  await save(anna, { ...again, p_asset_id: uncounted });
  assert.deepEqual([await held(), await held(uncounted)], [20, null]);
  await save(anna, { ...again, p_asset_id: uncounted, p_foreign_amount: 4 });
  assert.equal(await held(uncounted), 4);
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
  await db.call(anna, 'wealth_withdraw_to_wallet', {
    ...{ p_asset_id: old, p_wallet_id: bank, p_amount: 104, p_value_before: 104, p_date: today },
    ...{ p_note: null, p_contributor: null, p_foreign_amount: null },
  });
  const behind = () =>
    home.one<number>(
      `select sum(current_value)::int from goal_allocations join assets on assets.id = asset_id where goal_id = $1`,
      goal!.id,
    );
  await put(4); // Something else is bought with the interest.
  assert.equal(await behind(), 0);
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
  const stranger = await home.one(`select id from family_members where user_id <> $1 limit 1`, anna);
  const gold = { name: 'Gold', category: 'Gold', liquidity: 'Medium' };
  const invested = { p_wallet_id: bank, category: 'invest', p_amount: 300, p_link_asset: true };
  const count = () => home.one<number>(`select count(*)::int from assets where family_id = $1`, home.family);

  const foreignOwner = save(anna, { ...invested, p_new_asset: { ...gold, owner_ids: [stranger] } });
  assert.equal(await hintOf(foreignOwner), 'bad_contributor');
  assert.equal(await count(), 0);
  await save(anna, { ...invested, p_new_asset: { ...gold, owner_ids: [member] } });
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

  const entry = await save(anna, { ...repaid, ...tied, p_amount: 600, p_debt_interest: 100 });
  assert.deepEqual(await state(), [1400, 500]);
  await save(anna, { ...repaid, p_id: entry, p_amount: 700 });
  assert.deepEqual(await state(), [1300, 400]);
  assert.equal(await hintOf(save(anna, { ...repaid, p_id: entry, p_amount: 1200 })), 'hf_debt_overpay');
  assert.deepEqual(await state(), [1300, 400]);
  await save(anna, { ...repaid, p_id: entry, p_amount: 700, category: 'lend' });
  assert.deepEqual(await state(), [1300, 1000]);
  await save(anna, { ...repaid, ...tied, p_id: entry, p_amount: 700 });
  await save(anna, { ...repaid, p_id: entry, p_amount: 700, p_debt_link: false });
  assert.deepEqual(await state(), [1300, 1000]);

  const borrowed = { p_kind: 'income', p_wallet_id: bank, category: 'borrow', p_amount: 300 };
  await db.admin('update liabilities set original_amount = 1000 where id = $1', [loan]);
  const income = await save(anna, { ...repaid, ...tied, p_amount: 300 });
  await save(anna, { ...borrowed, ...tied, p_id: income }); // it was no repayment
  assert.deepEqual(await state(), [1600, 1300]);
  assert.equal(await home.one('select original_amount from liabilities where id = $1', loan), 1300);
  await db.call(anna, 'pay_debt', { p_liability: loan, p_amount: 1300, p_date: '2025-03-20' });
  assert.equal(await hintOf(remove(anna, income)), 'hf_debt_negative');
  assert.deepEqual(await state(), [1600, 0]);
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
  await save(anna, { ...tied, p_id: entry });
  assert.equal(await home.owed(loan), 1000);
  await save(anna, tied);
  assert.equal(await home.owed(loan), 700);
});

for (const earlier of ['the payment', 'the asset', 'the asset, and then a slip,'])
  it(`counts a purchase once in a new asset when ${earlier} is recorded first`, async () => {
    const home = await household();
    const { anna } = home;
    const bought = { p_wallet_id: await home.wallet(anna, 'Bank', 2000), category: 'invest', p_amount: 500 };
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
    await save(anna, { ...tied, p_id: entry });
    assert.deepEqual(await held(), [510, 510, 20]);
    await save(anna, tied);
    assert.deepEqual(await held(), [1010, 1010, 40]);
    // Beside it the first value reads like a duplicate, for which a closing is deleted, too.
    await db.admin(
      `insert into reopened_values (asset_id, as_of, value, principal) values ($1, '2025-03-31', 1010, 1010)`,
      [p_asset_id],
    );
    const first = await home.one('select id from cashflows where asset_id = $1 and is_opening', p_asset_id);
    await db.call(anna, 'delete_cashflow', { p_id: first });
    assert.deepEqual(await held(), [1000, 1000, 40]);
    assert.equal(await home.one('select value from reopened_values where asset_id = $1', p_asset_id), 1000);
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
  const sale = { asset_id: p_asset_id, type: 'Out', amount: 10, date: '2025-01-01', value_before: 200 };
  await db.call(anna, 'insert cashflows', sale);
  const first = await home.one('select id from cashflows where asset_id = $1 and is_opening', p_asset_id);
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
  await home.close('2025-03-31');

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
  await save(anna, { ...invested, p_id: investment, p_note: 'first' });
  await save(anna, { ...repaid, p_id: repayment, p_note: 'second' });
  await save(anna, { ...bought, p_id: purchase, category: 'lend', p_tags: ['Ben'] });
  assert.equal(await home.balance(visa), -30);
  assert.deepEqual(
    [await home.one(`select note from cashflows where asset_id = $1`, fund), await home.owed(loan)],
    ['first', 900],
  );
  await save(anna, { p_wallet_id: bank, p_amount: 5 });
  assert.equal(await home.balance(bank), 1795);
});

describe('shared wallets', () => {
  it('gives each member the rights that the owner gave', async () => {
    const home = await household();
    const { anna } = home;
    const [ben, cara] = [await home.join('Ben'), await home.join('Cara', 'viewer')];
    const shared = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    const hidden = await home.wallet(anna, 'Hidden', 100);
    const give = (user: string, role: string) =>
      db.call(anna, 'hf_set_wallet_member_role', { p_wallet: shared, p_user: user, p_role: role });
    const hers = await save(anna, { p_wallet_id: shared, p_amount: 10 });

    const his = { p_wallet_id: shared, p_amount: 20 };
    assert.equal(await hintOf(save(ben, his)), 'wallet_no_write');
    assert.equal(await hintOf(save(ben, { ...his, p_wallet_id: hidden })), 'bad_wallet');
    await give(ben, 'add');
    const entry = await save(ben, his);
    assert.equal(await hintOf(save(ben, { ...his, p_id: hers })), 'not_txn_owner');
    assert.equal(await hintOf(remove(anna, entry)), 'not_txn_owner');
    await give(ben, 'full');
    await save(ben, { ...his, p_id: hers });
    // Where Anna records nothing, nobody could change it any more.
    const bens = await home.wallet(ben, 'Private', 100);
    assert.equal(await hintOf(save(ben, { ...his, p_id: hers, p_wallet_id: bens })), 'wallet_no_write');
    assert.deepEqual(
      [
        await home.one(`select owner_id from hf_transactions where id = $1`, hers),
        await home.balance(shared),
      ],
      [anna, 60],
    );

    await home.asset('Fund', 0);
    const fund = await home.one<string>(`select id from assets where family_id = $1`, home.family);
    const invested = { p_amount: 5, category: 'invest', p_link_asset: true, p_asset_id: fund };
    assert.equal(await hintOf(save(ben, { ...invested, p_wallet_id: shared })), 'wallet_shared_no_link');
    const linked = await save(anna, { ...invested, p_wallet_id: shared });
    assert.equal(await hintOf(remove(ben, linked)), 'txn_linked_owner_only');
    const caras = await home.wallet(cara, 'Own', 50);
    assert.equal(await hintOf(save(cara, { ...invested, p_wallet_id: caras })), 'wealth_no_write');
    const loan = { p_debt_link: true, p_debt_liability: await home.debt('Loan', 100) };
    const repaid = { p_wallet_id: caras, p_amount: 5, category: 'debt_repay', ...loan };
    assert.equal(await hintOf(save(cara, repaid)), 'hf_debt_no_write');
    const owing = { p_name: 'Visa', p_mode: 'new', p_balance: 5 };
    assert.equal(await hintOf(db.call(cara, 'hf_create_card_wallet', owing)), 'wealth_no_write');
    assert.equal(await hintOf(save(ben, { ...repaid, p_wallet_id: shared })), 'wallet_shared_no_link');
    // Who could write in Wealth before keeps the note of what they recorded then.
    const role = (name: string) =>
      db.admin(`update family_members set family_role = $2 where user_id = $1`, [cara, name]);
    await role('full');
    const [kept, paid] = [
      await save(cara, { ...invested, p_wallet_id: caras }),
      await save(cara, { ...repaid, p_debt_interest: 1 }),
    ];
    await role('viewer');
    await save(cara, { ...invested, p_id: kept, p_wallet_id: caras, p_note: 'Gold' });
    await save(cara, { ...repaid, p_id: paid, p_debt_interest: 1, p_note: 'March' });
    assert.deepEqual(
      [await hintOf(remove(cara, kept)), await hintOf(remove(cara, paid))],
      ['wealth_no_write', 'hf_debt_no_write'],
    );
    // Managers take it out of Wealth for them. The entries stay theirs, and are open to them again.
    const tied = (column: string, id: string) =>
      home.one(`select ${column} from hf_transactions where id = $1`, id);
    await db.call(anna, 'delete_cashflow', { p_id: await tied('asset_cashflow_id', kept) });
    const repayment = { p_id: await tied('debt_payment_id', paid) };
    const edited = db.call(anna, 'edit_debt_payment', { ...repayment, p_amount: 2, p_date: day() });
    assert.equal(await hintOf(edited), 'hf_debt_locked');
    await db.call(anna, 'delete_debt_payment', repayment);
    assert.deepEqual([await home.balance(caras), await home.owed(loan.p_debt_liability)], [40, 100]);
    await save(cara, { p_id: kept, p_wallet_id: caras, p_amount: 3, category: 'invest' });
    await remove(cara, paid);
    assert.equal(await home.balance(caras), 47);

    const tea = { p_id: null, p_kind: 'expense', p_name: 'Tea' };
    const { id: bought } = await db.call<{ id: string }>(ben, 'hf_save_category', tea);
    await db.call(ben, 'hf_set_category_wallets', { p_category: bought, p_wallets: [shared] });
    await home.wallet(anna, 'Shared', 100, { p_id: shared, p_shared: false });
    assert.equal(await hintOf(remove(ben, entry)), 'not_txn_owner');
    for (const place of ['hf_wallet_members', 'hf_category_wallets'])
      assert.equal(
        await home.one(`select count(*)::int from ${place} where wallet_id = $1`, shared),
        0,
        place,
      );
    // Nobody else can put it right any more.
    await save(anna, { ...his, p_id: entry, p_amount: 15 });
    await remove(anna, entry);
    assert.equal(await home.balance(shared), 75);
  });

  it('tells a household and a person what has changed, once for each write', async () => {
    const home = await household();
    const { anna } = home;
    const counts = async (id: string) => {
      const [row] = await db.admin<Record<'wealth' | 'lists' | 'entries', number>>(
        'select wealth, lists, entries from ledger_pulse where id = $1',
        [id],
      );
      return [Number(row?.wealth), Number(row?.lists), Number(row?.entries)];
    };
    const [own, shared] = [
      await home.wallet(anna, 'Own', 100),
      await home.wallet(anna, 'Shared', 100, { p_shared: true }),
    ];
    async function moved(write: () => Promise<unknown>) {
      const before = [...(await counts(home.family)), ...(await counts(anna))];
      await write();
      const after = [...(await counts(home.family)), ...(await counts(anna))];
      return after.map((count, place) => count - (before[place] ?? 0));
    }
    assert.deepEqual(await moved(() => save(anna, { p_wallet_id: own, p_amount: 3 })), [0, 0, 0, 0, 0, 1]);
    assert.deepEqual(await moved(() => save(anna, { p_wallet_id: shared, p_amount: 3 })), [0, 0, 1, 0, 0, 1]);
    assert.deepEqual(
      await moved(() => db.call(anna, 'hf_save_tag', { p_id: null, p_name: 'Tea', p_color: 'mint' })),
      [0, 0, 0, 0, 1, 0],
    );
    const settle = (settings: Row) => () => db.call(anna, 'hf_save_settings', settings);
    assert.deepEqual(await moved(settle({ p_payday: 5 })), [0, 0, 0, 0, 1, 0]);
    assert.deepEqual(await moved(settle({ p_include_in_wealth: true })), [0, 1, 0, 0, 1, 0]);
    // What the others call an entry they learn with the first one that they see.
    const { id: tea } = await db.call<{ id: string }>(anna, 'hf_save_category', {
      p_id: null,
      p_kind: 'expense',
      p_name: 'Tea',
    });
    const drink = (wallet: string) => () =>
      save(anna, { p_wallet_id: wallet, p_amount: 3, p_category_id: tea });
    assert.deepEqual(await moved(drink(own)), [0, 0, 0, 0, 0, 1]);
    assert.deepEqual(await moved(drink(shared)), [0, 1, 1, 0, 0, 1]);
    assert.deepEqual(await moved(drink(shared)), [0, 0, 1, 0, 0, 1]);
    const rename = () => db.call(anna, 'update families', { id: home.family, name: 'Home' });
    assert.deepEqual(await moved(rename), [1, 0, 0, 0, 0, 0]);
    // A linked card's balance is that of its debt.
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 500 };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const id = await home.one('select liability_id from hf_wallets where id = $1', visa);
    const correct = () => db.call(anna, 'update liabilities', { id, current_balance: 400 });
    assert.deepEqual(await moved(correct), [1, 0, 0, 0, 0, 1]);
  });

  it('records a payment once, though its form is open on two devices, and again once it was deleted', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    const film = { p_wallet_id: wallet, p_amount: 9, p_note: 'Films', p_pays: 'films 2025-03-12' };
    const first = await save(anna, film);
    assert.equal(await hintOf(save(anna, film)), 'payment_recorded');
    await save(anna, { ...film, p_pays: 'films 2025-04-12' });
    await remove(anna, first);
    // Reworded it is still this payment; moved to another day it may be another one.
    const { p_pays: _, ...other } = film;
    const change = { ...other, p_id: await save(anna, film), p_note: 'Cinema' };
    await save(anna, change);
    assert.equal(await hintOf(save(anna, film)), 'payment_recorded');
    await save(anna, { ...change, p_occurred_on: '2025-02-12' });
    await save(anna, film);
    assert.equal(await home.balance(wallet), 73);
  });

  it('never lets a device undo a change of an entry that it has not heard of', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const wallet = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: wallet, p_user: ben, p_role: 'full' });
    const [entry, other] = [
      await save(anna, { p_wallet_id: wallet, p_amount: 10 }),
      await save(anna, { p_wallet_id: wallet, p_amount: 1 }),
    ];
    const device = async (user: string) => {
      const span = { p_device: { today: day() }, p_from: day(), p_to: day() };
      const { version } = await db.call<{ version: Row }>(user, 'hf_entries', span);
      return { today: day(), ...version };
    };
    const [annas, bens] = [await device(anna), await device(ben)];
    const edit = (user: string, id: string, amount: number, p_device: Row) =>
      save(user, { p_id: id, p_wallet_id: wallet, p_amount: amount, p_device });

    await edit(ben, entry, 20, bens);
    assert.equal(await hintOf(edit(anna, entry, 10, annas)), 'entry_changed');
    const removal = db.call(anna, 'hf_delete_transaction', { p_id: entry, p_device: annas });
    assert.equal(await hintOf(removal), 'entry_changed');
    await edit(anna, other, 2, annas);
    assert.equal(await home.balance(wallet), 78);
    await edit(anna, entry, 30, await device(anna));
    assert.equal(await home.balance(wallet), 68);
  });

  it('tells a device what others put into its wallets and take out of them', async () => {
    const home = await household();
    const { anna } = home;
    const [ben, cara] = [await home.join('Ben'), await home.join('Cara', 'viewer')];
    const [shared, own] = [
      await home.wallet(anna, 'Shared', 100, { p_shared: true }),
      await home.wallet(ben, 'Own', 100),
    ];
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: shared, p_user: ben, p_role: 'full' });
    type Read = { version: Row; changed: string[] | null; entries: { id: string[] | null } };
    const read = (user: string, held: Row = {}) =>
      db.call<Read>(user, 'hf_entries', {
        p_device: { today: day(), ...held },
        p_from: '2025-03-01',
        p_to: '2025-03-31',
      });
    const [annas, caras] = [await read(anna), await read(cara)];
    const id = await transfer(ben, own, shared, 10);
    assert.deepEqual((await read(anna, annas.version)).changed, [id]);
    const heard = await read(cara, caras.version);
    assert.deepEqual([heard.changed, heard.entries.id], [[id], [id]]);
    await save(ben, { p_id: id, p_wallet_id: own, p_amount: 10 });
    assert.deepEqual((await read(cara, heard.version)).changed, [id]);
  });

  it('keeps the balance of a wallet from those who by now only view it', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const shared = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    const own = await home.wallet(ben, 'Own', 100);
    const give = (role: string) =>
      db.call(anna, 'hf_set_wallet_member_role', { p_wallet: shared, p_user: ben, p_role: role });
    await give('full');
    const spent = { p_wallet_id: shared, p_amount: 20 };
    const [entry, moved] = [await save(ben, spent), await transfer(ben, own, shared, 50)];
    const visa = { p_name: 'Visa', p_mode: 'new', p_balance: 0 };
    const { id: card } = await db.call<{ id: string }>(ben, 'hf_create_card_wallet', visa);
    const cashed = await transfer(ben, card, shared, 30);
    await give('view');

    for (const change of [
      () => save(ben, { ...spent, p_id: entry, p_amount: 90 }),
      () => save(ben, { ...spent, p_id: entry, p_occurred_on: day(9) }),
      () => save(ben, { ...spent, p_id: entry, p_kind: 'income', category: 'refund' }),
      () => save(ben, { ...spent, p_id: entry, p_wallet_id: own }),
      () => transfer(ben, shared, own, 50, { p_id: moved }),
      () => transfer(ben, own, shared, 5, { p_id: moved }),
      () => save(ben, { p_id: moved, p_wallet_id: own, p_amount: 50 }),
      () => remove(ben, entry),
    ])
      assert.equal(await hintOf(change()), 'wallet_no_write');
    // What leaves the balance alone stays open to them, and so does the other side of a transfer.
    await save(ben, { ...spent, p_id: entry, category: 'lend', p_note: 'for Cara' });
    const other = await home.wallet(ben, 'Other', 100);
    await transfer(ben, other, shared, 50, { p_id: moved });
    assert.deepEqual(
      [await home.balance(shared), await home.balance(own), await home.balance(other)],
      [160, 100, 50],
    );

    // Once they cannot reach each other's wallets, either takes a transfer out of their own. The half that is left counts
    // as soon as somebody says what it was.
    await home.wallet(anna, 'Shared', 100, { p_id: shared, p_shared: false });
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: shared, p_actual: 135, p_on: day(-1) });
    for (const id of [moved, cashed]) await remove(ben, id);
    assert.deepEqual(
      [await home.balance(shared), await home.balance(other), await home.balance(card)],
      [135, 100, 0],
    );
    assert.equal(await hintOf(remove(ben, moved)), 'not_txn_owner');
    const isHalf = () =>
      home.one(`select parted and not in_wealth from hf_transactions where id = $1`, moved);
    const halves = [await isHalf()];
    await save(anna, {
      p_id: moved,
      p_kind: 'income',
      category: 'salary',
      p_wallet_id: shared,
      p_amount: 50,
    });
    assert.deepEqual([...halves, await isHalf()], [true, false]);
    await remove(anna, moved);
    assert.deepEqual([await home.balance(shared), await isHalf()], [135, undefined]);
  });

  it('parts without changing anybody’s balance when an account leaves', async () => {
    const home = await household();
    const ben = home.anna;
    const anna = await home.join('Anna');
    const p = await home.wallet(anna, 'P', 500, { p_shared: true });
    const q = await home.wallet(ben, 'Q', 1000, { p_shared: true });
    await db.call(ben, 'hf_set_wallet_member_role', { p_wallet: q, p_user: anna, p_role: 'add' });
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: p, p_user: ben, p_role: 'add' });
    const { id: own } = await db.call<{ id: string }>(anna, 'hf_save_category', {
      p_id: null,
      p_kind: 'expense',
      p_name: 'Tea',
    });
    const rent = { p_id: null, p_kind: 'expense', p_name: 'Rent' };
    const { id: onlyInP } = await db.call<{ id: string }>(ben, 'hf_save_category', rent);
    await db.call(ben, 'hf_set_category_wallets', { p_category: onlyInP, p_wallets: [p] });
    const { id: hers } = await db.call<{ id: string }>(anna, 'hf_save_category', rent);
    await db.call(anna, 'hf_set_category_wallets', { p_category: hers, p_wallets: [p] });
    const fund = await home.asset('Fund', 0);
    const { id: card } = await db.call<{ id: string }>(ben, 'hf_create_card_wallet', {
      p_name: 'Card',
      p_mode: 'new',
      p_balance: 300,
    });

    await transfer(anna, p, q, 200);
    await save(anna, { p_wallet_id: q, p_amount: 50, p_category_id: own });
    await save(ben, { p_wallet_id: p, p_amount: 30 });
    await save(anna, {
      p_wallet_id: p,
      p_amount: 100,
      category: 'invest',
      p_link_asset: true,
      p_asset_id: fund,
    });
    await transfer(ben, p, card, 40, { p_occurred_on: day(5) });
    const balances = async () => [await home.balance(p), await home.balance(q), await home.balance(card)];
    assert.deepEqual(await balances(), [130, 1150, -260]);

    const member = await home.one(`select id from family_members where user_id = $1`, anna);
    await db.call(ben, 'unlink_member_account', { p_member_id: member });
    assert.deepEqual(
      [await balances(), await home.worth(fund)],
      [
        [130, 1150, -260],
        [100, 100],
      ],
    );
    const entries = (wallet: string) =>
      db.admin(
        `select entry.kind, amount, system_key as category, entry.owner_id = wallet.owner_id as own,
           num_nonnulls(asset_cashflow_id, debt_payment_id) as ties
         from hf_transactions as entry join hf_wallets as wallet on wallet.id = wallet_id
         left join hf_categories as category on category.id = category_id where wallet_id = $1 order by amount`,
        [wallet],
      );
    const entry = (kind: string, amount: number, category: string | null, ties = 0) => ({
      kind,
      amount,
      category,
      own: true,
      ties,
    });
    assert.deepEqual(await entries(p), [
      entry('expense', 30, 'other_transfer'),
      entry('expense', 40, 'other_transfer'),
      entry('expense', 100, 'invest'),
      entry('expense', 200, 'other_transfer'),
    ]);
    assert.deepEqual(await entries(q), [entry('expense', 50, null), entry('income', 200, 'other_income')]);
    assert.deepEqual(await entries(card), [entry('income', 40, 'other_income', 1)]);
    assert.equal(
      await home.one(`select count(*)::int from hf_wallet_members where wallet_id in ($1, $2)`, p, q),
      0,
    );
    // Nobody is told that he recorded what she did.
    assert.deepEqual(
      await db.admin(
        `select amount from hf_transactions where inherited and wallet_id = $1 order by amount`,
        [q],
      ),
      [{ amount: 50 }, { amount: 200 }],
    );
    // Tied to a wallet that he sees no more, his category would be offered nowhere.
    assert.deepEqual(
      await db.admin(`select category_id from hf_category_wallets where wallet_id = $1`, [p]),
      [{ category_id: hers }],
    );

    await db.call(anna, 'hf_delete_my_data');
    assert.deepEqual(await balances(), [undefined, 1150, -260]);
    assert.equal(await hintOf(home.wallet(anna, 'New', 0)), 'no_family');
  });

  for (const way of ['', ' with entries in another currency'])
    it(`are in the same assets and debts again when somebody who left comes back${way}`, async () => {
      const home = await household();
      const ben = await home.join('Ben');
      const wallet = await home.wallet(ben, 'Bank', 500);
      const fund = await home.asset('Fund', 0);
      const invest = () =>
        save(ben, {
          p_wallet_id: wallet,
          p_amount: 100,
          category: 'invest',
          p_link_asset: true,
          p_asset_id: fund,
        });
      const loan = await home.debt('Loan', 1000);
      const withLoan = (category: string, amount: number) =>
        save(ben, {
          p_kind: category === 'borrow' ? 'income' : 'expense',
          p_wallet_id: wallet,
          p_amount: amount,
          category,
          p_debt_link: true,
          p_debt_liability: loan,
        });
      const entries = [
        await invest(),
        await invest(),
        await withLoan('debt_repay', 300),
        await withLoan('borrow', 50),
      ];
      const changed = await invest();
      const member = await home.one<string>(`select id from family_members where user_id = $1`, ben);
      await db.call(home.anna, 'unlink_member_account', { p_member_id: member });
      await db.admin('update hf_transactions set category_id = $1 where id = $2', [
        await systemCategory('other_transfer'),
        changed,
      ]);
      if (way) {
        const elsewhere = { family_name: 'Elsewhere', my_display_name: 'Ben', p_base_currency: 'EUR' };
        await db.call(ben, 'create_family', elsewhere);
        await db.call(ben, 'hf_convert_my_spending', { p_rate: 10 });
      }
      await home.comeBack(ben, member);
      // The rate is another one by now.
      if (way) await db.call(ben, 'hf_convert_my_spending', { p_rate: 0.11 });
      assert.deepEqual([await home.worth(fund), await home.owed(loan)], [[300, 300], 750]);
      for (const entry of [...entries, changed]) await remove(ben, entry);
      assert.deepEqual([await home.worth(fund), await home.owed(loan)], [[100, 100], 1000]);
    });

  it('are as they were when somebody is removed by mistake', async () => {
    const { anna, ...home } = await household();
    const ben = await home.join('Ben');
    const bank = await home.wallet(ben, 'Bank', 500);
    const { id: visa } = await db.call<{ id: string }>(ben, 'hf_create_card_wallet', {
      ...{ p_name: 'Visa', p_mode: 'new', p_balance: 300 },
    });
    const card = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
    const fund = await home.asset('Fund', 1000);
    const trip = { p_name: 'Trip', p_type: 'SaveUp', p_target_amount: 1000, p_target_date: day(900) };
    await db.call(anna, 'save_goal', { p_family_id: home.family, ...trip });
    const goal = await home.one(`select id from goals where family_id = $1 and name = 'Trip'`, home.family);
    await save(ben, { p_wallet_id: bank, p_amount: 5, p_goal_id: goal, p_goal_set: true });
    const invested = { category: 'invest', p_link_asset: true, p_asset_id: fund };
    await save(ben, { p_wallet_id: visa, p_amount: 10, ...invested });
    const planned = await save(ben, { p_wallet_id: visa, p_amount: 20, p_occurred_on: day(5) });
    await transfer(ben, bank, visa, 30);
    await db.call(ben, 'pay_debt', { p_liability: card, p_amount: 45, p_interest: 5, p_date: day(-1) });
    const withdrawn = { p_asset_id: fund, p_amount: 50, p_date: day(-1), p_wallet_id: bank };
    const optional = { p_note: null, p_contributor: null, p_foreign_amount: null, p_value_before: null };
    await db.call(ben, 'wealth_withdraw_to_wallet', { ...withdrawn, ...optional });

    const state = async () => [
      await home.worth(fund),
      await home.owed(card),
      await home.balance(bank),
      await home.balance(visa),
      await db.admin(
        `select entry.amount, goal_id, asset_cashflow_id, from_wealth, liability_id, direction
         from hf_transactions as entry left join debt_payments as movement on movement.id = debt_payment_id
         where owner_id = $1 order by entry.amount`,
        [ben],
      ),
    ];
    const before = await state();
    const member = await home.one<string>(`select id from family_members where user_id = $1`, ben);
    await db.call(anna, 'unlink_member_account', { p_member_id: member });
    await home.comeBack(ben, member);
    assert.deepEqual(await state(), before);
    await db.call(ben, 'delete_cashflow', {
      p_id: await home.one(
        `select asset_cashflow_id from hf_transactions where from_wealth and amount = 50 and owner_id = $1`,
        ben,
      ),
    });
    assert.deepEqual([await home.worth(fund), await home.balance(bank)], [[1010, 1010], 465]);

    // Whoever may only look at the household's debts has a card of their own, and goes on using it.
    await remove(ben, planned);
    await db.call(anna, 'unlink_member_account', { p_member_id: member });
    await home.comeBack(ben, member, 'viewer');
    await save(ben, { p_wallet_id: visa, p_amount: 15 });
  });

  it('keep what the entries of somebody who left were spent on', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const wallet = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: wallet, p_user: ben, p_role: 'add' });
    for (const person of [anna, ben]) await db.call(person, 'hf_ensure_default_categories');
    const starter = (person: string, key: string) =>
      home.one<string>(`select id from hf_categories where owner_id = $1 and default_key = $2`, person, key);
    const { id: tea } = await db.call<{ id: string }>(ben, 'hf_save_category', {
      p_id: null,
      p_kind: 'expense',
      p_name: 'Tea',
      p_parent_id: await starter(ben, 'food'),
      p_parent_set: true,
    });
    const spend = (category: string) =>
      save(ben, { p_wallet_id: wallet, p_amount: 1, p_category_id: category });
    const { id: kindergarten } = await db.call<{ id: string }>(ben, 'hf_save_category', {
      p_id: null,
      p_kind: 'expense',
      p_name: 'Kindergarten',
    });
    const [groceries, drink] = [await spend(await starter(ben, 'groceries')), await spend(tea)];
    const [may, june] = [await spend(kindergarten), await spend(kindergarten)];
    const member = await home.one(`select id from family_members where user_id = $1`, ben);
    await db.call(anna, 'unlink_member_account', { p_member_id: member });
    const categoryOf = (entry: string) =>
      home.one(`select category_id from hf_transactions where id = $1`, entry);
    assert.equal(await categoryOf(groceries), await starter(anna, 'groceries'));
    assert.equal(await categoryOf(drink), await starter(anna, 'food')); // She has no tea, only what it is part of.
    // She had nothing like it.
    const own = await home.one(
      `select id from hf_categories where owner_id = $1 and name = 'Kindergarten'`,
      anna,
    );
    assert.deepEqual([await categoryOf(may), await categoryOf(june)], [own, own]);
    // It was not she who spent it.
    const [whose] = await db.admin(`select inherited, in_wealth from hf_transactions where id = $1`, [drink]);
    assert.deepEqual(whose, { inherited: true, in_wealth: false });
  });

  for (const way of ['removed', 'left behind'] as const)
    it(`are private again once their owner is ${way}`, async () => {
      const { anna, ...home } = await household();
      const ben = await home.join('Ben');
      const wallet = await home.wallet(ben, 'Joint', 1, { p_shared: true });
      await db.call(ben, 'hf_save_settings', { p_include_in_wealth: true });
      const member = await home.one(`select id from family_members where user_id = $1`, ben);
      if (way === 'removed') await db.call(anna, 'unlink_member_account', { p_member_id: member });
      else await db.call(anna, 'delete_my_account', { p_role: 'owner' });
      assert.equal(await home.one(`select shared from hf_wallets where id = $1`, wallet), false);
      // Nor does the next household hear what they earn and spend.
      const settings = `select include_in_wealth from hf_user_settings where user_id = $1`;
      assert.equal(await home.one(settings, ben), false);
    });
});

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

describe('reconciling and importing', () => {
  it('takes back a mistyped balance, also one that was confirmed, and leaves other days as they were', async () => {
    const home = await household();
    const { anna } = home;
    for (const [p_on, held] of [
      ['2025-03-12', 800],
      ['2025-03-10', 8000], // What was said of the day after stays.
    ] as const) {
      const wallet = await home.wallet(anna, `Corrected for ${p_on}`, 1000);
      await save(anna, { p_wallet_id: wallet, p_amount: 100, p_occurred_on: '2025-03-01' });
      const reconcile = (p_actual: number, p_on: string, p_slip?: unknown) =>
        db.call<Row>(anna, 'hf_rebalance_wallet', { p_wallet: wallet, p_actual, p_on, p_slip });
      const { txn_id: slip } = await reconcile(8000, '2025-03-10');
      await reconcile(8000, '2025-03-11');
      const { txn_id: _, ...answer } = await reconcile(800, p_on, slip);
      const opening = await home.one('select opening_balance from hf_wallets where id = $1', wallet);
      const left = [answer, opening, await home.balance(wallet)];
      assert.deepEqual(left, [{ mode: 'txn', diff: -100 }, 1000, held], p_on);
      const lunch = await save(anna, { p_wallet_id: wallet, p_amount: 5, p_occurred_on: '2025-03-12' });
      // Gone already, from another phone, or no adjustment.
      for (const other of [slip, lunch])
        assert.equal(await hintOf(reconcile(900, '2025-03-12', other)), 'entry_changed');
    }
  });

  it('brings a wallet to the real balance of a day, or to the total of a file', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    let latest = '';
    for (const entry of [
      { p_kind: 'income', category: 'salary', p_amount: 50, p_occurred_on: '2025-03-01' },
      { p_amount: 30, p_occurred_on: '2025-03-10' },
      { p_amount: 20, p_occurred_on: '2025-03-20' },
    ]) {
      latest = await save(anna, { ...entry, p_wallet_id: wallet });
    }
    const reconcile = (id: string, actual: number | null, on = '2025-03-15') =>
      db.call<Row>(anna, 'hf_rebalance_wallet', { p_wallet: id, p_actual: actual, p_on: on });

    const { txn_id: id, ...answer } = await reconcile(wallet, 90);
    assert.deepEqual([answer, await home.balance(wallet)], [{ mode: 'txn', diff: -30 }, 70]);
    const [entry] = await db.admin(
      `select kind, amount, occurred_on, category_id from hf_transactions where id = $1`,
      [id],
    );
    assert.deepEqual(entry, {
      kind: 'expense',
      amount: 30,
      occurred_on: '2025-03-15',
      category_id: await systemCategory('adjust_out'),
    });
    assert.deepEqual(await reconcile(wallet, 90.4), { mode: 'none', diff: 0, txn_id: null });
    for (let run = 0; run < 2; run++) {
      await db.call(anna, 'hf_import_set_opening', { p_wallet: wallet, p_balance: 500, p_on: '2025-03-10' });
      assert.equal(await home.balance(wallet), 450);
    }
    const unused = await home.wallet(anna, 'Unused', 100);
    assert.deepEqual(await reconcile(unused, 90), { mode: 'opening', diff: -10, txn_id: null });
    assert.equal(await home.balance(unused), 90);
    // Before its first entry only the opening balance can be wrong, as when a zero was forgotten.
    assert.deepEqual(await reconcile(wallet, 5000, '2025-03-01'), {
      mode: 'opening',
      diff: 4470,
      txn_id: null,
    });
    // Or when it contained already what was recorded of older days: no money came or went.
    await db.call(anna, 'hf_rebalance_wallet', {
      p_wallet: wallet,
      p_actual: 90,
      p_on: day(0),
      p_opening: true,
    });
    assert.deepEqual(
      [await home.balance(wallet), await reconcile(wallet, 90, day(0))],
      [90, { mode: 'none', diff: 0, txn_id: null }],
    );
    await remove(anna, latest);
    assert.equal(await home.balance(wallet), 90);
    await save(anna, { p_amount: 20, p_occurred_on: '2025-03-20', p_wallet_id: wallet }); // typed anew
    assert.equal(await home.balance(wallet), 90);
    assert.equal((await reconcile(wallet, 70, '2025-03-25'))['mode'], 'txn');
    assert.equal(await home.balance(wallet), 90);
    const row = { wallet_id: wallet, kind: 'expense', category_id: await systemCategory('other_transfer') };
    const older = [{ ...row, amount: 8000, occurred_on: '2024-03-01' }];
    await db.call(anna, 'hf_import_txns', { p_rows: JSON.stringify(older) });
    assert.equal(await home.balance(wallet), 90);
    assert.equal(await hintOf(reconcile(wallet, 90, day(2))), 'rebalance_future');
    assert.equal(await hintOf(reconcile(wallet, null)), 'rebalance_no_amount');
  });

  it('keeps the balance that was said when older entries are put right', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, cash] = [await home.wallet(anna, 'Bank', 1000), await home.wallet(anna, 'Cash', 500)];
    const fund = await home.asset('Fund', 1000);
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where owner_id = $1`, [
      anna,
    ]);
    const lunch = { p_wallet_id: bank, p_amount: 300, p_occurred_on: day(-9) };
    const id = await save(anna, lunch); // 30, with a zero too many
    const withdraw = (p_amount: number) =>
      db.call<string>(anna, 'wealth_withdraw_to_wallet', {
        ...{ p_asset_id: fund, p_amount, p_date: day(-8), p_note: null, p_contributor: null },
        ...{ p_foreign_amount: null, p_value_before: null, p_wallet_id: cash },
      });
    const withdrawn = await withdraw(50);
    const reconcile = (wallet: string, actual: number, on: string) =>
      db.call(anna, 'hf_rebalance_wallet', { p_wallet: wallet, p_actual: actual, p_on: on });
    await reconcile(bank, 950, day(-5)); // 20 are still unexplained
    await reconcile(bank, 940, day(-2));
    await reconcile(cash, 505, day(-5));
    const later = await save(anna, { ...lunch, p_amount: 40, p_occurred_on: day(-1) }); // spent since

    const gaps = async (wallet: string) => {
      const rows = await db.admin<{ gap: number }>(
        `select case system_key when 'adjust_in' then amount else -amount end as gap from hf_transactions as entry
         join hf_categories as category on category.id = category_id and category.kind = entry.kind
         where wallet_id = $1 and system_key like 'adjust%' order by occurred_on`,
        [wallet],
      );
      return [await home.balance(wallet), ...rows.map(({ gap }) => gap)];
    };
    assert.deepEqual(
      [await gaps(bank), await gaps(cash)],
      [
        [900, 250, -10],
        [505, -45],
      ],
    );
    let remembered = '';
    for (const [what, change, left] of [
      ['another amount', () => save(anna, { ...lunch, p_id: id, p_amount: 30 }), [900, -20, -10]],
      [
        'another day',
        () => save(anna, { ...lunch, p_id: id, p_amount: 30, p_occurred_on: day(-3) }),
        [900, -50, 20],
      ],
      [
        'nothing unexplained',
        () => save(anna, { ...lunch, p_id: id, p_amount: 50, p_occurred_on: day(-5) }),
        [900, -10],
      ],
      [
        'on the day itself',
        () => save(anna, { ...lunch, p_id: id, p_amount: 40, p_occurred_on: day(-5) }),
        [900, -10, -10],
      ],
      ['the balance it began with', () => reconcile(bank, 1020, day(-20)), [900, -30, -10]],
      ['deleted', () => remove(anna, id), [900, -70, -10]],
      ['recorded since', () => remove(anna, later), [940, -70, -10]],
      [
        'remembered now',
        () => save(anna, { ...lunch, p_amount: 50 }).then((made) => (remembered = made)),
        [940, -20, -10],
      ],
      ['more than was missing', () => save(anna, { ...lunch, p_amount: 50 }), [940, 30, -10]],
      ['forgotten again', () => remove(anna, remembered), [940, -20, -10]],
      [
        'forgotten on the last day',
        () =>
          save(anna, { ...lunch, p_amount: 5, p_occurred_on: day(-2) }).then((made) => (remembered = made)),
        [940, -20, -5],
      ],
      ['spent since', () => save(anna, { ...lunch, p_amount: 5, p_occurred_on: day(-1) }), [935, -20, -5]],
      ['as of yesterday', () => reconcile(bank, 930, day(-1)), [930, -20, -5, -5]],
      [
        'remembered today',
        () => save(anna, { ...lunch, p_amount: 5, p_occurred_on: day(-1) }),
        [930, -20, -5],
      ],
    ] as const) {
      await change();
      assert.deepEqual(await gaps(bank), left, what);
    }
    // What was moved between two reconciled wallets is missing in both.
    const moved = { p_kind: 'transfer', p_wallet_id: bank, p_to_wallet_id: cash, p_category_id: null };
    const withdrawal = await save(anna, { ...moved, p_amount: 30, p_occurred_on: day(-9) });
    assert.deepEqual(
      [await gaps(bank), await gaps(cash)],
      [
        [930, 10, -5],
        [505, -75],
      ],
    );
    await remove(anna, withdrawal);
    await db.call(anna, 'update cashflows', { id: withdrawn, amount: 20 });
    assert.deepEqual(await gaps(cash), [505, -15]);
    await db.call(anna, 'delete_cashflow', { p_id: withdrawn });
    assert.deepEqual(await gaps(cash), [505, 5]);
    const again = await withdraw(20);
    assert.deepEqual(await gaps(cash), [505, -15]);
    await db.call(anna, 'delete_cashflow', { p_id: again });

    // Whoever remembers what an adjustment was spent on does not take back what was said.
    const adjustment = await home.one<string>(
      `select entry.id from hf_transactions as entry join hf_categories as category on category.id = category_id
       where wallet_id = $1 and system_key = 'adjust_out' and amount = 5`,
      bank,
    );
    await save(anna, { ...lunch, p_id: adjustment, p_amount: 5, p_occurred_on: day(-2) });
    assert.deepEqual(await gaps(bank), [930, -20]);
    await remove(anna, remembered);
    assert.deepEqual(await gaps(bank), [930, -20, -5]);
    // An earlier day was put right by mistake: days after it hold what was said of them, then and afterwards.
    const mistaken = (await reconcile(bank, 800, day(-7))) as { txn_id: string };
    assert.deepEqual(await gaps(bank), [930, -170, 150, -5]);
    await remove(anna, mistaken.txn_id);
    assert.deepEqual(await gaps(bank), [930, -20, -5]);
    // Or on what a part of it was.
    const surplus = await home.one<string>(
      `select id from hf_transactions where wallet_id = $1 and kind = 'income' and amount = 5`,
      cash,
    );
    const found = { p_kind: 'income', category: 'other_income', p_wallet_id: cash, p_occurred_on: day(-5) };
    await save(anna, { ...found, p_id: surplus, p_amount: 3 });
    assert.deepEqual(await gaps(cash), [505, 2]);
    // A balance that was right has been said, too.
    const twice = await save(anna, { p_wallet_id: cash, p_amount: 20, p_occurred_on: day(-3) });
    assert.equal(((await reconcile(cash, 485, day(-1))) as Row)['mode'], 'none');
    await remove(anna, twice);
    assert.deepEqual(await gaps(cash), [485, 2, -20]);
  });

  it('takes cash that is typed the day after it was counted for what was found then', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 9000);
    const purses = [
      { name: 'drawn before', counted: 2200, held: 2200 },
      { name: 'drawn after', counted: 450, held: 2450 },
    ];
    for (const { name, counted, held } of purses) {
      const purse = await home.wallet(anna, name, 500);
      await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [purse]);
      const lunch = { p_wallet_id: purse, p_amount: 10 };
      await save(anna, { ...lunch, p_occurred_on: day(-9) });
      await db.call(anna, 'hf_rebalance_wallet', { p_wallet: purse, p_actual: counted, p_on: day(-1) });
      await db.admin(
        `update hf_transactions set typed_on = occurred_on, created_at = now() - interval '12 hours'
         where wallet_id = $1 and occurred_on = $2`,
        [purse, day(-1)],
      );
      const drawn = { p_kind: 'transfer', p_category_id: null, p_wallet_id: bank, p_to_wallet_id: purse };
      await save(anna, { ...drawn, p_amount: 2000, p_occurred_on: day(-1) });
      assert.equal(await home.balance(purse), held, name);
    }
    assert.equal(await home.balance(bank), 5000);
  });

  it('lets what is remembered of the first days fit into the starting balance that was corrected', async () => {
    const home = await household();
    const { anna } = home;
    const purse = await home.wallet(anna, 'Purse', 500);
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [purse]);
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: purse, p_actual: 450, p_on: day(-5) });
    const spent = { p_wallet_id: purse, p_amount: 50, p_occurred_on: day(-9) };
    for (const more of [{}, {}, { p_kind: 'income', category: 'refund' }]) {
      await save(anna, { ...spent, ...more });
      assert.equal(await home.balance(purse), 450);
    }

    // Not into one that was typed anew since: that had nothing missing.
    const box = await home.wallet(anna, 'Box', 500);
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: box, p_actual: 450, p_on: day() });
    await home.wallet(anna, 'Box', 500, { p_id: box });
    await save(anna, { ...spent, p_wallet_id: box, p_occurred_on: day(-1) });
    assert.equal(await home.balance(box), 450);

    // Nor does an earlier day that is put right take back what was said of a later one.
    const tin = await home.wallet(anna, 'Tin', 500);
    await save(anna, { ...spent, p_wallet_id: tin, p_occurred_on: day(-3) });
    for (const [p_actual, p_on] of [
      [450, day(-1)],
      [480, day(-9)],
    ])
      await db.call(anna, 'hf_rebalance_wallet', { p_wallet: tin, p_actual, p_on });
    assert.equal(await home.balance(tin), 450);

    // In a wallet that was made with older entries today, it counts in place of the adjustment, not besides.
    const filled = await home.wallet(anna, 'New', 500);
    await save(anna, { ...spent, p_wallet_id: filled, p_amount: 30 });
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: filled, p_actual: 420, p_on: day() });
    await save(anna, { ...spent, p_wallet_id: filled, p_occurred_on: day(-3) });
    const all = await home.one<number>(
      'select sum(amount) from hf_transactions where wallet_id = $1',
      filled,
    );
    assert.deepEqual([await home.balance(filled), all], [420, 80]);
  });

  it('takes an entry that is corrected as if it had been typed like that at once', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, cash] = [await home.wallet(anna, 'Bank', 500), await home.wallet(anna, 'Cash', 500)];
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [bank]);
    const today = await todayOf(anna);
    const before = (days: number) =>
      new Date(Date.parse(today) - days * 86_400_000).toISOString().slice(0, 10);
    const reconcile = (p_actual: number) =>
      db.call(anna, 'hf_rebalance_wallet', { p_wallet: bank, p_actual, p_on: today });
    await save(anna, { p_wallet_id: bank, p_amount: 10, p_occurred_on: before(9) });
    await reconcile(450); // 40 are missing
    const held: number[] = [];
    const put = async (days: number, id?: string, more: Row = {}) => {
      const lunch = { p_wallet_id: bank, p_amount: 30, p_occurred_on: before(days) };
      const saved = await save(anna, { ...lunch, p_id: id ?? null, ...more });
      held.push(await home.balance(bank));
      return saved;
    };
    // Typed for yesterday, or for a day before there was a wallet, it may be of today all the same.
    for (const first of [1, 30]) {
      const wrong = await put(first);
      await put(0, wrong);
      await db.call(anna, 'hf_delete_transaction', { p_id: wrong });
    }
    assert.deepEqual(held.splice(0), [450, 420, 450, 420]);
    const income = { p_kind: 'income', category: 'refund' };
    for (const slip of [{ p_amount: 300 }, { p_wallet_id: cash }, income]) {
      const wrong = await put(1, undefined, slip);
      await put(1, wrong);
      await db.call(anna, 'hf_delete_transaction', { p_id: wrong });
    }
    assert.deepEqual(held.splice(0), Array(6).fill(450));
    const id = await put(0);
    const move = (days: number) => put(days, id);
    for (const days of [1, 2, 0, 1, -3, 1, 0]) await move(days);
    assert.deepEqual(held.splice(0), [420, 450, 450, 420, 450, 420, 450, 420]);

    // What is said later stays, wherever the entry goes.
    await reconcile(400);
    for (const days of [1, 0]) await move(days);
    assert.deepEqual(held, [400, 400]);
  });

  it('counts what was to come later and comes early, whatever the wallet was said to hold meanwhile', async () => {
    const home = await household();
    const { anna } = home;
    const today = await todayOf(anna);
    const bank = await home.wallet(anna, 'Bank', 1000);
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [bank]);
    const fund = await home.asset('Fund', 500);
    const rent = { p_wallet_id: bank, p_amount: 100, p_occurred_on: day(3) };
    const [paid, forgotten] = [await save(anna, rent), await save(anna, rent)];
    const withdrawn = await db.call<string>(anna, 'wealth_withdraw_to_wallet', {
      ...{ p_asset_id: fund, p_amount: 40, p_date: day(3), p_note: null, p_contributor: null },
      ...{ p_foreign_amount: null, p_value_before: null, p_wallet_id: bank },
    });
    const reconcile = (p_actual: number, p_on: string) =>
      db.call(anna, 'hf_rebalance_wallet', { p_wallet: bank, p_actual, p_on });
    await reconcile(900, day(-1));
    await reconcile(900, today);
    await save(anna, { ...rent, p_id: paid, p_occurred_on: today });
    await db.call(anna, 'update cashflows', { id: withdrawn, date: today });
    // The other one is what was missing yesterday.
    await save(anna, { ...rent, p_id: forgotten, p_occurred_on: day(-2) });
    assert.equal(await home.balance(bank), 840);
    // Or today.
    const taken = await save(anna, rent);
    await reconcile(740, today);
    await save(anna, { ...rent, p_id: taken, p_occurred_on: today });
    assert.equal(await home.balance(bank), 740);
    // What was only put off by mistake has been in the balance all along.
    const refund = { p_wallet_id: bank, p_kind: 'income', category: 'refund', p_amount: 50 };
    const received = await save(anna, { ...refund, p_occurred_on: day(-1) });
    await reconcile(700, today);
    for (const p_occurred_on of [day(30), day(-1)])
      await save(anna, { ...refund, p_id: received, p_occurred_on });
    assert.equal(await home.balance(bank), 700);
    // A loan that is older than its wallet is in what somebody says is owed, also if it lay ahead by mistake.
    const [fresh, loan] = [await home.wallet(anna, 'New', 0), await home.debt('Loan', 900)];
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: fresh, p_actual: 50, p_on: today });
    const borrow = { p_wallet_id: fresh, p_kind: 'income', category: 'borrow', p_amount: 100 };
    const lent = { ...borrow, p_debt_link: true, p_debt_liability: loan };
    const borrowed = await save(anna, { ...lent, p_occurred_on: day(-5) });
    await save(anna, { ...lent, p_id: borrowed, p_occurred_on: day(30) });
    await db.call(anna, 'update liabilities', { id: loan, current_balance: 700 + 100 });
    await save(anna, { ...lent, p_id: borrowed, p_occurred_on: day(-5) });
    assert.equal(await home.owed(loan), 700);
  });

  it('takes what is typed anew for what was deleted, whatever was missing besides', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, fund] = [await home.wallet(anna, 'Bank', 1000), await home.asset('Fund', 500)];
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [bank]);
    const salary = { p_kind: 'income', category: 'salary', p_amount: 3200, p_occurred_on: day(-9) };
    const saving = { category: 'invest', p_amount: 200, p_occurred_on: day(-8), p_link_asset: true };
    const entries = [salary, { ...saving, p_asset_id: fund }].map((entry) => ({
      ...entry,
      p_wallet_id: bank,
    }));
    const ids: string[] = [];
    for (const entry of entries) ids.push(await save(anna, entry));
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: bank, p_actual: 3990, p_on: day(-1) });
    await db.call(anna, 'revalue_asset', { p_asset: fund, p_new_value: 720 });
    const held = async () => [await home.balance(bank), await home.worth(fund)];

    for (const [place, entry] of entries.entries()) {
      await remove(anna, ids[place]!);
      await save(anna, entry);
      assert.deepEqual(await held(), [3990, [720, 700]]);
    }
    await save(anna, entries[0]!); // another one
    assert.deepEqual(await held(), [3990, [720, 700]]);

    // Of today, too, unless the wallet has been right without it.
    const today = await todayOf(anna);
    const coffee = { p_wallet_id: bank, p_amount: 5, p_occurred_on: today };
    const [drunk, twice] = [await save(anna, coffee), await save(anna, coffee)];
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: bank, p_actual: 3985, p_on: today });
    await remove(anna, twice);
    await save(anna, coffee);
    assert.equal(await home.balance(bank), 3980);
    await remove(anna, drunk);
    await save(anna, coffee);
    assert.equal(await home.balance(bank), 3980);

    // What was said after the deletion has it in it only if as much was missing.
    const lunch = { ...coffee, p_amount: 50 };
    for (const [missing, paid] of [
      [30, 50],
      [60, 0],
    ] as const) {
      await remove(anna, await save(anna, lunch));
      const p_actual = (await home.balance(bank)) - missing;
      await db.call(anna, 'hf_rebalance_wallet', { p_wallet: bank, p_actual, p_on: today });
      await save(anna, lunch);
      assert.equal(await home.balance(bank), p_actual - paid);
    }
  });

  it('opens an explained gap again when whoever noted it has gone, and the goal it was for', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const bank = await home.wallet(anna, 'Bank', 1000, { p_shared: true });
    await db.admin(`update hf_wallets set created_at = now() - interval '20 days' where id = $1`, [bank]);
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: bank, p_user: ben, p_role: 'add' });
    const goal = await home.one<string>(
      `insert into goals (family_id, name, type, target_date) values ($1, 'Trip', 'SaveUp', '2040-01-01') returning id`,
      home.family,
    );
    const missing = { p_wallet_id: bank, p_amount: 30, p_occurred_on: day(-2) };
    await save(ben, { ...missing, category: 'adjust_out', p_goal_set: true, p_goal_id: goal });
    const remembered = await save(anna, { ...missing, p_occurred_on: day(-9) });
    await db.call(anna, 'delete goals', { id: goal });
    await db.call(ben, 'delete_my_account', { p_role: 'full' });

    await remove(anna, remembered);
    assert.deepEqual(
      await db.admin(`select owner_id, amount from hf_transactions where wallet_id = $1`, [bank]),
      [{ owner_id: anna, amount: 30 }],
    );
    const older = { ...missing, p_occurred_on: day(-9) };
    await save(anna, older); // remembered again
    const another = { ...older, p_id: await save(anna, { ...older, p_amount: 5 }) };
    await save(anna, { ...another, p_amount: 8 });
    assert.equal(await home.balance(bank), 970);
  });

  it('takes a batch whole or not at all', async () => {
    const home = await household();
    const { anna } = home;
    const [from, to] = [await home.wallet(anna, 'From', 0), await home.wallet(anna, 'To', 0)];
    const ben = await home.join('Ben');
    const bens = await home.wallet(ben, 'Shared', 0, { p_shared: true });
    await db.call(ben, 'hf_set_wallet_member_role', { p_wallet: bens, p_user: anna, p_role: 'full' });
    const [salary, card] = [await systemCategory('salary'), await systemCategory('card_charge')];
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', {
      p_name: 'Visa',
      p_mode: 'new',
      p_balance: 0,
    });
    const row = {
      wallet_id: from,
      to_wallet_id: null,
      kind: 'income',
      amount: 10,
      category_id: salary,
      note: ' Pay ',
      occurred_on: '2025-03-01',
      tags: ['work', 'Work'],
    };
    const moved = { ...row, kind: 'transfer', category_id: null, to_wallet_id: to, amount: 3 };
    const send = (rows: Row[]) => db.call<number>(anna, 'hf_import_txns', { p_rows: JSON.stringify(rows) });

    for (const [bad, hint] of [
      [{ ...row, wallet_id: bens }, 'import_bad_wallet'],
      [{ ...row, wallet_id: visa }, 'import_bad_wallet'],
      [{ ...moved, to_wallet_id: bens }, 'import_bad_wallet'],
      [{ ...row, amount: 0.001 }, 'amount_positive'],
      [{ ...row, kind: 'expense' }, 'bad_category'],
      [{ ...row, category_id: null }, 'bad_category'],
      [{ ...row, kind: 'expense', category_id: card }, 'hf_card_category'],
    ] as const) {
      assert.equal(await hintOf(send([row, bad])), hint);
    }
    assert.match(
      (await refusalOf(send([{ ...moved, to_wallet_id: from }]))).message,
      /^Ví nguồn và ví đích phải khác nhau/,
    );
    assert.equal(await hintOf(send(Array.from({ length: 1001 }, () => row))), 'import_batch_size');
    assert.deepEqual([await home.balance(from), await home.balance(to)], [0, 0]);

    assert.equal(await send([...Array.from({ length: 999 }, () => row), moved]), 1000);
    assert.deepEqual([await home.balance(from), await home.balance(to)], [9987, 3]);
    const [stored] = await db.admin(`select note, tags from hf_transactions where wallet_id = $1 limit 1`, [
      from,
    ]);
    assert.deepEqual(stored, { note: 'Pay', tags: ['work', 'MoneyLover'] });
    const named = await db.admin(`select lower(name) as name from hf_tags where owner_id = $1 order by 1`, [
      anna,
    ]);
    assert.deepEqual(named, [{ name: 'moneylover' }, { name: 'work' }]);

    // Numbered rows are stored up to their number: another window may have sent them already.
    const numbered = [1, 2].flatMap((copy) => [
      { ...moved, occurred_on: '2025-03-02', copy },
      { ...row, occurred_on: '2025-03-02', copy },
    ]);
    assert.equal(await send(numbered.slice(0, 3)), 3);
    assert.equal(await send(numbered), 1);
    assert.equal(await send(numbered), 0);
    // The same amount the other way is another entry.
    const paidBack = { kind: 'expense', category_id: await systemCategory('other_transfer') };
    assert.equal(await send([{ ...row, ...paidBack, occurred_on: '2025-03-02', copy: 1 }]), 1);
    assert.equal(await home.balance(to), 9);

    // A wallet that kept its balance some days ago takes what is older as its past, until a file says what it holds.
    const more = (on: string, p_unchanged: string[] = []) =>
      db.call(anna, 'hf_import_txns', { p_rows: JSON.stringify([{ ...row, occurred_on: on }]), p_unchanged });
    const held = await home.balance(from);
    await more(day(-20), [from]);
    await db.admin(
      `update private.explained_gaps set occurred_on = occurred_on - 9, created_at = created_at - interval '9 days'
       where wallet_id = $1`,
      [from],
    );
    await more(day(-5));
    assert.equal(await home.balance(from), held + 10);
    await db.call(anna, 'hf_import_set_opening', { p_wallet: from, p_balance: 0, p_on: day(-30) });
    await more(day(-19));
    assert.equal(await home.balance(from), 30);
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
    await db.call(anna, 'hf_rebalance_wallet', { p_wallet: wallets[0], p_actual: 50, p_on: '2025-03-11' });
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

  it('averages what the sharing accounts earned and spent in complete months', async () => {
    const home = await household();
    const { anna } = home;
    await home.join('Ben');
    const wallet = await home.wallet(anna, 'Bank', 0);
    const loan = await home.debt('Loan', 1000);
    const month = (back: number, date: number) => {
      const today = new Date();
      return new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth() - back, date))
        .toISOString()
        .slice(0, 10);
    };
    const add = (back: number, more: Row & { category?: string }, date = 5) =>
      save(anna, { p_wallet_id: wallet, p_occurred_on: month(back, date), ...more });
    await add(2, { p_kind: 'income', category: 'salary', p_amount: 300 });
    await add(2, { p_amount: 100 });
    await add(4, { p_amount: 50 });
    await add(4, {
      p_amount: 60,
      category: 'debt_repay',
      p_debt_link: true,
      p_debt_liability: loan,
      p_debt_interest: 10,
    });
    await add(3, { p_amount: 999, category: 'invest' });
    await add(2, { p_amount: 999, p_in_wealth: false });
    await add(-2, { p_amount: 999 });
    const average = async () =>
      (await db.asPerson(anna, (ask) => ask(`select * from hf_family_flow_avg(3)`)))[0];
    assert.deepEqual(await average(), { members: 2, opted_in: 0, months: 0, avg_income: 0, avg_expense: 0 });
    await db.call(anna, 'hf_save_settings', { p_include_in_wealth: true });
    assert.deepEqual(await average(), {
      members: 2,
      opted_in: 1,
      months: 2,
      avg_income: 150,
      avg_expense: 80,
    });
    // Of the month in which the books begin the first weeks are missing.
    await add(5, { p_amount: 2 }, 20);
    assert.equal((await average())?.avg_expense, 80);
    // Amounts of two currencies are no sum.
    await db.admin(`update hf_user_settings set data_currency = 'EUR' where user_id = $1`, [anna]);
    assert.deepEqual(await average(), { members: 2, opted_in: 0, months: 0, avg_income: 0, avg_expense: 0 });
  });
});
