/*
 * Runs the spending requests against a test household, from wallets and entries to the ties with
 * the wealth ledger. All tests share one user, one cash wallet and one set of categories made in
 * `beforeAll`, and what a test saves stays for the next ones. So their order matters: the wealth
 * test needs the card that the cards test linked, and the deletion of the whole ledger has to come
 * last. Requests are mostly unwrapped with `given`, while `hintOf` reads the reason of those that
 * must be refused.
 */
import { addDays } from '@/core/calendar';
import { given, startHousehold, type TestHousehold } from '@/core/jest-backend';
import type { Outcome } from '@/core/outcome';
import { fixToday, today } from '@/core/today';

import {
  createCardWallet,
  fetchLinkedCardLiabilities,
  linkCardWallet,
  unlinkCardWallet,
} from './card-requests';
import {
  deleteCategory,
  ensureDefaultCategories,
  fetchCategories,
  fetchCategoryCounts,
  fetchCategoryTotals,
  fetchCategoryWallets,
  mergeCategory,
  saveCategory,
  setCategoryWallets,
} from './category-requests';
import { importSetOpening, importTxns } from './import-requests';
import { latestOf } from './latest-record';
import { readLists } from './ledger-load';
import {
  cancelSubscription,
  deleteBudget,
  deleteFund,
  deleteSubscription,
  fetchBudgets,
  fetchFunds,
  fetchMadePayments,
  fetchSubscriptions,
  saveBudget,
  saveFund,
  saveSubscription,
} from './planning-requests';
import type { Category } from './records';
import {
  convertMySpending,
  deleteMyExpenseData,
  fetchCurrencyPending,
  fetchSettings,
  saveSettings,
  settingsIn,
} from './settings-requests';
import { deleteTag, fetchTagCounts, fetchTags, mergeTags, saveTag, seedStarterTags } from './tag-requests';
import type { InvestLink } from './txn-links';
import { deleteTransaction, fetchTxn, fetchTxns, saveTransaction, type TxnInput } from './txn-requests';
import {
  archiveWallet,
  deleteWallet,
  fetchWallets,
  fetchWalletTxnCount,
  rebalanceWallet,
  saveWallet,
} from './wallet-requests';
import {
  fetchAssetFlowDirs,
  fetchCashflowLink,
  fetchDebtPayment,
  fetchDebtPaymentFlowIds,
  fetchDebtPaymentLink,
  fetchFamilyFlow,
  fetchFlowSharers,
  fetchInvestLinks,
} from './wealth-requests';

/**
 * Read once and then fixed, because the saved entries and the expected dates are both reckoned
 * from this constant.
 */
const day = today();
fixToday(day);

let home: TestHousehold;
let me: string;
let cash: string;
let categories: Category[];

/**
 * Gives undefined when the request succeeds, so comparing it with a hint also proves that the
 * request was refused.
 */
const hintOf = async (request: Promise<Outcome<unknown>>) => (await request).error?.hint;

/**
 * Searches the list loaded in `beforeAll`, so it works only after that and does not know
 * categories that tests add later. An unknown key gives an empty string.
 */
const categoryOf = (key: string) =>
  categories.find((row) => row.default_key === key || row.system_key === key)?.id ?? '';

/**
 * A new expense of 5 from the cash wallet, today. `more` is spread last and so wins over each
 * default; passing an `id` turns it into a change of that entry. The wallet and category are
 * looked up at each call, as neither exists before `beforeAll` has run.
 */
const entry = (more: Partial<TxnInput>): TxnInput => ({
  id: null,
  kind: 'expense',
  walletId: cash,
  amount: 5,
  categoryId: categoryOf('food'),
  note: null,
  tags: [],
  occurredOn: day,
  ...more,
});

beforeAll(async () => {
  home = await startHousehold();
  me = home.userId;
  // The second call adds none, so the defaults can be ensured again without making doubles. The
  // categories are fetched only after this, or `categoryOf` would find nothing.
  expect([await given(ensureDefaultCategories()), await given(ensureDefaultCategories())]).toEqual([28, 0]);
  categories = await given(fetchCategories());
  cash = await given(saveWallet({ id: null, name: 'Cash', kind: 'cash', openingBalance: 100, color: 'sky' }));
});

