/*
 * Runs Money Lover exports through the import against a test backend and checks which entries are
 * stored or skipped and what the wallets hold afterwards. A typical test writes a small file as
 * text, hands it to importFile, changes something as a person would, in the app or by SQL, and
 * imports the same or a longer file again. The tests share one household and nothing is cleared
 * between them, so wallets, categories and entries pile up in the order of the tests. Names and
 * days therefore must not collide where a test counts them, and the first test, which compares the
 * full list of balances, needs a household without other wallets.
 */
import { supabase } from '@/core/backend';
import { addDays } from '@/core/calendar';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import { addressOf } from '@/core/requests';
import { today } from '@/core/today';
import { t } from '@/i18n/text';
import { createCardWallet } from '@/spending/card-requests';
import {
  ensureDefaultCategories,
  fetchCategories,
  mergeCategory,
  saveCategory,
} from '@/spending/category-requests';
import { deleteTransaction, saveTransaction } from '@/spending/txn-requests';
import { archiveWallet, fetchWallets, rebalanceWallet, saveWallet } from '@/spending/wallet-requests';

import { importRows } from './import-rows';
import { parseMoneyLoverText } from './money-lover-file';

let home: TestHousehold;
let me: string;

// The household has to be there first, as the categories are made for its user. The test of the
// linked card later looks one of them up by its default_key.
beforeAll(async () => {
  home = await startHousehold();
  me = home.userId;
  await given(ensureDefaultCategories());
});

afterAll(() => home.close());

/** Each wallet goes into the one of its name, but for those in `separate`. */
async function importFile(
  text: string,
  kept: ReadonlyMap<string, boolean> = new Map(),
  separate: ReadonlySet<string> = new Set(),
) {
  const wish = { rows: parseMoneyLoverText(text).rows, separate, kept };
  // importRows reports a failure in `error`, and given turns that into a rejection, which the
  // tests with a cut connection wait for. The signal of this controller is not aborted by anyone.
  const result = await given(importRows(me, wish, new AbortController().signal));
  // The balances are read back after the import and keyed by name, so of two wallets with one name
  // only the later one shows. The test of the partner's wallet therefore looks through the list
  // itself.
  const { wallets } = await given(fetchWallets(me));
  return { ...result, balances: Object.fromEntries(wallets.map(({ name, balance }) => [name, balance])) };
}

// The lines vary on purpose in what must not matter or must survive: decomposed accents, doubled
// spaces, upper and lower case, a quoted line break, a missing category or wallet, and a very long
// note.
test('a file gives the balances it had, and nothing new when it comes again', async () => {
  const file = [
    'Id;Date;Category;Amount;Note;Wallet',
    '1;01/01/2024;Initial Balance;1.000,10;;Cash',
    `2;05/01/2024;Food;-20,20;${'Phở  bò 🎉 '.normalize('NFD')};Cash`,
    '3;05/01/2024;Food;-20,20;phở  bò 🎉;cash',
    `4;05/01/2024;food;-0,01;"two\r\nlines	and #Tag #tag";Cash`,
    '5;06/01/2024;Outgoing Transfer;-100;Send to Bank: rent;Cash',
    '6;06/01/2024;Incoming Transfer;100;Received from Cash;Bank',
    '7;07/01/2024;Withdrawal;-30;;Bank',
    '8;31/01/2024;Salary;2.500;;Bank',
    '9;31/01/2024;Loan;-5;;Bank',
    `10;31/01/2024;;-1;${'x'.repeat(12_000)};`,
  ].join('\n');
  // Whoever leaves ends it, and it must not go on in the books of the next person.
  const wish = { rows: parseMoneyLoverText(file).rows, separate: new Set<string>(), kept: new Map() };
  // An aborted signal has to end in an error with nothing stored; otherwise the next import would
  // not find all 8 entries new.
  expect((await importRows(me, wish, AbortSignal.abort())).error).not.toBeNull();
  // Cash holds 1000.10 - 20.20 - 20.20 - 0.01 - 100 = 859.69, with "cash" and "Cash" as one
  // wallet, and Bank 100 - 30 + 2500 - 5 = 2565. The line without a wallet goes to "Money Lover",
  // and the 30 withdrawn from Bank lands in the outside wallet.
  const balances = { Cash: 859.69, Bank: 2565, 'Money Lover': -1, [t('flow.import.outsideWallet')]: 30 };
  // Ten lines make 8 entries: the initial balance is no entry, and the two lines of the transfer
  // between Cash and Bank are one.
  expect(await importFile(file)).toEqual({ imported: 8, skipped: 0, wallets: 4, balances });
  expect(await importFile(file)).toEqual({ imported: 0, skipped: 8, wallets: 4, balances });
  const { wallets } = await given(fetchWallets(me));
  // The outside wallet stands for money that left the wallets of the file, so it must not count in
  // the person's total.
  const uncounted = wallets.filter((wallet) => wallet.exclude_from_total);
  expect(uncounted.map(({ name }) => name)).toEqual([t('flow.import.outsideWallet')]);
  // Two days later a note is another one, and the export has one more line.
  await home.sql(`update hf_transactions set note = 'With An'
    where id = (select id from hf_transactions where amount = 20.20 limit 1)`);
  // Only the added line is new, though one stored note no longer matches its line: 859.69 - 9.69 =
  // 850.
  const longer = `${file}\n11;02/02/2024;Food;-9,69;;Cash`;
  expect(await importFile(longer)).toEqual({
    imported: 1,
    skipped: 8,
    wallets: 4,
    balances: { ...balances, Cash: 850 },
  });
});

