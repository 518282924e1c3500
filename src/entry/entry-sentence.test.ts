/*
 * Checks how a typed sentence in English or Vietnamese becomes an entry: what is read from it,
 * which chips are shown and whether it can be saved without the details. Most tests go through
 * `hear`, which reads a first version of a sentence against the `lunch` form and the `books`
 * ledger. The tests of corrected sentences call `understand` twice instead, handing what the first
 * version said to the second as `heard`, with the form that it filled. Variants of the ledger and
 * the form are spread copies, so the shared fixtures stay as they are.
 */
import { debt } from '@/core/jest-rows';
import { speakNow } from '@/i18n/jest-texts';
import { t } from '@/i18n/text';
import { category, txn, wallet } from '@/spending/jest-rows';

import type { EntryForm } from './entry-form';
import {
  filledBy,
  type Sentence,
  sentenceChips,
  sentenceReady,
  understand,
  withChosenCategory,
  withSentence,
} from './entry-sentence';
import { books, lunch } from './jest-books';

// The expected chips are English texts, so the language has to be set before `t` is used.
beforeEach(() => speakNow('en'));

/**
 * Plain formats keep the expected chips short: amounts get a dollar sign whatever the currency of
 * the ledger, and days stay in ISO form.
 */
const formats = { t, money: (amount: number) => `$${amount}`, date: (date: string) => date };

function hear(text: string, form = lunch, ledger = books) {
  // `understand` returns a function that reads on its first call, hence the second pair of
  // brackets. With `heard` null there is no earlier version, so no corrections in the form are
  // weighed against the sentence.
  const heard = understand(
    t,
    { text, heard: null, categoryId: null },
    { form, books: ledger, begunOn: ledger.today },
  )();
  // A question mark is added to the label of whatever is still missing, so a gap can be told from
  // a value in the joined text.
  const chips = sentenceChips(heard, formats).map(({ label, missing }) => (missing ? `${label}?` : label));
  // `read` holds what the sentence gives by itself, while the chips and `ready` also fall back on
  // the form. A wallet in the chips may therefore be absent from `read`.
  return { read: heard.read, chips: chips.join(' | '), ready: sentenceReady(heard) };
}

// The wallet `cash` comes from the `lunch` form where the sentence names none. An amount in a
// foreign currency is not taken over, so "4 eur" leaves the amount missing in a ledger kept in
// USD. "yesterday" gives 2025-03-08 because today is 2025-03-09 in `books`.
test.each([
  ['coffee 45 #friends', '$45 | Coffee | Today | cash | #friends', true],
  ['coffee 45 #gia đình', '$45 | Coffee | Today | cash | #gia đình', true],
  ['coffee', 'No amount yet? | Coffee | Today | cash', false],
  ['coffee 4 eur', 'No amount in USD yet? | Coffee | Today | cash', false],
  ['45 yesterday', '$45 | No category yet? | 2025-03-08 | cash', false],
  ['salary 900 bank', '$900 | Money in | Salary | Today | bank', true],
  ['transfer 20 from cash to bank', '$20 | Transfer | To bank | Today | cash', true],
])('"%s" is understood as %s', (text, chips, ready) => {
  expect(hear(text)).toMatchObject({ chips, ready });
});

// Two question marks mean a guess: one belongs to the label of the suggested amount, the other is
// the mark that `hear` adds. For "ăn sáng 30" the amount stays open and 1000 * 30 = 30000 is
// offered, whereas "30k" is read as 30000 outright. No guess is made when the number belongs to a
// wallet, a count, a class or a date, when two numbers compete, or for income such as "lương 15".
test.each([
  ['ăn sáng 30', '$30000??'],
  ['2 ly trà sữa 60', '$60000??'],
  ['30', '$30000??'],
  ['ăn sáng 30 momo 2', '$30000??'],
  ['thứ 2 ăn sáng 30', '$30000??'],
  ['ăn sáng 30k', '$30000'],
  ['ăn sáng momo 2', 'No amount yet?'],
  ['lương 15', 'No amount yet?'],
  ['học phí lớp 10', 'No amount yet?'],
  ['mua 2 vé', 'No amount yet?'],
  ['tiền nhà tháng 12', 'No amount yet?'],
  ['ăn phở 12/3', 'No amount yet?'],
  ['cơm 35 nước 10', 'No amount yet?'],
])('in đồng "%s" is understood as %s', (text, amount) => {
  // The wallet has a number in its name, so "momo 2" must not turn into an amount of 2000.
  const ledger = { ...books, currency: 'VND', writableWallets: [wallet('momo 2')] };
  // Just the first chip, the amount, is compared; the others would depend on the replaced wallets.
  expect(hear(text, lunch, ledger).chips.split(' | ')[0]).toBe(amount);
});

