/*
 * Checks what `factsOf` derives from a form, the books and a stored entry, and what `rowsOf`,
 * `canSave` and `allowedChanges` make of that. The tests lay a small change over a shared form or
 * entry and compare the rows that show, or single facts. Where a case needs other books, it
 * spreads a copy with the fields replaced, so the shared fixtures stay as they are and no test
 * depends on another. Dates are compared with the day on which books were closed, a wallet was
 * made or a balance was said.
 */
import { asset, debt } from '@/core/jest-rows';
import { category, txn } from '@/spending/jest-rows';
import type { Txn } from '@/spending/records';

import { allowedChanges, canSave, factsOf, rowsOf } from './entry-facts';
import { type EntryForm, type StoredEntry, storedForm } from './entry-form';
import { books, lunch, stored } from './jest-books';

/** The rows between the wallet and the date, which are always there. */
function rows(
  change: Partial<EntryForm>,
  entry: StoredEntry | null = null,
  moreOpen = false,
  ledger = books,
) {
  // A stored entry starts from its own form, so that an empty change means that nothing was
  // edited; a new one starts from `lunch`.
  const form = { ...(entry ? storedForm(entry) : lunch), ...change };
  // Facts and rows must come from the same ledger, as `rowsOf` reads rights and assets from it
  // again.
  const shown = rowsOf(form, factsOf(form, ledger, entry), ledger, { stored: entry, moreOpen });
  // The joined string keeps the order of `rowsOf`, so an expectation pins the order of the rows as
  // well as their presence.
  return shown.filter((row) => !['wallet', 'date', 'note', 'tags', 'more'].includes(row)).join(' ');
}

const closed = '2025-02-28';
const intoFund = { mode: 'existing', assetId: 'fund' } as const;
/**
 * The tie is given twice because the code reads both: `asset_cashflow_id` hides the kind row,
 * while `ties.asset` finds the linked asset.
 */
const investment = stored(
  { category_id: 'invest', asset_cashflow_id: 'flow' },
  { asset: { assetId: 'fund' } },
);
/**
 * Of the 100 paid, 20 were interest, so the loan went down by 80. The test of an edited repayment
 * counts on these figures.
 */
const repayment = stored(
  { category_id: 'repay', debt_payment_id: 'payment' },
  { debt: { debtId: 'loan', interest: '20', principal: 80 } },
);
const others = { owner_id: 'minh', wallet_id: 'Minh' };
/**
 * This map replaces the whole one and holds a single wallet, so it suits only entries of that
 * wallet.
 */
const viewOnly = {
  ...books,
  walletById: new Map([['Minh', { ...books.walletById.get('Minh')!, my_role: 'add' as const }]]),
};

// Somebody else's wallet clears `debtId` in the facts even if the form has one. That is why the
// repayment from there loses its debt and interest rows, yet still gets `payableCards`, which
// wants a repayment with no loan chosen.
test.each([
  ['an expense', {}, 'category'],
  ['a transfer', { kind: 'transfer' }, 'toWallet'],
  ['an entry of tomorrow', { date: '2025-03-10' }, 'category scheduled'],
  ['an investment', { categoryId: 'invest' }, 'category investAsset'],
  [
    "an investment from somebody else's wallet",
    { categoryId: 'invest', walletId: 'Minh' },
    'category othersWallet',
  ],
  ['money from an investment', { kind: 'income', categoryId: 'withdraw' }, 'category withdrawal'],
  ['a repayment', { categoryId: 'repay' }, 'category debt payableCards othersCard'],
  ['one on a loan', { categoryId: 'repay', debtId: 'loan' }, 'category debt interest'],
  [
    "one from somebody else's wallet",
    { categoryId: 'repay', debtId: 'loan', walletId: 'Minh' },
    'category othersWallet payableCards',
  ],
  [
    'one with too much interest',
    { categoryId: 'repay', debtId: 'loan', interest: '12.6' },
    'category debt interest interestTooBig',
  ],
  [
    'one of more than is owed',
    { categoryId: 'repay', debtId: 'loan', amount: '1000.01' },
    'category debt interest overpays',
  ],
  [
    'one in closed books',
    { categoryId: 'repay', debtId: 'loan', date: closed },
    'category debt interest closedDebt',
  ],
  ['money borrowed', { categoryId: 'borrow', kind: 'income', debtId: 'loan' }, 'category debt raisesDebt'],
  ['an expense by card', { walletId: 'card' }, 'category cardDebt'],
  ['the same in closed books', { walletId: 'card', date: closed }, 'category cardDebt closedDebt'],
  ['money to a card', { kind: 'transfer', toWalletId: 'card' }, 'toWallet cardDebt'],
  [
    'money from card to card',
    { kind: 'transfer', walletId: 'card', toWalletId: 'second card' },
    'toWallet cardToCard',
  ],
] satisfies [string, Partial<EntryForm>, string][])('%s has the rows that it needs', (_name, form, shown) => {
  expect(rows(form)).toBe(shown);
});

