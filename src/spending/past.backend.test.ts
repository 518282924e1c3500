/*
 * Checks that past sums stand when something they were built from goes away. For each way in the
 * list a new couple is set up on a test backend with one month of entries, the sums are read, the
 * event happens, and they are read again. pastOf works them out with the app's own functions from
 * what the server gives that person, while sharedBy asks the server for the averages of the
 * household. The figures expected before the event prove that the month held what the comparison
 * needs.
 */
import { startTestBackend, type TestBackend } from '../../local-backend/testing';
import { budgetProgress } from './budgets';
import { parentMap } from './category-tree';
import { entriesIn } from './ledger-answer';
import { netTransfersOut } from './fund-transfers';
import { budget } from './jest-rows';
import type { Category, Wallet } from './records';
import { systemCatIds } from './system-categories';
import { OTHER_IN_KEYS, OTHER_OUT_KEYS, reportRows, totalsFor } from './totals';

type Person = Awaited<ReturnType<typeof signUp>>;

let backend: TestBackend;
/**
 * Runs on over all couples, so that no address is signed up twice in the one backend.
 */
let people = 0;

beforeAll(async () => {
  backend = await startTestBackend();
});

afterAll(() => backend.close());

/** Where households in euros are, a month ends before it does in UTC. */
const now = new Date(new Date().toLocaleDateString('sv-SE', { timeZone: 'Europe/Berlin' }));
/**
 * now is midnight UTC of the Berlin date, so its UTC parts give that date back. Date.UTC carries
 * what is out of range: date 0 is the last day of the month before. In March 2025, month runs from
 * 2025-02-01 to 2025-02-28; in January it lies in the year before.
 */
const monthsAgo = (months: number, date: number) =>
  new Date(Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - months, date)).toISOString().slice(0, 10);
const month = { start: monthsAgo(1, 1), end: monthsAgo(0, 0) };
const day = monthsAgo(1, 5);

async function signUp() {
  const email = `person${++people}@example.com`;
  const client = await backend.signUp(email);
  const { data } = await client.auth.getUser();
  // Throws on a refusal, so that a failed step of the set-up shows where it happens and not as a
  // wrong sum later.
  const call = async <T = string>(name: string, args: object = {}) => {
    const answer = await client.rpc(name, args);
    if (answer.error) throw new Error(JSON.stringify(answer.error));
    return answer.data as T;
  };
  return { email, client, id: data.user?.id ?? '', call };
}

const found = ({ call }: Person, name: string) =>
  call('create_family', { family_name: name, my_display_name: name, p_base_currency: 'EUR' });

const memberOf = async ({ id }: Person) =>
  (await backend.sql<{ id: string }>('select id from family_members where user_id = $1', [id]))[0]?.id;

