/*
 * Follows an import from the lines of a file to the ledger. Lines written as text are parsed and
 * made into a plan of wallets, categories and entries; further tests hold such plans against saved
 * entries, the person's wallets and their categories. Expected values are written out by hand, so
 * they show the rules for pairing transfers, dropping duplicates, finding wallets and choosing a
 * balance. Reads are answered by functions in the tests, so no ledger is needed.
 */
import { failed, succeeded } from '@/core/outcome';
import { category, txn, wallet } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { categoryIdFor, categoryIdsByKey, categoryKey } from './import-categories';
import { dropExisting, mlSignature, readSavedTxns, savedEntries } from './import-duplicates';
import { buildMoneyLoverPlan, type MlOp } from './import-plan';
import {
  balanceRuleOf,
  findOutsideWallet,
  guessWalletKind,
  landingsOf,
  sameNameWallet,
  unmetWallets,
} from './import-wallets';
import { parseMoneyLoverText } from './money-lover-file';

// An empty backend lets the request modules be imported without a real one. `readSavedTxns` falls
// back to `fetchTxns`, so a test has to hand in its own `read`.
jest.mock('@/core/backend', () => ({}));

/**
 * The plan and `savedEntries` must get the same name: it is part of the signature, and with two
 * names no transfer to the outside would be found again.
 */
const outside = 'Outside wallet (Money Lover)';

/**
 * The heading is fixed, so a line needs its fields in this order, split by semicolons, with an
 * empty one where nothing is known.
 */
const rowsOf = (...lines: string[]) =>
  parseMoneyLoverText(['Date;Category;Amount;Wallet;Note', ...lines].join('\n')).rows;
/**
 * The set holds the system categories that exist in these tests. A name that stands for none of
 * them becomes an own category.
 */
const planOf = (...lines: string[]) =>
  buildMoneyLoverPlan(rowsOf(...lines), outside, new Set(['salary', 'invest']));

// Amounts come in two notations: "-200.000" is two hundred thousand, "-0,5" is a half. Cash ends
// at 1,000,000 - 200,000 - 0.5 = 799,999.5, Bank at 20 - 3 - 4 + 5 = 18.
test('the wallets of a file, their categories and their entries', () => {
  const plan = planOf(
    '05/01/2024;Food;-200.000;Cash;lunch #work',
    '01/01/2024;Initial Balance;1.000.000;Cash;',
    '06/01/2024;food;-0,5;Cash;',
    '31/01/2024;Salary;20;Bank;',
    '31/01/2024;Salary;-3;Bank;',
    '31/01/2024;Loan;-4;Bank;to An',
    '31/01/2024;;5;Bank;',
  );
  // The starting balance counts among the rows and sets `firstDate`, but `since` is the day of the
  // first real entry: 1 January against 5 January for Cash.
  expect(plan.wallets).toEqual([
    {
      name: 'Bank',
      opening: 0,
      rows: 4,
      total: 18,
      firstDate: '2024-01-31',
      lastDate: '2024-01-31',
      since: '2024-01-31',
    },
    {
      name: 'Cash',
      opening: 1_000_000,
      rows: 3,
      total: 799_999.5,
      firstDate: '2024-01-01',
      lastDate: '2024-01-06',
      since: '2024-01-05',
    },
  ]);
  // There is no system category "lend" here, so "Loan" becomes an own one.
  expect(plan.categories).toEqual([
    { kind: 'expense', name: 'Loan' },
    { kind: 'expense', name: 'Salary' },
    { kind: 'expense', name: 'food' },
    { kind: 'income', name: 'Other' },
  ]);
  // "Salary" is the system category as income alone: the 20 gets its key, while the -3 makes an
  // own expense category of that name. "Food" and "food" keep their spelling here but share one
  // category above. A row without a category goes to "Other".
  expect(plan.ops.map(({ kind, amount, system, category: own }) => [kind, amount, system ?? own])).toEqual([
    ['expense', 200_000, 'Food'],
    ['expense', 0.5, 'food'],
    ['income', 20, 'salary'],
    ['expense', 3, 'Salary'],
    ['expense', 4, 'Loan'],
    ['income', 5, 'Other'],
  ]);
  expect(plan).toMatchObject({ pairs: 0, lone: 0, usesOutside: false });
});