test('a few đồng may have been meant as thousands, but for interest', () => {
  const dong = { ...books, currency: 'VND', decimals: 0 };
  const few = { amount: '50' };
  // The hint needs đồng, an amount above 0 and below 1000, and a category other than interest. So
  // 50 is hinted at and 1000 is not, and the last case, in the currency of the shared books, shows
  // nothing.
  expect([
    rows(few, null, false, dong),
    rows({ amount: '1000' }, null, false, dong),
    rows({ ...few, kind: 'income', categoryId: 'salary' }, null, false, dong),
    rows({ ...few, kind: 'income', categoryId: 'interest' }, null, false, dong),
    rows(few),
  ]).toEqual(['fewDong category', 'category', 'fewDong category', 'category', 'category']);
});

/**
 * Hints for a first entry need a window that has been read: while `txnWindow` is null, `isNewTo`
 * answers false, lest it tell an experienced person what they know.
 */
const readWith = (...entries: readonly Txn[]) => ({
  txnWindow: { from: '', to: '', rows: entries, truncated: false, error: null, readFrom: '' },
});

test.each<[string, Partial<EntryForm>, string, string]>([
  ['money paid back', { kind: 'income', categoryId: 'collect' }, 'category paidBack', 'category'],
  ['money back for a purchase', { kind: 'income', categoryId: 'refund' }, 'category refund', 'category'],
  ['money moved elsewhere', { categoryId: 'moved' }, 'kind category ownTransfer', 'category'],
  ['a transfer', { kind: 'transfer' }, 'toWallet toOthers', 'toWallet'],
  ['money borrowed', { kind: 'income', categoryId: 'borrow' }, 'category debt newDebt', 'category debt'],
])('what %s means is told once', (_, form, first, later) => {
  const after = (...entries: readonly Txn[]) =>
    rows(form, null, false, { ...books, ...readWith(...entries) });
  const dinner = txn('2025-03-08', 80);
  // An entry of the same kind and category as the form, which is what makes the form's own entry
  // no longer the first.
  const same = txn('2025-03-08', 40, { kind: form.kind, category_id: form.categoryId ?? null });
  // The three cases are books not yet read, the same entry recorded by somebody else, and the same
  // recorded by the person. Only the middle one gives the hint, because entries of others do not
  // count as experience.
  expect([rows(form), after(dinner, { ...same, owner_id: 'minh' }), after(dinner, same)]).toEqual([
    later,
    first,
    later,
  ]);
  // Money paid back is looked up together with money lent: who has lent something expects it back
  // and is told nothing. The other hints here ignore lending.
  const lent = after(txn('2025-03-08', 40, { category_id: 'lend' }));
  expect(lent).toBe(form.categoryId === 'collect' ? later : first);
});