test('money withdrawn into a wallet does not come from there', () => {
  // The `lunch` form pays from `cash`, which is also where this withdrawal goes. `walletsOf` then
  // leaves the payer open instead of moving money from `cash` to `cash`.
  const withdrawn = 'atm 200 cash';
  expect(hear(withdrawn)).toMatchObject({
    chips: '$200 | Transfer | To cash | Today | No wallet chosen?',
    ready: false,
  });
  // With another wallet in the form there is no clash, so that one pays and nothing is missing.
  expect(hear(withdrawn, { ...lunch, walletId: 'bank' })).toMatchObject({
    chips: '$200 | Transfer | To cash | Today | bank',
    ready: true,
  });
  expect(withSentence(lunch, hear(withdrawn).read, [])).toMatchObject({ walletId: null, toWalletId: 'cash' });
});

test('money from a friend can be saved at once, unless a loan of the household may be meant', () => {
  const borrowed = 'got paid borrow 45';
  // `sentenceReady` passes on the system key of the category while the household can write and has
  // an active loan, and that holds the entry back for a look at the details.
  expect(hear(borrowed)).toMatchObject({ chips: '$45 | Money in | Borrow | Today | cash', ready: false });
  // A closed loan does not count as one to choose, so the same sentence is ready.
  expect(hear(borrowed, lunch, { ...books, liabilities: [debt('old', 0, { status: 'Closed' })] }).ready).toBe(
    true,
  );
});

test('a mortgage pays off the home loan that the household keeps, else it is an expense on the home', () => {
  const housing = category('housing', { name: null, default_key: 'housing' });
  const own = [...books.categories, housing, category('insured', { name: 'Insurance' })];
  // Both lists are replaced together: the sentence is read with `myCategories`, but the chips and
  // `sentenceReady` look the category up in `categories`.
  const hearWith = (text: string, more: object) =>
    hear(text, lunch, { ...books, myCategories: own, categories: own, ...more });
  const homeLoan = { liabilities: [debt('flat', 1000, { category: 'Mortgage' })] };
  // Ways to say that a home or bank loan is paid, among them interest alone, principal with
  // interest, and additions such as "monthly" or "with fees". With one home loan in the books,
  // they all have to end at it.
  const said = [
    ...['trả góp nhà Ba Đình', 'trả nợ nhà', 'trả nợ căn hộ', 'trả nợ ngân hàng'],
    ...['trả gốc lãi', 'trả lãi vay', 'đóng lãi ngân hàng', 'đóng tiền lời'],
    ...['trả nợ nhà hàng tháng', 'trả góp nhà gồm cả phí', 'mortgage with fees'],
  ];
  for (const text of ['paid the mortgage 45', 'home loan 45', ...said.map((each) => `${each} 45`)])
    expect(hearWith(text, homeLoan)).toMatchObject({
      read: { categoryId: 'repay', debtId: 'flat' },
      ready: false,
    });
  // Three reasons why the home loan is not paid: the ledger lists no mortgage, the person may not
  // write, or the sentence adds a name that the loan does not have. The payment is then an
  // ordinary expense, which needs no further look.
  for (const [text, ledger] of [
    ['paid the mortgage 45', {}],
    ['paid the mortgage 45', { ...homeLoan, canWrite: false }],
    ['trả góp nhà 45 Minh', homeLoan],
  ] as const)
    expect(hearWith(text, ledger)).toMatchObject({
      read: { categoryId: 'housing', debtId: null },
      ready: true,
    });
  // Here "nhà" is part of a word for people, such as the wife's family or a contractor, and not
  // the home. It is still a repayment, but of no loan that the books know.
  for (const text of ['trả nợ nhà ngoại 45', 'trả nợ nhà vợ 45', 'trả nợ nhà thầu 45'])
    expect(hearWith(text, homeLoan).read).toMatchObject({ categoryId: 'repay', debtId: null });
  const insured = { categoryId: 'insured', debtId: null };
  expect(hearWith('mortgage insurance 45', homeLoan).read).toMatchObject(insured);
  // Insurance on a loan, interest to a pawnshop and interest to a person all use the words of a
  // loan without meaning this one.
  for (const text of ['bảo hiểm khoản vay nhà 45', 'đóng lời tiệm cầm đồ 45', 'tra tien lai cho Nam 45'])
    expect(hearWith(text, homeLoan).read.debtId).toBeNull();
  // The form now holds the loan, as if the sentence had filled it.
  const repaid = { ...lunch, ...withSentence(lunch, hearWith('mortgage 45', homeLoan).read, []) };
  expect(repaid.debtId).toBe('flat');
  // `withSentence` keeps the form's loan while the category stays the same. Borrowing is another
  // category than repaying, so the old loan must go, or the new entry would be tied to it.
  expect(withSentence(repaid, hearWith('borrow 45', homeLoan).read, []).debtId).toBeNull();
});