// A file with one wallet shows one end of a transfer, and the other end goes to the outside wallet
// until a file names both.
test('wallets that come one by one and then all together have each transfer once', async () => {
  const header = 'Date;Category;Amount;Note;Wallet';
  const tin = [
    '01/01/2023;Initial Balance;200;;Tin',
    '02/01/2023;Incoming Transfer;100;Received from Giro;Tin',
    '03/01/2023;Outgoing Transfer;-30;Send to Jar;Tin',
  ];
  const jar = ['03/01/2023;Incoming Transfer;30;Received from Tin;Jar'];
  const giro = ['01/01/2023;Initial Balance;900;;Giro', '02/01/2023;Outgoing Transfer;-100;Send to Tin;Giro'];
  const outside = t('flow.import.outsideWallet');
  // Alone, Tin gets 100 from the outside wallet and gives it 30, which leaves that one 70 lower.
  // It may already hold something from the test before, so the value is read here instead of being
  // written down.
  const before = (await importFile([header, ...tin].join('\n'))).balances[outside]!;
  await importFile([header, ...jar].join('\n'));
  const all = [header, ...tin, ...jar, ...giro].join('\n');
  // Once both ends are known, the outside wallet has no part in either transfer and gets its 100 -
  // 30 = 70 back. Tin holds 200 + 100 - 30 = 270 and Giro 900 - 100 = 800.
  const balances = { Tin: 270, Jar: 30, Giro: 800, [outside]: before + 70 };
  // Today's balances are kept, so that an entry too many would show.
  const kept = new Map([['Tin', true]]);
  // Imported and skipped add up to the two transfers of the file, although each of them has a line
  // in two wallets.
  expect(await importFile(all, kept)).toMatchObject({ imported: 1, skipped: 1, balances });
  expect(await importFile(all, kept)).toMatchObject({ imported: 0, skipped: 2, balances });
});

test('an import goes on where the answer to a new wallet or category got lost', async () => {
  const file = [
    'Date;Category;Amount;Note;Wallet',
    '01/06/2024;Ăn vặt;-10;;Túi trái',
    '02/06/2024;Games;-20;;Right pocket',
  ].join('\n');
  const connected = globalThis.fetch;
  for (const lost of ['hf_save_wallet', 'hf_import_categories']) {
    // The request is passed on before the error is thrown, so the backend has done the work and
    // only the answer is missing. A repeated import then meets a wallet or category that it was
    // not told about.
    globalThis.fetch = async (...request) => {
      const response = await connected(...request);
      if (!addressOf(request[0]).endsWith(lost)) return response;
      throw new TypeError('The connection was cut');
    };
    await expect(importFile(file)).rejects.toThrow('Network request failed');
  }
  // fetch is global to the process, so the real one has to be back before the last import here and
  // for the tests that follow.
  globalThis.fetch = connected;
  const { imported, balances } = await importFile(file);
  // Neither interrupted run got as far as storing an entry, so both are new now, and the balances
  // show that they went in once.
  expect(imported).toBe(2);
  expect(balances).toMatchObject({ 'Túi trái': -10, 'Right pocket': -20 });
});