test("a repayment may be for somebody else's card, whose debt goes down elsewhere", () => {
  const repaid = { categoryId: 'repay' };
  const cardless = { ...books, writableWallets: [], liabilities: [] };
  const earlier = txn('2025-03-08', 40, { category_id: 'repay' });
  // Without the right to write, the rows for the loan and for somebody else's card go, but
  // `payableCards` stays, since a transfer to a card does not need that right. The hint about
  // credit comes only when there is neither kind of card.
  expect([
    rows(repaid, null, false, { ...books, cardDebts: new Set(['card debt']) }),
    rows(repaid, null, false, { ...books, canWrite: false }),
    // Without cards it may be for something bought on credit, which is told once.
    rows(repaid, null, false, { ...cardless, ...readWith() }),
    rows(repaid, null, false, { ...cardless, ...readWith(earlier) }),
  ]).toEqual(['category debt payableCards', 'category payableCards', 'category boughtBefore', 'category']);
});

test('an entry from before its wallet was made may be in the balance already', () => {
  // Months count from 0, so this is 9 March. Eight in the morning local time keeps the calendar
  // day the same in whatever time zone the tests run.
  const made = { created_at: new Date(2025, 2, 9, 8).toISOString() };
  const bank = { ...books.walletById.get('bank')!, ...made, opening_balance: 50 };
  const cash = { ...books.walletById.get('cash')!, ...made };
  const ledger = { ...books, walletById: new Map([bank, cash].map((wallet) => [wallet.id, wallet])) };
  const yesterday = { date: '2025-03-08', walletId: 'bank' };
  // Both ends of a transfer are looked at, so the bank is found as the receiving wallet, too. The
  // day on which the wallet was made no longer counts as before it, and a wallet that began with
  // nothing cannot contain the entry.
  expect([
    rows(yesterday, null, false, ledger),
    rows({ ...yesterday, kind: 'transfer', walletId: 'cash', toWalletId: 'bank' }, null, false, ledger),
    rows({ ...yesterday, date: '2025-03-09' }, null, false, ledger),
    rows({ ...yesterday, walletId: 'cash' }, null, false, ledger),
  ]).toEqual(['category beforeWallet', 'toWallet beforeWallet', 'category', 'category']);
});

// The day on which the balance was said is still in doubt, the day after is not. Money borrowed is
// left out because the hint is for repayments, and an entry from somebody else's wallet is not
// recorded with the asset at all.
test.each([
  ['a repayment', { categoryId: 'repay', debtId: 'loan' }, ['2025-03-06', '2025-03-07']],
  ['money borrowed', { categoryId: 'borrow', kind: 'income', debtId: 'loan' }, []],
  ['an investment', { categoryId: 'invest', invest: intoFund }, ['2025-03-06', '2025-03-07']],
  ["one from somebody else's wallet", { categoryId: 'invest', invest: intoFund, walletId: 'Minh' }, []],
] satisfies [string, Partial<EntryForm>, string[]][])(
  '%s from before somebody said what is owed or held may be in that already',
  (_name, form, days) => {
    const told = { revalued_at: new Date(2025, 2, 7, 8).toISOString(), revalued_on: '2025-03-07' };
    const ledger = {
      ...books,
      assets: books.assets.map((held) => ({ ...held, ...told })),
      liabilities: books.liabilities.map((owed) => ({ ...owed, ...told })),
    };
    // Gives a boolean or an asset, which `filter` takes as true, so the days left are those with a
    // hint.
    const hinted = (date: string) => {
      const { debtToldSince, toldAsset } = factsOf({ ...lunch, ...form, date }, ledger, null);
      return debtToldSince || toldAsset;
    };
    expect(['2025-03-06', '2025-03-07', '2025-03-08'].filter(hinted)).toEqual(days);
  },
);

