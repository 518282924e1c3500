/*
 * Checks that a goal is described alike wherever it appears. Each case builds a small household
 * around one goal and one asset, then opens the goal list, the dashboard and the goal's own page
 * in turn with the same records. Status, percentage and explanatory sentences must not contradict
 * each other. The later tests look at rising prices and at which goals enter the sum on the list.
 * All dates are read against one fixed day.
 */
import { screen } from '@testing-library/react-native';

import GoalsScreen from '@/app/(tabs)/goals';
import GoalDetail from '@/app/goal/[id]';
import { asset, goal, retirementPlan } from '@/core/jest-rows';
import type { Goal } from '@/core/records';
import { fixToday } from '@/core/today';
import { makeDemo } from '@/demo/household';
import { FILTER_ALL } from '@/household/owner-selection';
import { openTestScreen } from '@/shell/jest-screen';

import { WideDashboard } from './dashboard-wide';
import { useWealthOverview } from './wealth-overview';

jest.mock('@/ui/reduce-motion', () => ({ useReduceMotion: () => true }));

/**
 * The target dates below are chosen around this day: 2026-12-31 is still ahead in the same month,
 * 2026-10-31 has passed.
 */
const TODAY = '2026-12-24';
const { household } = makeDemo(TODAY);
const range = { from: null, to: null };
beforeAll(() => fixToday(TODAY));
afterAll(() => fixToday());

/**
 * `useWealthOverview` is a hook that needs the app's state, so it has to run inside a component
 * that `openTestScreen` renders.
 */
function Dashboard() {
  return <WideDashboard overview={useWealthOverview(FILTER_ALL, range)} range={range} onRange={() => {}} />;
}

/**
 * With a target of 1000, savings of 500 make 50%. Savings of 995 are 99.5% and must show as 99%,
 * since rounding up would claim a goal that is not reached.
 */
const trip = { id: 'trip', name: 'Goal', target_amount: 1000, target_date: '2028-12-01' };
/**
 * The id 'rest' is the key under which the test stores the retirement plan. The case that replaces
 * it with 'trip' therefore finds no plan, and must show neither standing nor percentage.
 */
const retiredOn = (target_date: string) =>
  ({ id: 'rest', name: 'Goal', type: 'Retirement', target_date, expected_return: 8, inflation: 4 }) as const;
const retirement = retirementPlan('rest', { current_age: 60 });

/** Sentences that speak of how a goal fares. */
const NOTES = {
  short: /you are still .* short|is still missing/,
  unsaid: /^No monthly contribution entered yet/,
  early: /^At this pace you get there in 4 years 2 months, not in 10 years$/,
  late: /past the target date/,
  passed: /^The target date has passed/,
  spent: /^Already spent money/,
  never: /^At this rate you never reach/,
  reached: /^You've reached this goal/,
  lasts: /your savings last until about age \d+\.$/,
};