// The first row could pair with Bank or Savings by day and amount; its note names SAVINGS, so the
// later row wins, whatever the case. The pair loses the phrase before the note and gets the tags
// of both halves. On the second day nothing pairs: one candidate is in the same wallet, the other
// is a cent off. That leaves four lone halves for the outside wallet.
test('transfers find their other half, the named wallet first', () => {
  const plan = planOf(
    '01/06/2024;Outgoing Transfer;-100;Cash;Send to SAVINGS: June #a',
    '01/06/2024;Incoming Transfer;100;Bank;Received from Cash',
    '01/06/2024;Incoming Transfer;100;Savings;Received from Cash: x #a #b',
    '02/06/2024;Outgoing Transfer;-100;Cash;',
    '02/06/2024;Incoming Transfer;100;Cash;',
    '02/06/2024;Incoming Transfer;100.01;Bank;',
  );
  expect(plan.ops.map((op) => [op.wallet, op.toWallet, op.amount, op.note, op.tags])).toEqual([
    ['Cash', 'Savings', 100, 'June #a', ['a', 'b']],
    [outside, 'Bank', 100, '', []],
    ['Cash', outside, 100, '', []],
    [outside, 'Cash', 100, '', []],
    [outside, 'Bank', 100.01, '', []],
  ]);
  expect(plan).toMatchObject({ pairs: 1, lone: 4, usesOutside: true });
});

// An unknown category still makes a transfer when both halves carry it on one day: -500 and 500
// under "Umbuchung". The -20 has no other half and stays an expense. Food and Gift match in day
// and amount but not in category, so they stay apart. "#05712" is all digits and no tag, while
// "#trip24" is one.
test('bank statements put together in one file: an own name for transfers, and numbers that are no tags', () => {
  const plan = planOf(
    '06/11/2026;Umbuchung;-500;Giro;to savings',
    '06/11/2026;Umbuchung;500;Savings;from Giro',
    '06/11/2026;Umbuchung;-20;Giro;',
    '07/11/2026;Food;-500;Giro;STORE #05712 #trip24',
    '07/11/2026;Gift;500;Savings;',
  );
  expect(plan.ops.map((op) => [op.kind, op.wallet, op.toWallet, op.amount, op.tags])).toEqual([
    ['transfer', 'Giro', 'Savings', 500, []],
    ['expense', 'Giro', null, 20, []],
    ['expense', 'Giro', null, 500, ['trip24']],
    ['income', 'Savings', null, 500, []],
  ]);
});

// The halves are a day apart and do not pair, so both go through the outside wallet: 480 into it
// on the 27th and 480 out of it on the 28th, which leaves it where it was.
test('halves of a transfer that two banks booked on different days are neither income nor spending', () => {
  const plan = planOf('27/11/2026;Transfer;-480;Giro;card bill', '28/11/2026;Transfer;480;Card;thank you');
  expect(plan.ops.map((op) => [op.kind, op.wallet, op.toWallet])).toEqual([
    ['transfer', 'Giro', outside],
    ['transfer', outside, 'Card'],
  ]);
});

// Question marks stand where a file lost its accented letters, and such names are still
// recognised. The first note names Bank, so the garbled third row is its other half, not the
// Savings row before it. The transfer of 5 names Bank as well but finds no partner there, and goes
// outside with its note freed from the phrase.
test('a Vietnamese file has the same transfers and categories', () => {
  const plan = planOf(
    '01/06/2024;Tiền chuyển đi;-100;Cash;Gửi đến Bank: quà',
    '01/06/2024;Tiền chuyển đến;100;Savings;',
    '01/06/2024;Ti?n chuy?n ??n;100;Bank;Nhận tiền từ Cash',
    '02/06/2024;Đầu tư;-30;Cash;',
    '03/06/2024;Ti?n chuy?n ?i;-5;Cash;G?i ??n Bank: quà',
    '04/06/2024;??u t?;-40;Cash;',
  );
  expect(plan.ops.map((op) => [op.kind, op.wallet, op.toWallet, op.system, op.note])).toEqual([
    ['transfer', 'Cash', 'Bank', null, 'quà'],
    ['transfer', outside, 'Savings', null, ''],
    ['expense', 'Cash', null, 'invest', ''],
    ['transfer', 'Cash', outside, null, 'quà'],
    ['expense', 'Cash', null, 'invest', ''],
  ]);
});

