/*
 * Runs credit-card wallets kept in Spending against the debts in Wealth they are linked to, and
 * checks that both sides agree. Each test starts from a household of its own, links or creates a
 * card wallet, then changes entries through Spending calls such as save and transfer or Wealth
 * calls such as pay_debt and charge_debt. After a change it compares home.owed, positive while
 * money is owed, with home.balance, negative for the same sum. Calls that must be refused go
 * through hintOf, which yields the error hint. Steps within a test build on the totals left by the
 * steps before, so moving or dropping one shifts the numbers expected after it.
 */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';

import { day, type Row } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import { household, reconcile, remove, save, todayOf, transfer } from './spending-household.ts';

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
    // Reads the debt first and the wallet second. The two are in step when the numbers cancel out,
    // as in [500, -500].
    const both = async () => [await home.owed(debt), await home.balance(visa)];
    const movements = () =>
      db.admin(
        `select direction, amount, interest from debt_payments where liability_id = $1 order by date`,
        [debt],
      );

    // The wallet stands at -300 - 200 = -500 while the debt says 450. With p_keep 'wallet' the
    // debt is raised to 500, and this correction must not show up as a row in debt_payments.
    await db.call(anna, 'hf_link_card_wallet', {
      p_wallet: visa,
      p_mode: 'existing',
      p_keep: 'wallet',
      p_liability: debt,
    });
    assert.deepEqual([await both(), await movements()], [[500, -500], []]);

    const spent = await save(anna, { p_wallet_id: visa, p_amount: 120 });
    // Remembers which debt_payments row belongs to the purchase, so that the later edit to 150 can
    // be shown to change that same row rather than put another in its place.
    const spentMovement = await home.one<string>(
      `select debt_payment_id from hf_transactions where id = $1`,
      spent,
    );
    assert.deepEqual(await both(), [620, -620]);
    // A transfer into the card counts as a repayment: 620 - 400 = 220 still owed, and the bank
    // falls from 1000 to 600.
    const paid = await transfer(anna, bank, visa, 400, { p_occurred_on: '2025-03-13' });
    assert.deepEqual([await both(), await home.balance(bank)], [[220, -220], 600]);

    await save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 150 });
    assert.deepEqual(await both(), [250, -250]);
    assert.equal(await home.one(`select amount from debt_payments where id = $1`, spentMovement), 150);

    // Of the 100 paid from cash, 10 is interest, so the debt falls by only 90, from 250 to 160.
    // Cash loses the full 100.
    const repaid = await db.call<string>(anna, 'pay_debt', {
      p_liability: debt,
      p_amount: 100,
      p_date: '2025-03-14',
      p_asset: cash,
      p_interest: 10,
    });
    // A payment made in Wealth creates its own entry in the card wallet, marked from_wealth. That
    // entry carries the 90 that reduced the debt, not the 100 that was paid.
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
    // Changes nothing but the interest and reads the mirrored entry again: 100 - 25 = 75, then 100
    // - 10 = 90. The second call restores the interest of 10, which the totals further down rely
    // on.
    const withInterest = async (p_interest: number) => {
      const edit = { p_id: repaid, p_amount: 100, p_date: '2025-03-14', p_interest };
      await db.call(anna, 'edit_debt_payment', edit);
      return home.one(`select amount from hf_transactions where id = $1`, mirrored!.id);
    };
    assert.deepEqual([await withInterest(25), await withInterest(10)], [75, 90]);

    // Removing the transfer undoes both of its sides: 160 + 400 = 560 is owed again and the bank
    // is back at 1000.
    await remove(anna, paid);
    assert.deepEqual([await both(), await home.balance(bank)], [[560, -560], 1000]);

    // Only 560 is owed, so a transfer of 600 would leave the card with money of its own and is
    // refused.
    assert.equal(await hintOf(transfer(anna, bank, visa, 600)), 'hf_card_positive');
    // An entry mirrored from Wealth can be neither edited nor removed from the Spending side; it
    // follows the payment it came from.
    const mirror = {
      p_id: mirrored!.id,
      p_kind: 'income',
      category: 'card_payment',
      p_wallet_id: visa,
      p_amount: 95,
    };
    assert.equal(await hintOf(save(anna, mirror)), 'hf_card_locked');
    assert.equal(await hintOf(remove(anna, mirrored!.id)), 'hf_card_locked');
    // The lock works in the other direction too: the movement of a purchase made in Spending
    // cannot be edited through the debt.
    const wealthEdit = { p_id: spentMovement, p_amount: 1, p_date: '2025-03-12' };
    assert.equal(await hintOf(db.call(anna, 'edit_debt_payment', wealthEdit)), 'hf_debt_locked');
    // Raising the entry from before the link by 50 leaves both totals alone. The wallet's opening
    // balance takes up the difference, from -300 to -250, which is checked after the unlinking:
    // -250 - 250 - 150 + 90 = -560.
    await save(anna, { ...early, p_id: old, p_amount: 250 });
    assert.deepEqual([await both(), await home.balance(bank)], [[560, -560], 1000]);

    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    assert.deepEqual(await both(), [560, -560]);
    assert.equal(await home.one(`select opening_balance from hf_wallets where id = $1`, visa), -250);
    // Once unlinked, the two sides part: a purchase of 40 takes the wallet to -600 while the debt
    // stays at 560.
    await save(anna, { p_wallet_id: visa, p_amount: 40 });
    assert.deepEqual(await both(), [560, -600]);
    // What stays on the debt is the purchase at its edited amount and the payment from cash. The
    // removed transfer left no row, and neither the entry from before the link nor the 40 bought
    // afterwards ever got one.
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
      // Sets the stored balance directly, whatever the scheduled payment did to it. A stored 470
      // already has the 30 that lies ahead taken off, so it stands for 500 today; with 450 the
      // wallet's 500 wins.
      await db.admin(`update liabilities set current_balance = $2 where id = $1`, [debt, stored]);
      // Either way 500 is owed today, so the debt ends at 500 + 50 - 30 = 520. The wallet shows
      // -550, because its balance counts its own scheduled 50 but not the repayment planned in
      // Wealth.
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
      // Unlinking takes the wallet's scheduled 50 off the debt again, 520 - 50 = 470, and leaves
      // the wallet's balance untouched.
      assert.deepEqual([await home.owed(debt), await home.balance(visa)], [470, -550]);
    });

  it('owes the same today whatever lies ahead on either side', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -400, { p_kind: 'credit_card' });
    const [card, loan] = [await home.debt('Visa', 500, 'CreditCard'), await home.debt('Loan', 1000)];
    const old = await save(anna, { p_wallet_id: visa, p_amount: 100 });
    // Records a repayment in Spending that is tied to a debt through p_debt_link, in contrast to a
    // transfer into a card wallet.
    const repay = (wallet: string, debt: string, amount: number, on: string) =>
      save(anna, {
        p_wallet_id: wallet,
        category: 'debt_repay',
        p_debt_link: true,
        p_debt_liability: debt,
        p_amount: amount,
        p_occurred_on: on,
      });
    // Two scheduled repayments point in different directions: the bank pays 20 towards the card's
    // debt, and the card itself pays 50 towards a loan. Linking has to lower the card's debt for
    // the first and raise it for the second: 500 - 20 + 50 = 530.
    await repay(bank, card, 20, day(3));
    await repay(visa, loan, 50, day(5));
    const link = { p_wallet: visa, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
    await db.call(anna, 'hf_link_card_wallet', link);
    // The repayment by card is a charge now, no longer tied to the loan. Today 500 are owed, the 50 lie ahead.
    assert.deepEqual(
      [await home.owed(card), await home.owed(loan), await home.balance(visa)],
      [530, 1000, -550],
    );
    // Moving the old purchase to a day ahead must not lower what is owed today. The wallet reads
    // -500 - 50 - 100 = -650. The debt stays at 530, which is still 500 today once the 50 and the
    // 20 ahead are set aside.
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
    // The debt starts at 9500, a figure far from the wallet's 500, and this payment of 5000 was
    // made against that other balance.
    const repaid = { p_liability: card, p_amount: 5000, p_date: '2025-03-10' };
    const mistyped = await db.call<string>(anna, 'pay_debt', repaid);
    const shopped = { p_wallet_id: bank, p_amount: 40 };
    const misplaced = await save(anna, shopped);
    const link = { p_wallet: visa, p_mode: 'existing', p_keep: 'wallet', p_liability: card };
    await db.call(anna, 'hf_link_card_wallet', link);
    // Cutting the payment from 5000 to 500 would normally add 4500 to the debt. Since the link
    // replaced the balance with the wallet's 500, the correction must change neither side, nor
    // leave an entry in the wallet.
    await db.call(anna, 'edit_debt_payment', { p_id: mistyped, p_amount: 500, p_date: '2025-03-10' });
    assert.deepEqual(await both(), [500, -500]);
    assert.deepEqual(await db.admin(`select 1 from hf_transactions where wallet_id = $1`, [visa]), []);
    // Moving the purchase from the bank to the card does count: 500 + 40 = 540.
    await save(anna, { ...shopped, p_id: misplaced, p_wallet_id: visa });
    assert.deepEqual(await both(), [540, -540]);
    // What somebody notes as a difference once the debt decides explains nothing of what changes later.
    await save(anna, { p_wallet_id: visa, category: 'adjust_out', p_amount: 10 });
    // The adjustment of 10 raises what is owed to 550, and cutting the purchase from 40 to 30
    // brings it down to 540. If the adjustment absorbed the edit, the result would stay at 550.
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
    // By day -5 the visa stands at -500 - 300 = -800, so reading -530 off the bill leaves a gap of
    // +270. The 7 spent on day -2 comes after the bill and takes the balance to -537.
    await reconcile(anna, visa, -530, day(-5));
    await reconcile(anna, bank, 900, day(-5));
    await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const put = (p_id: string, p_wallet_id: string, p_amount: number, p_occurred_on = day(-9)) =>
      save(anna, { p_id, p_wallet_id, p_amount, p_occurred_on });
    // The changes are functions so that they run one by one inside the loop, each on the state the
    // last one left. The pair gives the wallet's balance, then the adjustment that closes the gap
    // to the bill. A change dated before the bill moves the adjustment: with 300 corrected to 50
    // the wallet stands at -550 on that day, so the gap shrinks to 20 and the balance stays at
    // -537. A change after the bill moves the balance.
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
      // Gives the adjustment a sign, since the amount is stored without one: income counts as
      // plus, an expense as minus.
      const gap = await home.one(
        `select case entry.kind when 'income' then amount else -amount end from hf_transactions as entry
         join hf_categories as category on category.id = category_id where wallet_id = $1 and system_key like 'adjust%'`,
        visa,
      );
      assert.deepEqual([await home.balance(visa), gap], left, what);
    }
    // The bank has a bill of its own that said 900. The 40 that left it, the 50 that came and the
    // transfer of 15 are all dated before that bill, so its balance has not moved.
    assert.equal(await home.balance(bank), 900);
  });

  it('owes what it seemed to once a bill that was paid too high is put right', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const visa = await home.wallet(anna, 'Visa', -50, { p_kind: 'credit_card' });
    await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const today = { p_occurred_on: await todayOf(anna), p_was_owed: true };
    // With p_was_owed the payment of 500 is accepted although the card shows only 50. The card
    // then counts as having owed the whole sum and ends at 0 instead of +450.
    const p_id = await transfer(anna, bank, visa, 500, today);
    // Edits the same transfer through p_id rather than adding another; fields in more, such as an
    // earlier day, override those in today.
    const corrected = async (amount: number, more: Row = {}) => {
      await transfer(anna, bank, visa, amount, { ...today, p_id, ...more });
      return home.balance(visa);
    };
    assert.deepEqual([await home.balance(visa), await corrected(500, { p_occurred_on: day(-1) })], [0, 0]);
    // As soon as the amount is put right, the original 50 counts again: paying 50 leaves 0, paying
    // 30 leaves 20 owed. Going back to 500 gives 0, so a correction does not use up the mark that
    // the sum was owed.
    assert.deepEqual([await corrected(50), await corrected(30), await corrected(500)], [0, -20, 0]);
    await remove(anna, p_id);
    assert.deepEqual([await home.balance(visa), await home.balance(bank)], [-50, 1000]);
    // Typed again, it is asked about again.
    const again = { ...today, p_was_owed: false };
    assert.equal(await hintOf(transfer(anna, bank, visa, 500, again)), 'hf_card_positive');
  });

  it('owes what follows the day of a bill that was paid too high, and counts the bill when it is typed again', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.oldWallet(anna, 'Bank', 1000);
    const visa = await home.oldWallet(anna, 'Visa', -50, { p_kind: 'credit_card' });
    await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const bill = { p_occurred_on: day(-3) };
    const slip = await transfer(anna, bank, visa, 500, { ...bill, p_was_owed: true });
    // The purchase of 20 falls a day after the overpaid bill, so the extra that was accepted for
    // the bill must not swallow it: the card owes 20.
    await save(anna, { p_wallet_id: visa, p_amount: 20, p_occurred_on: day(-2) });
    assert.equal(await home.balance(visa), -20);
    // Without the bill both the original 50 and the later 20 are owed. A bill of 50 typed again
    // without p_was_owed then settles just the 50 and leaves the 20.
    await remove(anna, slip);
    assert.equal(await home.balance(visa), -70);
    await transfer(anna, bank, visa, 50, bill);
    assert.equal(await home.balance(visa), -20);
  });

  it('owes nothing more once the fee is recorded that made a bill higher', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 1000);
    const today = { p_occurred_on: await todayOf(anna) };
    // Each card owes 450 and is paid 463, so 13 of the bill is not yet explained by any entry and
    // the card stands at 0.
    const paidCard = async (name: string) => {
      const wallet = await home.wallet(anna, name, -450, { p_kind: 'credit_card' });
      await db.call(anna, 'hf_link_card_wallet', { p_wallet: wallet, p_mode: 'new', p_keep: 'wallet' });
      await transfer(anna, bank, wallet, 463, { ...today, p_was_owed: true });
      return wallet;
    };

    const visa = await paidCard('Visa');
    // The first 13 matches the unexplained part and changes nothing. After that purchases count in
    // full: 0, then -13, then -33.
    const owedAfter = async (amount: number) => {
      await save(anna, { p_wallet_id: visa, p_amount: amount, ...today });
      return home.balance(visa);
    };
    // The second one was bought since, as was what costs something else.
    assert.deepEqual([await owedAfter(13), await owedAfter(13), await owedAfter(20)], [0, -13, -33]);

    // The fee explains the difference just as well when it is recorded on the debt in Wealth
    // instead of in the wallet.
    const other = await paidCard('Master');
    const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, other);
    await db.call(anna, 'charge_debt', { p_liability: debt, p_amount: 13, p_date: today.p_occurred_on });
    assert.equal(await home.balance(other), 0);
  });

  it('closes no debt that owes something once its card has gone', async () => {
    const { anna, ...home } = await household();
    const bank = await home.wallet(anna, 'Bank', 1000);
    const card = { p_name: 'Visa', p_mode: 'new', p_balance: 0 };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
    // The charge was planned on the debt and the transfer of the same 50 in the wallet, so
    // together they come to 0. The debt still must not be closed: without the card's transfer, the
    // planned charge would be left owing.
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
    // Dated today so that it counts on top of the 500 given at creation; other tests show that
    // entries from earlier days are taken as part of that sum.
    const spent = await save(anna, { p_wallet_id: visa, p_amount: 100, ...today });
    const movement = `select debt_payment_id from hf_transactions where id = $1`;
    const before = await home.one(movement, spent);
    assert.equal(await home.balance(visa), -600);
    const refund = { p_kind: 'income', category: 'refund', p_wallet_id: visa, p_amount: 100 };
    // The same entry turns from an expense of 100 into an income of 100, so the balance swings by
    // 200, from -600 to -400. Its row on the debt is kept and changes direction, as the unchanged
    // id shows.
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
    // The debt of a linked card cannot be repaid through the category for debts either; money for
    // it reaches the card as a transfer to its wallet.
    const byDebt = save(anna, { ...loan, p_wallet_id: bank, p_amount: 10, p_debt_liability: cardDebt });
    assert.equal(await hintOf(byDebt), 'hf_debt_is_card');
    // An entry that leaves the card leaves its debt too, also for a category that can repay one.
    await save(anna, { p_id: spent, category: 'debt_repay', p_wallet_id: bank, p_amount: 100 });
    assert.deepEqual([await home.balance(visa), await home.one(movement, spent)], [-500, null]);
    // Archiving only puts the wallet away; what it owed stays on record.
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
    // Passing the id of the older payment turns it into a transfer to the card. The bank stays at
    // 800, because the money had already left it, and the card stays at 500, because that figure
    // was given after the payment was made.
    await transfer(anna, bank, visa, 200, { p_id: paid });
    assert.deepEqual([await home.balance(bank), await home.balance(visa)], [800, -500]);

    // Nothing typed says nothing.
    const spent = await save(anna, { p_wallet_id: bank, p_amount: 30 });
    const empty = { p_name: 'Master', p_mode: 'new' };
    const { id: master } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', empty);
    // Without a p_balance there is no stated sum that could already contain the purchase, so the
    // 30 counts in full.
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
      // With 'existing' the 500 comes from a debt already in Wealth, so p_balance is passed as 0.
      // The other two modes state the 500 themselves, and 'none' gets its link in a separate step.
      const known = mode === 'existing' ? await home.debt('Visa', 500, 'CreditCard') : null;
      const card = { p_name: 'Visa', p_mode: mode, p_liability: known, p_balance: known ? 0 : 500 };
      const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
      if (mode === 'none')
        await db.call(anna, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
      const debt = await home.one<string>(`select liability_id from hf_wallets where id = $1`, visa);
      const owed: number[] = [];
      // Waits for a step and then notes what the card owes with the sign turned round, so the
      // lists read as positive sums.
      const then = async (step: Promise<unknown>) => {
        await step;
        owed.push(-(await home.balance(visa)));
      };
      const spent = await save(anna, { p_wallet_id: visa, p_amount: 80 });
      await then(transfer(anna, bank, visa, 30));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 90 }));
      // Only the two steps that date the purchase today move the total: 500 + 90 = 590, then 500 +
      // 70 = 570. Dated back to the earlier day, it is part of the stated 500 again. The splice
      // empties the list for the second round.
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 90, p_occurred_on: today }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70, p_occurred_on: today }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70 }));
      assert.deepEqual(owed.splice(0), [500, 500, 590, 570, 500]);

      // The same holds when the old purchase moves to the bank and back, is deleted, is typed
      // anew, and when the card is unlinked and linked to the same debt again.
      await then(save(anna, { p_id: spent, p_wallet_id: bank, p_amount: 70 }));
      await then(save(anna, { p_id: spent, p_wallet_id: visa, p_amount: 70 }));
      await then(db.call(anna, 'hf_delete_transaction', { p_id: spent }));
      await then(save(anna, { p_wallet_id: visa, p_amount: 70 }));
      await then(db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa }));
      const link = { p_wallet: visa, p_mode: 'existing', p_liability: debt, p_keep: 'wealth' };
      await then(db.call(anna, 'hf_link_card_wallet', link));
      // The last steps repeat the check after a close up to the end of March: adding, correcting
      // and removing an entry must still leave 500 owed.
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
    // The start date is the day of the statement that said 500. It separates purchases the sum
    // already contains from those that come on top.
    const debt = await home.debt('Visa', 500, 'CreditCard', { start_date: day(-5) });
    const card = { p_name: 'Visa', p_mode: 'existing', p_liability: debt };
    const { id: visa } = await db.call<{ id: string }>(anna, 'hf_create_card_wallet', card);
    const buy = (date: string, p_amount: number, p_id: string | null = null) =>
      save(anna, { p_id, p_wallet_id: visa, p_amount, p_occurred_on: date });
    const owed: number[] = [];
    // Hands the result of the step through, so that the id of the purchase can be kept while the
    // total is noted.
    const then = async <T>(step: Promise<T>) => {
      const answer = await step;
      owed.push(await home.owed(debt));
      return answer;
    };
    // A purchase on the statement's own day is already in the 500. The shoes are one entry that
    // moves about: a day later they add 20, then 30, before the statement nothing, and finally 40,
    // which the transfer of 540 settles to 0.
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
    // A starting balance of 0 contains nothing, so even a purchase from before the start date is
    // owed in full, unlike on a card added with a sum.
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
    // The edit adds just a note and does not name the loan again. The repayment must stay tied to
    // it all the same, so the loan remains at 1000 - 100 = 900 and the card at -600.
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
    // The payment is corrected from 20 to 30 with 4 interest, so 26 comes off: 70 - 26 = 44 on
    // both sides.
    const corrected = { p_id: await pay(20), p_amount: 30, p_date: day(), p_interest: 4 };
    await db.call(anna, 'edit_debt_payment', corrected);
    assert.deepEqual([await home.owed(debt), await home.balance(visa)], [44, -44]);
    await pay(44);
    // Closing the paid-off debt archives the wallet with it, as the next check on archived_at
    // shows.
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
    // Bought and removed before the link, so the debt's 700 never contained it. It is typed again
    // at the very end to show that it then counts in full.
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
    // The purchase of 200 was part of the 700 when the link was made. Moving it to the bank must
    // take it off the debt, 700 - 200 = 500, and moving it back must add it just once.
    await save(anna, { p_id: old, p_wallet_id: bank, p_amount: 200, ...today });
    assert.deepEqual(await both(), [500, -500]);
    await save(anna, { p_id: old, p_wallet_id: visa, p_amount: 200, ...today });
    assert.deepEqual(await both(), [700, -700]);
    // Deleting the older lunch and typing it anew leaves 700, so the sum taken over at the link
    // neither loses it nor counts it twice.
    await remove(anna, eaten);
    await save(anna, lunch); // typed anew
    assert.deepEqual(await both(), [700, -700]);

    // One purchase is scheduled in Spending, two equal ones in Wealth.
    await save(anna, { p_wallet_id: visa, p_amount: 50, p_occurred_on: day(5) });
    // Two equal charges on one day are two purchases. If linking anew took one for a copy of the
    // other, the total would be 780 instead of 700 + 50 + 60 = 810.
    for (let ticket = 0; ticket < 2; ticket++)
      await db.call(anna, 'charge_debt', { p_liability: card, p_amount: 30, p_date: day(6) });
    assert.deepEqual(await both(), [810, -810]);
    // The 50 planned in Spending leaves the debt with the card, 810 - 50 = 760, and comes back
    // when the card is linked again. The two charges planned in Wealth stay on the debt
    // throughout.
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    assert.deepEqual(await both(), [760, -810]);
    await link();
    assert.deepEqual(await both(), [810, -810]);
    // The purchase stays on the debt for a repayment that needs it there.
    await db.call(anna, 'pay_debt', { p_liability: card, p_amount: 800, p_date: day(8) });
    // The repayment of 800 is more than the 760 that would be left without the purchase, so
    // unlinking may not take the 50 away this time. Linking again must not add it twice: 810 - 800
    // = 10.
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    await link();
    assert.deepEqual(await both(), [10, -10]);
    await save(anna, taxi); // The debt never had it.
    assert.deepEqual(await both(), [35, -35]);
  });

  it('takes a purchase that managers deleted in Wealth off the debt only once', async () => {
    const home = await household();
    const kim = await home.join('Kim', 'basic');
    // Changes the role directly in the table, so the same member can lose and regain the right to
    // write to debts during the test.
    const role = (name: string) =>
      db.admin('update family_members set family_role = $1 where user_id = $2', [name, kim]);
    const bank = await home.wallet(kim, 'Bank', 1000);
    const card = { p_name: 'Visa', p_mode: 'none', p_balance: 490 };
    const { id: visa } = await db.call<{ id: string }>(kim, 'hf_create_card_wallet', card);
    const old = await save(kim, { p_wallet_id: visa, p_amount: 10, p_occurred_on: await todayOf(kim) });
    await db.call(kim, 'hf_link_card_wallet', { p_wallet: visa, p_mode: 'new', p_keep: 'wallet' });
    const id = await save(kim, { p_wallet_id: visa, p_amount: 200 });
    await role('viewer');
    // As a viewer, Kim may not change the debt, so moving an entry off the linked card is refused
    // even though both wallets are hers.
    const moved = save(kim, { p_id: old, p_wallet_id: bank, p_amount: 10 });
    assert.equal(await hintOf(moved), 'hf_debt_no_write');
    await db.call(home.anna, 'delete_debt_payment', {
      p_id: await home.one('select debt_payment_id from hf_transactions where id = $1', id),
    });
    await role('basic');
    // Anna has already deleted the movement of this purchase in Wealth. Moving the entry to the
    // bank may give the card its 200 back just once: it ends at -500, where it stood before the
    // purchase, and not at -300.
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
    // The card still belongs to Ben and goes on counting, 300 + 10 = 310, but the debt stayed with
    // the former household and must not follow a wallet that is no longer there.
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
    // Reads the note as it stands on the debt, where the household sees it, not the one on the
    // wallet's entry. Without an argument it looks at the gift.
    const note = (id = entry) =>
      home.one(
        `select movement.note from debt_payments as movement join hf_transactions as entry
           on entry.debt_payment_id = movement.id where entry.id = $1`,
        id,
      );
    const share = (p_shared: boolean) =>
      home.wallet(anna, 'Visa', 0, { p_id: visa, p_kind: 'credit_card', p_shared });
    // While the card is private, the notes of the purchase and of the transfer are held back from
    // the debt. Sharing copies the gift's note across, edits follow it, and ending the sharing
    // clears it again.
    const seen = [await note(), await note(paid)];
    await share(true);
    seen.push(await note());
    await save(anna, { ...gift, p_id: entry, p_note: 'Ring' });
    seen.push(await note());
    await share(false);
    seen.push(await note());
    assert.deepEqual(seen, [null, null, 'Ring for Ben', 'Ring', null]);
    // The fee was noted on the debt itself, so hiding the card's notes must not touch it.
    assert.equal(await home.one(`select note from debt_payments where id = $1`, charged), 'Fee');

    // What went there from another wallet is no purchase.
    await save(anna, { ...repaid, p_id: repayment, p_amount: 15 });
    assert.equal(await note(repayment), 'March');

    // With the link the way back to the notes ends: whoever stops sharing later would leave them behind.
    await share(true);
    // Unlinked while still shared, the card takes its notes off the debt. The fee noted in Wealth
    // and the repayment made from the bank keep theirs.
    await db.call(anna, 'hf_unlink_card_wallet', { p_wallet: visa });
    const left = 'select note from debt_payments where liability_id = $1 and note is not null order by note';
    assert.deepEqual(await db.admin(left, [debt]), [{ note: 'Fee' }, { note: 'March' }]);
  });
});