test.each([
  ['car loan payment 45', 'honda'],
  ['trả góp xe 45', 'honda'],
  ['trả nợ xe 45', 'honda'],
  ['trả nợ ngân hàng 45', null],
  ['student loan 45', null],
  ['loan payment 45', null],
  ['loan payment aunt 45', 'aunt'],
  ['trả nợ anh Nam 45', 'friend'],
  ['trả tiền lời vay anh Nam 45', 'friend'],
  ['trả góp điện thoại 45', 'phone'],
  ['phone installment 45', 'phone'],
  ['honda service 45', null],
  ['loan payment card debt 45', null],
])('"%s" pays off the only loan that it names: %p', (text, debtId) => {
  // The set is built so that some words fit one loan and others fit several. "sold" is a second
  // car loan with nothing left to pay, so "car loan" still means `honda`, while "student loan"
  // fits two and picks neither. The card debt is not paid this way even when its name is said, and
  // "honda service" names a loan without paying it off.
  const liabilities = [
    debt('honda', 900, { category: 'CarLoan' }),
    debt('sold', 0, { category: 'CarLoan' }),
    debt('first year', 900, { category: 'Education' }),
    debt('second year', 900, { category: 'Education' }),
    debt('aunt', 900, { name: 'Aunt 🤝', category: 'FamilyLoan' }),
    debt('friend', 900, { name: 'Vay anh Nam', category: 'PersonalLoan' }),
    debt('phone', 900, { category: 'Installment' }),
    debt('card debt', 900, { category: 'CreditCard' }),
  ];
  // With this category on offer, a phone bought in instalments could pass for shopping, yet the
  // loan has to be found.
  const shopping = category('shopping', { name: null, default_key: 'shopping' });
  const categories = [...books.categories, shopping];
  const ledger = { ...books, categories, myCategories: categories, liabilities };
  expect(hear(text, lunch, ledger).read.debtId).toBe(debtId);
});

test('the chips show what the form already holds, and what it lacks', () => {
  // The sentence gives neither day nor wallet, so both come from the form: its date is shown as it
  // is not today, and its empty wallet shows as a gap.
  expect(hear('coffee 45', { ...lunch, date: '2025-03-01', walletId: null })).toMatchObject({
    chips: '$45 | Coffee | 2025-03-01 | No wallet chosen?',
    ready: false,
  });
});

test('what is bought on credit takes nothing from a wallet unseen', () => {
  // "chịu", "thiếu" and "nợ" say that nothing was paid yet. The form's `cash` must not step in, so
  // the entry waits until somebody picks a wallet.
  for (const text of ['mua cà phê chịu 45', 'mua thiếu 2 kg cà phê 45', 'mua cà phê nợ cô Tư 45'])
    expect(hear(text)).toMatchObject({
      chips: '$45 | Coffee | Today | No wallet chosen?',
      ready: false,
    });
  // The same words with another meaning: "còn thiếu" is what was still lacking, "dễ chịu" means
  // pleasant. These purchases are paid as usual.
  for (const text of ['mua đồ pha cà phê còn thiếu 45', 'mua cà phê cho dễ chịu 45'])
    expect(hear(text).ready).toBe(true);
  // `walletsOf` falls back on the form's wallet just for null or undefined. An id that is neither,
  // and belongs to no wallet, is what keeps the payer open.
  for (const text of ['thieu chu ba 45', 'nợ tiền cá chú Ba 45', 'cô Sáu còn thiếu 45', 'cho chị Lan nợ 45'])
    expect(hear(text).read.walletId).toBe('');
  // In these a debt is being settled, so money does move and the form's wallet may pay.
  for (const text of ['trả nợ chú Ba 45', 'cô Sáu trả nợ 45', 'di gop no 45', 'khách chuyển nợ 45'])
    expect(hear(text).read.walletId).not.toBe('');
});

