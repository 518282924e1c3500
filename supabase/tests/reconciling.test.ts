/*
 * Checks what becomes of a wallet when somebody says what it holds on a day, and when entries are
 * then typed, corrected, moved, deleted or imported around that day. The difference is stored as
 * an adjustment entry or goes into the opening balance. Entries that come later use up that
 * difference or open it again, so that the balance of the day holds. The tests act as people of a
 * fresh household and compare balances, adjustments and refusals. Steps within a test build on
 * each other, so an expected number depends on the steps before it.
 */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';

import { day, refusalOf, type Row } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import {
  household,
  reconcile,
  remove,
  save,
  systemCategory,
  todayOf,
  transfer,
  withdraw,
} from './spending-household.ts';

describe('reconciling and importing', () => {
  it('takes back a mistyped balance, also one that was confirmed, and leaves other days as they were', async () => {
    const home = await household();
    const { anna } = home;
    // 1000 less 100 is 900, so 8000 needs a slip of 7100, and the same 8000 a day later needs
    // nothing more. With the slip taken back, 800 is measured against 900 again: diff -100, and
    // the opening balance stays at 1000. Corrected for the 12th, the wallet holds 800. Corrected
    // for the 10th, it holds the 8000 said of the 11th.
    for (const [p_on, held] of [
      ['2025-03-12', 800],
      ['2025-03-10', 8000], // What was said of the day after stays.
    ] as const) {
      const wallet = await home.wallet(anna, `Corrected for ${p_on}`, 1000);
      await save(anna, { p_wallet_id: wallet, p_amount: 100, p_occurred_on: '2025-03-01' });
      const { txn_id: slip } = await reconcile(anna, wallet, 8000, '2025-03-10');
      await reconcile(anna, wallet, 8000, '2025-03-11');
      // The id differs from run to run, so it is taken out and the rest is compared whole.
      const { txn_id: _, ...answer } = await reconcile(anna, wallet, 800, p_on, { p_slip: slip });
      const opening = await home.one('select opening_balance from hf_wallets where id = $1', wallet);
      const left = [answer, opening, await home.balance(wallet)];
      assert.deepEqual(left, [{ mode: 'txn', diff: -100 }, 1000, held], p_on);
      // An ordinary entry, to show that p_slip does not take back just anything that has an id.
      const lunch = await save(anna, { p_wallet_id: wallet, p_amount: 5, p_occurred_on: '2025-03-12' });
      // Gone already, from another phone, or no adjustment.
      for (const other of [slip, lunch])
        assert.equal(
          await hintOf(reconcile(anna, wallet, 900, '2025-03-12', { p_slip: other })),
          'entry_changed',
        );
    }
  });

  it('brings a wallet to the real balance of a day, or to the total of a file', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    // Ends as the id of the entry of 20 March, which is removed and typed anew further down.
    let latest = '';
    for (const entry of [
      { p_kind: 'income', category: 'salary', p_amount: 50, p_occurred_on: '2025-03-01' },
      { p_amount: 30, p_occurred_on: '2025-03-10' },
      { p_amount: 20, p_occurred_on: '2025-03-20' },
    ]) {
      latest = await save(anna, { ...entry, p_wallet_id: wallet });
    }
    const middle = '2025-03-15';

    // On the 15th the wallet holds 100 + 50 - 30 = 120, so 90 gives -30. The 20 of the 20th come
    // off after that: 70.
    const { txn_id: id, ...answer } = await reconcile(anna, wallet, 90, middle);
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
    // The 0.4 is too small to count as a difference, so no entry is made for it.
    assert.deepEqual(await reconcile(anna, wallet, 90.4, middle), { mode: 'none', diff: 0, txn_id: null });
    // 500 on the 10th means an opening balance of 480, since 480 + 50 - 30 = 500. The adjustment
    // of 30 and the last 20 follow: 450. A second run must change nothing, so the opening balance
    // is worked out and not added to. On the 1st the wallet then holds 530, which gives the 4470
    // further down.
    for (let run = 0; run < 2; run++) {
      await db.call(anna, 'hf_import_set_opening', { p_wallet: wallet, p_balance: 500, p_on: '2025-03-10' });
      assert.equal(await home.balance(wallet), 450);
    }
    // A wallet without entries gets no adjustment: its opening balance itself goes from 100 to 90.
    const unused = await home.wallet(anna, 'Unused', 100);
    assert.deepEqual(await reconcile(anna, unused, 90, middle), { mode: 'opening', diff: -10, txn_id: null });
    assert.equal(await home.balance(unused), 90);
    // Found missing in three steps, and remembered as one purchase.
    const today = await todayOf(anna);
    // Today 5 and then 15 are missing, besides the 10 by which the opening balance was lowered.
    // The purchase of 30 uses up all of it, so 70 stays.
    for (const left of [85, 70]) await reconcile(anna, unused, left, today);
    await save(anna, { p_wallet_id: unused, p_amount: 30, p_occurred_on: today });
    assert.equal(await home.balance(unused), 70);
    // Before its first entry only the opening balance can be wrong, as when a zero was forgotten.
    assert.deepEqual(await reconcile(anna, wallet, 5000, '2025-03-01'), {
      mode: 'opening',
      diff: 4470,
      txn_id: null,
    });
    // Or when it contained already what was recorded of older days: no money came or went.
    await reconcile(anna, wallet, 90, day(0), { p_opening: true });
    // Said again without p_opening, the same 90 finds nothing left to correct.
    assert.deepEqual(
      [await home.balance(wallet), await reconcile(anna, wallet, 90, day(0))],
      [90, { mode: 'none', diff: 0, txn_id: null }],
    );
    // From here on 90 has been said of today. Removing or retyping an entry, correcting the 25th
    // and importing 8000 from a year before change how the 90 came about, but not the 90.
    await remove(anna, latest);
    assert.equal(await home.balance(wallet), 90);
    await save(anna, { p_amount: 20, p_occurred_on: '2025-03-20', p_wallet_id: wallet }); // typed anew
    assert.equal(await home.balance(wallet), 90);
    assert.equal((await reconcile(anna, wallet, 70, '2025-03-25'))['mode'], 'txn');
    assert.equal(await home.balance(wallet), 90);
    const row = { wallet_id: wallet, kind: 'expense', category_id: await systemCategory('other_transfer') };
    const older = [{ ...row, amount: 8000, occurred_on: '2024-03-01' }];
    await db.call(anna, 'hf_import_txns', { p_rows: JSON.stringify(older) });
    assert.equal(await home.balance(wallet), 90);
    // A day ahead cannot be reconciled, and a missing amount is refused and not read as zero.
    assert.equal(await hintOf(reconcile(anna, wallet, 90, day(2))), 'rebalance_future');
    assert.equal(await hintOf(reconcile(anna, wallet, null, middle)), 'rebalance_no_amount');
  });

  it('keeps the balance that was said when older entries are put right', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, cash] = [await home.oldWallet(anna, 'Bank', 1000), await home.oldWallet(anna, 'Cash', 500)];
    const fund = await home.asset('Fund', 1000);
    const lunch = { p_wallet_id: bank, p_amount: 300, p_occurred_on: day(-9) };
    const id = await save(anna, lunch); // 30, with a zero too many
    const withdrawn = await withdraw(anna, fund, cash, 50, day(-8));
    await reconcile(anna, bank, 950, day(-5)); // 20 are still unexplained
    await reconcile(anna, bank, 940, day(-2));
    await reconcile(anna, cash, 505, day(-5));
    const later = await save(anna, { ...lunch, p_amount: 40, p_occurred_on: day(-1) }); // spent since

    // Gives the balance, then the adjustments by day: positive for money that turned up, negative
    // for money that was missing. The join on the kind keeps the sign in step with the direction
    // of the entry.
    const gaps = async (wallet: string) => {
      const rows = await db.admin<{ gap: number }>(
        `select case system_key when 'adjust_in' then amount else -amount end as gap from hf_transactions as entry
         join hf_categories as category on category.id = category_id and category.kind = entry.kind
         where wallet_id = $1 and system_key like 'adjust%' order by occurred_on`,
        [wallet],
      );
      return [await home.balance(wallet), ...rows.map(({ gap }) => gap)];
    };
    // Bank: 1000 - 300 = 700, so 950 needs 250, then 940 needs -10, and the 40 spent yesterday
    // leave 900. Cash: 500 + 50 = 550, so 505 needs -45.
    assert.deepEqual(
      [await gaps(bank), await gaps(cash)],
      [
        [900, 250, -10],
        [505, -45],
      ],
    );
    let remembered = '';
    // Each row changes one thing and counts on from the row before. With 30 in place of 300 the
    // bank stands at 970, so 950 needs -20. Moved to day -3, the 30 lie between the two days: 1000
    // to 950 is -50, and 950 - 30 = 920 needs 20 to reach 940. Rows that keep an id in remembered
    // are undone by a later step, so the order matters.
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
      ['the balance it began with', () => reconcile(anna, bank, 1020, day(-20)), [900, -30, -10]],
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
      ['as of yesterday', () => reconcile(anna, bank, 930, day(-1)), [930, -20, -5, -5]],
      [
        'remembered today',
        () => save(anna, { ...lunch, p_amount: 5, p_occurred_on: day(-1) }),
        [930, -20, -5],
      ],
    ] as const) {
      // The gap can change sign: with 50 spent twice, 1020 - 100 = 920 is below 950 and needs 30.
      // An entry dated after the last day spoken of lowers the balance, 940 to 935, until 930 is
      // said of yesterday. The next 5 of that day then fill the new gap and leave 930.
      await change();
      assert.deepEqual(await gaps(bank), left, what);
    }
    // What was moved between two reconciled wallets is missing in both.
    const moved = { p_kind: 'transfer', p_wallet_id: bank, p_to_wallet_id: cash, p_category_id: null };
    const withdrawal = await save(anna, { ...moved, p_amount: 30, p_occurred_on: day(-9) });
    // Bank: 970 - 30 = 940, so 950 needs 10. Cash: 550 + 30 = 580, so 505 needs -75.
    assert.deepEqual(
      [await gaps(bank), await gaps(cash)],
      [
        [930, 10, -5],
        [505, -75],
      ],
    );
    await remove(anna, withdrawal);
    // The withdrawal reaches the wallet through its cashflow, so changing that must move the gap
    // as well: 520 to 505 is -15, and once it is deleted, 500 to 505 is 5.
    await db.call(anna, 'update cashflows', { id: withdrawn, amount: 20 });
    assert.deepEqual(await gaps(cash), [505, -15]);
    await db.call(anna, 'delete_cashflow', { p_id: withdrawn });
    assert.deepEqual(await gaps(cash), [505, 5]);
    const again = await withdraw(anna, fund, cash, 20, day(-8));
    assert.deepEqual(await gaps(cash), [505, -15]);
    await db.call(anna, 'delete_cashflow', { p_id: again });

    // Whoever remembers what an adjustment was spent on does not take back what was said.
    const adjustment = await home.one<string>(
      `select entry.id from hf_transactions as entry join hf_categories as category on category.id = category_id
       where wallet_id = $1 and system_key = 'adjust_out' and amount = 5`,
      bank,
    );
    // Saved under the adjustment's own id, the 5 become an ordinary expense: the gap is gone and
    // the balance stays.
    await save(anna, { ...lunch, p_id: adjustment, p_amount: 5, p_occurred_on: day(-2) });
    assert.deepEqual(await gaps(bank), [930, -20]);
    // 940 still stands for day -2, so without this entry 5 are unexplained again.
    await remove(anna, remembered);
    assert.deepEqual(await gaps(bank), [930, -20, -5]);
    // An earlier day was put right by mistake: days after it hold what was said of them, then and afterwards.
    const mistaken = await reconcile(anna, bank, 800, day(-7));
    // 970 to 800 is -170, and day -5 then needs 150 to be back at 950. Removing the mistaken
    // adjustment brings the -20 back.
    assert.deepEqual(await gaps(bank), [930, -170, 150, -5]);
    await remove(anna, String(mistaken['txn_id']));
    assert.deepEqual(await gaps(bank), [930, -20, -5]);
    // Or on what a part of it was.
    const surplus = await home.one<string>(
      `select id from hf_transactions where wallet_id = $1 and kind = 'income' and amount = 5`,
      cash,
    );
    const found = { p_kind: 'income', category: 'other_income', p_wallet_id: cash, p_occurred_on: day(-5) };
    // Of the 5 that turned up 3 are explained, and the other 2 remain an adjustment.
    await save(anna, { ...found, p_id: surplus, p_amount: 3 });
    assert.deepEqual(await gaps(cash), [505, 2]);
    // A balance that was right has been said, too.
    const twice = await save(anna, { p_wallet_id: cash, p_amount: 20, p_occurred_on: day(-3) });
    // No difference is found, yet 485 counts as said: when the 20 of day -3 are removed, a gap of
    // -20 opens and the balance does not go back to 505.
    assert.equal((await reconcile(anna, cash, 485, day(-1)))['mode'], 'none');
    await remove(anna, twice);
    assert.deepEqual(await gaps(cash), [485, 2, -20]);
  });

  it('takes cash that is typed the day after it was counted for what was found then', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.wallet(anna, 'Bank', 9000);
    // After the lunch each purse has 490. Counting 2200 finds 1710 too many, which money drawn
    // before would explain, so the transfer of 2000 leaves 2200. Counting 450 finds 40 missing,
    // which incoming money cannot explain, so the 2000 are added: 2450.
    const purses = [
      { name: 'drawn before', counted: 2200, held: 2200 },
      { name: 'drawn after', counted: 450, held: 2450 },
    ];
    for (const { name, counted, held } of purses) {
      const purse = await home.oldWallet(anna, name, 500);
      const lunch = { p_wallet_id: purse, p_amount: 10 };
      await save(anna, { ...lunch, p_occurred_on: day(-9) });
      await reconcile(anna, purse, counted, day(-1));
      // Dates the adjustment back, as if it had been typed yesterday. The transfer below is then
      // typed a day later, though for the same day.
      await db.admin(
        `update hf_transactions set typed_on = occurred_on, created_at = now() - interval '12 hours'
         where wallet_id = $1 and occurred_on = $2`,
        [purse, day(-1)],
      );
      const drawn = { p_kind: 'transfer', p_category_id: null, p_wallet_id: bank, p_to_wallet_id: purse };
      await save(anna, { ...drawn, p_amount: 2000, p_occurred_on: day(-1) });
      assert.equal(await home.balance(purse), held, name);
    }
    // Both transfers come off the bank in full, whether or not the purse went up: 9000 - 4000.
    assert.equal(await home.balance(bank), 5000);
  });

  it('takes what is typed right after counting for what was found then only if it is just that', async () => {
    const home = await household();
    const { anna } = home;
    const bank = await home.oldWallet(anna, 'Bank', 500);
    const today = await todayOf(anna);
    const typed = { p_wallet_id: bank, p_occurred_on: today };
    await save(anna, { ...typed, p_amount: 100, p_occurred_on: day(-9) });
    const held: number[] = [];
    // 400 are recorded, so 350 leaves 50 missing. The 20 do not match and count on top: 330. The
    // first 50 match and change nothing, and the second 50 are new: 280. Saying 780 then finds 500
    // too many, and the same three steps give 800, 800 and 1300.
    for (const [p_actual, entry] of [
      [350, { p_amount: 50 }],
      [780, { p_amount: 500, p_kind: 'income', category: 'refund' }],
    ] as const) {
      await reconcile(anna, bank, p_actual, today);
      for (const p_amount of [20, entry.p_amount, entry.p_amount]) {
        await save(anna, { ...typed, ...entry, p_amount });
        held.push(await home.balance(bank));
      }
    }
    assert.deepEqual(held, [330, 330, 280, 800, 800, 1300]);
  });

  it('lets what is remembered of the first days fit into the starting balance that was corrected', async () => {
    const home = await household();
    const { anna } = home;
    const purse = await home.oldWallet(anna, 'Purse', 500);
    // There are no entries yet, so the opening balance takes the correction, from 500 to 450.
    await reconcile(anna, purse, 450, day(-5));
    const spent = { p_wallet_id: purse, p_amount: 50, p_occurred_on: day(-9) };
    // An expense, an equal second one and an income, all dated before the day that was said: none
    // of them may move the 450.
    for (const more of [{}, {}, { p_kind: 'income', category: 'refund' }]) {
      await save(anna, { ...spent, ...more });
      assert.equal(await home.balance(purse), 450);
    }

    // Not into one that was typed anew since: that had nothing missing.
    const box = await home.wallet(anna, 'Box', 500);
    await reconcile(anna, box, 450, day());
    // Saving the wallet with 500 again drops the 50 that were missing, so the expense counts: 450.
    // Taken for the old gap, it would leave 500.
    await home.wallet(anna, 'Box', 500, { p_id: box });
    await save(anna, { ...spent, p_wallet_id: box, p_occurred_on: day(-1) });
    assert.equal(await home.balance(box), 450);

    // Nor does an earlier day that is put right take back what was said of a later one.
    const tin = await home.wallet(anna, 'Tin', 500);
    await save(anna, { ...spent, p_wallet_id: tin, p_occurred_on: day(-3) });
    // 500 - 50 = 450 is right on day -1, and saying so binds that day. 480 on day -9 takes 20 off
    // the start, which the later day has to make up for.
    for (const [p_actual, p_on] of [
      [450, day(-1)],
      [480, day(-9)],
    ] as const)
      await reconcile(anna, tin, p_actual, p_on);
    assert.equal(await home.balance(tin), 450);

    // In a wallet that was made with older entries today, it counts in place of the adjustment, not besides.
    const filled = await home.wallet(anna, 'New', 500);
    await save(anna, { ...spent, p_wallet_id: filled, p_amount: 30 });
    await reconcile(anna, filled, 420, day());
    await save(anna, { ...spent, p_wallet_id: filled, p_occurred_on: day(-3) });
    const all = await home.one<number>(
      'select sum(amount) from hf_transactions where wallet_id = $1',
      filled,
    );
    // The amounts add up without signs, 30 + 50 = 80. An adjustment of 50 kept beside the new
    // expense would make it 130.
    assert.deepEqual([await home.balance(filled), all], [420, 80]);
  });

  it('invents no income for what is remembered of months that were left to the starting balance', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.oldWallet(anna, 'Bank', 500);
    await save(anna, { p_wallet_id: wallet, p_amount: 50, p_occurred_on: day(-9) });
    await reconcile(anna, wallet, 400, day(-8));
    // With p_opening the 300 between 400 and 100 go to the opening balance and not to an entry.
    // The plain call then says the same 100.
    for (const more of [{ p_opening: true }, {}]) await reconcile(anna, wallet, 100, day(), more);
    await save(anna, { p_wallet_id: wallet, p_amount: 30, p_occurred_on: day(-3) });
    const entries = 'select kind, amount from hf_transactions where wallet_id = $1 order by occurred_on';
    // Three expenses are all that is stored. The 30 are made up for without an entry of kind
    // income, and 100 stays.
    assert.deepEqual(
      [await home.balance(wallet), await db.admin(entries, [wallet])],
      [100, [50, 50, 30].map((amount) => ({ kind: 'expense', amount }))],
    );
    // An earlier day that is put right since holds what was said, and so does today.
    await reconcile(anna, wallet, 160, day(-2));
    // Repeating the 160 finds no difference, so it holds for day -2 while today keeps its 100.
    assert.deepEqual(await reconcile(anna, wallet, 160, day(-2)), { mode: 'none', diff: 0, txn_id: null });
    assert.equal(await home.balance(wallet), 100);
  });

  it('takes a transfer for the money that a new wallet was made with, once and only from an older one', async () => {
    const home = await household();
    const { anna } = home;
    const today = await todayOf(anna);
    const [bank, twin] = [await home.wallet(anna, 'Bank', 100), await home.wallet(anna, 'Twin', 100)];
    // Makes the bank older than the wallets made next, while the twin stays as new as they are and
    // serves as the counterexample.
    await db.admin(`update hf_wallets set created_at = created_at - interval '2 days' where id = $1`, [bank]);
    const purse = await home.wallet(anna, 'Purse', 10, { p_said: true });
    const balances = async () => [await home.balance(bank), await home.balance(purse)];
    const move = (from: string, to = purse) => transfer(anna, from, to, 10, { p_occurred_on: today });

    const first = await move(bank);
    // The bank pays 10 and the purse still has 10, since the transfer is taken for the money it
    // was made with. The second transfer is new money: 20.
    assert.deepEqual(await balances(), [90, 10]);
    await move(bank);
    assert.deepEqual(await balances(), [80, 20]);
    // Taking the first transfer away gives the purse its starting 10 back, so with the second one
    // it still holds 20.
    await remove(anna, first);
    assert.deepEqual(await balances(), [90, 20]);
    const other = await home.wallet(anna, 'Other', 10, { p_said: true });
    // The twin is no older than the wallet, so its 10 are added. The bank's 10 come second and are
    // added too: 30.
    for (const from of [twin, bank]) await move(from, other);
    assert.equal(await home.balance(other), 30);
    const larger = await home.wallet(anna, 'Larger', 30, { p_said: true });
    // 10 is not the 30 the wallet was made with, so it is added.
    await move(bank, larger);
    assert.equal(await home.balance(larger), 40);
    // Some of it may be spent by then.
    const spent = await home.wallet(anna, 'Spent', 10, { p_said: true });
    await save(anna, { p_wallet_id: spent, p_amount: 3, p_occurred_on: today });
    // Compared is the 10 the wallet was made with, not the 7 that are left of it.
    await move(bank, spent);
    assert.equal(await home.balance(spent), 7);
    // Each of a couple puts in as much.
    const ben = await home.join('Ben');
    const joint = await home.wallet(ben, 'Joint', 10, { p_said: true, p_shared: true });
    await db.call(ben, 'hf_set_wallet_member_role', { p_wallet: joint, p_user: anna, p_role: 'add' });
    // Ben made the wallet and Anna sends the money, so her 10 are added to his.
    await move(bank, joint);
    assert.equal(await home.balance(joint), 20);
  });

  it('takes an entry that is corrected as if it had been typed like that at once', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, cash] = [await home.oldWallet(anna, 'Bank', 500), await home.wallet(anna, 'Cash', 500)];
    const today = await todayOf(anna);
    // Counts back from Anna's today in UTC, where each day has the same length. A negative number
    // gives a day ahead, as the -3 below does.
    const before = (days: number) =>
      new Date(Date.parse(today) - days * 86_400_000).toISOString().slice(0, 10);
    await save(anna, { p_wallet_id: bank, p_amount: 10, p_occurred_on: before(9) });
    await reconcile(anna, bank, 450, today); // 40 are missing
    const held: number[] = [];
    // Saves a lunch of 30 under a new or a given id and notes the balance after it. Fields in more
    // replace those of the lunch, which is how a slip is typed.
    const put = async (days: number, id?: string, more: Row = {}) => {
      const lunch = { p_wallet_id: bank, p_amount: 30, p_occurred_on: before(days) };
      const saved = await save(anna, { ...lunch, p_id: id ?? null, ...more });
      held.push(await home.balance(bank));
      return saved;
    };
    // Typed for yesterday, or for a day before there was a wallet, it may be of today all the same.
    for (const first of [1, 30]) {
      // Dated before today, the 30 are taken as part of the 40 missing: 450. Dated today they
      // would have to be just 40, so they come off: 420. Deleting the entry restores the start for
      // the next round.
      const wrong = await put(first);
      await put(0, wrong);
      await db.call(anna, 'hf_delete_transaction', { p_id: wrong });
    }
    // Emptying the list while comparing lets the next group start afresh.
    assert.deepEqual(held.splice(0), [450, 420, 450, 420]);
    const income = { p_kind: 'income', category: 'refund' };
    // A wrong amount, a wrong wallet and a wrong kind, each dated yesterday. The bank holds 450
    // with the slip and after its correction, which makes six equal balances.
    for (const slip of [{ p_amount: 300 }, { p_wallet_id: cash }, income]) {
      const wrong = await put(1, undefined, slip);
      await put(1, wrong);
      await db.call(anna, 'hf_delete_transaction', { p_id: wrong });
    }
    assert.deepEqual(held.splice(0), Array(6).fill(450));
    // Of today it is just what was missing, once it is typed right.
    const mistyped = await put(0, undefined, { p_amount: 4 });
    // The 4 do not match the gap and come off: 446. Corrected to 40 the entry is just what was
    // missing, and 450 is back.
    await put(0, mistyped, { p_amount: 40 });
    await db.call(anna, 'hf_delete_transaction', { p_id: mistyped });
    assert.deepEqual(held.splice(0), [446, 450]);
    const id = await put(0);
    const move = (days: number) => put(days, id);
    // The day it has now decides, not the days it had before: one or two days ago gives 450, today
    // or three days ahead gives 420.
    for (const days of [1, 2, 0, 1, -3, 1, 0]) await move(days);
    assert.deepEqual(held.splice(0), [420, 450, 450, 420, 450, 420, 450, 420]);

    // What is said later stays, wherever the entry goes.
    await reconcile(anna, bank, 400, today);
    // 400 was said while the entry was stored, so moving it changes what is unexplained and not
    // the balance.
    for (const days of [1, 0]) await move(days);
    assert.deepEqual(held, [400, 400]);
  });

  it('counts what was to come later and comes early, whatever the wallet was said to hold meanwhile', async () => {
    const home = await household();
    const { anna } = home;
    const today = await todayOf(anna);
    const bank = await home.oldWallet(anna, 'Bank', 1000);
    const fund = await home.asset('Fund', 500);
    const rent = { p_wallet_id: bank, p_amount: 100, p_occurred_on: day(3) };
    const [paid, forgotten] = [await save(anna, rent), await save(anna, rent)];
    const withdrawn = await withdraw(anna, fund, bank, 40, day(3));
    // Of the 1000, 100 are missing yesterday, and the 900 of today agrees with that. The rents and
    // the withdrawal lie ahead and are no part of either figure.
    await reconcile(anna, bank, 900, day(-1));
    await reconcile(anna, bank, 900, today);
    await save(anna, { ...rent, p_id: paid, p_occurred_on: today });
    await db.call(anna, 'update cashflows', { id: withdrawn, date: today });
    // The other one is what was missing yesterday.
    await save(anna, { ...rent, p_id: forgotten, p_occurred_on: day(-2) });
    // 1000 - 100 - 100 + 40: the rent paid today and the withdrawal count, and the forgotten rent
    // replaces the 100 missing yesterday.
    assert.equal(await home.balance(bank), 840);
    // Or today.
    const taken = await save(anna, rent);
    // 840 to 740 leaves 100 missing today, just the rent that is brought forward next, so it does
    // not come off a second time.
    await reconcile(anna, bank, 740, today);
    await save(anna, { ...rent, p_id: taken, p_occurred_on: today });
    assert.equal(await home.balance(bank), 740);
    // What was only put off by mistake has been in the balance all along.
    const refund = { p_wallet_id: bank, p_kind: 'income', category: 'refund', p_amount: 50 };
    const received = await save(anna, { ...refund, p_occurred_on: day(-1) });
    await reconcile(anna, bank, 700, today);
    // Put off by a month and moved back to its own day, the refund must end where it was, as 700
    // was said with it included.
    for (const p_occurred_on of [day(30), day(-1)])
      await save(anna, { ...refund, p_id: received, p_occurred_on });
    assert.equal(await home.balance(bank), 700);
    // A loan that is older than its wallet is in what somebody says is owed, also if it lay ahead by mistake.
    const [fresh, loan] = [await home.wallet(anna, 'New', 0), await home.debt('Loan', 900)];
    await reconcile(anna, fresh, 50, today);
    const borrow = { p_wallet_id: fresh, p_kind: 'income', category: 'borrow', p_amount: 100 };
    const lent = { ...borrow, p_debt_link: true, p_debt_liability: loan };
    const borrowed = await save(anna, { ...lent, p_occurred_on: day(-5) });
    await save(anna, { ...lent, p_id: borrowed, p_occurred_on: day(30) });
    // The loan lies ahead at this point, and the 800 include its 100. Once it is back on day -5,
    // those 100 come off what is owed: 700.
    await db.call(anna, 'update liabilities', { id: loan, current_balance: 700 + 100 });
    await save(anna, { ...lent, p_id: borrowed, p_occurred_on: day(-5) });
    assert.equal(await home.owed(loan), 700);
  });

  it('takes what is typed anew for what was deleted, whatever was missing besides', async () => {
    const home = await household();
    const { anna } = home;
    const [bank, fund] = [await home.oldWallet(anna, 'Bank', 1000), await home.asset('Fund', 500)];
    const salary = { p_kind: 'income', category: 'salary', p_amount: 3200, p_occurred_on: day(-9) };
    const saving = { category: 'invest', p_amount: 200, p_occurred_on: day(-8), p_link_asset: true };
    const entries = [salary, { ...saving, p_asset_id: fund }].map((entry) => ({
      ...entry,
      p_wallet_id: bank,
    }));
    const ids: string[] = [];
    for (const entry of entries) ids.push(await save(anna, entry));
    // 1000 + 3200 - 200 = 4000, so 10 are missing, and they stay missing besides anything deleted
    // below.
    await reconcile(anna, bank, 3990, day(-1));
    await db.call(anna, 'revalue_asset', { p_asset: fund, p_new_value: 720 });
    const held = async () => [await home.balance(bank), await home.worth(fund)];

    // Removing an entry and typing it again must end where it began: 3990 in the bank, 720 and 700
    // for the fund, where 700 is its 500 plus the 200 saved.
    for (const [place, entry] of entries.entries()) {
      await remove(anna, ids[place]!);
      await save(anna, entry);
      assert.deepEqual(await held(), [3990, [720, 700]]);
    }
    // A second salary is no retyping, but it is older than the 3990 that was said and cannot raise
    // it.
    await save(anna, entries[0]!); // another one
    assert.deepEqual(await held(), [3990, [720, 700]]);

    // Of today, too, unless the wallet has been right without it.
    const today = await todayOf(anna);
    const coffee = { p_wallet_id: bank, p_amount: 5, p_occurred_on: today };
    const [drunk, twice] = [await save(anna, coffee), await save(anna, coffee)];
    // Two coffees leave 3980, so saying 3985 means that one was too many. With that one deleted
    // the wallet is right, and the next coffee is new: 3980.
    await reconcile(anna, bank, 3985, today);
    await remove(anna, twice);
    await save(anna, coffee);
    assert.equal(await home.balance(bank), 3980);
    // This coffee was part of the 3985, so deleting it and typing it again comes back to 3980.
    await remove(anna, drunk);
    await save(anna, coffee);
    assert.equal(await home.balance(bank), 3980);

    // What was said after the deletion has it in it only if as much was missing.
    const lunch = { ...coffee, p_amount: 50 };
    // The wallet is counted after the lunch of 50 was deleted. With 30 missing the lunch does not
    // fit and comes off in full. With 60 missing it fits, and nothing comes off.
    for (const [missing, paid] of [
      [30, 50],
      [60, 0],
    ] as const) {
      await remove(anna, await save(anna, lunch));
      const p_actual = (await home.balance(bank)) - missing;
      await reconcile(anna, bank, p_actual, today);
      await save(anna, lunch);
      assert.equal(await home.balance(bank), p_actual - paid);
    }
  });

  it('opens an explained gap again when whoever noted it has gone, and the goal it was for', async () => {
    const home = await household();
    const { anna } = home;
    const ben = await home.join('Ben');
    const bank = await home.oldWallet(anna, 'Bank', 1000, { p_shared: true });
    await db.call(anna, 'hf_set_wallet_member_role', { p_wallet: bank, p_user: ben, p_role: 'add' });
    const goal = await home.one<string>(
      `insert into goals (family_id, name, type, target_date) values ($1, 'Trip', 'SaveUp', '2040-01-01') returning id`,
      home.family,
    );
    const missing = { p_wallet_id: bank, p_amount: 30, p_occurred_on: day(-2) };
    // Ben notes 30 as missing and ties them to the goal, then Anna's older expense explains them.
    // The goal and Ben's account are deleted while the gap is closed, so reopening it must not
    // depend on either.
    await save(ben, { ...missing, category: 'adjust_out', p_goal_set: true, p_goal_id: goal });
    const remembered = await save(anna, { ...missing, p_occurred_on: day(-9) });
    await db.call(anna, 'delete goals', { id: goal });
    await db.call(ben, 'delete_my_account', { p_role: 'full' });

    await remove(anna, remembered);
    // The gap is back as an entry of 30, now owned by Anna because Ben's account is gone.
    assert.deepEqual(
      await db.admin(`select owner_id, amount from hf_transactions where wallet_id = $1`, [bank]),
      [{ owner_id: anna, amount: 30 }],
    );
    const older = { ...missing, p_occurred_on: day(-9) };
    await save(anna, older); // remembered again
    // 5 more than was missing, then corrected to 8: the 970 of day -2 has to hold through both.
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
    // Even with the full role in Ben's wallet Anna may not import into it, as the bad rows below
    // show.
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

    // Each bad row follows a good one, which must vanish together with it. The balances of 0
    // checked after the refusals prove that.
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
    // 1000 rows are the most a batch may have: 1001 are refused, and 1000 pass below.
    assert.equal(await hintOf(send(Array.from({ length: 1001 }, () => row))), 'import_batch_size');
    assert.deepEqual([await home.balance(from), await home.balance(to)], [0, 0]);

    assert.equal(await send([...Array.from({ length: 999 }, () => row), moved]), 1000);
    // 999 times 10 less the 3 that were moved is 9987.
    assert.deepEqual([await home.balance(from), await home.balance(to)], [9987, 3]);
    const [stored] = await db.admin(`select note, tags from hf_transactions where wallet_id = $1 limit 1`, [
      from,
    ]);
    // The note is trimmed, 'work' and 'Work' become one tag in the first spelling, and the import
    // adds a tag of its own.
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
    // The first three of the four rows are stored. Sending all four adds the one not there yet,
    // and a third time adds none, so a window may repeat a batch.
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
    // The wallet is named in p_unchanged, so the 10 of day -20 leave its balance as it is.
    await more(day(-20), [from]);
    // Shifts what was kept nine days into the past. Day -5 then lies after it, so its 10 are added
    // to the balance.
    await db.admin(
      `update private.explained_gaps set occurred_on = occurred_on - 9, created_at = created_at - interval '9 days'
       where wallet_id = $1`,
      [from],
    );
    await more(day(-5));
    assert.equal(await home.balance(from), held + 10);
    // Saying 0 for day -30 sets aside the balance that was kept. The rows of days -20, -19 and -5
    // now count in full, 10 each: 30.
    await db.call(anna, 'hf_import_set_opening', { p_wallet: from, p_balance: 0, p_on: day(-30) });
    await more(day(-19));
    assert.equal(await home.balance(from), 30);
  });
});