// Both starting balances add up to 150. The 30 that moves between the two spellings cancels out
// and makes no entry, though its day still counts as the last one. A row without a wallet gets one
// of a fixed name.
test('wallets whose names are the same here become one, without transfers to itself', () => {
  const plan = planOf(
    '01/06/2024;Initial Balance;100;Cash;',
    '02/06/2024;Initial Balance;50;cash;',
    '03/06/2024;Outgoing Transfer;-30;Cash;',
    '03/06/2024;Incoming Transfer;30;cash;',
    '04/06/2024;Food;-5;;',
  );
  expect(plan.wallets).toMatchObject([
    { name: 'Cash', opening: 150, total: 150, lastDate: '2024-06-03' },
    { name: 'Money Lover', total: -5 },
  ]);
  expect(plan.ops).toMatchObject([{ wallet: 'Money Lover', amount: 5 }]);
});

// Names of 70 letters are cut to 60. In the note, the null character and the half of a surrogate
// pair each become U+FFFD; with "a" and "b" that makes 4 characters, so 996 of the "c" fit into
// 1000.
test('nothing that the database refuses gets into a plan', () => {
  const [long, note] = ['x'.repeat(70), `a\0b\ud83d${'c'.repeat(20_000)}`];
  const { wallets, categories, ops } = planOf(`01/06/2024;${long};-5;${long};${note}`);
  expect([wallets[0]?.name, categories[0]?.name]).toEqual([long.slice(0, 60), long.slice(0, 60)]);
  expect(ops[0]?.note).toMatch(/^a\ufffdb\ufffdc{996}$/);
});

// Four lines make three entries, as the transfer's halves become one. The coffees differ in a
// blank and a capital, which the signature ignores.
test('a second import of the same file adds nothing, and two equal entries are two', () => {
  const { ops } = planOf(
    '01/06/2024;Food;-5;Cash;Coffee ',
    '01/06/2024;Food;-5;Cash;coffee',
    '01/06/2024;Outgoing Transfer;-1,5;Cash;',
    '01/06/2024;Incoming Transfer;1,5;Bank;',
  );
  const ids = new Map([
    ['w1', 'Cash'],
    ['w2', 'Bank'],
  ]);
  // Looks an id up by its name, the reverse of what `savedEntries` does with the same map.
  const idOf = (name: string | null) => [...ids].find((entry) => entry[1] === name)?.[0] ?? null;
  // The plan as the ledger would hold it: ids for names, and null for an empty note, which
  // `savedEntries` turns back.
  const saved = ops.map(({ date, amount, kind, wallet: from, toWallet, note }) =>
    txn(date, amount, {
      kind,
      wallet_id: idOf(from) ?? '',
      to_wallet_id: idOf(toWallet),
      note: note || null,
    }),
  );
  expect(dropExisting(ops, savedEntries(saved, ids, outside), outside)).toEqual({ kept: [], skipped: 3 });
  // The transfer stands first in the plan, so the slice of `saved` below holds one coffee. It can
  // stand for one alone, and the second coffee is kept.
  const [transfer, ...coffees] = ops;
  expect(dropExisting(coffees, savedEntries(saved.slice(1, 2), ids, outside), outside)).toEqual({
    kept: coffees.slice(1),
    skipped: 1,
  });
  expect(transfer && mlSignature(transfer)).toBe('2024-06-01|transfer|1.50|Cash|Bank|');
  // A saved entry that touches no wallet of the import is not compared at all.
  expect(savedEntries([txn('2024-06-01', 5, { wallet_id: 'another' })], ids, outside)).toEqual([]);
});

