/*
 * Runs the reads and writes against a fetch that answers as a database with fewer columns, tables
 * or functions would. Each test sets answer, calls a request function and looks at its result,
 * often also at sent, whose length tells how many tries it took. Both variables are shared by the
 * tests, so sent is emptied before each one and again where a test counts anew.
 */
import { fetchCategories, fetchCategoryTotals, saveCategory } from './category-requests';
import { fetchBudgets, fetchFunds, saveBudget, saveSubscription } from './planning-requests';
import { fetchLedger, fetchTxn, fetchTxns } from './txn-requests';
import { fetchWallets, saveWallet } from './wallet-requests';

type Sent = { path: string; query: URLSearchParams; body: Record<string, unknown> };
type Refusal = { code: string; message?: string };

const sent: Sent[] = [];
let answer: (request: Sent) => unknown;

beforeEach(() => {
  sent.length = 0;
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (input, options) => {
    const url = new URL(new Request(input).url);
    const request: Sent = {
      path: url.pathname.split('/').at(-1) ?? '',
      query: url.searchParams,
      body: JSON.parse(typeof options?.body === 'string' ? options.body : '{}'),
    };
    // Recorded before the answer is made, so an answer that reads sent.length counts its own
    // request too.
    sent.push(request);
    const given = answer(request);
    const refused = typeof given === 'object' && given !== null && 'code' in given;
    return new Response(JSON.stringify(refused ? { message: '', ...given } : given), {
      status: refused ? 400 : 200,
      headers: { 'Content-Type': 'application/json' },
    });
  });
});
afterEach(() => jest.restoreAllMocks());

/** A database that has no such columns or arguments, and says so as Postgres or its cache does. */
const without =
  (names: RegExp, refusal: Refusal, rows: unknown = []) =>
  ({ query, body }: Sent): unknown =>
    names.test(`${query.get('select')} ${Object.keys(body).join(' ')}`) ? refusal : rows;

/**
 * Has none of the newer columns, so the tags, goal and interest in a result can only be defaults.
 */
const stored = {
  id: '1',
  kind: 'expense',
  amount: 12.5,
  wallet_id: 'w',
  category_id: 'c',
  occurred_on: '2025-03-01',
  created_at: '2025-03-01T10:00:00Z',
};

// A try that still names the column is refused, so the number counts the refused tries and the one
// that is answered: for goal_id, the third is the first without it.
test.each([
  ['goal_id', '42703', 3],
  ['location', 'PGRST204', 4],
  ['debt_interest|debt_payments', 'PGRST200', 5],
  ['asset_cashflow_id', '42703', 7],
])('entries of a database without %s are read with the columns it has', async (column, code, requests) => {
  answer = without(new RegExp(column), { code }, [stored]);
  expect(await fetchTxns('2025-01-01', '2025-12-31')).toMatchObject({
    data: { rows: [{ id: '1', tags: [], goal_id: null, debt_interest: 0 }], truncated: false },
  });
  expect(sent).toHaveLength(requests);
});

const page = Array.from({ length: 1000 }, (_, index) => ({ ...stored, id: String(index) }));

test('only the first page looks for the columns, and rows that shifted count once', async () => {
  // The second page repeats the last row of the first, as if a new entry had pushed it down. 1000
  // rows and 2 more make 1001 different ones, and the repeated amount isn't added twice to the
  // total either.
  answer = ({ query }) =>
    query.get('or') || Number(query.get('offset')) > 0 ? [page[999], { ...stored, id: 'last' }] : page;
  const { data } = await fetchTxns('2025-01-01', '2025-12-31');
  expect(data?.rows).toHaveLength(1001);
  expect((await fetchCategoryTotals('ann', ['c'])).data).toEqual(new Map([['c', 1001 * stored.amount]]));

  sent.length = 0;
  // A column refused on a later page isn't left out: the second request is the last, and its error
  // is the result.
  answer = ({ query }) => (query.get('or') ? { code: '42703' } : page);
  expect((await fetchTxns('2025-01-01', '2025-12-31')).error).toMatchObject({ code: '42703' });
  expect(sent).toHaveLength(2);
});

test('a ledger longer than the app reads is cut off and says so', async () => {
  // The number of the request in each id makes every page full and new, so the reading would find
  // no end by itself; it stops after 20 pages of 1000.
  answer = () => page.map((row) => ({ ...row, id: `${sent.length}-${row.id}` }));
  const { data } = await fetchTxns('2025-01-01', '2025-12-31');
  expect([data?.rows.length, data?.truncated, sent.length]).toEqual([20_000, true, 20]);
});