test('a newer file adds only what is new, also to wallets that were renamed or archived since', async () => {
  const file = [
    'Date;Category;Amount;Note;Wallet',
    '01/05/2024;Initial Balance;100;;Pocket',
    '02/05/2024;Food;-10;;Pocket',
    '03/05/2024;Withdrawal;-20;;Pocket',
    '01/05/2024;Initial Balance;50;;Old bank',
    '02/05/2024;Food;-5;;Old bank',
  ];
  await importFile(file.join('\n'));
  // Both the wallet of the file and the outside wallet lose the names by which they could be
  // found. Only the names kept from the earlier import, which takerOf searches, still lead to
  // them.
  await home.sql(
    `update hf_wallets set name = case name when 'Pocket' then 'Purse' else 'Elsewhere' end
    where name in ('Pocket', $1)`,
    [t('flow.import.outsideWallet')],
  );
  await home.sql("update hf_wallets set archived_at = now(), name = 'Former bank' where name = 'Old bank'");
  // Without the Pocket lines the file holds just what the archived wallet already has, so nothing
  // is new and there is no reason to reopen it or to make another.
  const archived = file.filter((line) => !line.includes('Pocket')).join('\n');
  const again = await importFile(archived);
  expect(again).toMatchObject({ imported: 0, skipped: 1, wallets: 0 });
  expect(again.balances).not.toHaveProperty('Old bank');
  const newer = [...file, '04/05/2024;Food;-1;;Pocket', '04/05/2024;Food;-2;;Old bank'];
  const { imported, skipped, balances } = await importFile(newer.join('\n'));
  // The three skipped ones are Food and Withdrawal of Pocket and Food of Old bank; the initial
  // balances do not count.
  expect({ imported, skipped }).toEqual({ imported: 2, skipped: 3 });
  // With new entries the archived wallet comes back: one made beside it would hold the same money.
  expect(balances).toMatchObject({ Purse: 69, 'Former bank': 43 });
  // The old names must not be there again: that would mean a second wallet beside the renamed one.
  // Purse holds 100 - 10 - 20 - 1 = 69 and the bank 50 - 5 - 2 = 43.
  expect(balances).not.toHaveProperty('Pocket');
  expect(balances).not.toHaveProperty('Old bank');
});

test('what was recorded here between two files still counts', async () => {
  const file = [
    'Date;Category;Amount;Note;Wallet',
    '01/02/2024;Initial Balance;500;;Main',
    '03/02/2024;Food;-10;;Main',
    '03/02/2024;Food;-20;;Aside',
  ];
  await importFile(file.join('\n'));
  const { wallets } = await given(fetchWallets(me));
  const [main, aside] = ['Main', 'Aside'].map((wanted) => wallets.find(({ name }) => name === wanted)!.id);
  // The day lies between the last line of the first file and that of the newer one, so the newer
  // file covers the time of this transfer without knowing of it.
  const moved = {
    id: null,
    kind: 'transfer',
    amount: 100,
    occurredOn: '2024-02-05',
    note: '',
    tags: [],
  } as const;
  await given(saveTransaction({ ...moved, walletId: main!, toWalletId: aside! }));
  const newer = [...file, '06/02/2024;Food;-3;;Main'].join('\n');
  // By the file alone Main would hold 500 - 10 - 3 = 487; the transfer recorded here makes it 387,
  // and Aside -20 + 100 = 80. The second round makes sure that a repeated import does not shift
  // this.
  for (const imported of [1, 0])
    expect(await importFile(newer)).toMatchObject({ imported, balances: { Main: 387, Aside: 80 } });
});

test('a file sets right what was corrected in the other app since', async () => {
  const file = ['Date;Category;Amount;Note;Wallet', '01/02/2024;Initial Balance;500;;Corrected'];
  await importFile([...file, '03/02/2024;Food;-10;;Corrected'].join('\n'));
  const corrected = [...file, '03/02/2024;Food;-100;;Corrected'].join('\n');
  // The balance is what the corrected file adds up to, 500 - 100 = 400. Taking the new line off
  // the former 490 would give 390.
  expect((await importFile(corrected)).balances.Corrected).toBe(400);
});