test('a newer file adds only what is new, also when notes were changed since', () => {
  const names = new Map([['w', 'Cash']]);
  const [lunch, tea, cake] = planOf(
    '01/06/2024;Food;-5;Cash;Lunch',
    '01/06/2024;Food;-5;Cash;Tea',
    '01/06/2024;Food;-5;Cash;Cake',
  ).ops;
  const ledger = (note: string, ...tags: string[]) => txn('2024-06-01', 5, { wallet_id: 'w', note, tags });
  // Destructured plan entries may be undefined for the type checker, so they are filtered out
  // before the comparison.
  const keptOf = (ops: readonly (MlOp | undefined)[], ...saved: Txn[]) =>
    dropExisting(
      ops.filter((op) => op !== undefined),
      savedEntries(saved, names, outside),
      outside,
    ).kept;
  const added = (...saved: Txn[]) => keptOf([lunch, tea, cake], ...saved).map(({ note }) => note);
  // Tea goes in the first round by its full signature, and Lunch in the second, where notes are
  // left out. By then the ledger has nothing left for Cake. The tags play no part.
  expect(added(ledger('Lunch with An', 'work', 'moneylover'), ledger('Tea', 'MoneyLover'))).toEqual(['Cake']);
  // What the person recorded here by hand, too.
  expect(added(ledger('Bus'), ledger('tea'))).toEqual(['Cake']);
  // Cash drawn from a bank and what came from another one, where the file has one wallet only.
  const moved = (wallet_id: string, to_wallet_id: string) =>
    txn('2024-06-01', 5, { kind: 'transfer', wallet_id, to_wallet_id });
  const [received] = planOf('01/06/2024;Gift;5;Cash;').ops;
  const transfers = [moved('w', 'other'), moved('other', 'w')];
  // In the last round the transfer out of Cash counts as an expense and the one into it as income.
  // The first takes Lunch, the second the gift, and Tea finds nothing left.
  expect(keptOf([lunch, tea, received], ...transfers)).toEqual([tea]);
  // The file may call them transfers as well.
  const halves = ['Withdrawal;-5', 'Deposit;5', 'Deposit;6'].flatMap(
    (half) => planOf(`01/06/2024;${half};Cash;`).ops,
  );
  // The halves equal the ledger's two transfers already in the first round. The 6 has no equal
  // there and stays.
  expect(keptOf(halves, ...transfers)).toEqual(halves.slice(2));
  // Cash drawn on the day of a lunch that cost as much is not that lunch.
  const [drawn] = halves;
  // The drawn cash comes first in the list, yet Lunch gets the saved expense: it matches a round
  // earlier, before transfers to the outside count as expenses.
  expect(keptOf([drawn, lunch], ledger('Bus'))).toEqual([drawn]);
  expect(keptOf([lunch, drawn], moved('w', 'other'))).toEqual([lunch]);
});

// The fake read cuts off answers of 2023 that reach beyond May, which forces the finer steps.
test('saved entries are read in pieces that are not cut off', async () => {
  const asked: string[] = [];
  const read = async (from: string, to: string) => {
    asked.push(`${from} ${to}`);
    return succeeded({ rows: [txn(from, 1)], truncated: from.startsWith('2023') && to > '2023-06' });
  };
  const { data } = await readSavedTxns(
    ['1999-05-01', '2023-02-01', '2023-02-03', '2023-05-09', '2023-07-07'],
    read,
  );
  // The year 2023 is cut, so its months are asked one by one. July is cut again and asked by the
  // day; that answer is taken though still cut, as there is nothing finer.
  expect(asked).toEqual([
    '1999-05-01 1999-05-01',
    '2023-02-01 2023-07-07',
    '2023-02-01 2023-02-03',
    '2023-05-09 2023-05-09',
    '2023-07-07 2023-07-07',
    '2023-07-07 2023-07-07',
  ]);
  // One row each from 1999, February, May and the day in July: the rows of a cut answer are
  // dropped before its days are read again, or they would count twice.
  expect(data).toHaveLength(4);
  const error = { message: 'lost' };
  expect(await readSavedTxns(['2024-01-01'], async () => failed(error))).toEqual({ data: null, error });
});