test('a sentence is read with the categories of the wallet that it names', () => {
  // The category is limited to the wallet `bank`, while the form stands on `cash`.
  const categories = [category('Gym', { id: 'gym' })];
  const ledger = {
    ...books,
    myCategories: categories,
    categories,
    categoryScopes: new Map([['gym', ['bank']]]),
  };
  expect(hear('gym 45', lunch, ledger).read.categoryId).toBeNull();
  // The first reading finds `bank`, whose categories differ from those of the form's wallet, so
  // `readSentence` reads the text again with them.
  expect(hear('gym 45 bank', lunch, ledger).read.categoryId).toBe('gym');
});

// The past choices that the cases rest on are the `rows` below, matched by note. A case with "No
// category yet?" is as important as the others: where the past gives no clear answer, the person
// is asked.
test.each([
  ['Noodles 45', '$45 | Money in | Salary | Today | cash'],
  ['coffee 45', '$45 | Coffee | Today | cash'],
  // One correction is enough, but not that of another note.
  ['latte 45', '$45 | lunch | Today | cash'],
  ['cappuccino 45', '$45 | Coffee | Today | cash'],
  // An exception changes nothing.
  ['flat white 45', '$45 | lunch | Today | cash'],
  // What is once this and once that may be anything.
  ['Olga 45', '$45 | No category yet? | Today | cash'],
  // A friend's share of one makes no income of the next.
  ['matcha 45', '$45 | Coffee | Today | cash'],
  // Whoever chose the same twice in a row means it.
  ['coffee beans 45', '$45 | lunch | Today | cash'],
  ['45', '$45 | No category yet? | Today | cash'],
  // Once it was this, once that
  ['stuff 45', '$45 | No category yet? | Today | cash'],
  // This time she may have got it
  ['Lan 45', '$45 | No category yet? | Today | cash'],
  ['Shop 45', '$45 | lunch | Today | cash'],
  // A thing suggests one until the person chooses another.
  ['Espresso 45', '$45 | Coffee | Today | cash'],
  ['Cold brew 45', '$45 | lunch | Today | cash'],
  ['Shop +45', '$45 | Money in | No category yet? | Today | cash'],
  ['haircut 45', '$45 | lunch | Today | cash'],
  ['Haircut with Tom 45', '$45 | lunch | Today | cash'],
  ['hụi tháng 3 $45', '$45 | lunch | Today | cash'],
  ['hụi T12 $45', '$45 | lunch | Today | cash'],
  // A drink, and the water bill
  ['nước $3', '$3 | Coffee | Today | cash'],
  ['nước $45', '$45 | lunch | Today | cash'],
  // Each time another thing
  ['ck $45', '$45 | No category yet? | Today | cash'],
  // With customers it is another thing.
  ['tea 45', '$45 | Coffee | Today | cash'],
  ['tea with customers 45', '$45 | lunch | Today | cash'],
  ['tea with Tom 45', '$45 | Coffee | Today | cash'],
  // What savings earn a card costs.
  ['interest 45 second card', '$45 | No category yet? | Today | second card'],
  // It is the place that tells what was bought.
  ['spent 45 at Starbucks', '$45 | Coffee | Today | cash'],
])('a note that says no category has the one that the person chose for it last time: %s', (text, chips) => {
  // Within one note the newest row comes first. The first "Noodles" row belongs to another owner,
  // so the person's own two rows win and give Salary. "Flat white" was lunch three times out of
  // four and stays lunch, but "Olga" alternates and gives nothing. Amounts matter for "Nước": $3
  // is close to the rows of 2 and gives Coffee, $45 is close to the row of 40 and gives lunch. For
  // "ck" the rows of 2 and 3 disagree, so even the close amounts settle nothing.
  const rows = [
    txn('2025-03-07', 20, { note: 'Noodles', category_id: 'coffee', owner_id: 'minh' }),
    txn('2025-03-06', 20, { note: 'noodles', category_id: 'salary', kind: 'income' }),
    txn('2025-03-05', 20, { note: 'Noodles', category_id: 'salary', kind: 'income' }),
    txn('2025-03-04', 20, { note: 'Coffee', category_id: 'lunch' }),
    txn('2025-03-03', 20, { note: 'Coffee', category_id: 'coffee' }),
    txn('2025-03-04', 20, { note: 'Latte', category_id: 'lunch' }),
    txn('2025-03-04', 20, { note: 'Latte with customers', category_id: 'salary', kind: 'income' }),
    txn('2025-03-04', 20, { note: 'Cappuccino with customers', category_id: 'lunch' }),
    ...['coffee', 'lunch', 'lunch', 'lunch'].map((category_id) =>
      txn('2025-03-04', 20, { note: 'Flat white', category_id }),
    ),
    ...['coffee', 'lunch', 'coffee'].map((category_id) =>
      txn('2025-03-04', 20, { note: 'Olga', category_id }),
    ),
    txn('2025-03-04', 20, { note: 'Matcha', category_id: 'refund', kind: 'income' }),
    ...['04', '03'].map((day) => txn(`2025-03-${day}`, 20, { note: 'Coffee beans', category_id: 'lunch' })),
    txn('2025-03-04', 20, { category_id: 'lunch' }),
    txn('2025-03-03', 20, { note: 'stuff', category_id: 'lunch' }),
    txn('2025-03-02', 20, { note: 'stuff', category_id: 'coffee' }),
    txn('2025-03-01', 20, { note: 'Lan', category_id: 'lend' }),
    txn('2025-03-01', 20, { note: 'Shop', category_id: 'lunch' }),
    txn('2025-03-01', 20, { note: 'Cold brew', category_id: 'lunch' }),
    txn('2025-03-01', 20, { note: 'Haircut at the mall', category_id: 'lunch' }),
    txn('2025-02-01', 20, { note: 'Hụi tháng 2', category_id: 'lunch' }),
    ...['05', '04', '03'].map((day) => txn(`2025-03-${day}`, 2, { note: 'Nước', category_id: 'coffee' })),
    txn('2025-02-05', 40, { note: 'nước', category_id: 'lunch' }),
    txn('2025-03-05', 40, { note: 'ck', category_id: 'lunch' }),
    txn('2025-03-04', 2, { note: 'ck', category_id: 'coffee' }),
    txn('2025-03-03', 3, { note: 'ck', category_id: 'lunch' }),
    ...['02', '01'].map((day) =>
      txn(`2025-03-${day}`, 20, { note: 'Tea with customers', category_id: 'lunch' }),
    ),
    txn('2025-02-01', 20, { note: 'Tea', category_id: 'coffee' }),
    ...['02', '01'].map((day) =>
      txn(`2025-02-${day}`, 20, { note: 'Spent at Target', category_id: 'lunch' }),
    ),
    txn('2025-02-01', 20, { note: 'Interest', category_id: 'interest', kind: 'income' }),
  ];
  // The window spans the dates of all rows and is neither cut short nor failed, so the outcome
  // depends on the rows alone.
  const txnWindow = {
    from: '2025-01-01',
    to: '9999-12-31',
    rows,
    truncated: false,
    error: null,
    readFrom: null,
  };
  expect(hear(text, lunch, { ...books, txnWindow }).chips).toBe(chips);
});