test('an archived wallet that was empty goes on from there, and what was moved out of it does not come back', async () => {
  const file = [
    'Date;Category;Amount;Note;Wallet',
    '01/04/2024;Initial Balance;50;;Moved',
    '02/04/2024;Food;-5;;Moved',
    '01/04/2024;Initial Balance;5;;Spent',
    '02/04/2024;Food;-5;;Spent',
  ];
  await importFile(file.join('\n'));
  // Target takes the 45 that Moved has left after 50 - 5, so Moved is empty when it is archived,
  // as Spent is after 5 - 5.
  const target = await given(saveWallet({ id: null, name: 'Target', kind: 'cash', openingBalance: 0 }));
  const { wallets } = await given(fetchWallets(me));
  const [moved, spent] = ['Moved', 'Spent'].map((wanted) => wallets.find(({ name }) => name === wanted)!.id);
  const transfer = {
    id: null,
    kind: 'transfer',
    amount: 45,
    occurredOn: today(),
    note: '',
    tags: [],
  } as const;
  await given(saveTransaction({ ...transfer, walletId: moved!, toWalletId: target }));
  await given(archiveWallet(moved!));
  await given(archiveWallet(spent!));
  // The export writes the day first, so 2024-03-05 becomes 05/03/2024.
  const on = today().split('-').toReversed().join('/');
  const newer = [...file, `${on};Food;-2;;Moved`, `${on};Salary;100;;Spent`].join('\n');
  const connected = globalThis.fetch;
  // One comes back after the other, and each time the connection is lost at that moment.
  for (const _ of [moved, spent]) {
    let isCut = false;
    // The request that reopens a wallet still reaches the backend, but its answer and all later
    // requests fail. This leaves a wallet that is open again while its new entries are not stored
    // yet.
    globalThis.fetch = async (...request) => {
      const response = isCut ? undefined : await connected(...request);
      isCut ||= addressOf(request[0]).endsWith('hf_import_reopen');
      if (!response || isCut) throw new TypeError('The connection was cut');
      return response;
    };
    await expect(importFile(newer)).rejects.toThrow('Network request failed');
  }
  globalThis.fetch = connected;
  // Both wallets are open again by now, so isEmptied no longer recognises them, yet they must go
  // on from zero: Moved to -2, not to the 50 - 5 - 2 = 43 of the file.
  for (const imported of [2, 0])
    expect(await importFile(newer)).toMatchObject({
      imported,
      balances: { Moved: -2, Target: 45, Spent: 100 },
    });
});

test('importing again doubles nothing when a wallet was archived and made anew, or has come back', async () => {
  const file = [
    'Date;Category;Amount;Note;Wallet',
    '01/05/2023;Initial Balance;50;;Returning',
    '02/05/2023;Food;-5;;Returning',
  ];
  await importFile(file.join('\n'));
  const { wallets } = await given(fetchWallets(me));
  const former = wallets.find(({ name }) => name === 'Returning')!.id;
  await given(archiveWallet(former));
  // The new wallet has the name in the file but was not filled by an import. isSuccessor
  // recognises that, and so the 45 of the archived one is not put into it as well.
  await given(saveWallet({ id: null, name: 'Returning', kind: 'cash', openingBalance: 0 }));
  for (let time = 0; time < 2; time += 1)
    expect(await importFile(file.join('\n'))).toMatchObject({ imported: 0, balances: { Returning: 0 } });
  await given(archiveWallet(former, false));
  // The former wallet comes back as "Returning (2)", since its name is in use. The new line still
  // goes there, 45 - 1 = 44, because landingsOf prefers the wallet that an earlier import filled
  // to the one that merely has the name.
  const newer = [...file, '03/05/2023;Food;-1;;Returning'].join('\n');
  expect(await importFile(newer)).toMatchObject({
    imported: 1,
    balances: { Returning: 0, 'Returning (2)': 44 },
  });
});

test('a file of later days leaves what the wallet held before', async () => {
  const head = 'Date;Category;Amount;Note;Wallet';
  const former = ['01/01/2023;Initial Balance;100;;Monthly', '02/01/2023;Food;-10;;Monthly'];
  const overlap = '31/01/2023;Food;-20;;Monthly';
  const later = [overlap, '01/02/2023;Food;-5;;Monthly'];
  await importFile([head, ...former, overlap].join('\n'));
  // People may do without the tag that imported entries get, and write notes.
  await home.sql(
    "update hf_transactions set tags = '{}', note = 'Corner shop' where occurred_on <= '2023-01-31'",
  );
  const { skipped, balances } = await importFile([head, ...later].join('\n'));
  // The later file has no initial balance and adds up to -25 by itself. It starts after the former
  // one, so its new line is taken off what was there: 100 - 10 - 20 = 70, less 5.
  expect([skipped, balances.Monthly]).toEqual([1, 65]);
  // A file with the whole history gives the same: 100 - 10 - 20 - 5 = 65.
  expect((await importFile([head, ...former, ...later].join('\n'))).balances.Monthly).toBe(65);
});