afterAll(() => home.close());

test('wallets', async () => {
  // 1.1 and the income of 2.2 below add up to 3.3000000000000004 or the like in binary fractions,
  // while the balance is expected to be exactly 3.3.
  const bank = await given(saveWallet({ id: null, name: 'Bank', kind: 'bank', openingBalance: 1.1 }));
  await given(
    saveTransaction(
      entry({
        kind: 'income',
        walletId: bank,
        amount: 2.2,
        categoryId: categoryOf('salary'),
        occurredOn: addDays(day, -1),
      }),
    ),
  );
  const move = entry({ kind: 'transfer', toWalletId: bank, categoryId: null, amount: 40 });
  // Dated tomorrow, so the 40 shows up as scheduled in both wallets, negative where it leaves and
  // positive where it arrives, and both balances stay as they are.
  await given(saveTransaction({ ...move, occurredOn: addDays(day, 1) }));
  const lists = await given(fetchWallets(me));
  // What is still to come is in no balance.
  expect(lists.wallets).toMatchObject([
    { id: cash, balance: 100, scheduled: -40, my_role: 'owner', color: 'sky' },
    { id: bank, balance: 3.3, scheduled: 40 },
  ]);

  const actual = { walletId: bank, actual: 13.3, on: day, note: ' ' };
  // The bank holds 3.3 and 13.3 is counted, so the difference of 10 is booked as an entry of its
  // own.
  expect(await given(rebalanceWallet(actual))).toMatchObject({ mode: 'txn', diff: 10 });
  // The salary, the transfer still to come and the entry from the rebalancing. A transfer counts
  // for the wallet that receives it too.
  expect(await given(fetchWalletTxnCount(bank))).toBe(3);
  // A wallet has to be archived before it can be deleted, which the spare wallet below goes
  // through in the right order.
  expect(await hintOf(deleteWallet(bank))).toBe('wallet_not_archived');

  const spare = await given(saveWallet({ id: null, name: 'Spare', kind: 'ewallet', openingBalance: 0 }));
  await given(archiveWallet(spare));
  expect((await given(fetchWallets(me))).archived).toMatchObject([{ id: spare }]);
  await given(deleteWallet(spare));
  expect((await given(fetchWallets(me))).archived).toEqual([]);
});

test('a ledger in another currency than the household', async () => {
  expect(await given(fetchCurrencyPending())).toBeNull();
  // With no other currency pending a conversion is refused, so amounts cannot be divided by a rate
  // twice.
  expect(await hintOf(convertMySpending(2))).toBe('hf_currency_not_pending');
  // Set directly in the database, to bring about a ledger in USD within a household in EUR.
  await home.sql("update hf_user_settings set data_currency = 'USD' where user_id = $1", [me]);
  expect(await given(fetchCurrencyPending())).toEqual({ from: 'USD', to: 'EUR' });
  // A rate of 1 ends the pending state and leaves the amounts alone, which later tests count on,
  // such as the opening balance of 100.
  await given(convertMySpending(1));
  expect(await given(fetchCurrencyPending())).toBeNull();
});

test('cards', async () => {
  const terms = { limit: 0, rate: 0, lender: ' ' };
  const card = await given(createCardWallet({ name: 'Card', mode: 'new', balance: 30, terms }));
  const debts = await given(fetchLinkedCardLiabilities());
  expect(debts.size).toBe(1);
  await given(unlinkCardWallet(card));
  // Taken from the set read before the unlinking, so the card goes back to the very same debt and
  // the set must come out equal. The wealth test later charges this card and needs it linked.
  const [liabilityId] = debts;
  await given(linkCardWallet({ walletId: card, mode: 'existing', liabilityId, keep: 'wallet' }));
  expect(await given(fetchLinkedCardLiabilities())).toEqual(debts);
});