test('a database that counts no changes gives every entry again', async () => {
  answer = ({ path }) => (path === 'hf_entries' ? { code: 'PGRST202' } : [stored]);
  const read = await fetchLedger({ from: '2025-01-01', to: '2025-12-31' }, { today: '2025-03-10' });
  expect(read.data).toMatchObject({ rows: [{ id: '1' }], changed: null, figures: { version: null } });
});

test('wallets, categories, budgets and funds of older databases get the defaults', async () => {
  // This refusal has no code and is known by its message alone. Members and figures fail as well,
  // yet Ann still gets Ben's shared wallet, to view, with a balance of 0.
  answer = (request) =>
    request.path === 'hf_wallets'
      ? without(/color|liability_id/, { code: '', message: 'column w.x does not exist' }, [
          { id: 'w', owner_id: 'ben', kind: 'cash', shared: true, opening_balance: null },
        ])(request)
      : request.path === 'hf_wallet_members'
        ? { code: '500' }
        : request.path === 'hf_wallet_figures'
          ? { code: 'PGRST202' }
          : [];
  expect(await fetchWallets('ann')).toMatchObject({
    data: {
      wallets: [{ balance: 0, color: null, exclude_from_total: false, my_role: 'view' }],
      archived: [],
    },
  });

  answer = without(/color|parent_id/, { code: '42703' }, [{ id: 'c' }]);
  expect((await fetchCategories()).data).toEqual([{ id: 'c', color: null, parent_id: null }]);

  // With no list in the row, a null category_id is read as a budget for everything and a single
  // one as a list of one.
  answer = without(/wallet_id/, { code: '42703' }, [
    { id: 'all', category_id: null, amount: 9 },
    { id: 'one', category_id: 'c', amount: 9 },
  ]);
  expect((await fetchBudgets()).data).toMatchObject([
    { is_total: true, category_ids: [], wallet_id: null },
    { is_total: false, category_ids: ['c'] },
  ]);

  // A missing table means no funds, but for budgets and a single entry it stays an error.
  answer = () => ({ code: 'PGRST205' });
  expect(await fetchFunds()).toEqual({ data: [], error: null });
  expect((await fetchBudgets()).error).toMatchObject({ code: 'PGRST205' });
  expect((await fetchTxn('1')).error).toMatchObject({ code: 'PGRST205' });
});

describe('writes to older functions', () => {
  const wallet = { id: null, name: 'Cash', kind: 'cash', openingBalance: 0 } as const;
  const category = { id: null, kind: 'expense', name: 'Food', color: 'sky' } as const;
  const look = { icon: null, color: null, note: null };
  const budget = { id: null, walletId: null, categoryIds: ['c'], name: null, amount: 5, look };
  const subscription = {
    id: null,
    name: 'Music',
    amount: 5,
    cycle: 'monthly',
    nextDue: '2025-04-01',
    categoryId: null,
    walletId: null,
    note: null,
  } as const;
  const older = /p_color|p_exclude|p_categories|p_share_kind/;

  // Two requests mean that the write was tried again without the refused arguments and went
  // through. With one, leaving them out would have lost a move, the budget's wallet or its second
  // category, so the refusal is the result.
  test.each([
    ['a wallet', () => saveWallet({ ...wallet, color: 'sky' }), 2],
    ['a category', () => saveCategory(category), 2],
    ['a category that moves', () => saveCategory({ ...category, parentId: null }), 1],
    ['a personal budget', () => saveBudget(budget), 2],
    ['a budget of a wallet', () => saveBudget({ ...budget, walletId: 'w' }), 1],
    ['a budget of two categories', () => saveBudget({ ...budget, categoryIds: ['c', 'd'] }), 1],
    ['a subscription', () => saveSubscription(subscription), 2],
  ])('%s', async (_case, save, requests) => {
    // The colour of a budget doesn't count as refused here, so its other arguments decide.
    answer = ({ path, body }) =>
      older.test(
        Object.keys(body)
          .filter((name) => path !== 'hf_save_budget' || name !== 'p_color')
          .join(' '),
      )
        ? { code: 'PGRST202' }
        : { id: 'new' };
    const { error } = await save();
    expect([error?.code, sent.length]).toEqual([requests === 1 ? 'PGRST202' : undefined, requests]);
  });

  test('what is not given is not sent', async () => {
    answer = () => ({ id: 'new' });
    expect((await saveWallet(wallet)).data).toBe('new');
    // The body has been through JSON, so an argument left undefined is missing altogether;
    // p_shared is sent with its default.
    expect(sent[0]?.body).toEqual({
      p_id: null,
      p_name: 'Cash',
      p_kind: 'cash',
      p_opening_balance: 0,
      p_shared: false,
    });
  });
});
