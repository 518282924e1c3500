/*
 * Runs the spending functions of a database as different members of one household and checks what
 * is then left in wallets, entries, categories, assets and debts. Each test builds a household()
 * of its own, lets further people join where it needs them, and writes as a given person through
 * db.call or helpers such as save, transfer and remove. A refusal is checked by the short name
 * that hintOf gives, a result by reading balances or rows afterwards. Inside a test the steps
 * build on one another, so a balance asserted late contains the earlier writes, and adding or
 * moving one write shifts the figures below it.
 */
import assert from 'node:assert/strict';
import { describe, it } from 'node:test';

import { day, type Row } from './database.ts';
import { db, hintOf } from './fresh-database.ts';
import {
  household,
  reconcile,
  remove,
  save,
  systemCategory,
  transfer,
  withdraw,
} from './spending-household.ts';

// Some titles below start with a verb, such as "are private again once", because they continue the
// words of this group.
describe('shared wallets', () => {
  // One shared wallet is followed through the roles "add" and "full" and then back to being
  // private. Cara, who joined as a viewer, shows that rights in a wallet and rights in Wealth are
  // checked apart from each other.
  it('gives each member the rights that the owner gave', async () => {
    const home = await household();
    const { anna } = home;
    const [ben, cara] = [await home.join('Ben'), await home.join('Cara', 'viewer')];
    const shared = await home.wallet(anna, 'Shared', 100, { p_shared: true });
    const hidden = await home.wallet(anna, 'Hidden', 100);
    const give = (user: string, role: string) =>
      db.call(anna, 'hf_set_wallet_member_role', { p_wallet: shared, p_user: user, p_role: role });
    // Anna's own entry exists before Ben has any right, so that the same row can be tried twice:
    // refused to him under "add", and allowed under "full".
    const hers = await save(anna, { p_wallet_id: shared, p_amount: 10 });

    const his = { p_wallet_id: shared, p_amount: 20 };
    assert.equal(await hintOf(save(ben, his)), 'wallet_no_write');
    // A wallet that is not shared is refused under another name than a shared one without the
    // right to write. The same fields go to both, so only the wallet makes the difference.
    assert.equal(await hintOf(save(ben, { ...his, p_wallet_id: hidden })), 'bad_wallet');
    await give(ben, 'add');
    const entry = await save(ben, his);
    assert.equal(await hintOf(save(cara, his)), 'wallet_no_write'); // The right is Ben's alone.
    // The role "add" lets Ben record entries of his own but not change Anna's.
    assert.equal(await hintOf(save(ben, { ...his, p_id: hers })), 'not_txn_owner');
    // Owning the wallet is not enough to remove what another member recorded in it while it is
    // shared; the owner of the entry decides.
    assert.equal(await hintOf(remove(anna, entry)), 'not_txn_owner');
    await give(ben, 'full');
    await save(ben, { ...his, p_id: hers });
    // Where Anna records nothing, nobody could change it any more.
    const bens = await home.wallet(ben, 'Private', 100);
    assert.equal(await hintOf(save(ben, { ...his, p_id: hers, p_wallet_id: bens })), 'wallet_no_write');
    // Ben's change raised Anna's entry from 10 to 20, and his own is 20, so 100 - 20 - 20 leaves
    // 60. The entry still belongs to Anna although Ben saved it last.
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
    // Even with "full" Ben cannot tie an entry in Anna's wallet to an asset. Anna sends the same
    // fields next and succeeds, so the refusal hangs on who writes, not on the category or the
    // fund.
    assert.equal(await hintOf(save(ben, { ...invested, p_wallet_id: shared })), 'wallet_shared_no_link');
    const linked = await save(anna, { ...invested, p_wallet_id: shared });
    assert.equal(await hintOf(remove(ben, linked)), 'txn_linked_owner_only');
    // Cara writes in a wallet of her own here, so the wallet cannot be the reason for a refusal.
    // What stops her is that a viewer may not move the household's assets or debts.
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
    // The links have to be made while Cara's role is "full", since the same two saves were refused
    // to her as a viewer. Afterwards the role goes back, and the rows are older than the
    // restriction.
    await role('full');
    const [kept, paid] = [
      await save(cara, { ...invested, p_wallet_id: caras }),
      await save(cara, { ...repaid, p_debt_interest: 1 }),
    ];
    await role('viewer');
    // Amount, wallet and link are repeated unchanged and only the note is new. That is what makes
    // these saves pass for a viewer, while removing the same rows would alter Wealth and is
    // refused.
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
    // A payment that came from an entry cannot be given another amount from the side of the debt,
    // not even by Anna. Deleting it there is allowed, and that cuts the tie.
    const edited = db.call(anna, 'edit_debt_payment', { ...repayment, p_amount: 2, p_date: day() });
    assert.equal(await hintOf(edited), 'hf_debt_locked');
    await db.call(anna, 'delete_debt_payment', repayment);
    // Both entries still count in the wallet, 50 - 5 - 5 = 40, while the debt is back at its 100.
    // Taking something out of Wealth therefore does not give the money back to the wallet.
    assert.deepEqual([await home.balance(caras), await home.owed(loan.p_debt_liability)], [40, 100]);
    await save(cara, { p_id: kept, p_wallet_id: caras, p_amount: 3, category: 'invest' });
    await remove(cara, paid);
    // The investment became a plain entry of 3 and the repayment is gone, so 50 - 3 = 47.
    assert.equal(await home.balance(caras), 47);

    // Ben ties a category of his to the wallet first, so that the check further down has a row in
    // hf_category_wallets that must disappear, besides his membership.
    const tea = { p_id: null, p_kind: 'expense', p_name: 'Tea' };
    const { id: bought } = await db.call<{ id: string }>(ben, 'hf_save_category', tea);
    await db.call(ben, 'hf_set_category_wallets', { p_category: bought, p_wallets: [shared] });
    // Saving the wallet with its own p_id and p_shared false ends the sharing. From here on Ben
    // may not remove even the entry that he recorded himself.
    await home.wallet(anna, 'Shared', 100, { p_id: shared, p_shared: false });
    assert.equal(await hintOf(remove(ben, entry)), 'not_txn_owner');
    for (const place of ['hf_wallet_members', 'hf_category_wallets'])
      assert.equal(
        await home.one(`select count(*)::int from ${place} where wallet_id = $1`, shared),
        0,
        place,
      );
    // Nobody else can put it right any more.
    const read = () =>
      db.asPerson(ben, (ask) => ask('select amount from hf_transactions where id = $1', [entry]));
    // The query runs as Ben, so it shows what he may read. He keeps sight of his entry until Anna
    // changes it; after her save it is hers, and his query finds no row.
    assert.deepEqual(await read(), [{ amount: 20 }]);
    await save(anna, { ...his, p_id: entry, p_amount: 15 });
    assert.deepEqual(await read(), []);
    // It was not she who spent it.
    assert.equal(await home.one('select inherited from hf_transactions where id = $1', entry), true);
    await remove(anna, entry);
    // What remains is Anna's entry of 20 and her linked one of 5: 100 - 20 - 5 = 75.
    assert.equal(await home.balance(shared), 75);
  });

  it('tells a household and a person what has changed, once for each write', async () => {
    const home = await household();
    const { anna } = home;
    // The same table has a row for a household and a row for a person, both found by id. If a row
    // were missing, Number(undefined) would give NaN, which ?? does not replace, so the comparison
    // would fail instead of passing as 0.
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
    // Takes the write as a function, because a promise would already be running before the first
    // counts are read. The result has six places: wealth, lists and entries of the household, then
    // the same three of Anna.
    async function moved(write: () => Promise<unknown>) {
      const before = [...(await counts(home.family)), ...(await counts(anna))];
      await write();
      const after = [...(await counts(home.family)), ...(await counts(anna))];
      return after.map((count, place) => count - (before[place] ?? 0));
    }
    // An entry in a private wallet moves only Anna's own count. The next one, in the shared
    // wallet, moves the household's as well, so the others learn of the second but not of the
    // first.
    assert.deepEqual(await moved(() => save(anna, { p_wallet_id: own, p_amount: 3 })), [0, 0, 0, 0, 0, 1]);
    assert.deepEqual(await moved(() => save(anna, { p_wallet_id: shared, p_amount: 3 })), [0, 0, 1, 0, 0, 1]);
    assert.deepEqual(
      await moved(() => db.call(anna, 'hf_save_tag', { p_id: null, p_name: 'Tea', p_color: 'mint' })),
      [0, 0, 0, 0, 1, 0],
    );
    const settle = (settings: Row) => () => db.call(anna, 'hf_save_settings', settings);
    // A payday concerns Anna alone, hence one list count. Whether her wallets are included in
    // wealth is something the household sees too, so that setting moves the lists of both.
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
    // The order matters: the category must still be unknown to the household when it is first used
    // in the shared wallet. That use moves the household's lists, and the second use moves only
    // entries.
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
    // The debt is corrected in Wealth, not through the wallet, and yet Anna's entries count moves,
    // because a balance shown with her entries has changed.
    assert.deepEqual(await moved(correct), [1, 0, 0, 0, 0, 1]);
  });

  // p_pays names the payment that an entry settles. It can be held by one entry at a time, and the
  // test follows when it is taken and when it becomes free.
  it('records a payment once, though its form is open on two devices, and again once it was deleted', async () => {
    const home = await household();
    const { anna } = home;
    const wallet = await home.wallet(anna, 'Bank', 100);
    const film = { p_wallet_id: wallet, p_amount: 9, p_note: 'Films', p_pays: 'films 2025-03-12' };
    const first = await save(anna, film);
    assert.equal(await hintOf(save(anna, film)), 'payment_recorded');
    // The same amount and note with the payment of another month is accepted, so it is p_pays that
    // identifies a payment and not the look of the entry.
    await save(anna, { ...film, p_pays: 'films 2025-04-12' });
    await remove(anna, first);
    // Reworded it is still this payment; moved to another day it may be another one.
    const { p_pays: _, ...other } = film;
    // The save inside this object succeeds because the first entry was removed just before. The
    // later change carries no p_pays, and still the entry keeps its payment, as the refusal after
    // it shows.
    const change = { ...other, p_id: await save(anna, film), p_note: 'Cinema' };
    await save(anna, change);
    assert.equal(await hintOf(save(anna, film)), 'payment_recorded');
    // Moving the entry to another day releases the payment, so the form can record it once more.
    // Three entries of 9 are left in the end, the one for April, the moved one and the new one:
    // 100 - 27 = 73.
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
    // Reads entries as a device would and keeps the version that came back. Sent along with a
    // later write, it tells the database what this device had heard of by then.
    const device = async (user: string) => {
      const span = { p_device: { today: day() }, p_from: day(), p_to: day() };
      const { version } = await db.call<{ version: Row }>(user, 'hf_entries', span);
      return { today: day(), ...version };
    };
    // Both versions must be taken before Ben's edit. Read after it, Anna's would already include
    // the change, and her save would be accepted.
    const [annas, bens] = [await device(anna), await device(ben)];
    const edit = (user: string, id: string, amount: number, p_device: Row) =>
      save(user, { p_id: id, p_wallet_id: wallet, p_amount: amount, p_device });

    await edit(ben, entry, 20, bens);
    // Anna's form still holds the old 10, so saving it would silently turn Ben's 20 back.
    assert.equal(await hintOf(edit(anna, entry, 10, annas)), 'entry_changed');
    const removal = db.call(anna, 'hf_delete_transaction', { p_id: entry, p_device: annas });
    assert.equal(await hintOf(removal), 'entry_changed');
    // The same old version is good enough for an entry that nobody else touched. The check is made
    // for each entry, not for the whole wallet: 100 - 20 - 2 = 78.
    await edit(anna, other, 2, annas);
    assert.equal(await home.balance(wallet), 78);
    // With a version read anew Anna knows of Ben's 20 and may replace it: 100 - 30 - 2 = 68.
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
    // Without held the device sends no version, which is how both start. Passing the version of an
    // earlier answer asks what has changed since then.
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
    // Saved as a plain entry in Ben's own wallet, the former transfer no longer touches the shared
    // one. Its id is still reported to Cara, who would otherwise keep an entry that has left. The
    // version from her second answer is used, so the first change cannot be what is reported.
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
    // Ben needs "full" only to set the scene: an expense of 20, 50 moved in from his wallet and 30
    // from his card. The shared wallet then stands at 100 - 20 + 50 + 30 = 160, before he is
    // reduced to viewing.
    await give('full');
    const spent = { p_wallet_id: shared, p_amount: 20 };
    const [entry, moved] = [await save(ben, spent), await transfer(ben, own, shared, 50)];
    const visa = { p_name: 'Visa', p_mode: 'new', p_balance: 0 };
    const { id: card } = await db.call<{ id: string }>(ben, 'hf_create_card_wallet', visa);
    const cashed = await transfer(ben, card, shared, 30);
    await give('view');

    // Each change would alter what the shared wallet holds or when: amount, day, kind, wallet,
    // direction, or the entry itself. They are functions so that each starts only after the one
    // before was refused.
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
    // The 50 now comes from another wallet of Ben's, so his first is back at 100 and the other
    // falls to 50. The shared side receives the same amount as before, which is why a viewer may
    // do this.
    await transfer(ben, other, shared, 50, { p_id: moved });
    assert.deepEqual(
      [await home.balance(shared), await home.balance(own), await home.balance(other)],
      [160, 100, 50],
    );

    // Once they cannot reach each other's wallets, either takes a transfer out of their own. The half that is left counts
    // as soon as somebody says what it was.
    await home.wallet(anna, 'Shared', 100, { p_id: shared, p_shared: false });
    await reconcile(anna, shared, 135, day(-1));
    // Ben takes his side out of both transfers. His other wallet returns to 100 and the card to 0,
    // while Anna's stays at the 135 she reconciled, so his removal does not reach into her
    // balance.
    for (const id of [moved, cashed]) await remove(ben, id);
    assert.deepEqual(
      [await home.balance(shared), await home.balance(other), await home.balance(card)],
      [135, 100, 0],
    );
    assert.equal(await hintOf(remove(ben, moved)), 'not_txn_owner');
    const isHalf = () =>
      home.one(`select parted and not in_wealth from hf_transactions where id = $1`, moved);
    // Has to be read before Anna's save, which gives the half a kind and a category of its own and
    // so ends the state that is checked.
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
    // The balance holds at 135 with and without the entry, and isHalf gives undefined because the
    // row itself is gone.
    assert.deepEqual([await home.balance(shared), await isHalf()], [135, undefined]);
  });

  it('parts without changing anybody’s balance when an account leaves', async () => {
    const home = await household();
    // The parts are swapped here: Ben is the person whom household() returns as anna, and Anna is
    // the one who joins. It is therefore Anna's account that leaves.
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

    // Each kind of tie between the two people is made once: a transfer, an entry in the other's
    // wallet in both directions, an investment, and a payment to the other's card.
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
    // P is 500 - 200 - 30 - 100 - 40 = 130, Q is 1000 + 200 - 50 = 1150, and the card is -300 + 40
    // = -260.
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
    // Reads system_key instead of a name, so a category that somebody made shows as null. The
    // column own compares the owner of an entry with that of its wallet, and ties counts links to
    // assets and debts.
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
    // Each transfer has become an expense here and an income on the other side, each belonging to
    // the owner of its wallet. The investment keeps its category but has no tie left, although the
    // fund is still worth 100.
    assert.deepEqual(await entries(p), [
      entry('expense', 30, 'other_transfer'),
      entry('expense', 40, 'other_transfer'),
      entry('expense', 100, 'invest'),
      entry('expense', 200, 'other_transfer'),
    ]);
    assert.deepEqual(await entries(q), [entry('expense', 50, null), entry('income', 200, 'other_income')]);
    // The payment to the card keeps its one tie, since card and debt both stay with Ben.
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
    // Only Anna's wallet disappears with her data. Ben's balances stand, because the halves on his
    // side no longer depend on hers.
    assert.deepEqual(await balances(), [undefined, 1150, -260]);
    assert.equal(await hintOf(home.wallet(anna, 'New', 0)), 'no_family');
  });

  // Runs the same story twice. The second time Ben spends a while in a household with another
  // currency, so his entries are converted before and after he returns.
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
      // One entry is given another category while Ben is away. It serves as the counterexample: it
      // must not be tied to the fund again on his return.
      await db.admin('update hf_transactions set category_id = $1 where id = $2', [
        await systemCategory('other_transfer'),
        changed,
      ]);
      if (way) {
        const elsewhere = { family_name: 'Elsewhere', my_display_name: 'Ben', p_base_currency: 'EUR' };
        await db.call(ben, 'create_family', elsewhere);
        await db.call(ben, 'hf_convert_my_spending', { p_rate: 10 });
      }
      // The two rates do not cancel out: 100 times 10 times 0.11 would be 110. The fund and the
      // loan must nevertheless show the amounts that were recorded at first.
      await home.comeBack(ben, member);
      // The rate is another one by now.
      if (way) await db.call(ben, 'hf_convert_my_spending', { p_rate: 0.11 });
      // Three investments of 100 make 300, and the loan is 1000 - 300 + 50 = 750.
      assert.deepEqual([await home.worth(fund), await home.owed(loan)], [[300, 300], 750]);
      // Removing the entries proves which ties came back. Two investments leave the fund and the
      // loan returns to 1000, but the 100 of the changed entry stays, since that one is no longer
      // tied.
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
    // One entry for each kind of link follows: a goal, an asset bought by card, a transfer to the
    // card, a payment made in Wealth and a withdrawal into the bank.
    await save(ben, { p_wallet_id: bank, p_amount: 5, p_goal_id: goal, p_goal_set: true });
    const invested = { category: 'invest', p_link_asset: true, p_asset_id: fund };
    await save(ben, { p_wallet_id: visa, p_amount: 10, ...invested });
    const planned = await save(ben, { p_wallet_id: visa, p_amount: 20, p_occurred_on: day(5) });
    await transfer(ben, bank, visa, 30);
    await db.call(ben, 'pay_debt', { p_liability: card, p_amount: 45, p_interest: 5, p_date: day(-1) });
    await withdraw(ben, fund, bank, 50, day(-1));

    // Compares ids as well as amounts, so a link to a new goal or cashflow in place of the old one
    // would fail. The left join keeps entries without a payment. The amounts 5, 10, 20, 30 and 50
    // differ, which keeps the order stable.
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
    // Shows that the tie works again and is not just stored: deleting the withdrawal in Wealth
    // also takes it out of the bank. The fund is then 1000 + 10 = 1010 and the bank 500 - 5 - 30 =
    // 465.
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
    // Both people need the starter categories before Ben leaves, because his are matched with
    // Anna's through default_key.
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
    // Three cases are set up: a starter category that Anna has too, one of Ben's own below a
    // starter category, and one of his own that has no parent.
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
    // Both entries point to the same new category, so it is made once and not once for each entry.
    assert.deepEqual([await categoryOf(may), await categoryOf(june)], [own, own]);
    // It was not she who spent it.
    const [whose] = await db.admin(`select inherited, in_wealth from hf_transactions where id = $1`, [drink]);
    assert.deepEqual(whose, { inherited: true, in_wealth: false });
  });

  // Either Ben is taken out of the household by Anna, or she deletes her own account and he is the
  // one who stays. Both ways must end the sharing of his wallet.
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