test('each wallet of the file finds its place', () => {
  const { wallets } = planOf(
    ...['Bank', 'Card', 'Cash', 'Cash (Money Lover)', 'New'].map((name) => `01/06/2024;Food;-5;${name};`),
  );
  const mine = [
    wallet('1', { name: ' CASH' }),
    wallet('2', { name: 'bank' }),
    wallet('3', { name: 'Card', liability_id: 'debt' }),
  ];
  // Bank is found despite its small letter. Card is tied to a debt, so a new wallet stands beside
  // it. Cash is to be kept apart, but the file has a wallet with that longer name itself, hence
  // the 2.
  const landings = landingsOf(wallets, mine, new Set(['Cash']));
  expect(landings.map((each) => each.into?.id ?? ('name' in each && each.name))).toEqual([
    '2',
    'Card (Money Lover)',
    'Cash (Money Lover) 2',
    'Cash (Money Lover)',
    'New',
  ]);
  // A purse that the file may call "New"; one that an earlier file filled has its name from there.
  const others = [...mine, wallet('5', { name: 'Purse' }), wallet('6', { name: 'Savings' })];
  // Savings is left out because an earlier file filled it. With Bank alone, which has found its
  // wallet, there is nobody to ask about.
  const unmet = unmetWallets(landings, others, new Map([['6', 'Savings']]));
  expect(unmet.map(({ name }) => name)).toEqual(['Purse']);
  expect(unmetWallets(landings.slice(0, 1), others, new Map())).toEqual([]);
  const long = wallet('4', { name: 'y'.repeat(60) });
  const plan = planOf(`01/06/2024;Food;-5;${long.name};`);
  // The addition has 14 characters, so 46 of the 60 letters stay and the name keeps to the limit
  // of 60.
  expect(landingsOf(plan.wallets, [long], new Set([long.name]))).toMatchObject([
    { into: null, name: `${'y'.repeat(46)} (Money Lover)` },
  ]);
});

test('a wallet that a linked card kept apart is found again by the next import', () => {
  const card = wallet('1', { name: 'Card', liability_id: 'debt' });
  const { wallets } = planOf('01/06/2024;Food;-5;Card;');
  // The former name points to the card, but its link to a debt still keeps the import out of it.
  const [made] = landingsOf(wallets, [card], new Set(), new Map([['1', 'Card']]));
  expect(made).toMatchObject({ into: null, name: 'Card (Money Lover)' });
  const beside = wallet('2', { name: 'Card (Money Lover)' });
  expect(landingsOf(wallets, [card, beside], new Set())).toMatchObject([{ into: beside }]);
});

test('what was kept separate once is filled again, and the own wallet left alone', () => {
  const own = wallet('1', { name: 'Cash' });
  const { wallets } = planOf('01/06/2024;Food;-5;Cash;');
  const beside = wallet('2', { name: 'Cash (Money Lover)' });
  // Asking to keep Cash apart makes no difference once the wallet beside it exists.
  for (const separate of [new Set<string>(), new Set(['Cash'])])
    expect(landingsOf(wallets, [own, beside], separate)).toMatchObject([{ into: beside }]);
});

test('a wallet is found again under another name, and a new one of the old name left alone', () => {
  const home = wallet('1', { name: 'Home' });
  const { wallets } = planOf('01/06/2024;Food;-5;Cash;', '01/06/2024;Food;-5;Home;');
  const names = new Map([['1', 'cash']]);
  // Home was filled from "cash" before, so the file's Cash goes there and not to the new wallet of
  // that name. The file's own Home finds it taken and gets a longer name.
  expect(landingsOf(wallets, [home, wallet('2', { name: 'Cash' })], new Set(), names)).toMatchObject([
    { into: home },
    { into: null, name: 'Home (Money Lover)' },
  ]);
  // Who merged it the last time can still keep it apart.
  const cash = { ...home, name: 'Cash' };
  // `same` still tells which wallet it would have been. With no wallet called Home any more, the
  // file's Home can have its plain name.
  expect(landingsOf(wallets, [cash], new Set(['Cash']), names)).toMatchObject([
    { same: cash, into: null, name: 'Cash (Money Lover)' },
    { into: null, name: 'Home' },
  ]);
});