test('a newer file fills the categories that took over or renamed those of a former one', async () => {
  const head = 'Date;Category;Amount;Note;Wallet';
  await importFile(`${head}\n01/08/2024;Crisps;-10;;Shelf\n01/08/2024;Sweets;-20;;Shelf`);
  const categories = await given(fetchCategories());
  // The app's own categories are found by system_key where they have no name. The list is the one
  // from before the renaming and merging, so the old names go on working here.
  const idOf = (wanted: string) =>
    categories.find(({ name, system_key: key }) => (name ?? key) === wanted)!.id;
  const [crisps, sweets] = [idOf('Crisps'), idOf('Sweets')];
  await given(saveCategory({ id: sweets, kind: 'expense', name: 'Treats' }));
  await given(mergeCategory(crisps, sweets));
  await importFile(`${head}\n01/09/2024;crisps;-1;;Shelf\n01/09/2024;Sweets;-2;;Shelf`);
  // The merge took one category away, and the import must not bring back "Crisps" or "Sweets"
  // under their old names.
  expect(await given(fetchCategories())).toHaveLength(categories.length - 1);
  const spent = 'select sum(amount)::int as spent from hf_transactions where category_id = $1';
  // Amounts are stored without a sign, so both old and both new entries add up to 10 + 20 + 1 + 2
  // = 33.
  expect(await home.sql(spent, [sweets])).toEqual([{ spent: 33 }]);
  // The app's own take over others, too.
  await given(mergeCategory(sweets, idOf('other_transfer')));
  await importFile(`${head}\n01/10/2024;Crisps;-3;;Shelf`);
  expect(await home.sql(spent, [idOf('other_transfer')])).toEqual([{ spent: 36 }]);
});

test('a wallet keeps the balance that somebody gave it when the file does not know with what it began', async () => {
  await given(saveWallet({ id: null, name: 'Counted', kind: 'cash', openingBalance: 500 }));
  const november = [
    'Date;Category;Amount;Note;Wallet',
    '01/11/2024;Salary;80;;Counted',
    '02/11/2024;Rent;-50;;Counted',
  ];
  const connected = globalThis.fetch;
  globalThis.fetch = async (...request) => {
    // This request is stopped before it is sent, so the backend does not learn which wallet the
    // file filled. The entries are stored by then, which is why the next import skips both.
    if (addressOf(request[0]).endsWith('hf_import_names')) throw new TypeError('The connection was cut');
    return connected(...request);
  };
  await expect(importFile(november.join('\n'))).rejects.toThrow('Network request failed');
  globalThis.fetch = connected;
  const { skipped, balances } = await importFile(november.join('\n'));
  // The 500 was said today, after the days in the file, so the 80 and the -50 are already in it.
  expect([skipped, balances.Counted]).toEqual([2, 500]);
  // December is in that balance too; what is spent from now on is not.
  const december = '03/12/2024;Rent;-50;;Counted';
  expect((await importFile([november[0], december].join('\n'))).balances.Counted).toBe(500);
  const october = '31/10/2024;Food;-9;;Counted';
  const newer = [
    ...november,
    december,
    october,
    `${today().split('-').toReversed().join('/')};Rent;-7;;Counted`,
  ];
  // Of the new lines only the one of today comes after the 500 was said, hence 500 - 7 = 493. The
  // one of October, older than the rest, changes nothing.
  expect((await importFile(newer.join('\n'))).balances.Counted).toBe(493);
  // An explicit false overrules the reasons for keeping the balance, and the file alone counts: 80
  // - 50 - 50 - 9 - 7 = -36.
  expect((await importFile(newer.join('\n'), new Map([['Counted', false]]))).balances.Counted).toBe(-36);
  const started = [...newer, '31/10/2024;Initial Balance;300;;Counted'];
  // The wallet has no starting balance after that choice, so the one that the file now tells is
  // taken over without asking again: 300 - 36 = 264.
  expect((await importFile(started.join('\n'))).balances.Counted).toBe(264);
});

