/*
 * Renders the phone and wide dashboards over a demo household and checks which lines, links and
 * figures appear for a given person, range, set of rights and stock of data. Cases go through
 * shown, which opens the page with overrides and returns a counter for texts on the screen. A test
 * that opens several pages unmounts between them or replaces the counter. The last test checks the
 * column arithmetic alone.
 */
import { fireEvent, screen } from '@testing-library/react-native';

import type { AppValue } from '@/core/app-value';
import { fixToday } from '@/core/today';
import { makeDemo } from '@/demo/household';
import { FILTER_ALL, OWNER_SHARED } from '@/household/owner-selection';
import type { DateRange } from '@/ledger/date-range';
import { openTestScreen } from '@/shell/jest-screen';
import { peekSpaceWelcome } from '@/shell/space-welcome';

import { PhoneDashboard } from './dashboard-phone';
import { WideDashboard } from './dashboard-wide';
import { useWealthOverview } from './wealth-overview';
import { wideHomeColumns } from './wide-columns';

// Makes the hook report reduced motion throughout. Jest hoists this call above the imports, so the
// dashboards already load with the mock.
jest.mock('@/ui/reduce-motion', () => ({ useReduceMotion: () => true }));

const TODAY = '2025-06-30';
/**
 * Runs while the module loads, before beforeAll has fixed the date, so the day is passed in
 * explicitly.
 */
const { household } = makeDemo(TODAY);
const year = { from: '2024-06-30', to: TODAY };

/**
 * What is not layout, person or range counts as an override of the app value.
 */
type Case = { layout?: typeof PhoneDashboard; person?: string; range?: DateRange } & Partial<AppValue>;

/**
 * The overview comes from a hook, so it needs a component to run in. Props that shown passes on as
 * undefined fall back to the defaults here.
 */
function Page({ layout: Layout = PhoneDashboard, person = FILTER_ALL, range = year }: Case) {
  return <Layout overview={useWealthOverview(person, range)} range={range} onRange={() => {}} />;
}

/**
 * Overrides are spread last and win over the household and the full rights. The counter queries
 * the screen when it is called, not when it is made, so use it while its page is still up.
 */
async function shown({ layout, person, range, ...app }: Case) {
  await openTestScreen(<Page layout={layout} person={person} range={range} />, {
    app: { ...household, demo: true, canManage: true, isOwner: true, canWrite: true, ...app },
  });
  return (text: string | RegExp) => screen.queryAllByText(text).length;
}

beforeAll(() => fixToday(TODAY));
afterAll(() => fixToday());

const hint = /^The trend chart builds up/;
const noClosing = { snapshots: [], canManage: true };

// Each row gives a name, the case, the line expected exactly once and whether the closing link
// shows. No layout is set, so these run on the phone page.
it.each<[string, Case, RegExp, boolean]>([
  ['closings in the range', {}, /^Data from 31 Dec 2024 – 30 Jun 2025/, false],
  [
    'closings outside the range only',
    { range: { from: null, to: '2024-01-01' } },
    /^No month-end close/,
    false,
  ],
  ['no closing', noClosing, hint, true],
  ['no closing, and no right to close', { ...noClosing, canManage: false }, /^Data as of/, false],
  ['one person chosen', { person: 'demo-m2' }, /^Data as of/, false],
  ['nothing at all', { ...noClosing, assets: [] }, /^Data as of \d\d:\d\d · 30 Jun 2025/, false],
])('tells of the trend with %s', async (_case, given, line, link) => {
  const count = await shown(given);
  expect([count(line), count('Close this period →')]).toEqual([1, link ? 1 : 0]);
});

it.each([
  ['phone', PhoneDashboard],
  ['wide', WideDashboard],
])('tells whoever keeps only wallets where they are, on the %s page', async (_name, layout) => {
  const toWallets = /^Your wallets are in Expense/;
  expect((await shown({ layout }))(toWallets)).toBe(0);
  // A wallet for a credit card has its debt here.
  expect((await shown({ layout, ...noClosing, assets: [] }))(toWallets)).toBe(1);
  // With the debts gone too, the note about uncounted wallets must vanish while the link stays.
  // Pressing it has to leave a welcome for the 'flow' space.
  const count = await shown({ layout, ...noClosing, assets: [], liabilities: [] });
  expect(count(/^Not counting money in Expense wallets/)).toBe(0);
  await fireEvent.press(screen.getByText(toWallets));
  expect(peekSpaceWelcome()?.space).toBe('flow');
});

it.each([
  ['phone', PhoneDashboard],
  ['wide', WideDashboard],
])('shows no figure on the %s page while balances are hidden', async (_name, layout) => {
  const open = await shown({ layout });
  // The ratio 3.1× is no amount of money, so it is the one figure expected to survive hiding.
  expect([open(/\d ₫/) > 8, open(/^▼ −1.8%/), open(/^\* Total/), open('3.1×')]).toEqual([true, 1, 1, 1]);
  await screen.unmount();
  const hidden = await shown({ layout, hideBalances: true });
  expect([hidden(/\d ₫/), hidden(/[▲▼]/), hidden(/^\* Total/), hidden('3.1×')]).toEqual([0, 0, 0, 1]);
});

it.each([
  ['phone', PhoneDashboard],
  ['wide', WideDashboard],
])("tells on the %s page that a member's part leaves out the shared debt", async (_name, layout) => {
  const [loan] = household.liabilities;
  // A null owner makes the copied loan shared. Only the single member's page should mention it,
  // hence 1, 0, 0 for member, shared and everybody.
  const liabilities = [{ ...loan!, owner_id: null, current_balance: 900_000_000 }];
  const line = 'Not counting 900,000,000 ₫ of shared debt';
  const lines: number[] = [];
  for (const person of ['demo-m2', OWNER_SHARED, FILTER_ALL]) {
    lines.push((await shown({ layout, person, liabilities }))(line));
    await screen.unmount();
  }
  expect(lines).toEqual([1, 0, 0]);
});

it.each([
  ['phone', PhoneDashboard],
  ['wide', WideDashboard],
])('offers on the %s page to close books that hold a debt, and no empty ones', async (_name, layout) => {
  // Removing only the assets leaves the demo debts, which are enough to offer a closing.
  const open = await shown({ layout, ...noClosing, assets: [] });
  expect(open('Month-end close')).toBe(1);
  await screen.unmount();
  const empty = await shown({ layout, ...noClosing, assets: [], liabilities: [] });
  expect(empty('Month-end close')).toBe(0);
});

it('shows no progress of a retirement goal whose plan is missing', async () => {
  // The goal must still be listed by name, but without its plan no 100% may appear.
  const count = await shown({ layout: WideDashboard, retirementPlans: {} });
  expect([count('Nghỉ hưu'), count('100%')]).toEqual([1, 0]);
});

it('splits a wide window into two columns', () => {
  // Both splits leave 40 for the gap: 952 − 528 − 384 and 656 − 357 − 259.
  expect(wideHomeColumns(952, true)).toEqual({ left: 528, right: 384 });
  expect(wideHomeColumns(656, true)).toEqual({ left: 357, right: 259 });
  expect(wideHomeColumns(656, false)).toBeNull();
});
