/*
 * Renders the cards of the spending overview over made-up books and checks the words and figures
 * they put on the screen. Most tests go through openCards, which fills a ledger, has useOverview
 * work out one overview inside the rendered tree and gives that same overview to each card asked
 * for. Tests of parts that take plain rows open the screen directly. The current day is shared
 * state: it is fixed at 20 March 2025 before the tests, and a test that fixes another day leaves
 * it in force for those after it.
 */
import type { Session } from '@supabase/supabase-js';
import { screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { addDays } from '@/core/calendar';
import type { FamilyMember } from '@/core/records';
import { fixToday } from '@/core/today';
import { t } from '@/i18n/text';
import { openTestScreen } from '@/shell/jest-screen';
import { budget, category, txn, wallet } from '@/spending/jest-rows';
import type { Txn, Wallet } from '@/spending/records';
import { WINDOW_END } from '@/spending/txn-window';

import { ReportSections } from '../reports/report-sections';
import { BiggestCard } from './biggest-card';
import { BudgetBreakdown } from './budget-breakdown';
import { ChangesCard } from './changes-card';
import { FrequentStrip } from './frequent-strip';
import { IncomeExpenseCard } from './income-expense-card';
import { PeriodHero } from './period-hero';
import { type Overview, useBalance, useOverview } from './use-overview';
import { WalletsCard } from './wallets-card';

beforeAll(() => fixToday('2025-03-20'));
afterAll(() => fixToday());

/**
 * What a test says of its books. Only rows are needed; began becomes the created_at of the wallet
 * 'cash', which is there in any case, and shared and archived wallets come on top of it.
 */
type Books = {
  rows: readonly Txn[];
  began?: string;
  shared?: readonly Wallet[];
  archived?: readonly Wallet[];
  payday?: number;
};

/**
 * Opens one screen with the given cards, all fed by one overview, for the user 'me' with a family
 * member 'bo'. Rows can name the categories below by their key, since id and system key are the
 * same word.
 */
function openCards(
  { rows, began, shared = [], archived = [], payday = 1 }: Books,
  ...cards: ((props: { overview: Overview }) => React.ReactNode)[]
) {
  // The hook has to run in a component below the providers of the test screen, so the overview is
  // made here and not in openCards. Cards are keyed by function name, hence two cards in one call
  // need different names.
  function Cards() {
    const overview = useOverview(null);
    return cards.map((Card) => <Card key={Card.name} overview={overview} />);
  }
  // The window opens long before the earliest entry of these tests and is not truncated, so a
  // missing comparison comes from the books themselves and not from rows that were never read.
  const txnWindow = {
    from: '2024-01-01',
    to: WINDOW_END,
    readFrom: '2024-01-01',
    rows,
    truncated: false,
    error: null,
  };
  // Each key serves as id and as system_key, which is how a row with category_id 'lend' counts as
  // a loan. 'food' is added apart, without a system key.
  const categories = ['invest', 'lend', 'withdraw', 'adjust_out', 'salary', 'interest'].map((key) =>
    category(key, { system_key: key }),
  );
  return openTestScreen(<Cards />, {
    app: {
      session: { user: { id: 'me' } } as Session,
      members: [{ id: 'm', name: 'Bo', user_id: 'bo' } as FamilyMember],
    },
    ledger: {
      wallets: [wallet('cash', { created_at: began }), ...shared],
      archivedWallets: archived,
      categories: [category('food'), ...categories],
      txnWindow,
      settings: { payday, includeInWealth: false },
    },
  });
}

/**
 * BiggestCard needs a choice of period and a handler; here the choice stays at the cycle, so a
 * press would change nothing.
 */
const Biggest = ({ overview }: { overview: Overview }) => (
  <BiggestCard overview={overview} of="cycle" onChange={() => {}} />
);

/**
 * Hands the report the same two periods that the overview compares, so that card and report can be
 * checked for saying the same.
 */
const Details = ({ overview: { compared, rows } }: { overview: Overview }) => (
  <ReportSections {...compared} rows={rows} />
);

test('money lent to a friend is no spending', async () => {
  const rows = ['2025-03-05', '2025-03-06'].flatMap((date) => [
    txn(date, 500, { category_id: 'lend', note: 'Hoa' }),
    txn(date, 40, { category_id: 'food', note: 'Phở' }),
  ]);
  await openCards({ rows }, Biggest, FrequentStrip);
  // Phở is found three times: once for each of its two entries among the biggest, and once in the
  // strip, which joins equal entries into one card. The loans are larger and repeat just as often,
  // so they would show in both if they were counted.
  expect([screen.queryAllByText('Phở').length, screen.queryAllByText('Hoa').length]).toEqual([3, 0]);
});

test('wallets that were found to lack money are nothing that one pays for again and again', async () => {
  // Same note, two days: without the strip's filter on 'adjust_out' these would form a group of
  // their own.
  const lacking = ['2025-03-05', '2025-03-06'].map((date) =>
    txn(date, 500, { category_id: 'adjust_out', note: 'Balance reconciliation' }),
  );
  const rows = [...lacking, txn('2025-03-07', 40, { note: 'Phở' }), txn('2025-03-08', 40, { note: 'Phở' })];
  await openCards({ rows }, FrequentStrip);
  // getByText fails on more than one match, so this also proves that Phở is the sole group with a
  // count of two.
  expect(screen.getByText('2×')).toBeOnTheScreen();
  expect(screen.getByText('Phở')).toBeOnTheScreen();
});

test('of the largest expenses, those of somebody else name them', async () => {
  await openCards({ rows: [txn('2025-03-05', 60), txn('2025-03-05', 60, { owner_id: 'bo' })] }, Biggest);
  // Both entries are of the same size, day and wallet and differ only in their owner, so the name
  // at the end can come from nothing else.
  expect(screen.getAllByText(/cash/).map(({ props }) => /Bo$/.test(props.children))).toEqual([false, true]);
});

test('the scheduled entries named beside income and spending are those that these sums hold', async () => {
  // The 25th lies after the fixed 20th, which makes these entries scheduled ones.
  const coming = (amount: number, category_id: string, more = {}) =>
    txn('2025-03-25', amount, { category_id, ...more });
  await openCards(
    {
      rows: [
        coming(40, 'food'),
        coming(700, 'invest'),
        coming(90, 'withdraw', { kind: 'income' }),
        txn('2025-03-05', 60),
      ],
    },
    IncomeExpenseCard,
    Biggest,
  );
  // 60 spent and 40 to come make 100; the 700 invested and the 90 withdrawn stay out of the sums.
  expect(screen.getByLabelText('Spending: 100\u00a0₫')).toBeOnTheScreen();
  // Text queries turn a no-break space into a plain one before they match, so the pattern has a
  // plain space in the amount.
  expect(screen.getByText(/Includes 1 scheduled entry \(spent 40 ₫\)/)).toBeOnTheScreen();
  // Two scheduled rows are listed though the note counts one: the list and the sums do not take in
  // the same entries.
  expect(screen.getAllByText(/^25 Mar 2025 · Scheduled/)).toHaveLength(2);
});

// The columns are the category, the days of pay, the payday set, and how many notes and advices
// are expected. A salary of 25 February just misses a month from 1 March, and one of 3 March a
// month from the 5th, where a payday is already set and none is advised. Pay on two days of a
// month gets the note without the advice. No note comes for pay early in February, for pay on 2
// March, which is in the month itself, or for interest.
test.each([
  ['salary', '2025-02-25', 1, 1, 1],
  ['salary', '2025-03-03', 5, 1, 0],
  ['salary', '2025-02-05', 1, 0, 0],
  ['salary', '2025-02-11 and 2025-02-25', 1, 1, 0],
  ['salary', '2025-03-02', 1, 0, 0],
  ['interest', '2025-02-25', 1, 0, 0],
])(
  '%s of %s, with payday %s: %s note tells why this month has hardly any income, and %s to set a payday',
  async (key, dates, payday, told, advised) => {
    const income = { kind: 'income', category_id: key } as const;
    const paid = dates.split(' and ').map((date) => txn(date, 500, income));
    // Gives this month a little income, 10 against the 500 of a salary. The 5th is also the first
    // day of the month that starts with payday 5, so it counts in each case.
    const interest = txn('2025-03-05', 10, { ...income, category_id: 'interest' });
    await openCards({ rows: [...paid, interest, txn('2025-03-06', 40)], payday }, IncomeExpenseCard);
    // The amount is 500 even where two salaries of 500 came, so the note names one payment and not
    // their sum.
    expect(screen.queryAllByText(t('flow.compare.paidBefore', { amount: '500 ₫' }))).toHaveLength(told);
    expect(screen.queryAllByText(t('flow.compare.fromPayday'))).toHaveLength(advised);
  },
);

test('what came in and went out of wallets that no balance counts is named', async () => {
  const setAside = [wallet('class', { exclude_from_total: true })];
  const rows = [
    txn('2025-03-12', 70, { kind: 'income', category_id: null, wallet_id: 'class' }),
    txn('2025-03-11', 30, { category_id: 'food', wallet_id: 'class' }),
    txn('2025-03-10', 500, { kind: 'income', category_id: null, wallet_id: 'cash' }),
  ];
  await openCards({ rows, shared: setAside }, IncomeExpenseCard);
  // 70 and 500 are both income, although no balance counts the wallet 'class'; the note then names
  // its 70 and 30 apart.
  expect(screen.getByLabelText('Income: 570\u00a0₫')).toBeOnTheScreen();
  expect(screen.getByText(t('flow.compare.apart', { earned: '70 ₫', spent: '30 ₫' }))).toBeOnTheScreen();
});

test('what income and spending leave unexplained of a balance is named: transfers with wallets that it does not count', async () => {
  const transfer = (amount: number, from: string, to: string) =>
    txn('2025-03-12', amount, { kind: 'transfer', wallet_id: from, to_wallet_id: to });
  // Counted are 'cash' and 'joint'; 'savings' is left out of the total and 'away' is no wallet of
  // this ledger. So 90 comes in, 20 and 30 go out, and the 7 between two counted wallets cancels:
  // 90 - 20 - 30 = 40.
  const rows = [
    transfer(90, 'away', 'cash'),
    transfer(20, 'joint', 'away'),
    transfer(7, 'cash', 'joint'),
    transfer(30, 'cash', 'savings'),
  ];
  const shared = [wallet('joint'), wallet('savings', { exclude_from_total: true })];
  await openCards({ rows, shared }, IncomeExpenseCard);
  expect(screen.getByText(t('flow.compare.transferred', { amount: '+40 ₫' }))).toBeOnTheScreen();
});

test.each([
  ['is told beside a budget over all wallets, which leaves it out', undefined, 60],
  ['counts in the budget of its wallet', 'joint', 0],
])('what others spend from a shared wallet %s', async (_, of, told) => {
  // The budget covers food in March, so of what Bo spent only the 60 matters: the 7 is fuel and
  // the 8 is from February.
  const shared = { category_id: 'food', wallet_id: 'joint' };
  const rows = [
    txn('2025-03-05', 40, shared),
    txn('2025-03-06', 60, { ...shared, owner_id: 'bo' }),
    txn('2025-03-07', 7, { ...shared, owner_id: 'bo', category_id: 'fuel' }),
    txn('2025-02-07', 8, { ...shared, owner_id: 'bo' }),
  ];
  const cycle = { start: '2025-03-01', end: '2025-03-31' };
  await openTestScreen(<BudgetBreakdown rows={rows} cycle={cycle} today="2025-03-20" />, {
    app: { session: { user: { id: 'me' } } as Session },
    ledger: {
      wallets: [wallet('joint')],
      categories: [category('food'), category('fuel')],
      budgets: [budget('food', 200, ['food'], of)],
    },
  });
  const notes = screen.queryAllByText(/others spent/).map((note) => note.props.children);
  // The note is read from its props and not through a query, so nothing evens out its spaces and
  // the no-break space must be written here.
  expect(notes).toEqual(told ? [t('flow.budget.byOthers', { amount: `${told}\u00a0₫` })] : []);
  // Over all wallets one's own 40 of 200 is 20%; for the budget of the joint wallet 40 + 60 of 200
  // is 50%.
  expect(screen.getByRole('img', { name: told ? /20%/ : /50%/ })).toBeOnTheScreen();
});

/**
 * Prints the bare change, so that an unknown one reads 'null' and can be told from 0.
 */
const Change = ({ overview }: { overview: Overview }) => <Text>{String(useBalance(overview).change)}</Text>;

test('the balance of a month ago holds what was in a wallet that has been archived since', async () => {
  // The wallet holds 500 after 60 was spent from it on 5 March, so a month ago it held 560.
  // Archived, it adds nothing to today's balance, which makes the change -560.
  const archived = [wallet('old', { balance: 500, archived_at: '2025-03-10T12:00:00Z' })];
  await openCards({ rows: [txn('2025-03-05', 60, { wallet_id: 'old' })], archived }, Change);
  expect(screen.getByText('-560')).toBeOnTheScreen();
});

test.each([
  ['of a day before the books began', 0, 'null'],
  ['not for a single bill of that time', 1, 'null'],
  ['once older entries tell of that day', 10, '-60'],
])('the balance is compared with that of a month ago only when known: %s', async (_, older, change) => {
  // What a partner has long shared tells nothing of one's own money.
  const shared = [wallet('theirs', { owner_id: 'bo', created_at: '2024-03-04T12:00:00Z' })];
  // Entries of 0 on the days from 12 February backwards: they show that books were kept then
  // without moving a balance, so the change stays the 60 spent in March.
  const before = Array.from({ length: older }, (_row, ago) => txn(addDays('2025-02-12', -ago), 0));
  const rows = [txn('2025-03-05', 60), ...before];
  await openCards({ rows, began: '2025-03-04T12:00:00Z', shared }, Change);
  expect(screen.getByText(change)).toBeOnTheScreen();
});

test("a partner's wallet is told from one's own of the same name", async () => {
  const theirs = wallet('theirs', { name: 'Cash', owner_id: 'bo', my_role: 'add' });
  await openTestScreen(<WalletsCard rows={[]} onChoose={() => {}} />, {
    app: { members: [{ id: 'm', name: 'Bo', user_id: 'bo' } as FamilyMember] },
    ledger: { wallets: [wallet('mine', { name: 'Cash' }), theirs] },
  });
  // The comma right after 'Bank' proves that no owner is named for one's own wallet.
  expect(screen.getByLabelText(/^Cash, Bank, /)).toBeOnTheScreen();
  expect(screen.getByLabelText(/^Cash, Bank · Bo’s, /)).toBeOnTheScreen();
});

test('a change from next to nothing is told as an amount', async () => {
  const spent = (date: string, amount: number, category_id: string) => txn(date, amount, { category_id });
  await openCards(
    {
      rows: [
        ...[spent('2025-03-05', 5000, 'food'), spent('2025-03-05', 150, 'other')],
        ...[spent('2025-02-05', 2, 'food'), spent('2025-02-05', 100, 'other')],
      ],
    },
    ChangesCard,
  );
  expect(screen.getByText('+4,998 ₫')).toBeOnTheScreen();
  expect(screen.getByText('+50%')).toBeOnTheScreen();
});

test.each([
  ['nor is it promised', '2025-03-04'],
  ['however much of this one has passed', '2025-03-20'],
])('nothing is compared with a period in which the books began, %s', async (_, today) => {
  // The second case fixes the day of beforeAll again, and the next test counts on that; keep it
  // last.
  fixToday(today);
  // With books from 14 February the month before is recorded only in part, so a comparison would
  // show a rise that is none.
  const rows = ['2025-02-14', '2025-03-05', '2025-03-12'].map((date) =>
    txn(date, 50, { category_id: 'food' }),
  );
  await openCards({ rows, began: '2025-02-14T12:00:00Z' }, PeriodHero, ChangesCard, Details);
  expect(screen.getAllByText(/^Your book begins on 14 Feb 2025/)).toHaveLength(2);
  // No signed figure, no period compared with and no earlier spending may appear in any of the
  // three.
  expect(screen.queryByText(/^\+|^Compared with|^Spending before$/)).toBeNull();
});

// Books began in January, so both months are fully covered. The first case has nothing in March,
// the second nothing in February.
test.each([
  ['now', ['2025-02-05'], /^No spending in this range/],
  ['before', ['2025-01-05', '2025-03-05'], /^No spending was recorded for 1 Feb 2025/],
])('who recorded nothing %s is told of no changes', async (_, dates, said) => {
  const rows = dates.map((date) => txn(date, 50, { category_id: 'food' }));
  await openCards({ rows, began: '2025-01-01T12:00:00Z' }, ChangesCard, Details);
  expect(screen.getAllByText(said)).toHaveLength(2);
  expect(screen.queryByText(/^(\+.*|New|.*%)$/)).toBeNull();
});

// February saved 200 - 50 = 150. A salary of 100 leaves 50 now, which is less and is said. With
// none by 20 March, or only 20, nothing is said yet; by 20 April the March period is over and the
// same lack counts.
test.each([
  ['once a smaller salary has come', 100, '2025-03-20', 1],
  ['not while the salary may still come', 0, '2025-03-20', 0],
  ['not after a gift alone', 20, '2025-03-20', 0],
  ['once none has come', 0, '2025-04-20', 1],
])('the report says that less was saved: %s', async (_, salary, today, said) => {
  fixToday(today);
  const rows = [
    txn('2025-03-05', 50),
    ...(salary > 0 ? [txn('2025-03-04', salary, { kind: 'income' })] : []),
    txn('2025-02-05', 50),
    txn('2025-02-04', 200, { kind: 'income' }),
  ];
  // Both periods run from the 1st to the 20th, so equal stretches are compared whatever day is
  // fixed.
  const [now, before] = ['03', '02'].map((month) => ({ start: `2025-${month}-01`, end: `2025-${month}-20` }));
  // now and before stand after the spread and so replace the periods of the overview, which would
  // move on with the April day.
  const Report = ({ overview }: { overview: Overview }) => (
    <ReportSections {...overview.compared} rows={rows} now={now!} before={before!} />
  );
  await openCards({ rows, began: '2025-01-01T12:00:00Z' }, Report);
  expect(screen.queryAllByText(t('flow.report.hlSaved'))).toHaveLength(said);
});