test('a newer file goes on from a starting balance that somebody has put right, and older days are in it', () => {
  const { wallets } = planOf('01/06/2024;Food;-5;Cash;', '02/06/2024;Food;-1;Cash;');
  const [landing] = landingsOf(wallets, [wallet('1', { name: 'Cash', opening_balance: 50 })], new Set());
  const nothing = new Map<string, string>();
  const ruleAfter = (first: string) =>
    landing &&
    balanceRuleOf(landing, { names: nothing, since: new Map([['1', first]]), own: nothing, said: nothing });
  // The file starts on 1 June. If the former one started then or before, nothing older comes in;
  // if it started on the 2nd, the entry of the 1st is new and older, and the balance of today is
  // held instead.
  expect(['2024-05-31', '2024-06-01', '2024-06-02'].map(ruleAfter)).toEqual(['goesOn', 'goesOn', 'today']);
});

test('a newer file goes on from what was recorded here, unless it is the first to tell the starting balance', () => {
  const { wallets } = planOf('01/06/2024;Initial Balance;100;Cash;', '20/06/2024;Food;-5;Cash;');
  // `first` is the day on which the former import began, `recorded` the day of an entry made here;
  // left out, its map stays empty.
  const ruleAfter = (first: string, opening_balance: number, recorded?: string) => {
    const [landing] = landingsOf(wallets, [wallet('1', { name: 'Cash', opening_balance })], new Set());
    const [names, since, own] = ['Cash', first, recorded].map((it) => new Map(it ? [['1', it]] : []));
    return landing && balanceRuleOf(landing, { names: names!, since: since!, own: own!, said: new Map() });
  };
  // The file's balance is 100 and its one entry is on 20 June. The first case differs from the
  // others in one point at a time: a starting balance of 0, a later beginning, no entry made here,
  // or one after the file's last day.
  expect([
    ruleAfter('2024-06-20', 100, '2024-06-20'),
    ruleAfter('2024-06-20', 0, '2024-06-20'),
    // The former one began later.
    ruleAfter('2024-06-21', 100, '2024-06-20'),
    // What was corrected in the other app since is right in the file alone.
    ruleAfter('2024-06-20', 100),
    ruleAfter('2024-06-20', 100, '2024-06-21'),
  ]).toEqual(['goesOn', 'file', 'file', 'file', 'file']);
});

test('what somebody said that a wallet held goes before the balance of a file', () => {
  const { wallets } = planOf('01/06/2024;Initial Balance;100;Cash;', '20/06/2024;Food;-5;Cash;');
  const ruleAfter = (said?: string, first?: string) => {
    const [landing] = landingsOf(wallets, [wallet('1', { name: 'Cash', balance: -3 })], new Set());
    const [of, since] = [said, first].map((day) => new Map(day ? [['1', day]] : []));
    return landing && balanceRuleOf(landing, { names: new Map(), since: since!, own: new Map(), said: of! });
  };
  // The sole entry is on 20 June. What was said for the 10th leaves it to be added on top; said
  // for the 19th or 20th, the balance already holds and is kept as today's.
  expect([
    ruleAfter(),
    ruleAfter('2024-06-10'),
    ruleAfter('2024-06-10', '2024-06-01'),
    ruleAfter('2024-06-20', '2024-06-01'),
    // A first file that holds only later days
    ruleAfter('2024-05-31'),
    // Said on the file's last day
    ruleAfter('2024-06-19'),
  ]).toEqual(['file', 'goesOn', 'goesOn', 'today', 'goesOn', 'today']);
});