test('a wallet holds what somebody said, whatever comes in, changes or goes of the time before', async () => {
  const ago = (days: number) => addDays(today(), -days);
  const file = (...lines: [day: string, amount: number, note?: string][]) =>
    ['Date;Category;Amount;Note;Wallet']
      .concat(
        lines.map(
          ([on, amount, note = '']) =>
            `${on.split('-').toReversed().join('/')};Food;${amount};${note};Stated`,
        ),
      )
      .join('\n');
  const wallet = await given(saveWallet({ id: null, name: 'Stated', kind: 'bank', openingBalance: 1000 }));
  // The wallet must be older than the entries of the last 30 days. Otherwise they would count as
  // the time before its 1000 was said and not be taken off it.
  await home.sql("update hf_wallets set created_at = now() - interval '40 days' where id = $1", [wallet]);
  const [category] = await home.sql<{ id: string }>(
    "select id from hf_categories where system_key = 'other_transfer'",
  );
  // The first entry with the note is taken from the whole household, so the notes used here must
  // not occur twice.
  const idOf = async (note: string) =>
    (await home.sql<{ id: string }>('select id from hf_transactions where note = $1', [note]))[0]?.id ?? '';
  // With isOld the entry that has this note is overwritten; otherwise a new one is added.
  const spend = async (amount: number, occurredOn: string, note = '', isOld = false) => {
    const id = isOld ? await idOf(note) : null;
    const entry = { kind: 'expense', walletId: wallet, categoryId: category!.id, tags: [] } as const;
    await given(saveTransaction({ ...entry, id, amount, occurredOn, note }));
  };
  const remove = async (note: string) => given(deleteTransaction(await idOf(note)));
  const reconcile = (actual: number, days: number) =>
    given(rebalanceWallet({ walletId: wallet, actual, on: ago(days) }));

  await spend(30, ago(30), 'twice');
  await spend(30, ago(30));
  await spend(300, ago(28), 'wrong');
  // The steps build on each other. `adjusted` lists the signed correcting entries by day: 1000 -
  // 30 - 30 - 300 = 640 needs 260 to reach 900, and without the entry typed twice 230. Once 300
  // has become 30 it needs -40, and the forgotten 40 makes the correction vanish. Entries from
  // before the wallet was made move neither the balance nor a correction.
  const steps: [what: string, act: () => Promise<unknown>, balance: number, adjusted: number[]][] = [
    ['the letter of a month', () => reconcile(900, 20), 900, [260]],
    ['one typed twice', () => remove('twice'), 900, [230]],
    ['a wrong amount', () => spend(30, ago(28), 'wrong', true), 900, [-40]],
    ['a forgotten one of the last day', () => spend(40, ago(20)), 900, []],
    ['spent since', () => spend(100, ago(10)), 800, []],
    ['another letter', () => reconcile(790, 5), 790, [-10]],
    ['more than was missing', () => spend(15, ago(8), 'late'), 790, [5]],
    ['mistyped this week', () => spend(200, ago(3), 'week'), 590, [5]],
    ['years of history', () => importFile(file(['2023-05-01', -8000, 'old'], ['2023-06-01', 70])), 590, [5]],
    ['corrected after that', () => spend(20, ago(3), 'week', true), 770, [5]],
    ['bought by somebody else', () => remove('week'), 790, [5]],
    ['years before them', () => importFile(file(['2021-05-01', -900, 'older'])), 790, [5]],
    ['the years between, until today', () => importFile(file(['2022-05-01', -500], [ago(0), -7])), 783, [5]],
    ['one that was missing then', () => importFile(file([ago(6), -4])), 783, [9]],
    ['one of them deleted', () => remove('old'), 783, [9]],
    ['one of them corrected', () => spend(9, '2021-05-01', 'older', true), 783, [9]],
    ['older than all', () => spend(55, ago(200)), 783, [9]],
    ['a letter that says the same', () => reconcile(783, 0), 783, [9]],
    ['corrected since', () => spend(5, ago(8), 'late', true), 783, [-1]],
  ];
  // All steps are run before anything is compared, so a failure shows the whole course and not
  // just the first wrong step.
  const seen = [];
  for (const [what, act] of steps) {
    await act();
    const { wallets } = await given(fetchWallets(me));
    const gaps = await home.sql<{ gap: number }>(
      `select case entry.kind when 'income' then amount else -amount end::float as gap
       from hf_transactions as entry join hf_categories as category on category.id = category_id
       where wallet_id = $1 and system_key like 'adjust%' order by occurred_on`,
      [wallet],
    );
    seen.push([what, wallets.find(({ id }) => id === wallet)?.balance, gaps.map(({ gap }) => gap)]);
  }
  expect(seen).toEqual(steps.map(([what, , balance, adjusted]) => [what, balance, adjusted]));
});