test('entries', async () => {
  const lunch = entry({ note: 'Lunch', tags: ['Kids'], location: 'Corner café', inWealth: false });
  await given(saveTransaction({ ...lunch, occurredOn: '2024-02-29' }));
  // The last day of the span belongs to it, here a leap day.
  const [saved] = (await given(fetchTxns('2024-02-01', '2024-02-29'))).rows;
  expect(saved).toMatchObject({ note: 'Lunch', location: 'Corner café', in_wealth: false, owner_id: me });
  const id = saved?.id ?? '';
  // The same entry is saved again under its id, without the old date, so it moves to today. An
  // empty location is stored as null.
  await given(saveTransaction({ ...lunch, id, amount: 7.5, location: '' }));
  expect(await given(fetchTxn(id))).toMatchObject({ amount: 7.5, location: null, occurred_on: day });
  await given(deleteTransaction(id));
  // An entry that is gone is an answer of null and not an error, as `given` would otherwise fail
  // here.
  expect(await given(fetchTxn(id))).toBeNull();
  expect(await hintOf(saveTransaction(entry({ amount: 0 })))).toBe('amount_positive');

  const row = { wallet_id: cash, to_wallet_id: null, kind: 'expense', amount: 1 } as const;
  const imported = {
    ...row,
    category_id: categoryOf('food'),
    note: null,
    occurred_on: '2023-05-01',
    tags: [],
  };
  // Two rows alike in everything but `copy`. Both must be stored, since two equal payments on one
  // day can be real.
  const copies = [1, 2].map((copy) => ({ ...imported, copy }));
  expect(await given(importTxns(copies))).toBe(2);
  // The 98 is what the wallet held that day, after the two imported expenses of 1. Worked back, it
  // opened with 98 + 2 = 100.
  await given(importSetOpening(cash, 98, '2023-05-01'));
  expect((await given(fetchWallets(me))).wallets[0]?.opening_balance).toBe(100);
});

test('categories', async () => {
  const pets = categoryOf('pets');
  const cat = await given(saveCategory({ id: null, kind: 'expense', name: 'Cat', parentId: pets }));
  expect((await given(fetchCategories())).find((row) => row.id === cat)).toMatchObject({ parent_id: pets });
  // Another device may have hidden it since this one last looked.
  await given(saveCategory({ id: cat, kind: 'expense', name: '', hidden: true }));
  // Leaves `hidden` out, so the rename must not bring the category back into view.
  await given(saveCategory({ id: cat, kind: 'expense', name: 'Cats' }));
  const renamed = (await given(fetchCategories())).find((row) => row.id === cat);
  expect(renamed).toMatchObject({ name: 'Cats', hidden: true });
  await given(setCategoryWallets(pets, [cash]));
  expect(await given(fetchCategoryWallets())).toEqual(new Map([[pets, [cash]]]));

  await given(saveTransaction(entry({ categoryId: cat, amount: 1.1 })));
  await given(saveTransaction(entry({ categoryId: cat, amount: 2.2 })));
  expect((await given(fetchCategoryCounts())).get(cat)).toBe(2);
  const many = Array.from({ length: 500 }, () => crypto.randomUUID());
  // More ids than a short list, with real ones at both ends, so a request that dropped part of
  // them would show. Pets has no entries of its own and is absent from the map, and its child's
  // 3.3 is not added to it.
  expect(await given(fetchCategoryTotals(me, [cat, ...many, pets]))).toEqual(new Map([[cat, 3.3]]));
  // A category with entries cannot be deleted. Merging moves its two entries to another one
  // instead.
  expect(await hintOf(deleteCategory(cat))).toBe('category_has_txns');
  expect(await given(mergeCategory(cat, categoryOf('food')))).toBe(2);
});

test('tags', async () => {
  await seedStarterTags(['A', 'B', 'C', 'D', 'E', 'F', 'G', 'a', 'H']);
  const tags = await given(fetchTags());
  // The eighth name is taken, and the last two tags were made by entries.
  const starters = ['peach', 'sky', 'mint', 'lilac', 'lemon', 'rose', 'peach'];
  // Six colours are handed out in turn, so the seventh starter is peach again.
  expect(tags.map((tag) => tag.color)).toEqual([...starters, '', '']);
  await given(saveTransaction(entry({ tags: ['A', 'b'] })));
  const counts = await given(fetchTagCounts());
  // The entry wrote a small b, yet it counts for the tag B: counts are kept under lower-case
  // names. A tag without entries has no count at all, not zero.
  expect([counts.get('a'), counts.get('b'), counts.get('c')]).toEqual([1, 1, undefined]);
  const [a, b, c] = tags.map((tag) => tag.id);
  expect(await given(mergeTags({ ids: [a ?? '', b ?? ''], name: 'People', color: 'rose' }))).toBe(1);
  const typed = tags.at(-1)!;
  expect(await given(saveTag({ ...typed, name: 'car' }))).toEqual({ ...typed, name: 'car' });
  await given(deleteTag(c ?? ''));
  // Nine tags before, less one for A and B becoming a single tag and less the deleted C.
  expect(await given(fetchTags())).toHaveLength(7);
});