test('a wallet keeps the balance it was made with when the file ends before that day', () => {
  const { wallets } = planOf('01/06/2024;Initial Balance;100;Cash;', '20/06/2024;Food;-5;Cash;');
  const ruleOf = (madeOn: string, opening_balance: number, names: [string, string][] = [], said?: string) => {
    // Noon in UTC falls on the same day in nearly every time zone, so the day of making does not
    // depend on where the test runs.
    const into = wallet('1', { name: 'Cash', created_at: `${madeOn}T12:00:00Z`, opening_balance });
    const [landing] = landingsOf(wallets, [into], new Set());
    const of = new Map(said ? [['1', said]] : []);
    return (
      landing && balanceRuleOf(landing, { names: new Map(names), since: new Map(), own: new Map(), said: of })
    );
  };
  // The first case keeps its 70 because the wallet was made in October, after the file's end. A
  // wallet made on 15 June, a starting balance of 0 or of the file's own 100, or a name from an
  // earlier import each give the file the word.
  expect([
    ruleOf('2024-10-10', 70),
    ruleOf('2024-06-15', 70),
    // Said when it was made, by somebody who went on with the other app
    ruleOf('2024-06-15', 70, [], '2024-06-14'),
    ruleOf('2024-06-20', 70, [], '2024-06-19'),
    ruleOf('2024-10-10', 0),
    // Made by an import that broke off, and filled by one that did not
    ruleOf('2024-10-10', 100),
    ruleOf('2024-10-10', 70, [['1', 'Cash']]),
  ]).toEqual(['today', 'file', 'file', 'today', 'file', 'file', 'file']);
});

test('the outside wallet is found whatever language it was made in', async () => {
  const vietnamese = wallet('w', { name: 'Ví ngoài (Money Lover)' });
  expect(await findOutsideWallet([wallet('x'), vietnamese])).toBe(vietnamese);
  expect(await findOutsideWallet([wallet('x')])).toBeUndefined();
  // A wallet renamed since is still found by the name an earlier import gave it.
  expect(await findOutsideWallet([wallet('x')], new Map([['x', vietnamese.name]]))).toBeDefined();
  expect(sameNameWallet(outside, [{ ...vietnamese, name: outside.toUpperCase() }])).toBeDefined();
});

// "My Wallet" is cash but "Wallets" is not, so the word has to stand whole.
test.each([
  ['MoMo', 'ewallet'],
  ['ShopeePay', 'ewallet'],
  ['Viettel Money', 'ewallet'],
  ['Tiền mặt', 'cash'],
  ['My Wallet', 'cash'],
  ['Wallets', 'bank'],
  ['Savings account', 'bank'],
])('%s is a wallet of the kind %s', (name, kind) => {
  expect(guessWalletKind(name)).toBe(kind);
});

test('categories are found by their system key, their label or their name in any language or file', async () => {
  // The second and third category share the key of "Food" as expenses. The first to claim a key
  // keeps it, so "FOOD" gets none of the lookups below.
  const mine = [
    category('pay', { kind: 'income', name: null, system_key: 'salary', owner_id: null }),
    category('food', { name: null, default_key: 'food' }),
    category('food2', { name: 'FOOD' }),
  ];
  const ids = await categoryIdsByKey(mine, ({ name }) => name ?? 'Food');
  // The label in another language, the same with lost letters and the name used in files all lead
  // to one category. "??" holds no letter and is not taken as a garbled name, since it would fit
  // too many.
  expect(
    [
      'expense ăn uống',
      'expense ?n u?ng',
      'expense food',
      'expense food & beverage',
      'income 人工',
      'expense ??',
    ].map((key) => ids.get(key)),
  ).toEqual(['food', 'food', 'food', 'food', 'pay', undefined]);
  // Salary is found by its system key, the others by kind and name. "Fun" gives null until its
  // category has been made, which setting the key below stands for.
  const { ops } = planOf('01/06/2024;food;-5;Cash;', '02/06/2024;Salary;5;Cash;', '03/06/2024;Fun;-5;Cash;');
  expect(ops.map((op) => categoryIdFor(op, ids))).toEqual(['food', 'pay', null]);
  ids.set(categoryKey('expense', 'Fun'), 'new');
  expect(ops.map((op) => categoryIdFor(op, ids))).toEqual(['food', 'pay', 'new']);
});