// Columns: name of the case, fields of the goal, amount saved, expected status and percentage,
// expected sentences. List the sentences in the order of `NOTES`, because the comparison at the
// end keeps that order.
it.each<[string, Partial<Goal>, number, string[], (keyof typeof NOTES)[]]>([
  ['just below its target', trip, 995, ['Behind', '99%'], ['short', 'unsaid', 'never']],
  [
    'years ahead of its date',
    { ...trip, target_date: '2036-12-01', monthly_contribution: 10 },
    500,
    ['On track', '50%'],
    ['early'],
  ],
  ['reached', trip, 1000, ['Reached', '100%'], ['reached']],
  [
    'reached and past its date',
    { ...trip, target_date: '2026-10-01' },
    1000,
    ['Reached', '100%'],
    ['reached'],
  ],
  [
    'due later this month',
    { ...trip, target_date: '2026-12-31', monthly_contribution: 9 },
    500,
    ['Behind', '50%'],
    ['short', 'spent'],
  ],
  [
    'past its date',
    { ...trip, target_date: '2026-10-31', monthly_contribution: 9 },
    500,
    ['Behind', '50%'],
    ['short', 'late', 'passed', 'spent'],
  ],
  ['whose plan could not be read', { ...retiredOn('2046-12-01'), id: 'trip' }, 500, [], []],
  ['retired with half of it', retiredOn('2026-12-01'), 1500, ['Retired', '50%'], ['lasts']],
  ['retired with all of it', retiredOn('2021-12-01'), 2540, ['Reached', '100%'], ['lasts']],
])('a goal %s says one thing on card, page and dashboard', async (_state, more, saved, standing, notes) => {
  const record = goal('', more);
  // The only asset belongs wholly to the goal, so `saved` is exactly what the goal has.
  const app = {
    ...household,
    canWrite: true,
    goals: [record],
    assets: [asset('fund', saved)],
    goalAllocations: [{ goal_id: record.id, asset_id: 'fund', percentage: 100, created_at: '' }],
    retirementPlans: { rest: retirement },
  };
  // Undefined when the standing is empty; the dashboard check then demands that no percentage is
  // read out.
  const [, percent] = standing;
  await openTestScreen(<GoalsScreen />, { app });
  // For 'Behind' and '99%' the pattern starts `^Goal, Behind, 99%, `. With an empty standing it is
  // `^Goal, ` followed at once by a digit or "Whole household", so a stray status makes the search
  // fail.
  screen.getByRole('button', {
    name: new RegExp(`^${['Goal', ...standing].join(', ')}, (\\d|Whole household)`),
  });
  // Each screen is taken down before the next opens, so that a query cannot find text of the one
  // before.
  await screen.unmount();
  await openTestScreen(<Dashboard />, { app });
  screen.getByRole('button', { name: new RegExp(percent ? `^Goal, ${percent}` : '^Goal(?!.*%)') });
  await screen.unmount();
  await openTestScreen(<GoalDetail />, { app, params: { id: record.id } });
  // Collects every status on the page instead of looking for the expected one, so that a second,
  // contradicting status fails as well.
  const pills = ['Reached', 'On track', 'Behind', 'Retired'].filter((name) =>
    screen.queryByText(`${name} ·`),
  );
  expect(pills).toEqual(standing.slice(0, 1));
  // All patterns are tried, so a sentence too many fails just like one that is missing.
  const said = Object.entries(NOTES).filter(([, note]) => screen.queryByText(note));
  expect(said.map(([name]) => name)).toEqual(notes);
});

// 2027-12-24 is exactly one year after the fixed day and still counts as within a year; 2028-01-01
// lies beyond it.
it.each([
  ['within a year', '2027-12-24', 0],
  ['later', '2028-01-01', 1],
])('asks to raise the monthly amount with prices only when the goal is due %s', async (_due, date, times) => {
  const record = goal('trip', {
    target_amount: 1000,
    target_date: date,
    target_in_today_money: true,
    monthly_contribution: 100,
  });
  // Nothing is allocated to the goal, so the promised 1,000 has to come from the monthly amounts
  // alone.
  await openTestScreen(<GoalDetail />, {
    app: { ...household, goals: [record], goalAllocations: [] },
    params: { id: 'trip' },
  });
  expect(screen.getByText(/^(Keeping|Saving) 100\s₫ a month, .*you reach 1,000\s₫ by/)).toBeOnTheScreen();
  expect(screen.queryAllByText(/each year as prices rise/)).toHaveLength(times);
});

// The reserve is set in months of spending and has no known amount to reach. Its 300 must stay out
// of the sum, which is 250 and not 550.
it('adds up only goals whose target is known', async () => {
  const fund = { ...goal('reserve', { type: 'EmergencyFund', ef_target_months: 6 }), name: 'Reserve' };
  // Each goal is tied to the asset that bears its own id.
  const shares = ['reserve', 'trip'].map((id) => ({
    goal_id: id,
    asset_id: id,
    percentage: 100,
    created_at: '',
  }));
  const assets = [asset('reserve', 300), asset('trip', 250)];
  await openTestScreen(<GoalsScreen />, {
    app: { ...household, goals: [fund, goal('trip', trip)], assets, goalAllocations: shares },
  });
  expect(screen.getAllByText(/^250\s₫$/)).toHaveLength(2); // In the sum and on the trip's card.
  expect(screen.queryByText(/^550\s₫$/)).toBeNull();
});

// When no goal has a known target, the sum falls back to what is saved: 300, where leaving the
// reserve out would give 0.
it('tells what is kept for emergencies before anybody has named a target', async () => {
  const fund = goal('reserve', { type: 'EmergencyFund', ef_target_months: 6 });
  const share = { goal_id: 'reserve', asset_id: 'reserve', percentage: 100, created_at: '' };
  const records = { goals: [fund], assets: [asset('reserve', 300)], goalAllocations: [share] };
  await openTestScreen(<GoalsScreen />, { app: { ...household, ...records } });
  expect(screen.getByText(/^300\s₫$/)).toBeOnTheScreen();
  expect(screen.queryByText(/^0\s₫$/)).toBeNull();
});