test("of two wallets of one name the person's own is meant", () => {
  const own = wallet('own', { name: 'Momo' });
  // The shared wallet is put first in the list below, so the right answer cannot come from order.
  const shared = wallet('shared', { name: 'Momo', owner_id: 'minh', shared: true, my_role: 'full' });
  expect(hear('coffee 45 momo', lunch, { ...books, writableWallets: [shared, own] }).read.walletId).toBe(
    'own',
  );
});

test.each([
  ['lunch 45 Flat pot', 'No wallet chosen?'],
  ['lunch 45 from bank joint', 'No wallet chosen?'],
  ['groceries 45', 'cash'],
  ['transfer 45 to Flat pot', 'cash'],
  ['lunch 45 bank', 'bank'],
])('no other wallet pays unseen for one that may only be looked at: %s', (text, chip) => {
  // These wallets are added to `wallets` but not to `writableWallets`, which is how `readSentence`
  // recognises one that takes no entries. "Groceries" is also a word for a purchase, so it does
  // not block `cash`. "Bank joint" must win over the writable `bank` that its name begins with.
  const shown = ['Flat pot', 'Groceries', 'Bank joint'].map((name) => wallet(name, { my_role: 'view' }));
  const ledger = { ...books, wallets: [...books.wallets, ...shown] };
  // Without tags the wallet is the last chip, so the pattern is tied to the end. The question mark
  // is escaped, as it would otherwise make the letter before it optional.
  expect(hear(text, lunch, ledger).chips).toMatch(new RegExp(` ${chip.replace('?', '\\?')}$`));
});