test('so may an investment that is only linked later, but for one recorded before the value was said', () => {
  const assets = books.assets.map((held) => ({
    ...held,
    revalued_at: '2025-03-07',
    revalued_on: '2025-03-07',
  }));
  // The entry is handed over as stored while the form already points to the fund, as when somebody
  // picks the asset in an edit.
  const linked = (entry: StoredEntry) =>
    factsOf({ ...storedForm(entry), invest: intoFund }, { ...books, assets }, entry).toldAsset?.id;
  const date = { occurred_on: '2025-03-06' };
  // The value was said on 7 March. The first entry was created after that and may be in it; the
  // second was created before, so the value stays when it is linked; the third has the fund
  // already and links nothing new.
  const entries = [
    stored({ category_id: 'invest', ...date, created_at: '2025-03-08' }),
    stored({ category_id: 'invest', ...date, created_at: '2025-03-06' }),
    { ...investment, txn: { ...investment.txn, ...date, created_at: '2025-03-08' } },
  ];
  expect(entries.map(linked)).toEqual(['fund', undefined, undefined]);
});

// The loan is found by the name of the category. The other conditions each stop it: the wallet
// must be one's own, the books open, and the balance not said since, as that of `home` was on 8
// March, after an expense of the 7th.
test.each([
  ['Mortgage', {}, 'home'],
  ['Car payments', {}, 'car'],
  ['주택담보대출', {}, 'home'],
  ['Home & garden', {}, undefined],
  ['Mortgage', { walletId: 'Minh' }, undefined],
  ['Mortgage', { date: '2025-03-07' }, undefined],
  ['Mortgage', { date: '2025-02-28' }, undefined],
  ['Mortgage', { categoryId: 'lunch' }, undefined],
])('an expense in an own category %s %j can pay off the loan that is called so', (name, form, debtId) => {
  const told = { revalued_on: '2025-03-08' };
  const liabilities = [
    debt('home', 900, { category: 'Mortgage', ...told }),
    debt('car', 90, { category: 'CarLoan' }),
  ];
  const myCategories = [...books.myCategories, category('own', { name })];
  const ledger = { ...books, liabilities, myCategories };
  // Rows without a loan leave this undefined, and the null of the fact is turned into the same
  // before the two are compared.
  const repayment = debtId && { categoryId: 'repay', debtId };
  const { ownRepayment } = factsOf({ ...lunch, categoryId: 'own', ...form }, ledger, null);
  expect(ownRepayment ?? undefined).toEqual(repayment);
});

// The note and the name of the category are searched together, so either is enough. A loan with a
// payment in the entry's own month counts as recorded: `car` was last paid in March and gives no
// hint, `home` in February and does.
test.each([
  ['mortgage', {}, true],
  ['trả góp nhà tháng 3', {}, true],
  ['', { categoryId: 'own' }, true],
  ['car loan', {}, false],
  ['plumber for the home', {}, false],
  ['mortgage', { walletId: 'bank' }, false],
  ['mortgage', { kind: 'income' }, false],
] as const)('"%s" %j from a partner’s wallet is for them to record: %p', (note, form, isTheirs) => {
  const liabilities = [
    debt('home', 900, { category: 'Mortgage', paid_on: '2025-02-07' }),
    debt('car', 90, { category: 'CarLoan', paid_on: '2025-03-07' }),
  ];
  const myCategories = [...books.myCategories, category('own', { name: 'Mortgage' })];
  const ledger = { ...books, liabilities, myCategories };
  const { othersRepayment } = factsOf({ ...lunch, walletId: 'Minh', note, ...form }, ledger, null);
  expect(othersRepayment).toBe(isTheirs);
});

test('a repayment may be recorded already if the loan has one of that day', () => {
  const liabilities = books.liabilities.map((owed) => ({ ...owed, paid_on: '2025-03-07' }));
  const hinted = (form: Partial<EntryForm>, entry: StoredEntry | null = null, unanswered = false) =>
    factsOf({ ...lunch, debtId: 'loan', ...form }, { ...books, liabilities, unanswered }, entry)
      .debtToldSince;
  const repaid = { categoryId: 'repay', date: '2025-03-07' };
  // The hint needs a new repayment on a chosen loan with exactly the day of its last payment. A
  // day later, no loan, money borrowed or an entry that is stored already each take it away.
  expect([
    hinted(repaid),
    hinted({ ...repaid, date: '2025-03-08' }),
    hinted({ ...repaid, debtId: null }),
    hinted({ ...repaid, categoryId: 'borrow', kind: 'income' }),
    hinted(repaid, repayment),
    // It may be the one of that day.
    hinted(repaid, null, true),
  ]).toEqual([true, false, false, false, false, false]);
});