test('budgets, funds and subscriptions', async () => {
  const look = { icon: null, color: 'mint', note: null };
  await given(saveBudget({ id: null, walletId: null, categoryIds: [], name: null, amount: 500, look }));
  const two = [categoryOf('food'), categoryOf('pets')];
  await given(saveBudget({ id: null, walletId: cash, categoryIds: two, name: 'Two', amount: 9, look }));
  const budgets = await given(fetchBudgets());
  // The budget saved without wallet and categories is the total one.
  expect(budgets.find((budget) => budget.is_total)).toMatchObject({ amount: 500, category_ids: [] });
  const other = budgets.find((budget) => !budget.is_total);
  // Compared as sets, since the order of a budget's categories is not fixed.
  expect(new Set(other?.category_ids)).toEqual(new Set(two));
  // A device that slept holds it as it was.
  const held = other ? { ...other, amount: 8 } : null;
  // The stale copy says 8 and the stored budget 9; the stored one must win.
  expect(await given(latestOf(held, fetchBudgets))).toEqual(other);
  await given(deleteBudget(other?.id ?? ''));

  const plan = { name: 'Boat', walletId: cash, target: 900, dueOn: null, icon: null, color: null };
  const fund = await given(saveFund({ ...plan, id: null }));
  expect(await given(fetchFunds())).toMatchObject([{ id: fund, wallet_id: cash, target_amount: 900 }]);
  await given(deleteFund(fund));

  const music = {
    name: 'Music',
    cycle: 'monthly',
    nextDue: day,
    categoryId: null,
    walletId: cash,
    note: null,
  } as const;
  await given(saveSubscription({ ...music, id: null, amount: 9.99, priceFrom: day }));
  const { subs, prices } = await given(fetchSubscriptions());
  expect(subs).toMatchObject([{ name: 'Music', amount: 9.99, share_kind: 'personal', cancelled_on: null }]);
  const id = subs[0]?.id ?? '';
  expect(prices).toEqual([{ subscription_id: id, amount: 9.99, effective_from: day }]);
  // A payment is named by its subscription and due date. Only the first is paid by an entry, so
  // only that one comes back.
  const payments = ['2030-01-31', '2030-02-28'].map((due) => `${id} ${due}`);
  await given(saveTransaction(entry({ pays: payments[0] })));
  expect(await given(fetchMadePayments(payments))).toEqual([payments[0]]);
  await given(cancelSubscription(id, true));
  // Cancelling keeps the subscription and stamps a date on it; only deleting takes it off the
  // list.
  expect((await given(fetchSubscriptions())).subs[0]?.cancelled_on).toEqual(expect.any(String));
  await given(deleteSubscription(id));
  expect((await given(fetchSubscriptions())).subs).toEqual([]);
});