test('a corrected sentence takes back the tags of its first version, and no others', () => {
  // Its one tag, "work", is what the second version has to take back; "trip" was in the form
  // before.
  const first = hear('coffee 45 yesterday #work').read;
  const form = { ...lunch, tags: ['trip'] };
  const filled = { ...form, ...withSentence(form, first, []) };
  expect(filled).toMatchObject({
    amount: '45',
    date: '2025-03-08',
    categoryId: 'coffee',
    tags: ['trip', 'work'],
  });
  // The tags of the first version are passed as `heardTags`, so "work" goes, "trip" stays and
  // "home" is added. The new text has no amount or day, and those of the filled form remain.
  expect(withSentence(filled, hear('tea #home').read, first.tags)).toMatchObject({
    amount: '45',
    date: '2025-03-08',
    tags: ['trip', 'home'],
  });
});

test('what was corrected in the details outlasts a new amount in the sentence', () => {
  const first = { text: 'coffee 45 bank yesterday #work', heard: null, categoryId: null };
  // The later readings are compared with `said` of this one, that is, with the sentence before any
  // correction.
  const before = understand(t, first, { form: lunch, books, begunOn: books.today })();
  const filled = filledBy(before, first);
  expect(filled).toMatchObject({ categoryId: 'coffee', walletId: 'bank', tags: ['work'] });
  // Changes made by hand after the sentence filled the form; the tag "work" is removed as well. It
  // must not return although the text still contains it.
  const corrected = { categoryId: 'lunch', walletId: 'cash', date: '2025-03-07', note: 'With the team' };
  const form = { ...filled, ...corrected, tags: [] };
  // Each call starts from the same corrected form and the same first version, so the three checks
  // do not build on one another.
  const filledAgain = (text: string) => {
    const sentence = { text, heard: before.said, categoryId: null };
    return filledBy(understand(t, sentence, { form, books, begunOn: books.today })(), sentence);
  };
  expect(filledAgain(first.text)).toEqual(form);
  // The amount is the one field that the sentence now says differently, so it alone is replaced.
  expect(filledAgain('coffee 54 bank yesterday #work')).toEqual({ ...form, amount: '54' });
  // Kind and category are compared as a group, so the sentence wins there, and its note is new
  // too. Wallet and day read as before, and keep their corrections.
  expect(filledAgain('salary 45 bank yesterday')).toEqual({
    ...form,
    kind: 'income',
    categoryId: 'salary',
    note: 'salary',
  });
});

test('a loan that the sentence names only now is paid by it', () => {
  const categories = [...books.categories, category('repay', { default_key: 'debt_repay' })];
  const liabilities = [debt('home', 900, { category: 'Mortgage' })];
  const ledger = { ...books, canWrite: true, categories, myCategories: categories, liabilities };
  // Names no particular loan, so the form gets the category of a repayment but an open `debtId`.
  const first = { text: 'loan payment 45', heard: null, categoryId: null };
  const before = understand(t, first, { form: lunch, books: ledger, begunOn: books.today })();
  const form = filledBy(before, first);
  expect(form).toMatchObject({ categoryId: 'repay', debtId: null });
  // The category is the same in both versions; what differs is the loan. Since `withCorrections`
  // compares them together, the new loan is taken, and the null in the form does not count as a
  // correction.
  const sentence = { ...first, text: 'home loan payment 45', heard: before.said };
  const filled = filledBy(understand(t, sentence, { form, books: ledger, begunOn: books.today })(), sentence);
  expect(filled).toMatchObject({ categoryId: 'repay', debtId: 'home' });
});