test('what somebody said a card owes has its purchases and payments of the days before, also if they said it of the wallet', () => {
  // Giving `opening` marks the debt as said through the wallet. Then it counts when the wallet was
  // made, 6 March, and whether it began with a balance, instead of the day in `revalued_on`.
  const hints = (date: string, form: Partial<EntryForm> = { walletId: 'card' }, opening?: number) => {
    const told = { revalued_at: new Date(2025, 2, 7, 8).toISOString(), revalued_on: '2025-03-07' };
    const byWallet = opening !== undefined;
    const liabilities = books.liabilities.map((owed) => ({ ...owed, ...told, revalued_by_card: byWallet }));
    const made = { created_at: new Date(2025, 2, 6, 8).toISOString(), opening_balance: opening ?? 0 };
    const wallets = books.wallets.map((wallet) => ({ ...wallet, ...made }));
    const { heldByCard, debtToldSince, closedDebt } = factsOf(
      { ...lunch, ...form, date },
      { ...books, liabilities, wallets },
      null,
    );
    // Closed books are asked first, since they refuse the save whatever else is true. A debt that
    // has the entry in it already is not refused, as nothing in it would change.
    if (closedDebt) return 'refused';
    return heldByCard ? 'stays' : debtToldSince ? 'may have it' : 'changes';
  };
  // Passing undefined keeps the purchase by card as the form. With -500 in a wallet made on the
  // 6th, a purchase of the 5th is in the balance and one of the 6th only may be; with 0 the wallet
  // says nothing, so even the 5th is in doubt.
  expect([
    hints('2025-03-06'),
    hints('2025-03-07'),
    hints('2025-03-06', { kind: 'transfer', toWalletId: 'card' }),
    hints('2025-03-05', undefined, -500),
    hints('2025-03-06', undefined, -500),
    hints('2025-03-05', undefined, 0),
    hints(closed),
    hints(closed, undefined, 0),
  ]).toEqual(['stays', 'changes', 'stays', 'stays', 'may have it', 'may have it', 'stays', 'refused']);
});

test('a purchase from before its card was linked changes nothing of the debt, which has it, nor of closed books', () => {
  const entry = stored({ wallet_id: 'card', occurred_on: closed });
  // The parameter hides the imported `txn` helper in here: it holds the fields to replace in the
  // stored entry. The amount of 90 makes the save move money, without which closed books would not
  // matter.
  const onCard = (txn: Partial<StoredEntry['txn']>, change: Partial<EntryForm> = {}) => {
    const known = { ...entry, txn: { ...entry.txn, ...txn } };
    const { heldByCard, closedDebt } = factsOf(
      { ...storedForm(known), amount: '90', ...change },
      books,
      known,
    );
    return [heldByCard, closedDebt];
  };
  // A purchase without a payment in the wealth ledger that was stored on this card is older than
  // the link. Having such a payment, or coming from another wallet, takes that away, and the
  // closed books refuse the change.
  expect(onCard({})).toEqual([true, false]);
  expect(onCard({ debt_payment_id: 'charge' })).toEqual([false, true]);
  expect(onCard({ wallet_id: 'cash' }, { walletId: 'card' })).toEqual([false, true]);
});

test('a friend borrows more or pays back, which stands among the assets', () => {
  const collected = { kind: 'income', categoryId: 'collect' } as const;
  const lent = { categoryId: 'lend' };
  // Only an active asset of this category counts as money lent. With it, money collected is
  // treated as a withdrawal from that asset, which also silences the hint about being paid back.
  const ledger = { ...books, assets: [asset('to Tám', 10, { category: 'B2BLending' })] };
  expect([rows(collected), rows(lent)]).toEqual(['category', 'category']);
  expect(rows(collected, null, false, ledger)).toBe('category withdrawal');
  expect(rows(lent, null, false, ledger)).toBe('category lent');
});