test('what reconciling found missing counts once when a newer export brings it', async () => {
  const ago = (days: number) => addDays(today(), -days).split('-').toReversed().join('/');
  const december = [
    'Date;Category;Amount;Note;Wallet',
    `${ago(400)};Initial Balance;100;;Exported late`,
    `${ago(14)};Food;-10;;Exported late`,
  ];
  await importFile(december.join('\n'));
  const { wallets } = await given(fetchWallets(me));
  const wallet = wallets.find(({ name }) => name === 'Exported late')!.id;
  // The wallet should hold 100 - 10 = 90, so reconciling to 60 records 30 as missing.
  await given(rebalanceWallet({ walletId: wallet, actual: 60, on: today() }));
  const newer = [...december, `${ago(15)};Food;-1;;Exported late`, `${ago(5)};Food;-25;;Exported late`];
  expect((await importFile(newer.join('\n'))).balances['Exported late']).toBe(60);
  const spent = 'select sum(amount)::int as spent from hf_transactions where wallet_id = $1';
  // The 25 of the newer file was part of the missing 30, which leaves 5: 10 + 1 + 25 + 5 = 41.
  // Left at 30, the correction would count it twice and give 66.
  expect(await home.sql(spent, [wallet])).toEqual([{ spent: 41 }]);
});

test('each entry gets the new category that its line names', async () => {
  // The note repeats the category, so a mix-up shows in the entry itself. The names are not in
  // alphabetical order, which would reveal new categories being matched to lines by their position
  // in a sorted answer.
  const lines = ['Zoo', 'Bees', 'Ants'].map((name) => `01/09/2018;${name};-1;${name};Named`);
  await importFile(['Date;Category;Amount;Note;Wallet', ...lines].join('\n'));
  const entries = await home.sql<{ note: string; name: string }>(
    `select note, category.name from hf_transactions join hf_categories as category on category.id = category_id
     where occurred_on = '2018-09-01' order by note`,
  );
  expect(entries).toEqual(['Ants', 'Bees', 'Zoo'].map((name) => ({ note: name, name })));
});

test('entries that are there already need no category', async () => {
  const file = 'Date;Category;Amount;Note;Wallet\n01/08/2024;Once;-3;;Sorted';
  await importFile(file);
  // Renamed like this, "Once" is a name that no category has. An import that made categories
  // before looking for known entries would create it again, unused.
  await home.sql("update hf_categories set name = 'Renamed' where name = 'Once'");
  expect((await importFile(file)).skipped).toBe(1);
  expect(await home.sql("select name from hf_categories where name in ('Once', 'Renamed')")).toEqual([
    { name: 'Renamed' },
  ]);
});

test('what was corrected after an import does not come in again', async () => {
  const coffee = '01/07/2024;Coffee;-3;;Corrected';
  const file = [
    'Date;Category;Amount;Note;Wallet',
    ...[coffee, coffee, coffee],
    '02/07/2024;Food;-70;;Corrected',
    '03/07/2024;Rent;-500;;Corrected',
  ];
  await importFile(file.join('\n'));
  // Demanding the old amount and an empty note makes the second update pick another coffee than
  // the first, which costs 4 by then. One of the three stays untouched.
  const one =
    'where id = (select id from hf_transactions where occurred_on = $1 and amount = 3 and note is null limit 1)';
  await home.sql(`update hf_transactions set amount = 4 ${one}`, ['2024-07-01']);
  await home.sql(`update hf_transactions set note = 'With An' ${one}`, ['2024-07-01']);
  await home.sql("update hf_transactions set amount = 7 where occurred_on = '2024-07-02'");
  await home.sql("update hf_transactions set occurred_on = '2025-07-03' where occurred_on = '2024-07-03'");
  const { imported, skipped } = await importFile([...file, coffee].join('\n'));
  // The five stored entries are still recognised after changes of amount, note or day, so only the
  // fourth coffee is new.
  expect({ imported, skipped }).toEqual({ imported: 1, skipped: 5 });
});