test('a sentence about interest alone leaves the loan as it is, until somebody corrects that', () => {
  const ledger = { ...books, liabilities: [debt('farm', 900, { category: 'BusinessLoan' })] };
  // Returns `said` beside the form, because the next version needs both: the one as `heard`, the
  // other as the form it starts from.
  const fill = (text: string, form: EntryForm = lunch, heard: Sentence['heard'] = null) => {
    const sentence = { text, heard, categoryId: null };
    const understood = understand(t, sentence, { form, books: ledger, begunOn: books.today })();
    return { said: understood.said, form: filledBy(understood, sentence) };
  };
  const { said, form } = fill('trả lãi ngân hàng 45');
  // The whole amount counts as interest, so nothing is left to reduce the loan of 900.
  expect(form).toMatchObject({ categoryId: 'repay', debtId: 'farm', amount: '45', interest: '45' });
  // The interest read changes from 45 to 54 along with the amount, so the value in the form gives
  // way.
  expect(fill('trả lãi ngân hàng 54', form, said).form.interest).toBe('54');
  // The sentence reads as it did before, so the 40 typed in the details outlasts it.
  expect(fill('trả lãi ngân hàng 45', { ...form, interest: '40' }, said).form.interest).toBe('40');
  // These name the debt or its principal too. No interest is read any more, and the earlier 45
  // must not linger.
  for (const text of ['trả nợ ngân hàng 45', 'trả gốc và lãi ngân hàng 45', 'trả lại tiền vay ngân hàng 45'])
    expect(fill(text, form, said).form).toMatchObject({ debtId: 'farm', interest: '' });
  // Of a home loan people call the whole instalment so, but while it is free of principal that is a month's interest.
  ledger.liabilities = [debt('home', 9600, { category: 'Mortgage', interest_rate: 5 })];
  // 9600 at 5 percent a year is 480, or 40 a month. 45 is well above that, so it is taken as an
  // instalment and no interest is filled in.
  expect(fill('trả lãi nhà 45').form).toMatchObject({ debtId: 'home', interest: '' });
  // 41 is close enough to the 40 of one month to be interest alone.
  expect(fill('trả lãi nhà 41').form).toMatchObject({ debtId: 'home', interest: '41' });
  // The same 41, but the words speak of the debt, so the amount makes no difference.
  expect(fill('trả nợ nhà 41').form).toMatchObject({ debtId: 'home', interest: '' });
});

test('a day that was deleted from the sentence is today again, unless another was chosen', () => {
  // `chosen` stands for what somebody changed in the details between the two versions.
  const dayAfter = (text: string, chosen = {}) => {
    const first = { text: 'coffee 45 yesterday', heard: null, categoryId: null };
    const before = understand(t, first, { form: lunch, books, begunOn: books.today })();
    const form = { ...filledBy(before, first), ...chosen };
    const sentence = { text, heard: before.said, categoryId: null };
    return filledBy(understand(t, sentence, { form, books, begunOn: books.today })(), sentence).date;
  };
  expect(dayAfter('coffee 54 yesterday')).toBe('2025-03-08');
  // The form's day equals the one heard before, so it came from the sentence and goes with it.
  // Falling back on the form would leave 2025-03-08.
  expect(dayAfter('coffee 45')).toBe(books.today);
  // This day differs from the one heard, so it was picked by hand and remains.
  expect(dayAfter('coffee 45', { date: '2025-03-01' })).toBe('2025-03-01');
});

test('what a sentence lacks can be chosen', () => {
  const { read } = hear('45 today');
  // The kind follows the chosen category, so an expense becomes income.
  expect(withChosenCategory(read, 'salary', books)).toMatchObject({ kind: 'income', categoryId: 'salary' });
  // A category that the sentence names itself is not replaced by a chosen one.
  expect(withChosenCategory(hear('coffee 45').read, 'salary', books).categoryId).toBe('coffee');
  const move = { ...read, kind: 'transfer' } as const;
  // Built by hand to test a transfer whose target is in the form and not in the sentence.
  const heard = { said: read, read: move, inThousands: null, books };
  const movedTo = (toWalletId: string) => ({ ...heard, form: { ...lunch, toWalletId } });
  expect(sentenceReady(movedTo('bank'))).toBe(true);
  // The payer is `cash` as well. A transfer to the same wallet counts as having no target, so it
  // is not ready.
  expect(sentenceReady(movedTo('cash'))).toBe(false);
});