// Entries tied to an asset or a debt have no kind row, because a change of kind would cut the tie.
// An unknown tie hides the choice of the loan, and money borrowed is not said to raise a debt that
// has it already.
test.each([
  ['an entry of the person', stored({}), {}, 'kind category'],
  ['one that is tied to an asset', investment, {}, 'category investAsset'],
  ['one that leaves its asset', investment, { categoryId: 'coffee' }, 'category unlinksAsset'],
  [
    'one that leaves it for another wallet',
    investment,
    { walletId: 'Minh' },
    'category unlinksAsset othersWallet',
  ],
  [
    'one whose loan could not be read',
    { ...repayment, ties: { asset: 'none', debt: 'unknown' } },
    {},
    'category',
  ],
  [
    'money borrowed, which the debt has in it',
    stored(
      { kind: 'income', category_id: 'borrow', debt_payment_id: 'charge' },
      { debt: { debtId: 'loan', interest: '', principal: 100 } },
    ),
    {},
    'category debt',
  ],
  ['a repayment with a new note in closed books', repayment, { note: 'x' }, 'category debt interest'],
] satisfies [string, StoredEntry, Partial<EntryForm>, string][])(
  'to edit %s there are the rows for it',
  (_name, entry, change, shown) => {
    expect(rows(change, entry, false, { ...books, lastClosed: '2025-02-28' })).toBe(shown);
  },
);

test('what somebody else recorded can be looked at, or edited with full rights', () => {
  expect(rows({}, stored(others))).toBe('kind category');
  expect(rows({}, stored(others), false, viewOnly)).toBe('readOnly category');
  // A read-only entry shows its place whenever it has one, although the further options are
  // closed; an editable one goes by `moreOpen`.
  expect(rows({}, stored({ ...others, location: 'Hồ Tây' }), false, viewOnly)).toBe(
    'readOnly category location',
  );
  expect(rows({}, { ...investment, txn: { ...investment.txn, ...others } })).toBe(
    'readOnly category linkedAsset',
  );
});

test('more options hold the place, and whether the entry counts for the household', () => {
  expect(rows({}, null, true)).toBe('category location inWealth');
  expect(rows({ kind: 'transfer' }, null, true)).toBe('toWallet location');
  // Three things hide `inWealth`: closed options, a transfer, and a household setting that leaves
  // it out.
  expect(rows({}, null, true, { ...books, includeInWealth: false })).toBe('category location');
});

test('loans are offered without the cards, and with the one that the entry has paid off', () => {
  const offered = (entry: StoredEntry | null) =>
    factsOf(entry ? storedForm(entry) : lunch, books, entry).debts.map(({ id }) => id);
  expect(offered(null)).toEqual(['loan']);
  // A loan that is no longer active is offered only to the entry tied to it, so that editing this
  // entry does not lose its loan.
  const last = stored({}, { debt: { debtId: 'paid off', interest: '', principal: 100 } });
  expect(offered(last)).toEqual(['loan', 'paid off']);
});

test('an edited repayment may pay again what it paid before', () => {
  const liabilities = books.liabilities.map((loan) => ({ ...loan, current_balance: 30 }));
  // Both lists are lowered, because the stored balance is read from one and the live balance from
  // the other.
  const ledger = { ...books, liabilities, liveLiabilities: liabilities };
  const overpays = (amount: string, unanswered = false) =>
    factsOf({ ...storedForm(repayment), amount }, { ...ledger, unanswered }, repayment).overpays;
  // The loan owes 30 and gets back the 80 that this entry had paid off, which makes 110. With 20
  // of interest, 130 is just possible and 130.01 is too much. While the books are unanswered
  // nothing is judged.
  expect(overpays('130')).toBeNull();
  expect(overpays('130.01')).toBe('overpay');
  expect(overpays('130.01', true)).toBeNull();
});