test("a partner's shared wallet is not the one of its name in the file", async () => {
  // The partner, their place in the family and the shared wallet are made in one statement, as
  // each part needs the id from the one before.
  const [joint] = await home.sql<{ id: string }>(
    `with partner as (insert into auth.users (email) values ('ben@example.com') returning id),
       member as (insert into family_members (family_id, name, family_role, user_id) select $1, 'Ben', 'full', id from partner)
     insert into hf_wallets (owner_id, name, kind, shared) select id, 'Joint', 'cash', true from partner returning id`,
    [home.familyId],
  );
  await importFile('Date;Category;Amount;Note;Wallet\n01/01/2024;Initial Balance;70;;Joint');
  const { wallets } = await given(fetchWallets(me));
  const named = wallets.filter(({ name }) => name === 'Joint');
  expect(named).toHaveLength(2);
  // The 70 must be in a wallet of one's own; the partner's still holds nothing.
  expect(named.find(({ id }) => id === joint!.id)?.balance).toBe(0);

  // Nor does what an archived one holds stand in for what one has recorded oneself.
  await home.sql(
    `insert into hf_transactions (owner_id, kind, amount, wallet_id, category_id, occurred_on)
     select owner_id, 'expense', 5, id, (select id from hf_categories where system_key = 'adjust_out'), '2024-01-02'
     from hf_wallets where id = $1`,
    [joint!.id],
  );
  await home.sql('update hf_wallets set archived_at = now() where id = $1', [joint!.id]);
  // Day and amount equal those of the partner's entry, so this line would be skipped if that one
  // were compared too.
  expect((await importFile('Date;Category;Amount;Note;Wallet\n02/01/2024;Food;-5;;Joint')).imported).toBe(1);
});

test('what was recorded on a linked card, or paid to it, does not come in again beside it', async () => {
  const bank = await given(saveWallet({ id: null, name: 'Paying', kind: 'bank', openingBalance: 0 }));
  const card = await given(createCardWallet({ name: 'Linked', mode: 'new' }));
  const categories = await given(fetchCategories());
  const shoes = categories.find(({ default_key: key }) => key === 'clothes')!.id;
  const entry = { id: null, amount: 90, occurredOn: today(), note: '', tags: [] } as const;
  await given(saveTransaction({ ...entry, kind: 'expense', walletId: card, categoryId: shoes }));
  // This payment brings the card back to -90 + 90 = 0. In the file it appears as two lines, one in
  // Paying and one in Linked.
  await given(saveTransaction({ ...entry, kind: 'transfer', walletId: bank, toWalletId: card }));
  const on = today().split('-').toReversed().join('/');
  const file = [
    'Date;Category;Amount;Note;Wallet',
    `${on};Shopping;-90;;Linked`,
    `${on};To bank credit;-90;;Paying`,
    `${on};Incoming transfer;90;;Linked`,
    `${on};Shopping;-5;;Linked`,
  ];
  // The purchase and the payment are the two skipped ones. The 5 is new but goes to a wallet
  // beside the card, because sameNameWallet passes over one that is linked to a debt; so the card
  // stays at 0.
  expect(await importFile(file.join('\n'))).toMatchObject({
    imported: 1,
    skipped: 2,
    balances: { Paying: -90, Linked: 0 },
  });
});

test('a wallet that is kept apart from the one of its name gets all that the file says', async () => {
  const file = 'Date;Category;Amount;Note;Wallet\n05/02/2023;Food;-5;;Two of them';
  await importFile(file);
  // The same line is new here, since what counts is the wallet it goes to, and that one is empty.
  // landingsOf names it with the suffix because the plain name is taken.
  const apart = await importFile(file, new Map(), new Set(['Two of them']));
  expect(apart).toMatchObject({
    imported: 1,
    balances: { 'Two of them': -5, 'Two of them (Money Lover)': -5 },
  });
});

test('what two windows import at the same moment is stored once', async () => {
  const coffee = (day: number) => `${day}/03/2024;Coffee;-10;;Two windows`;
  const head = ['Date;Category;Amount;Note;Wallet', coffee(1)];
  await importFile(head.join('\n'));
  // 25 equal ones a day, in more than one batch. The other window has a newer file with a line at either end: both run in
  // one process here, where two requests that say the same count as one that is sent again.
  const file = [...head, ...Array.from({ length: 699 }, (_, at) => coffee(1 + ((at + 1) % 28)))];
  // With the first line there are 700 coffees over 28 days, 25 on each, and the two added days
  // make 702.
  const newer = [...file, '29/02/2024;Coffee;-10;;Two windows', coffee(29)];
  const [one, other] = await Promise.all([file, newer].map((lines) => importFile(lines.join('\n'))));
  // Which window stores which entry is left open, so only the sum is certain: 702 less the one
  // imported before.
  expect(one!.imported + other!.imported).toBe(701);
  expect((await importFile(newer.join('\n'))).balances['Two windows']).toBe(-7020);
  const { data: entries } = await supabase
    .from('hf_transactions')
    .select('id')
    .gte('occurred_on', '2024-02-29')
    .lt('occurred_on', '2024-04-01');
  // The rows are counted as well, since the balance alone could be right with an entry too many
  // that the starting balance makes up for.
  expect(entries).toHaveLength(702);
});