/** Two people with a month behind them in which money went every way there is. */
async function couple() {
  const [ann, ben] = [await signUp(), await signUp()];
  const family = await found(ann, 'Ann');
  await backend.sql(
    `insert into family_members (family_id, name, user_id, family_role) values ($1, 'Ben', $2, 'full')`,
    [family, ben.id],
  );
  const system = await backend.sql<{ id: string; system_key: string }>(
    'select id, system_key from hf_categories where system_key is not null',
  );
  // A key that is no system key is taken for an id, so record accepts own categories too.
  const categoryOf = (key: string) => system.find(({ system_key }) => system_key === key)?.id ?? key;
  const walletOf = async ({ call }: Person, p_name: string, p_shared: boolean) => {
    const wallet = { p_id: null, p_name, p_kind: 'bank', p_opening_balance: 5000, p_shared };
    return (await call<{ id: string }>('hf_save_wallet', wallet)).id;
  };
  const ownCategory = async ({ call }: Person, p_name: string) =>
    (await call<{ id: string }>('hf_save_category', { p_id: null, p_kind: 'expense', p_name })).id;
  const record = ({ call }: Person, wallet: string, amount: number, category: string | null, more = {}) =>
    call('hf_save_transaction', {
      p_id: null,
      p_kind: 'expense',
      p_wallet_id: wallet,
      p_to_wallet_id: null,
      p_amount: amount,
      p_category_id: category && categoryOf(category),
      p_note: null,
      p_tags: [],
      p_occurred_on: day,
      ...more,
    });

  const [joint, bens] = [await walletOf(ann, 'Joint', true), await walletOf(ben, 'Own', true)];
  await ann.call('hf_set_wallet_member_role', { p_wallet: joint, p_user: ben.id, p_role: 'add' });
  await ben.call('hf_set_wallet_member_role', { p_wallet: bens, p_user: ann.id, p_role: 'add' });
  const [food, pets] = [await ownCategory(ann, 'Food'), await ownCategory(ann, 'Pets')];
  // Ann alone opts in here, which keeps Ben's income of 2000 out of the averages that sharedBy
  // reads.
  await ann.call('hf_save_settings', { p_include_in_wealth: true });

  const asset = await ann.call('create_asset', {
    p_family: family,
    p_name: 'Fund',
    p_category: 'MutualFund',
    p_currency: 'EUR',
    p_liquidity: 'High',
    p_start_date: day,
    p_owner_ids: [],
  });
  const loanOf = async (balance: number) => {
    const loan = { family_id: family, name: 'Loan', category: 'PersonalLoan', current_balance: balance };
    const { data } = await ann.client.from('liabilities').insert(loan).select('id').single();
    return String(data?.id);
  };
  // Repaying 100 with 10 interest leaves 90 for the debt, the whole balance of Ann's loan; Ben's
  // loan of 500 stays open.
  const [loan, bensLoan] = [await loanOf(90), await loanOf(500)];
  const [goal] = await backend.sql<{ id: string }>(
    `insert into goals (family_id, name, type, target_date) values ($1, 'Trip', 'SaveUp', '2050-01-01') returning id`,
    [family],
  );

  await record(ann, joint, 1000, 'salary', { p_kind: 'income' });
  await record(ann, joint, 30, food, { p_goal_id: goal?.id, p_goal_set: true });
  await record(ann, joint, 7, pets);
  await record(ann, joint, 50, 'invest', { p_link_asset: true, p_asset_id: asset });
  const repays = (id: string) => ({ p_debt_link: true, p_debt_liability: id, p_debt_interest: 10 });
  await record(ann, joint, 100, 'debt_repay', repays(loan));
  await record(ben, bens, 2000, 'salary', { p_kind: 'income' });
  await record(ben, bens, 60, 'debt_repay', repays(bensLoan));
  await record(ben, joint, 25, await ownCategory(ben, 'Tea'));
  const across = { p_kind: 'transfer' };
  await record(ben, bens, 500, null, { ...across, p_to_wallet_id: joint });
  await record(ann, joint, 80, null, { ...across, p_to_wallet_id: bens });
  return { ann, ben, asset, loan, goal: goal?.id, food, pets };
}

/** What the app tells a person of the month in their own wallets. */
async function pastOf({ id, call }: Person) {
  // No version is sent along, so the answer isn't cut down to what changed.
  const device = { today: monthsAgo(0, now.getUTCDate()) };
  const lists = await call<{ wallets: Wallet[]; categories: Category[] }>('hf_lists', {
    p_today: device.today,
  });
  const answer = await call('hf_entries', { p_device: device, p_from: month.start, p_to: month.end });
  const rows = entriesIn(answer)?.rows ?? [];
  // The list also holds wallets that the other person shares, and the sums are for own wallets
  // only.
  const own = new Set(lists.wallets.filter(({ owner_id }) => owner_id === id).map((wallet) => wallet.id));
  const idsOf = (keys: readonly string[]) => systemCatIds(lists.categories, keys);
  const report = reportRows(rows, idsOf(OTHER_IN_KEYS), idsOf(OTHER_OUT_KEYS));
  return {
    ...totalsFor(report, own, month, idsOf(['invest'])),
    moved: netTransfersOut(rows, own, new Set(), month),
    budgeted: budgetProgress(
      rows.filter(({ wallet_id }) => own.has(wallet_id)),
      [budget('total', 100)],
      month,
      id,
      device.today,
      new Set(idsOf(['invest'])),
      parentMap(lists.categories, id),
    )[0]?.spent,
  };
}