test('closed books refuse only what changes them', () => {
  const old = { ...investment, txn: { ...investment.txn, occurred_on: closed } };
  const refuses = (change: Partial<EntryForm>) =>
    factsOf({ ...storedForm(old), ...change }, books, old).closedAsset;
  // Note and tags are not among the fields that `movesMoney` compares, so the closed month stays
  // as it was. A new entry counts as moving money in any case.
  expect([refuses({}), refuses({ note: 'x', tags: ['x'] })]).toEqual([false, false]);
  expect([refuses({ amount: '90' }), refuses({ walletId: 'bank' })]).toEqual([true, true]);
  expect(
    factsOf({ ...lunch, categoryId: 'invest', invest: intoFund, date: closed }, books, null).closedAsset,
  ).toBe(true);
});

test('of an investment in closed books the note alone can be changed', () => {
  const old = { ...investment, txn: { ...investment.txn, occurred_on: closed } };
  expect(rows({}, old)).toBe('readOnly category linkedAsset');
  // Of the standing, `canSave` looks only at whether nothing may be edited. An entry open for its
  // note therefore passes even though it is read-only, while somebody else's does not.
  const noted = { ...storedForm(old), note: 'Gold' };
  expect(canSave(noted, factsOf(noted, books, old))).toBe(true);
  const theirs = stored(others);
  expect(canSave(storedForm(theirs), factsOf(storedForm(theirs), viewOnly, theirs))).toBe(false);
});

test('in closed books a card purchase can still be sorted', () => {
  const changes = { note: 'x', categoryId: 'invest', tags: ['x'], amount: '5' };
  const bought = stored(
    { wallet_id: 'card', debt_payment_id: 'payment' },
    { debt: { debtId: 'card debt', interest: '', principal: 100 } },
  );
  // The amount is dropped from all three. Category and tags pass only for the card purchase, whose
  // linked debt is the debt of the card and which has no asset cash flow; the others keep just the
  // note.
  const allowed = ({ txn, ties }: StoredEntry) =>
    Object.keys(allowedChanges(changes, books, { txn: { ...txn, occurred_on: closed }, ties }));
  expect([bought, investment, repayment].map(allowed)).toEqual([
    ['note', 'categoryId', 'tags'],
    ['note'],
    ['note'],
  ]);
});

const newFund = { mode: 'new', name: 'ETF', category: 'ETF', shared: false, ownerIds: ['lan'] } as const;

// An amount that works out at 0 or grows too large is refused like an empty one. A transfer needs
// two different wallets and may not go from card to card. A new asset without owners matters only
// in the investment category; under `lunch` the leftover choice is ignored.
test.each([
  [{}, true],
  [{ amount: '' }, false],
  [{ amount: '5−5' }, false],
  [{ amount: '999999999999999+1' }, false],
  [{ walletId: null }, false],
  [{ categoryId: null }, false],
  [{ kind: 'transfer', toWalletId: 'bank' }, true],
  [{ kind: 'transfer', toWalletId: 'cash' }, false],
  [{ kind: 'transfer', walletId: 'card', toWalletId: 'second card' }, false],
  [{ categoryId: 'invest', invest: newFund }, true],
  [{ categoryId: 'invest', invest: { ...newFund, ownerIds: [] } }, false],
  [{ categoryId: 'lunch', invest: { ...newFund, ownerIds: [] } }, true],
  [{ categoryId: 'repay', debtId: 'loan', interest: '12.6' }, false],
] satisfies [Partial<EntryForm>, boolean][])('with %j saving is possible: %s', (change, possible) => {
  const form = { ...lunch, ...change };
  expect(canSave(form, factsOf(form, books, null))).toBe(possible);
});

test('an entry waits for what it is tied to', () => {
  // Only the state of the tie differs from `investment`, so the refusal can come from nothing but
  // the reading.
  const waiting = { ...investment, ties: { ...investment.ties, asset: 'reading' } } as const;
  const savable = (entry: StoredEntry) =>
    canSave(storedForm(entry), factsOf(storedForm(entry), books, entry));
  expect([savable(waiting), savable(investment)]).toEqual([false, true]);
});