test('ties to the wealth ledger', async () => {
  const invest: InvestLink = {
    link: true,
    newAsset: { name: 'Gold', category: 'Gold', liquidity: 'High', owner_ids: [] },
  };
  await given(
    saveTransaction(entry({ categoryId: categoryOf('invest'), occurredOn: addDays(day, -1), invest })),
  );
  // The salary of the wallets test lies on the same day, so this relies on the entry saved last
  // coming first.
  const invested = (await given(fetchTxns(addDays(day, -1), addDays(day, -1)))).rows[0];
  const flow = invested?.asset_cashflow_id ?? '';
  // As many as somebody has who invests every day.
  const others = Array.from({ length: 500 }, () => crypto.randomUUID());
  // Unknown ids, a double, null and an empty string may all be in the list without spoiling the
  // answer for the one real flow.
  const asset = (await given(fetchInvestLinks([...others, flow, flow, null, '']))).get(flow) ?? '';
  expect(await given(fetchAssetFlowDirs(asset))).toEqual(new Map([[flow, 'invest']]));
  expect(await given(fetchCashflowLink(flow))).toEqual({ txnId: invested?.id, mine: true, dir: 'invest' });
  expect(await given(fetchCashflowLink(crypto.randomUUID()))).toBeNull();

  const card = (await given(fetchWallets(me))).wallets.find((wallet) => wallet.kind === 'credit_card');
  await given(saveTransaction(entry({ walletId: card?.id, occurredOn: addDays(day, -2) })));
  // Nothing else is dated two days back, so the first row is the charge.
  const charged = (await given(fetchTxns(addDays(day, -2), addDays(day, -2)))).rows[0];
  const payment = charged?.debt_payment_id ?? '';
  const liability = card?.liability_id ?? '';
  // An expense from a linked card raises its debt, so saving it also made a payment of the kind
  // Charge, without interest.
  expect(await given(fetchDebtPayment(payment))).toEqual({
    liability_id: liability,
    interest: 0,
    direction: 'Charge',
  });
  expect(await given(fetchDebtPaymentLink(payment))).toMatchObject({ mine: true, dir: 'flow' });
  expect(await given(fetchDebtPaymentFlowIds(liability))).toEqual(new Set([payment]));
});

test('one answer brings every list as it is read alone', async () => {
  const aim = { id: null, name: 'Trip', walletId: cash, target: 900.5, dueOn: day, icon: null, color: 'sky' };
  // Fund, category wallet and budget are saved first so that these lists are not compared while
  // empty. They are removed again at the end.
  const fund = await given(saveFund(aim));
  await given(setCategoryWallets(categoryOf('food'), [cash]));
  const look = { icon: null, color: null, note: null };
  const [food, coffee] = [categoryOf('food'), categoryOf('coffee')];
  const limit = { id: null, walletId: null, categoryIds: [food, coffee], name: 'Out', amount: 90.5, look };
  await given(saveBudget(limit));
  const { version, wallets, ...lists } = await readLists(me);
  expect(version?.lists).toHaveProperty(me);
  // The two may be read in different seconds.
  const timeless = (value: unknown): unknown =>
    JSON.parse(JSON.stringify(value, (key, part: unknown) => (key === 'at' ? undefined : part)));
  expect(timeless(wallets)).toEqual(timeless(await fetchWallets(me)));
  // The outcomes are compared whole, not unwrapped, so errors would have to match as well.
  expect(lists).toEqual({
    categories: await fetchCategories(),
    categoryScopes: await fetchCategoryWallets(),
    tags: await fetchTags(),
    funds: await fetchFunds(),
    budgets: await fetchBudgets(),
    currencyPending: await fetchCurrencyPending(),
    settings: await fetchSettings(me),
  });
  const [budget] = await given(fetchBudgets());
  await given(deleteBudget(budget?.id ?? ''));
  await given(deleteFund(fund));
  await given(setCategoryWallets(categoryOf('food'), []));
});

test('settings, shared averages and the end of the ledger', async () => {
  expect(await given(fetchSettings(me))).toEqual({ payday: 1, includeInWealth: false });
  await given(saveSettings(me, { payday: 25 }));
  await given(saveSettings(me, { includeInWealth: true }));
  // Names only the payday, so the consent given one step earlier must still stand.
  await given(saveSettings(me, { payday: 5 }));
  expect(await given(fetchSettings(me))).toEqual({ payday: 5, includeInWealth: true });
  // Nobody shares before they said so.
  expect((await settingsIn('nobody', null)).includeInWealth).toBe(false);
  // Counts this person as opted in only because `includeInWealth` was saved above.
  expect(await given(fetchFamilyFlow())).toMatchObject({ members: 1, optedIn: 1 });
  expect(await given(fetchFlowSharers())).toHaveLength(1);

  await given(deleteMyExpenseData());
  expect((await given(fetchWallets(me))).wallets).toEqual([]);
  // The span is wide enough to take in the transfer dated tomorrow.
  expect((await given(fetchTxns('2000-01-01', '9999-12-31'))).rows).toEqual([]);
});