const sharedBy = async ({ call }: Person) => {
  const [row] = await call<object[]>('hf_family_flow_avg');
  return row;
};

type Couple = Awaited<ReturnType<typeof couple>>;

/**
 * Rows that a person may not delete give an empty list and no error, so the count proves that the
 * deletion took place.
 */
const deleted = async ({ ann }: Couple, table: string, id?: string) => {
  const { data } = await ann.client.from(table).delete().eq('id', id).select('id');
  expect(data).toHaveLength(1);
};
const removal = async ({ ann, ben }: Couple) =>
  ann.call('unlink_member_account', { p_member_id: await memberOf(ben) });

/**
 * The third value marks the ways that erase Ben's own entries; after these, only Ann's sums and
 * the shared averages are compared.
 */
const ways: [string, (home: Couple) => Promise<unknown>, wiped?: boolean][] = [
  ['removing the other account', removal],
  ['the other deleting their account', ({ ben }) => ben.call('delete_my_account', { p_role: 'full' }), true],
  ['the other erasing their spending', ({ ben }) => ben.call('hf_delete_my_data'), true],
  [
    'the other joining elsewhere',
    async (home) => {
      // Ben opts in while he is still in the first household, so that the choice could go along
      // with him; the opted_in of 0 below shows that it doesn't.
      await home.ben.call('hf_save_settings', { p_include_in_wealth: true });
      await removal(home);
      const host = await signUp();
      await found(host, 'Host');
      const invite = { p_member_id: null, p_family_role: 'full', p_email: home.ben.email };
      const token = await host.call('create_family_invite', invite);
      const { auth } = home.ben.client;
      // This sends the code by mail, so it must come before the mail is read and the code
      // verified.
      await auth.signInWithOtp({ email: home.ben.email, options: { shouldCreateUser: false } });
      const code = (await backend.mailTo(home.ben.email))?.code ?? '';
      await auth.verifyOtp({ email: home.ben.email, token: code, type: 'email' });
      await home.ben.call('accept_family_invite', { p_token: token });
      // Nobody there sees an income that was shown to the former household.
      expect(await sharedBy(host)).toMatchObject({ members: 2, opted_in: 0 });
    },
  ],
  ['deleting a debt', (home) => deleted(home, 'liabilities', home.loan)],
  ['deleting an asset', (home) => deleted(home, 'assets', home.asset)],
  ['deleting a goal', (home) => deleted(home, 'goals', home.goal)],
  [
    'deleting a category',
    async ({ ann, food, pets }) => ann.call('hf_merge_category', { p_from: pets, p_into: food }),
  ],
];

test.each(ways)(
  '%s leaves every past sum as it was',
  async (...[, happens, wiped]) => {
    // Each way gets its own couple, since what happens to one can't be undone for the next.
    const home = await couple();
    const { ann, ben } = home;
    const [anns, bens, shared] = [await pastOf(ann), await pastOf(ben), await sharedBy(ann)];
    // Living is 30 for food, 7 for pets, 10 interest and the 25 that Ben spent from the joint
    // wallet, 72 together; the other 90 of the repayment is no living cost. The six entries are
    // these four, the salary and the investment, without the transfers.
    expect(anns).toMatchObject({ earned: 1000, living: 72, invested: 50, moved: 0, count: 6 });
    // Of Ben's repayment of 60 only the 10 interest is living cost. He moved 500 to the joint
    // wallet and got 80 back, 420 net; for Ann the same transfers bring in more than they take
    // out, which counts as 0.
    expect(bens).toMatchObject({ earned: 2000, living: 10, invested: 0, moved: 420, count: 2 });
    // Here the expense is 30, 7 and 10, so Ben's 25 from the joint wallet is left out.
    expect(shared).toMatchObject({ avg_income: 1000, avg_expense: 47 });

    await happens(home);
    // Compares the whole result, including the budget's sum, for which no figure is given above.
    expect(await pastOf(ann)).toEqual(anns);
    expect(await sharedBy(ann)).toMatchObject({ avg_income: 1000, avg_expense: 47 });
    if (!wiped) expect(await pastOf(ben)).toEqual(bens);
  },
  30_000,
);
